// Kaplan and Meier's (1958) survival curves, and the weighted log-rank tests of two of them (Tarone and Ware
// 1977). At risk at a time are those observed at least that long.
#pragma once

#include "numerics/arrays.h"

#include <array>
#include <cmath>
#include <optional>

namespace univariate {

// There is at least one time, and none is negative. Code 1 is an event; with any other the observation just
// ends.
struct SurvivalTimes {
    num::TarrayD times, codes;
};

struct SurvivalCurve {
    num::TarrayD times, survival; // at time 0 and at each later event
    double end = 0;               // the longest observation
    double averageTime = 0, averageHazard = 0;

    double at(double time) const;
};

struct SurvivalTest {
    double chi2 = NAN, p = NAN; // they stay so when the statistic has no variance
};

struct SurvivalAnalysis {
    num::Vector<SurvivalCurve> curves;
    // The log rank, Wilcoxon and Tarone-Ware tests of the first two groups: an event weighs 1, the number at
    // risk, its square root.
    std::optional<std::array<SurvivalTest, 3>> tests;
};
SurvivalAnalysis analyseSurvival(const num::Vector<SurvivalTimes> &groups);

} // namespace univariate
