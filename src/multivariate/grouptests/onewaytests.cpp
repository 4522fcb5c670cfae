/*
 * Tests whether groups of rows differ, by ANOSIM on ranked distances and by PERMANOVA on squared
 * ones, with p from permuted labels. Both public functions first test all groups on one distance
 * matrix; testPairs then computes distances for each pair of groups and runs the same kind of test
 * on them. Ranking and squaring overwrite the matrix, so the statistics may be set up only
 * afterwards. The permutations of the overall test are part 1 of the task, and the pairs are the
 * parts after it.
 */
#include "multivariate/grouptests/distancetests.h"
#include "multivariate/grouptests/permutations.h"
#include "multivariate/grouptests/withinsums.h"
#include "multivariate/rowdistances.h"
#include "numerics/partcontext.h"
#include "numerics/subarrays.h"

namespace multivariate {

namespace {

constexpr std::string_view distanceFailure = "Error in distance computation";

// The test of all groups shuffles the labels; that of a pair exchanges as many as it has rows.
enum class Mixing { Shuffle, Exchanges };

// Compares the statistic of the unmixed labels with those of the mixed ones. A larger value must
// mean a stronger difference between groups, as permutationP counts the arrangements that reach
// the observed one. The tolerance of 1e-12 of its size lets equal arrangements count in spite of
// rounding.
template <class Statistic>
double mixedP(Statistic statistic, const GroupFactor &groups, Mixing mixing, int permutations,
              num::Task &task) {
    const auto mix = [&](num::TarrayI &labels) {
        if (mixing == Mixing::Shuffle)
            num::shuffle(labels, task.random(), 2);
        else
            exchangeAtRandom(labels, labels.size(), task.random());
    };
    const double observed = statistic(groups.of);
    return permutationP(permutedStatistics(permutations, groups.of, task, mix, statistic), observed,
                        1e-12 * std::abs(observed));
}

int pairCount(const GroupFactor &groups) { return groups.levels * (groups.levels - 1) / 2; }

// test(distances, pair) gives nothing for a pair that it can't test. An index that fails ends the tests.
template <class Test>
num::PairwiseTests testPairs(const num::TarrayDD &data, const GroupFactor &groups,
                             const num::ChosenIndex &index, num::Task &task, Test test) {
    num::PairwiseTests pairs(groups.levels);
    int part = 1;
    for (int i = 2; i <= groups.levels; ++i)
        for (int j = 1; j < i; ++j) {
            // Parts start at 2 here: with 4 groups there are 6 pairs, which take parts 2 to 7 of
            // 7.
            task.beginPart(++part, 1 + pairCount(groups));
            const num::TarrayI rows = rowsOfGroups(groups.of, {i, j});
            num::PartContext context(task);
            auto distances = subsetDistances(data, rows, index, task.random(), context);
            // A failure in one pair becomes a notice, and the pairs done so far are still
            // returned.
            if (context.failed()) task.notice(context.message());
            if (!distances) return pairs;

            GroupFactor pair{num::rowsInOrder(groups.of, rows), 2};
            // The two groups are renumbered to match the 2 levels: for i = 5 and j = 3, label 5
            // becomes 2 and label 3 becomes 1.
            for (int &label : pair.of) label = label == i ? 2 : 1;
            if (const std::optional<PermutationTest> result = test(*distances, pair))
                pairs.set(i, j, result->statistic, result->p);
        }
    return pairs;
}

// Element 0 takes the ranks between rows of different groups, element g those within group g. Only
// the part of the matrix below the diagonal is read, so that each pair of rows counts once.
std::vector<num::TarrayD> ranksByGroup(const num::TarrayDD &ranks, const GroupFactor &groups) {
    std::vector<num::TarrayD> sorted(groups.levels + 1);
    for (int i = 2; i <= ranks.rows(); ++i)
        for (int j = 1; j < i; ++j)
            sorted[groups.of[i] == groups.of[j] ? groups.of[i] : 0].push_back(ranks[i][j]);
    for (num::TarrayD &values : sorted) std::ranges::sort(values);
    return sorted;
}

// The test of all groups, without the pairs; nothing when no group has any spread.
std::optional<OneWayPermanova> permanovaOf(num::TarrayDD &distances, const GroupFactor &groups, Mixing mixing,
                                           int permutations, num::Task &task) {
    // This overwrites the caller's distances, so the matrix can't be used for another test
    // afterwards.
    squareElements(distances);
    WithinSums sums(distances, groups.levels);
    const double sst = totalSquares(distances), ssw = sums.perMember(groups.of);
    // F divides by the sum of squares within groups, so there is no test when that is negligible
    // beside the total.
    if (vanishesBeside(ssw, sst)) return std::nullopt;

    // With sst = 100, ssw = 40, 3 groups and 13 rows, F = (60 / 2) / (40 / 10) = 7.5.
    const double f = (sst - ssw) / (groups.levels - 1) / (ssw / (distances.rows() - groups.levels));
    // F rises as the sum within falls, also where it would become infinite.
    const auto closeness = [sums](const num::TarrayI &labels) mutable { return -sums.perMember(labels); };
    const double p = mixedP(closeness, groups, mixing, permutations, task);
    return OneWayPermanova{sst, ssw, {f, std::isfinite(f) ? p : NAN}, num::PairwiseTests()};
}

} // namespace

OneWayAnosim oneWayAnosim(const num::TarrayDD &data, const GroupFactor &groups,
                          const PermutationOptions &options, num::Task &task) {
    OneWayAnosim result;
    auto ranks = rowDistances(data, options.index, task.random(), task, distanceFailure);
    if (!ranks) return result;
    // Must come before the statistic and ranksByGroup, which both read the ranks from this matrix.
    num::rankdist(*ranks);
    AnosimStatistic r(*ranks, groups.of, groups.levels);
    result.means = num::anosimr(*ranks, groups.of, r.nw, r.nb, r.ranktotal);
    result.ranks = ranksByGroup(*ranks, groups);
    task.beginPart(1, 1 + pairCount(groups));
    result.test = {r(groups.of), mixedP(r, groups, Mixing::Shuffle, options.permutations, task)};

    result.pairs =
        testPairs(data, groups, options.index, task, [&](num::TarrayDD &distances, const GroupFactor &pair) {
            // The distances of a pair are ranked among themselves, not taken from the ranking of
            // all groups.
            num::rankdist(distances);
            AnosimStatistic ofPair(distances, pair.of, pair.levels);
            return PermutationTest{ofPair(pair.of),
                                   mixedP(ofPair, pair, Mixing::Exchanges, options.permutations, task)};
        });
    return result;
}

OneWayPermanova oneWayPermanova(const num::TarrayDD &data, const GroupFactor &groups,
                                const PermutationOptions &options, num::Task &task) {
    auto all = rowDistances(data, options.index, task.random(), task, distanceFailure);
    if (!all) return OneWayPermanova();
    task.beginPart(1, 1 + pairCount(groups));
    auto result = permanovaOf(*all, groups, Mixing::Shuffle, options.permutations, task);
    // Without spread in the groups the whole test fails, whereas a pair without spread is only
    // left unset.
    if (!result) {
        task.fail("Zero within-group sum of squares");
        return OneWayPermanova();
    }
    result->pairs =
        testPairs(data, groups, options.index, task, [&](num::TarrayDD &distances, const GroupFactor &pair) {
            const auto ofPair = permanovaOf(distances, pair, Mixing::Exchanges, options.permutations, task);
            return ofPair ? std::optional(ofPair->test) : std::nullopt;
        });
    return *result;
}

} // namespace multivariate
