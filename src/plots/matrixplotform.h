// The window of Plot > Matrix plot.
#pragma once

#include "graphics/charts/contours.h"
#include "windows/plotwindow.h"

namespace plots {

// Holds the options and the prepared contour lines; columnsplot asks for these lines only while
// the contour box is checked, and draws without them until they are there.
class TmatrixplotForm : public PlotWindow<Tmyarray> {
public:
    TmatrixplotForm();

private:
    std::optional<Tmyarray> read() override { return getarray(byPlace); }
    void startgraph(grcontext &g) override;
    void columnsplot(grcontext &g) override;

    QCheckBox *interCheck, *contoursCheck, *xlabelsCheck, *ylabelsCheck;
    Prepared<std::vector<ContourLine>> contours;
};

} // namespace plots
