// Descriptive statistics of samples.
#pragma once

#include "document/handover.h"
#include "numerics/task.h"

namespace univariate {

struct Estimate {
    double value = 0;
    double lower = 0, upper = 0; // 95% bootstrap limits
};

// Min and max carry no limits, so they are plain numbers. The form reaches each other figure
// through a pointer to an Estimate member, so a figure added to its table must be an Estimate too.
struct Summary {
    int n = 0;
    double min = 0, max = 0;
    Estimate sum, mean, stderror, variance, stdev, median, percentile25, percentile75, skewness, kurtosis,
        geomean, cv;
};

enum class BootstrapType { Simple, Percentile, BCa };

struct SummaryOptions {
    int replicates = 0; // none: no limits
    BootstrapType type = BootstrapType::Simple;
};

std::vector<Summary> summarize(const Samples &samples, const SummaryOptions &options, num::Task &task);

} // namespace univariate
