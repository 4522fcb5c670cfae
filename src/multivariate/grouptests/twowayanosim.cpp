#include "multivariate/grouptests/distancetests.h"
#include "multivariate/grouptests/permutations.h"
#include "multivariate/grouptests/withinsums.h"
#include "multivariate/rowdistances.h"
#include "numerics/linearalgebra/kernels.h"
#include "numerics/subarrays.h"

namespace multivariate {

namespace {

constexpr double rounding = 1e-12; // of a statistic between -1 and 1

// `tested` is 0 or 1.
std::optional<PermutationTest> testWithinStrata(const num::TarrayDD &data, const FactorPair &factors,
                                                int tested, const PermutationOptions &options,
                                                num::Task &task) {
    const GroupFactor &factor = factors[tested], &strata = factors[1 - tested];
    const auto fail = [&task](std::string_view message) {
        task.fail(message);
        return std::nullopt;
    };
    const auto mix = [&](num::TarrayI &labels) { exchangeAtRandom(labels, data.rows(), task.random()); };
    double observed = 0;
    std::vector<double> permuted(options.permutations);
    for (int stratum = 1; stratum <= strata.levels; ++stratum) {
        const num::TarrayI rows = rowsOfGroups(strata.of, {stratum}),
                           labels = num::rowsInOrder(factor.of, rows);
        if (rows.size() == 1)
            return fail(tested == 0 ? "Factor B contains level(s) with only one row"
                                    : "Factor A contains level(s) with only one row");
        auto ranks = subsetDistances(data, rows, options.index, task.random(), task);
        if (!ranks) return std::nullopt;
        num::rankdist(*ranks);
        AnosimStatistic r(*ranks, labels, factor.levels);
        if (r.nb == 0 || r.nw == 0) return fail("Insufficient group level combinations");

        task.beginPart(tested * strata.levels + stratum, 2 * strata.levels);
        observed += r(labels) / strata.levels;
        const std::vector<double> ofStratum = permutedStatistics(options.permutations, labels, task, mix, r);
        num::addScaled(permuted.data(), 1.0 / strata.levels, ofStratum.data(), permuted.size());
    }
    return PermutationTest{observed, permutationP(permuted, observed, rounding)};
}

// The mean of Spearman's coefficient over all pairs of blocks. Its argument holds, block after block, the
// place to which each item is moved.
class BlockAgreement {
public:
    explicit BlockAgreement(const std::vector<num::TarrayDD> &blocks)
        : blocks(blocks), items(blocks[0].rows()) {
        for (const num::TarrayDD &ranks : blocks)
            for (int i = 2; i <= items; ++i) squares += num::dot(ranks[i].begin(), ranks[i].begin(), i - 1);
    }

    double operator()(const num::TarrayI &places) {
        sums.assign(items * (items - 1LL) / 2, 0);
        int before = 0;
        for (const num::TarrayDD &ranks : blocks) {
            for (int i = 2; i <= items; ++i)
                for (int j = 1; j < i; ++j) {
                    const auto [low, high] = std::minmax(places[before + i], places[before + j]);
                    sums[(high - 1LL) * (high - 2) / 2 + low - 1] += ranks[i][j];
                }
            before += items;
        }
        const double b = blocks.size(), k = sums.size();
        const double differences = b * squares - num::dot(sums.data(), sums.data(), sums.size());
        return 1 - 6 * differences / (b * (b - 1) / 2) / ((k * k - 1) * k);
    }

private:
    const std::vector<num::TarrayDD> &blocks;
    int items;
    double squares = 0;       // of all ranks
    std::vector<double> sums; // over the blocks, for each pair of places
};

std::optional<PermutationTest> testAcrossBlocks(const num::TarrayDD &data, const FactorPair &factors,
                                                int tested, const PermutationOptions &options,
                                                num::Task &task) {
    const GroupFactor &factor = factors[tested], &blocking = factors[1 - tested];
    const int items = factor.levels;
    std::vector<num::TarrayDD> blocks;
    num::TarrayI places;
    for (int block = 1; block <= blocking.levels; ++block) {
        num::TarrayI rows = rowsOfGroups(blocking.of, {block});
        std::ranges::sort(rows, {}, [&](int row) { return factor.of[row]; });
        auto ranks = subsetDistances(data, rows, options.index, task.random(), task);
        if (!ranks) return std::nullopt;
        num::rankdist(*ranks);
        blocks.push_back(std::move(*ranks));
        for (int item = 1; item <= items; ++item) places.push_back(item);
    }

    num::TarrayI order(places.head(items));
    const auto mix = [&](num::TarrayI &all) {
        for (int *block = all.begin(); block != all.end(); block += items) {
            exchangeAtRandom(order, items, task.random());
            std::ranges::copy(order, block);
        }
    };
    task.beginPart(tested + 1, 2);
    BlockAgreement agreement(blocks);
    const double observed = agreement(places);
    const auto permuted = permutedStatistics(options.permutations, places, task, mix, agreement);
    return PermutationTest{observed, permutationP(permuted, observed, rounding)};
}

template <class Test>
FactorTests testEachFactor(Test test, const num::TarrayDD &data, const FactorPair &factors,
                           const PermutationOptions &options, num::Task &task) {
    const auto first = test(data, factors, 0, options, task);
    const auto second = first ? test(data, factors, 1, options, task) : std::nullopt;
    return second ? FactorTests{*first, *second} : FactorTests{};
}

bool hasEachCombinationOnce(const FactorPair &factors) {
    const auto &[a, b] = factors;
    if (1LL * a.levels * b.levels != a.of.size()) return false;
    num::TarrayII counts(a.levels, b.levels);
    for (int row = 1; row <= a.of.size(); ++row)
        if (++counts[a.of[row]][b.of[row]] > 1) return false;
    return true;
}

} // namespace

FactorTests twoWayAnosim(const num::TarrayDD &data, const FactorPair &factors,
                         const PermutationOptions &options, num::Task &task) {
    return testEachFactor(testWithinStrata, data, factors, options, task);
}

FactorTests unreplicatedAnosim(const num::TarrayDD &data, const FactorPair &factors,
                               const PermutationOptions &options, num::Task &task) {
    if (hasEachCombinationOnce(factors))
        return testEachFactor(testAcrossBlocks, data, factors, options, task);
    task.fail("There must be one row for each group combination");
    return {};
}

} // namespace multivariate
