/*
 * Finds the mean taxonomic distance between individuals of each sample, with limits from random
 * draws. taxonomicDistinctness turns the levels once into the weighted partitions of
 * TaxonomicDistances and builds one pool of individuals; analyse then uses both for every sample.
 * meanDistances serves the observed abundances and each replicate alike.
 */
#include "diversity/distinctness.h"

#include "numerics/resampling/percentilelimits.h"
#include "numerics/rounding.h"
#include "numerics/statistics/descriptive.h"

#include <map>

namespace diversity {

namespace {

constexpr int replicateCount = 1000;

// The cell of each taxon, numbered from 0 in the order of their first taxa.
using Partition = std::vector<int>;

Partition splitBy(Partition cells, const num::TarrayI &groups) {
    std::map<std::pair<int, int>, int> numbers;
    int taxon = 0;
    for (int &cell : cells) {
        ++taxon;
        // An unknown group becomes a number of the taxon's own, so it joins no other taxon, as
        // long as group numbers aren't negative.
        const int group = groups[taxon] == noGroup ? -taxon : groups[taxon];
        // New cells get 0, 1, 2 and so on as they first appear. Equal partitions thus become equal
        // vectors, and meet under one key in the maps.
        cell = numbers.try_emplace({cell, group}, static_cast<int>(numbers.size())).first->second;
    }
    return cells;
}

// Sums the distances over all pairs in a time linear in the taxa. The distance of two taxa is the number of
// k = 0..levels for which they share none of the first k levels. By inclusion and exclusion that is a
// weighted sum of their lying in one cell of some partitions: one for each level, and more only where the
// levels aren't nested.
class TaxonomicDistances {
public:
    TaxonomicDistances(const Classification &levels, int taxa) : inCell(static_cast<std::size_t>(taxa)) {
        // The terms in apart add up to 1 for two taxa without a common group so far, and to 0
        // otherwise. With one level the weights end as 2 for all taxa in one cell and -1 for the
        // groups: a pair in one group has distance 2 - 1 = 1, any other 2.
        std::map<Partition, double> apart{{Partition(inCell.size()), 1}};
        weights = apart;
        for (const num::TarrayI &groups : levels) {
            // Loops over a copy because the map gains terms and changes weights meanwhile, and a
            // new term must not be split again by the same level.
            for (const auto &[cells, weight] : std::map(apart)) apart[splitBy(cells, groups)] -= weight;
            for (const auto &[cells, weight] : apart) weights[cells] += weight;
        }
        // Each term costs a pass over the taxa in every sum. The weights are whole, so those that
        // cancel are exactly 0.
        std::erase_if(weights, [](const auto &term) { return term.second == 0; });
    }

    double sumOverPairs(num::Values abundances) {
        double sum = 0;
        for (const auto &[cells, weight] : weights) {
            std::ranges::fill(inCell, 0);
            double pairs = 0;
            const double *x = abundances.begin();
            for (const int cell : cells) {
                double &earlier = inCell[static_cast<std::size_t>(cell)];
                // Pairs each taxon with those before it in its cell: 2, 1, 3 in one cell give 1 *
                // 2 + 3 * 3 = 11.
                pairs += *x * earlier;
                earlier += *x++;
            }
            sum += weight * pairs;
        }
        return sum;
    }

private:
    std::map<Partition, double> weights;
    std::vector<double> inCell;
};

struct MeanDistances {
    double ofIndividuals, ofUnlikeIndividuals; // NaN without such a pair
};

MeanDistances meanDistances(num::Values abundances, TaxonomicDistances &distances) {
    double total = 0, unlikePairs = 0;
    for (const double x : abundances) {
        unlikePairs += x * total;
        total += x;
    }
    const double sum = distances.sumOverPairs(abundances);
    // Abundances 2, 1, 3 have 15 pairs of individuals, 11 of them of unlike taxa. The other 4 add
    // nothing to the sum, yet count in the first divisor.
    return {total > 1 ? sum / (total * (total - 1) / 2) : NAN, unlikePairs > 0 ? sum / unlikePairs : NAN};
}

// The taxon of every individual.
num::TarrayI pooledIndividuals(const Samples &samples) {
    num::TarrayI pool;
    for (int taxon = 1; taxon <= samples.front().values.size(); ++taxon)
        for (const Sample &sample : samples)
            for (int k = num::toInt(sample.values[taxon]); k > 0; --k) pool.push_back(taxon);
    return pool;
}

std::optional<Distinctness> analyse(num::Values abundances, TaxonomicDistances &distances, num::TarrayI &pool,
                                    num::Task &task) {
    const MeanDistances observed = meanDistances(abundances, distances);
    if (std::isnan(observed.ofUnlikeIndividuals)) return std::nullopt;

    const int n = num::toInt(num::total(truncated(abundances)));
    num::Random &random = task.random();
    num::TarrayD diversities, distinctnesses;
    for (int k = 1; k <= replicateCount && !task.stopAsked(); ++k) {
        for (int i = 1; i <= n; ++i) std::swap(pool[i], pool[random.upTo(pool.size())]);
        num::TarrayD counts(abundances.size());
        for (const int taxon : pool.head(n)) ++counts[taxon];
        const MeanDistances replicate = meanDistances(counts, distances);
        if (!std::isnan(replicate.ofIndividuals)) diversities.push_back(replicate.ofIndividuals);
        // A draw of a single taxon has no unlike pair, and is left out.
        if (!std::isnan(replicate.ofUnlikeIndividuals))
            distinctnesses.push_back(replicate.ofUnlikeIndividuals);
        task.progress(double(k) / replicateCount);
    }
    return Distinctness{observed.ofIndividuals, observed.ofUnlikeIndividuals,
                        num::percentileLimits(diversities, num::RankRule::OfCount),
                        num::percentileLimits(distinctnesses, num::RankRule::OfCount)};
}

} // namespace

std::vector<std::optional<Distinctness>>
taxonomicDistinctness(const Samples &samples, const Classification &levels, num::Task &task) {
    double individuals = 0;
    for (const Sample &sample : samples) individuals += num::total(truncated(sample.values));
    // Checked before the pool is built, which holds an element for each individual.
    if (individuals > mostDrawn) {
        task.fail("Too many individuals for the random draws");
        return {};
    }
    TaxonomicDistances distances(levels, samples.front().values.size());
    num::TarrayI pool = pooledIndividuals(samples);
    std::vector<std::optional<Distinctness>> results;
    for (const Sample &sample : samples) {
        task.beginPart(static_cast<int>(results.size()) + 1, static_cast<int>(samples.size()));
        results.push_back(analyse(sample.values, distances, pool, task));
    }
    return results;
}

} // namespace diversity
