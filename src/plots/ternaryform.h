// The window of Plot > Ternary plot.
#pragma once

#include "windows/plotwindow.h"

namespace plots {

class TternaryForm : public PlotWindow<Tmyarray> {
public:
    TternaryForm();

private:
    std::optional<Tmyarray> read() override;
    void startgraph(grcontext &g) override;
    void columnsplot(grcontext &g) override;
    void addbubbles(grcontext &g, num::Values x, num::Values y) const;
    void addmap(grcontext &g);

    struct ColorMap {
        num::TarrayDD values;
        double lowest = 0, highest = 0;
    };
    static ColorMap colormap(const Tmyarray &arr, bool density, num::Task &task);
    Prepared<ColorMap> densityMap, griddedMap;

    QCheckBox *labelsCheck, *convexCheck, *finegridCheck, *subtractCheck, *grouplabelsCheck, *densityCheck;
    QRadioButton *bubblesRadio, *mapRadio;
    ValueSlider *bubbleComboTrackBar;
};

} // namespace plots
