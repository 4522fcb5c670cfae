// Whether two samples are equally diverse: by permutation of the individuals, and by Hutcheson's (1970) t
// test for H and one of the same form for the dominance, with Simpson's (1949) variance. All are two-sided.
#pragma once

#include "diversity/indices.h"
#include "numerics/task.h"

namespace diversity {

inline constexpr int randomTableCount = 9999;

struct PermutedIndices {
    Indices first, second;
    Indices p; // NaN where there is none; everywhere, after a notice, when no tables can be drawn
};
// For whole counts of the same taxa, with an individual in each sample.
PermutedIndices permuteIndices(num::Values first, num::Values second, bool unbiased, num::Task &task,
                               int tables = randomTableCount);

struct IndexVariance {
    double value, variance, total;
};
IndexVariance shannonVariance(num::Values abundances);
IndexVariance dominanceVariance(num::Values abundances);

// By how much each H falls short of that of a community with the taxa of the richer sample, on average
// (Miller 1955). The t test doesn't allow for it, and finds false differences once the two are far apart.
struct ShannonBias {
    double first, second;
    bool misleadsTest;
};
ShannonBias shannonBias(num::Values first, num::Values second);

struct IndexTTest {
    double t, df, p; // NaN when a variance isn't finite
};
// Nothing when neither has any variance.
std::optional<IndexTTest> testDifference(const IndexVariance &a, const IndexVariance &b);

} // namespace diversity
