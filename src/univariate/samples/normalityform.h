// The window of Univariate > Normality tests.
#pragma once

#include "univariate/samples/normalitytests.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace univariate {

class TnormalityForm : public Analysis<Samples> {
public:
    TnormalityForm();

private:
    using Results = std::vector<std::optional<NormalityTests>>;

    std::optional<Samples> read() override { return getsamples(); }
    void compute() override;
    void fill(const Results &results);

    ResultGrid *normGrid;
    CountField *permEdit;
};

} // namespace univariate
