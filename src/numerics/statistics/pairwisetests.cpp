/*
 * Stores the two results of a pair in mirrored cells of one square matrix, and derives from the
 * stored p the corrections for multiple testing.
 */
#include "numerics/statistics/pairwisetests.h"

#include <cmath>

namespace num {

PairwiseTests::PairwiseTests(int groups) : values(groups, groups) {
    for (int i = 1; i <= groups; ++i) std::fill(values[i].begin(), values[i].end(), NAN);
}

void PairwiseTests::set(int i, int j, double statistic, double p) {
    values[std::max(i, j)][std::min(i, j)] = statistic;
    values[std::min(i, j)][std::max(i, j)] = p;
}

double PairwiseTests::bonferroni(int i, int j) const {
    // Starting from p keeps the whole product in double. NaN fails the comparison below and is
    // returned as it is.
    const double corrected = p(i, j) * groups() * (groups() - 1) / 2;
    return corrected > 1 ? 1 : corrected;
}

double PairwiseTests::holmLimit() const {
    std::vector<double> tested;
    for (int i = 2; i <= groups(); ++i)
        for (int j = 1; j < i; ++j)
            if (!std::isnan(p(i, j))) tested.push_back(p(i, j));
    std::sort(tested.begin(), tested.end());
    auto left = static_cast<double>(tested.size());
    for (const double next : tested) {
        // With p of 0.01, 0.03 and 0.04 the limits run 0.05 / 3 = 0.0167, then 0.05 / 2 = 0.025;
        // 0.03 is not below that, so 0.025 is returned.
        const double limit = significanceLevel / left--;
        if (next >= limit) return limit;
    }
    return significanceLevel;
}

} // namespace num
