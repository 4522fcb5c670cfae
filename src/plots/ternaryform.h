#pragma once

#include "windows/plotwindow.h"

class TternaryForm : public PlotWindow<Tmyarray> {
public:
    TternaryForm();

private:
    std::optional<Tmyarray> read() override;
    void startgraph(grcontext &g) override;
    void columnsplot(grcontext &g) override;
    void addbubbles(grcontext &g, num::Values x, num::Values y) const;
    void addmap(grcontext &g, num::Values x, num::Values y) const;

    QCheckBox *labelsCheck, *convexCheck, *finegridCheck, *subtractCheck, *grouplabelsCheck, *densityCheck;
    QGroupBox *GroupBox1;
    QRadioButton *bubblesRadio, *mapRadio;
    ValueSlider *bubbleComboTrackBar;
};
