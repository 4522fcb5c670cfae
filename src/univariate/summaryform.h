// The window of Univariate > Summary statistics.
#pragma once

#include "univariate/summary.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace univariate {

class TunisummaryForm : public Analysis<Samples> {
public:
    TunisummaryForm();

private:
    std::optional<Samples> read() override { return getsamples(); }
    void compute() override;
    // With limits a sample takes three columns, for the value and its lower and upper limit,
    // otherwise one.
    void fill(const std::vector<Summary> &summaries, bool withLimits);

    ResultGrid *univarGrid;
    QCheckBox *bootCheck;
    // This and the bootstrap type count only while bootCheck is ticked.
    CountField *bootnEdit;
    Choice<BootstrapType> *bootComb;
};

} // namespace univariate
