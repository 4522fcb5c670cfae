#pragma once

#include "windows/plotwindow.h"

class TmatrixplotForm : public PlotWindow<Tmyarray> {
public:
    TmatrixplotForm();

private:
    std::optional<Tmyarray> read() override { return getarray(); }
    void startgraph(grcontext &g) override;
    void columnsplot(grcontext &g) override;

    QCheckBox *interCheck, *contoursCheck, *xlabelsCheck, *ylabelsCheck;
};
