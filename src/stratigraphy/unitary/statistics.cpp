/*
 * Computes figures that show how well sections, taxa and cliques agree with the associations. The
 * functions keep no state of their own: they read the taxon graph, the associations, and the
 * ranges that correlate has put into the levels. cliqueStatistics combines most of these sources,
 * including the table from prepareUA and the pairs from virtualEdges. The two costly calculations,
 * over pairs of sections and pairs of taxa, take a context.
 */
#include "stratigraphy/unitary/statistics.h"

#include "numerics/heapsortpairs.h"
#include "numerics/parallel.h"
#include "numerics/vectors.h"

#include <array>
#include <numeric>

namespace stratigraphy::unitary {

namespace {

constexpr double mostSectionPairs = 5e7; // of 10,000 sections; they take 800 MB

// The cycles through a taxon have a second one opposite, and two common neighbours that don't co-occur.
num::Vector<std::int64_t> chordlessFourCycles(const NumberSets &neighbours, num::Context &context) {
    const int N = neighbours.size();
    num::TarrayII across(N, N);
    num::inParallel(N, context, [&](int i) {
        for (int k = i + 1; k <= N; ++k) {
            if (neighbours[i].has(k)) continue;
            NumberSet common = neighbours[i] & neighbours[k];
            for (int j = common.after(0); j; j = common.after(j)) {
                // Taking j out counts each pair of neighbours once. after(j) still works, as it
                // looks only at numbers above j.
                common.remove(j);
                across[i][k] += common.beyond(neighbours[j]);
            }
        }
    });
    // The sums wait until the parallel part is over: there each i writes only its own row, while
    // cycles[k] would be shared by several.
    num::Vector<std::int64_t> cycles(N);
    for (int i = 1; i <= N; ++i)
        for (int k = i + 1; k <= N; ++k) {
            cycles[i] += across[i][k];
            cycles[k] += across[i][k];
        }
    return cycles;
}

} // namespace

std::vector<SectionPair> sectionSimilarities(const Tmyarray &arr, num::Context &context) {
    const int n = arr.numgroups1;
    // The 1.0 makes this a floating-point product, so that many sections can't overflow an int
    // before the limit is checked.
    const double pairCount = n * (n - 1.0) / 2;
    if (pairCount > mostSectionPairs) {
        context.notice("Too many sections for the table of section similarities");
        return {};
    }
    NumberSets taxa(n, NumberSet(arr.numcolumns));
    for (const levelT &level : readLevels(arr, num::numbersUpTo(n))) taxa[level.section] |= level.taxa;
    num::TarrayI richness;
    for (const NumberSet &set : taxa) richness.push_back(set.count());

    const auto forEachPair = [&](auto visit) {
        for (int a = 1; a <= n && !context.stopAsked(); ++a)
            for (int b = a + 1; b <= n; ++b) {
                // The size of the union follows from the two counts and the common taxa, without
                // building a set. Two sections without taxa get 0 rather than a division by zero.
                const int common = taxa[a].shared(taxa[b]), either = richness[a] + richness[b] - common;
                visit(SectionPair{a, b, common, either ? 100 * common / either : 0});
            }
    };
    // A counting sort: the next free place of each percentage.
    std::array<std::size_t, 102> place{};
    forEachPair([&](const SectionPair &pair) { ++place[pair.percentage + 1]; });
    std::partial_sum(place.begin(), place.end(), place.begin());
    std::vector<SectionPair> sorted(place.back());
    forEachPair([&](const SectionPair &pair) { sorted[place[pair.percentage]++] = pair; });
    return sorted;
}

std::vector<Cooccurrence> cooccurrences(const TaxonGraph &taxa, const num::TarrayI &horizons) {
    std::vector<Cooccurrence> result;
    for (int i = 2; i <= taxa.size(); ++i) {
        num::Vector<Cooccurrence> with(i - 1);
        for (int s = 1; s <= taxa.levels.rows(); ++s) {
            const Span own = taxa.levels[s][i];
            if (own.empty()) continue;
            // Takes the last horizon that isn't beyond own.last: from 1, 4, 9 and a last level of
            // 7 it is 4. The horizons must be ascending, and one of them must be at or before
            // own.last.
            const int lowest = *(std::ranges::upper_bound(horizons, own.last) - 1);
            for (int j = 1; j < i; ++j) {
                const Span other = taxa.levels[s][j];
                // The old count is read before the assignment, so the horizon is set at the first
                // overlap and goes back to 0 at the second.
                if (overlap(own, other))
                    with[j] = {i, j, with[j].together + 1, with[j].apart, with[j].together ? 0 : lowest};
                else if (!other.empty())
                    ++with[j].apart;
            }
        }
        // The count serves as the condition: pairs that never overlap are left out, however often
        // they are apart.
        std::ranges::copy_if(with, std::back_inserter(result), &Cooccurrence::together);
    }
    return result;
}

std::vector<Edge> virtualEdges(const TaxonGraph &taxa) {
    std::vector<Edge> edges;
    for (int i = 2; i <= taxa.size(); ++i)
        for (int j = 1; j < i; ++j)
            if (taxa.contradicted(i, j)) edges.push_back({i, j});
    return edges;
}

int localities(const TaxonGraph &taxa, int taxon) {
    int count = 0;
    for (int s = 1; s <= taxa.levels.rows(); ++s) count += !taxa.levels[s][taxon].empty();
    return count;
}

num::TarrayII distribution(const Levels &levels, const NumberSets &uas, const TaxonGraph &taxa, int taxon) {
    num::TarrayII codes(uas.size(), taxa.levels.rows());
    for (int u = 1; u <= uas.size(); ++u)
        for (int s = 1; s <= codes.columns(); ++s)
            codes[u][s] = uas[u].has(taxon) && !taxa.levels[s][taxon].empty();
    // Runs after the loop above, so that 2 replaces 1. The test for an empty range is needed
    // because 0..0 also has equal ends and would address row 0.
    for (const levelT &level : levels)
        if (level.taxa.has(taxon) && level.uas.first == level.uas.last && !level.uas.empty())
            codes[level.uas.first][level.section] = 2;
    return codes;
}

Diachronism diachronism(const Levels &levels, const TaxonGraph &taxa, int taxon, Appearance appearance) {
    Diachronism result;
    for (int s = 1; s <= taxa.levels.rows(); ++s) {
        const Span range = taxa.levels[s][taxon];
        if (range.empty()) continue;
        // Within a section the first appearance is at the highest level number of the range, the
        // last appearance at the lowest.
        const Span uas = levels[appearance == Appearance::First ? range.last : range.first].uas;
        if (uas.empty()) continue;
        const Span earliest = result.earliest.uas, latest = result.latest.uas;
        // Equal ends are decided by the other end: of 2..3 and 2..4 the first is the earliest and
        // the second the latest. Ties keep the section met first. The empty start value lies below
        // any range, which suits `latest`, but `earliest` needs the known() test.
        if (std::pair(uas.last, uas.first) > std::pair(latest.last, latest.first)) result.latest = {uas, s};
        if (!result.known() || std::pair(uas.first, uas.last) < std::pair(earliest.first, earliest.last))
            result.earliest = {uas, s};
    }
    return result;
}

num::Vector<CliqueStatistics> cliqueStatistics(const Cliques &cliques, const std::vector<contraT> &contralist,
                                               const TaxonGraph &taxa, const num::Matrix<Membership> &table,
                                               num::Context &context) {
    // Everything is first counted for each taxon, then summed over the cliques. A cycle with two
    // of its taxa in one clique thus counts twice in its Z.
    const num::Vector<std::int64_t> cycles = chordlessFourCycles(taxa.cooccurring, context);
    num::TarrayI inferred(taxa.size()), contradicted(taxa.size());
    for (int u = 1; u <= table.rows(); ++u)
        for (int t = 1; t <= taxa.size(); ++t) inferred[t] += table[u][t] == Membership::Inferred;
    for (const Edge edge : virtualEdges(taxa))
        for (const int t : {edge.lower, edge.upper}) ++contradicted[t];

    num::Vector<CliqueStatistics> result(cliques.size());
    for (int k = 1; k <= cliques.size(); ++k)
        for (const int t : cliques[k].taxa) {
            result[k].Z += cycles[t];
            result[k].D += inferred[t];
            result[k].V += contradicted[t];
        }
    // Each contradiction counts in full for both of its cliques.
    for (const contraT &c : contralist)
        for (const int k : {c.cliq1, c.cliq2}) result[k].C += std::min(c.ibelowj, c.jbelowi) * c.ratio();
    return result;
}

// Needs an association after u. It counts pairs: a taxon that ends in u and lies below two that
// begin in u + 1 adds 2.
int realArcs(const NumberSets &uas, const TaxonGraph &taxa, int u) {
    const NumberSet beginning = uas[u + 1] - uas[u];
    int count = 0;
    for (const int t : uas[u] - uas[u + 1]) count += taxa.order.above[t].shared(beginning);
    return count;
}

// Needs u of at least 2 and two associations with taxa, as it divides by their counts. For {1, 2,
// 3, 4} and {3, 4, 5} it gives 2/4 + 1/3, about 0.83; 0 means equal sets, 2 no common taxon.
double dissimilarity(const NumberSets &uas, int u) {
    const auto lacking = [](const NumberSet &own, const NumberSet &other) {
        return double(own.beyond(other)) / own.count();
    };
    return lacking(uas[u], uas[u - 1]) + lacking(uas[u - 1], uas[u]);
}

num::TarrayI uasort(const NumberSets &uas, int taxa) {
    const double none = uas.size() + 1;
    num::TarrayD keys;
    num::TarrayI order;
    for (const Span range : spansIn(uas, taxa)) {
        // The last association is below the factor, so it only decides between equal first ones.
        // With 9 associations the factor is 10: 2..3 gives 23 and 2..5 gives 25. A taxon in none
        // gets 100, above the 99 of 9..9.
        keys.push_back((range.empty() ? none : range.first) * none + range.last);
        order.push_back(keys.size());
    }
    num::heapsortPairs<int>(keys, order, std::less_equal());
    return order;
}

} // namespace stratigraphy::unitary
