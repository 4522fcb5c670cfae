// The paired t test, the sign test and Wilcoxon's signed-rank test, all two-sided.
#pragma once

#include "univariate/samples/onesample.h"
#include "univariate/samples/signedrank.h"

namespace univariate {

inline constexpr int largestExactPairedTest = 22;
inline constexpr int pairedSimulations = 99999;

struct PairedTests {
    std::optional<OneSampleT> t;      // of the differences; nothing when they are all equal
    std::optional<double> exactMeanp; // over all their signs

    int commonerSign = 0; // how often it occurs
    double signp = 1;

    SignedRankTest wilcoxon;
    double simulatedp = 1;
    std::optional<double> exactRankp;
};

// Tests two or more complete pairs. Fails when all of them are equal.
PairedTests testPairs(num::Values x, num::Values y, num::Task &task);

} // namespace univariate
