// Permutation tests on the distances between rows: ANOSIM (Clarke 1993; without replication, Clarke and
// Warwick 1994) and PERMANOVA (Anderson 2001). Every p counts the observed arrangement among the
// permutations.
#pragma once

#include "numerics/distances/chosenindex.h"
#include "numerics/statistics/anosim.h"
#include "numerics/statistics/pairwisetests.h"
#include "numerics/task.h"

#include <array>

namespace multivariate {

// The level of each row, from 1; every level has rows.
struct GroupFactor {
    num::TarrayI of;
    int levels = 0;
};

struct PermutationOptions {
    num::ChosenIndex index;
    int permutations = 0;
};

struct PermutationTest {
    double statistic = 0, p = 1;
};

// ---- One factor. Each pair of groups is tested too, on distances computed for that pair alone. ----

struct OneWayAnosim {
    num::MeanRanks means;
    PermutationTest test;
    num::PairwiseTests pairs;
    std::vector<num::TarrayD> ranks; // ascending: those between groups, then those within group 1, 2, ...
};
OneWayAnosim oneWayAnosim(const num::TarrayDD &data, const GroupFactor &groups,
                          const PermutationOptions &options, num::Task &task);

struct OneWayPermanova {
    double sst = 0, ssw = 0;
    PermutationTest test;
    num::PairwiseTests pairs;
};
OneWayPermanova oneWayPermanova(const num::TarrayDD &data, const GroupFactor &groups,
                                const PermutationOptions &options, num::Task &task);

// ---- Two crossed factors ----

using FactorPair = std::array<GroupFactor, 2>;
using FactorTests = std::array<PermutationTest, 2>;

// The mean of each factor's R within the levels of the other.
FactorTests twoWayAnosim(const num::TarrayDD &data, const FactorPair &factors,
                         const PermutationOptions &options, num::Task &task);

// When each combination has one row: the mean rank correlation, without a correction for ties, between the
// distances within any two levels of the other factor.
FactorTests unreplicatedAnosim(const num::TarrayDD &data, const FactorPair &factors,
                               const PermutationOptions &options, num::Task &task);

// Sums of squares of type II: each factor is adjusted for the other, the interaction for both.
struct TwoWayPermanova {
    struct Term {
        double squares = 0;
        int df = 0;
        PermutationTest test = {};
    };
    std::array<Term, 3> effects; // the two factors and their interaction
    Term residual, total;
};
TwoWayPermanova twoWayPermanova(const num::TarrayDD &data, const FactorPair &factors,
                                const PermutationOptions &options, num::Task &task);

} // namespace multivariate
