#include "univariate/samples/paired.h"

#include "numerics/distributions/special.h"
#include "numerics/resampling/repetition.h"
#include "numerics/statistics/descriptive.h"

namespace univariate {

namespace {

num::TarrayD sumsWithAllSigns(num::Values values) {
    num::TarrayD sums{0};
    for (double value : values)
        for (int i = 1, before = sums.size(); i <= before; ++i) {
            sums.push_back(sums[i] - value);
            sums[i] += value;
        }
    return sums;
}

double exactMeanp(num::Values differences, double roundingError) {
    const int n = differences.size(), half = n / 2;
    const num::TarrayD firsts = sumsWithAllSigns(differences.head(half));
    const num::TarrayD seconds = sumsWithAllSigns({differences.begin() + half, n - half});
    const double observed = std::abs(num::total(differences));
    int reached = 0;
    for (double first : firsts)
        for (double second : seconds)
            reached += num::reaches(std::abs(first + second), observed, n * roundingError);
    return std::ldexp(reached, -n);
}

} // namespace

PairedTests testPairs(num::Values x, num::Values y, num::Task &task) {
    const num::TarrayD differences = pairedDifferences(x, y);
    const double rounding = std::max(num::roundingError(x), num::roundingError(y));
    PairedTests tests;
    tests.wilcoxon = testSignedRanks(x, y);
    const int unequal = tests.wilcoxon.n;
    if (unequal == 0) {
        task.fail("Samples are equal");
        return tests;
    }

    tests.t = testMean(differences, 0, rounding);
    if (differences.size() <= largestExactPairedTest) tests.exactMeanp = exactMeanp(differences, rounding);

    tests.commonerSign = std::max(tests.wilcoxon.positive, unequal - tests.wilcoxon.positive);
    tests.signp = std::min(2 * num::betai(tests.commonerSign, unequal - tests.commonerSign + 1, 0.5), 1.0);

    tests.simulatedp = simulatedSignedRankp(tests.wilcoxon, pairedSimulations, task);
    if (unequal <= largestExactPairedTest) tests.exactRankp = exactSignedRankp(tests.wilcoxon);
    return tests;
}

} // namespace univariate
