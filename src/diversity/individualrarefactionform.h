// The window of Diversity > Individual rarefaction.
#pragma once

#include "diversity/rarefactionwindow.h"

namespace diversity {

class TrarefactForm : public RarefactionWindow {
public:
    TrarefactForm();

private:
    std::optional<Samples> read() override;
    void compute() override;
    void computeForLogAxes(); // what the curves lack there
    void addcurves(grcontext &g) const override;
    bool showsBands() const override { return confCombo->value() != RarefactionVariance::None; }

    Choice<int> *sampleCombo; // 0 for all
    QCheckBox *stepCheck;
    Choice<RarefactionVariance> *confCombo;
};

} // namespace diversity
