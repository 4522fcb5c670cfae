/*
 * Ranks the treatments within each subject, sums the ranks by treatment and tests how far the sums
 * stray from their common expectation. friedman() yields the statistic in three forms, with a
 * chi-square probability and, for small tables, an exact one. The exact probability comes from
 * arrangements(), which builds the distribution of the rank sums row by row. Pairs of treatments
 * are compared separately by signed ranks on the original values.
 */
#include "univariate/anova/friedman.h"

#include "numerics/distributions/distributions.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/sorting.h"
#include "univariate/samples/signedrank.h"

#include <map>
#include <numeric>
#include <utility>

namespace univariate {

namespace {

using RankSums = std::vector<double>;

// Each sum is expected to be n(k + 1) / 2. For k = 3 and n = 4 that is 8, so the sums 6, 8 and 10
// give 4 + 0 + 4 = 8, which statistic() turns into 12 * 8 / (4 * 3 * 4) = 2.
double squaredDeviations(const RankSums &sums, double n) {
    const double expected = n * (double(sums.size()) + 1) / 2;
    double squares = 0;
    for (double sum : sums) squares += (sum - expected) * (sum - expected);
    return squares;
}

double statistic(double squares, double k, double n) { return 12 * squares / (n * k * (k + 1)); }

// In how many ways the rows can be ranked for each set of rank sums.
std::map<RankSums, double> arrangements(int k, int n) {
    RankSums ranks(static_cast<std::size_t>(k));
    // The start is one way to have all sums zero, so this must come before the ranks are filled
    // with 1 to k.
    std::map<RankSums, double> ways{{ranks, 1}};
    std::iota(ranks.begin(), ranks.end(), 1);
    for (int row = 1; row <= n; ++row)
        for (const auto &[before, count] : std::exchange(ways, {})) {
            // The loop ends when the permutations wrap round to ascending order, which leaves the
            // ranks ready for the next set of sums.
            do {
                RankSums sums = before;
                std::transform(sums.begin(), sums.end(), ranks.begin(), sums.begin(), std::plus());
                // The statistic does not depend on which treatment has which sum, so sorting
                // merges equivalent sets and keeps the map small. After one row of three
                // treatments, all 6 orders fall on {1, 2, 3}.
                std::sort(sums.begin(), sums.end());
                ways[sums] += count;
            } while (std::next_permutation(ranks.begin(), ranks.end()));
        }
    return ways;
}

num::PairwiseTests comparePairs(const num::TarrayDD &table, num::Context &context) {
    const num::TarrayDD treatments = num::transposed(table);
    // Treatments become rows, so that each can be passed on as one sample.
    num::PairwiseTests pairs(treatments.rows());
    for (int i = 1; i <= treatments.rows(); ++i)
        for (int j = 1; j < i && !context.stopAsked(); ++j) {
            const SignedRankTest pair = testSignedRanks(treatments[i], treatments[j]);
            pairs.set(i, j, pair.w, pair.n < 20 ? exactSignedRankp(pair) : pair.p);
        }
    return pairs;
}

} // namespace

double exactFriedmanp(double chi2, int k, int n) {
    if (std::isnan(chi2)) return chi2;
    // Statistics run from the largest down, so the tail adds up on the way. The entry for 0 makes
    // sure that any statistic from 0 upwards meets a value not above it.
    std::map<double, double, std::greater<>> ways{{0, 0}}; // to each statistic
    double all = 0;
    for (const auto &[sums, count] : arrangements(k, n)) {
        ways[statistic(squaredDeviations(sums, n), k, n)] += count;
        all += count;
    }
    double above = INFINITY, tail = 0; // the next statistic, and the ways to it or more
    for (const auto &[value, count] : ways) {
        // For k = 3 and n = 2 the values 4, 3, 1 and 0 occur in 6, 12, 12 and 6 of 36 ways. A
        // statistic of 3 gives (6 + 12) / 36 = 0.5, and 2, halfway between 1 and 3, gives (18 + 12
        // * 0.5) / 36 = 0.67. At the largest value the infinite upper neighbour makes the
        // interpolated part vanish.
        if (value <= chi2) return (tail + count * (1 - (chi2 - value) / (above - value))) / all;
        above = value;
        tail += count;
    }
    return 1;
}

FriedmanTest friedman(const num::TarrayDD &table, num::Context &context) {
    const double n = table.rows(), k = table.columns();
    RankSums sums(static_cast<std::size_t>(table.columns()));
    double ties = 0;
    for (int i = 1; i <= table.rows(); ++i) {
        const num::Ranks row = num::ranks(table[i]);
        std::transform(sums.begin(), sums.end(), row.rank.begin(), sums.begin(), std::plus());
        ties += row.ties;
    }
    const double squares = squaredDeviations(sums, n), cubes = n * (k * k * k - k);
    // NaN instead of a division by zero carries on into both corrected statistics and the exact
    // probability.
    const double untied = ties < cubes ? 1 - ties / cubes : NAN;

    FriedmanTest test;
    test.chi2 = statistic(squares, k, n);
    test.tieCorrected = test.chi2 / untied;
    // The squares are reduced by 1 but not below zero. With k = 3, n = 4, squares of 8 and no ties
    // this gives 12 * 4 * 2 * 7 / (4 * 96 + 24) = 1.65 against 2 uncorrected.
    test.continuityCorrected = 12 * n * (k - 1) * std::max(squares - 1, 0.0) / (n * cubes + 24) / untied;
    test.p = num::pChiSquare(test.continuityCorrected, k - 1);
    if ((k == 3 && n <= 9) || (k == 4 && n <= 7))
        test.exactp = exactFriedmanp(test.tieCorrected, table.columns(), table.rows());
    test.wilcoxon = comparePairs(table, context);
    return test;
}

} // namespace univariate
