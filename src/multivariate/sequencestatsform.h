// The window of Multivariate > Genetic sequence stats.
#pragma once

#include "multivariate/sequencestats.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace multivariate {

class TgenestatForm : public Analysis<Tmyarray> {
public:
    TgenestatForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;
    void fill(const SequenceStatistics &statistics);

    ResultGrid *statGrid;
};

} // namespace multivariate
