// The correlations between all pairs of columns, each from the rows known in both, with two-sided p values.
// Partial correlations, given all other columns, take the column's mean for a missing value.
#pragma once

#include "numerics/statistics/pairwisetests.h"
#include "numerics/task.h"

namespace univariate {

enum class CorrelationKind { pearson, spearmanD, spearmanRs, kendall, polyserial, partial };

inline constexpr int correlationPermutations = 9999;

// NaN for a pair without a statistic, as one with a constant column is.
struct CorrelationTable {
    num::PairwiseTests tests;
    num::PairwiseTests permuted;     // p values from permutations
    num::TarrayDD coefficients;      // from -1 to 1: the statistic, but rs for D
    const char *complaint = nullptr; // why there is no table
};

// Each pair needs three rows. Polyserial and partial correlations are not permuted.
CorrelationTable correlateColumns(const num::TarrayDD &data, CorrelationKind kind, bool permute,
                                  num::Task &task);

} // namespace univariate
