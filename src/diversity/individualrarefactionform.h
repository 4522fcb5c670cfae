// The window of Diversity > Individual rarefaction.
#pragma once

#include "diversity/rarefactionwindow.h"

class TrarefactForm : public RarefactionWindow {
public:
    TrarefactForm();

private:
    std::optional<Samples> read() override;
    void compute() override;
    void addcurves(grcontext &g) const override;
    bool showsBands() const override { return confCombo->value() != diversity::RarefactionVariance::None; }

    Choice<int> *sampleCombo; // 0 for all
    QCheckBox *stepCheck;
    Choice<diversity::RarefactionVariance> *confCombo;
};
