// The tests of all pairs of groups, with Bonferroni's correction and the sequential procedure of Holm (1979).
#pragma once

#include "numerics/arrays.h"

namespace num {

inline constexpr double significanceLevel = 0.05;

// Groups are numbered from 1, a pair in either order. Pairs that are never set stay untested: NaN.
class PairwiseTests {
public:
    explicit PairwiseTests(int groups = 0);

    void set(int i, int j, double statistic, double p);

    int groups() const { return values.rows(); }
    double statistic(int i, int j) const { return values[std::max(i, j)][std::min(i, j)]; }
    double p(int i, int j) const { return values[std::min(i, j)][std::max(i, j)]; }
    double bonferroni(int i, int j) const; // p times the number of all pairs, at most 1

    // Holm's procedure among the tested pairs finds those significant whose p is below this.
    double holmLimit() const;

private:
    TarrayDD values; // statistics below the diagonal, p above
};

} // namespace num
