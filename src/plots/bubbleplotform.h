// The window of Plot > Bubble plot.
#pragma once

#include "windows/plotwindow.h"

namespace plots {

class TbubbleplotForm : public PlotWindow<Tmyarray> {
public:
    TbubbleplotForm();

private:
    std::optional<Tmyarray> read() override;
    void columnsplot(grcontext &g) override;

    QCheckBox *flipCheck, *subtractCheck, *ellipseCheck, *mstCheck, *labelsCheck, *colorCheck;
    ValueSlider *bubbleComboTrackBar;
};

} // namespace plots
