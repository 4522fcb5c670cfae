/*
 * Turns a path of cliques into a sequence of associations and relates samples and sections to it.
 * associationsAlong comes first: it adds the other cliques to the path or marks them unmerged,
 * then alternates between two views of the same data, a set of taxa for each place and a range of
 * places for each taxon. correlate then gives the levels their ranges of associations, which
 * reproducibility and prepareUA read. reducebiozones works on the table from reproducibility. The
 * ranges in the cliques and levels are state shared between these steps and refer to the numbering
 * of the associations.
 */
#include "stratigraphy/unitary/sequence.h"

#include "numerics/sorting.h"

namespace stratigraphy::unitary {

namespace {

NumberSet setOf(const num::TarrayI &members, int n) {
    NumberSet set(n);
    for (const int k : members) set.add(k);
    return set;
}

// The first of the candidates that has the most taxa in common with `own`; 0 when none has any.
template <class TaxaOf> int mostSimilar(const NumberSet &own, const NumberSet &candidates, TaxaOf taxaOf) {
    // Starting from 0 with a strict comparison rules out candidates without a common taxon and
    // keeps the first of equals.
    int best = 0, most = 0;
    for (const int w : candidates)
        if (const int common = own.shared(taxaOf(w)); common > most) {
            best = w;
            most = common;
        }
    return best;
}

// The place on the path that takes the taxa of clique v; 0 when there is none.
int place(int v, const num::TarrayI &path, const OrderGraph &BGG, Cliques &cliques, int threshold) {
    const NumberSet onPath = setOf(path, BGG.size());
    const NumberSet lower = BGG.findpredecessors(v), upper = BGG.findsuccessors(v);
    const NumberSet beside = onPath - lower - upper;
    Clique &clique = cliques[v];
    // Set when the path has no clique below v or none above it.
    clique.cherry = !lower.meets(onPath) || !upper.meets(onPath);

    if (const int w = mostSimilar(
            clique.taxa, beside, [&](int k) -> auto & { return cliques[k].taxa; })) {
        // The share is taken of the taxa in either clique. With 3 common taxa among 5 it is 60,
        // which passes a threshold of 59 but not one of 60.
        const NumberSet &other = cliques[w].taxa;
        if (100.0 * clique.taxa.shared(other) / (clique.taxa | other).count() > threshold)
            return static_cast<int>(std::ranges::find(path, w) - path.begin()) + 1;
    }
    // Looks from the top for a place whose lower neighbour on the path is below v and whose upper
    // neighbour is above it. The ends of the path lack one neighbour and are left out.
    for (int p = path.size() - 1; p >= 2; --p)
        if (lower.has(path[p - 1]) && upper.has(path[p + 1])) return p;

    // The range noted here counts places on the path and covers any gap between the cliques beside
    // v. compactlist later adapts it to the associations.
    clique.notmerged = true;
    for (int p = 1; p <= path.size(); ++p)
        if (beside.has(path[p])) clique.uas.include(p);
    return 0;
}

// The reverse of spansIn: each taxon goes into every set of its range, so one found at places 1
// and 3 also enters set 2. The lower bound of 1 matters for a taxon without a range, whose span
// 0..0 would otherwise address set 0.
NumberSets setsOf(const num::Vector<Span> &ranges, int count) {
    NumberSets sets(count, NumberSet(ranges.size()));
    for (int t = 1; t <= ranges.size(); ++t)
        for (int u = std::max(1, ranges[t].first); u <= ranges[t].last; ++u) sets[u].add(t);
    return sets;
}

// The associations without those that another contains; the ranges of the unmerged cliques follow.
NumberSets compactlist(const NumberSets &uas, Cliques &cliques) {
    const NumberSet maximal = setOf(maximalSets(uas), uas.size());
    NumberSets kept;
    for (int u = 1; u <= uas.size(); ++u) {
        if (maximal.has(u)) {
            kept.push_back(uas[u]);
            continue;
        }
        // The dropped association has the number kept.size() + 1 here, because earlier drops have
        // already been taken off. A range that starts at it keeps its first number, which now
        // means the next association. Dropping 2 turns 2..4 into 2..3, and 2..2 into 2..1, which
        // is empty.
        for (Clique &clique : cliques) {
            if (clique.uas.first > kept.size() + 1) --clique.uas.first;
            if (clique.uas.last >= kept.size() + 1) --clique.uas.last;
        }
    }
    return kept;
}

// Where the ranges put a wholly below b although b was observed below a, the one with fewer observations
// against it is extended until they meet. Returns the number of such pairs.
int insertedge(num::Vector<Span> &extended, const TaxonGraph &taxa) {
    // All pairs are judged by the ranges as they were, so an extension made for one pair can't
    // hide or create another.
    const num::Vector<Span> ranges = extended;
    int count = 0;
    for (int a = 1; a <= ranges.size(); ++a)
        for (int b = 1; b <= ranges.size(); ++b) {
            const int lastA = ranges[a].last, firstB = ranges[b].first;
            if (lastA < 1 || lastA >= firstB || taxa.BGDOrig[b][a] <= 0) continue;
            ++count;
            int againstA = 0, againstB = 0;
            // What speaks against extending a are the taxa that begin on the way up to b and were
            // observed above a. Against extending b it is those that end on the way down to a and
            // were observed below b.
            for (int t = 1; t <= ranges.size(); ++t) {
                againstA += Span{lastA + 1, firstB}.has(ranges[t].first) && taxa.BGDOrig[a][t] > 0;
                againstB += Span{lastA, firstB - 1}.has(ranges[t].last) && taxa.BGDOrig[t][b] > 0;
            }
            // With equal counts they meet halfway: a ending in 3 and b beginning in 6 meet in 4.
            // Between neighbours such as 3 and 4 the halfway point is 3, which would extend b
            // alone, so a is then extended to 4 as well.
            const int meeting = againstA > againstB ? lastA
                              : againstA < againstB ? firstB
                                                    : (lastA + firstB) / 2;
            const bool bothExtend = againstA == againstB && firstB == lastA + 1;
            extended[a].include(bothExtend ? firstB : meeting);
            extended[b].include(meeting);
        }
    return count;
}

// Splits an association in which a taxon that ends there was observed below one that begins there.
NumberSets residualarcs(const NumberSets &uas, const TaxonGraph &taxa, Cliques &cliques) {
    const NumberSet none(taxa.size());
    NumberSets result;
    for (int u = 1; u <= uas.size(); ++u) {
        const NumberSet beginning = uas[u] - (u > 1 ? uas[u - 1] : none);
        NumberSet older = none, younger = none;
        // Beginning and end are judged by the neighbours in the unsplit list. `older` collects the
        // taxa that end here, `younger` those that begin here and lie above one of them.
        for (const int t : uas[u] - (u < uas.size() ? uas[u + 1] : none)) {
            if (!taxa.order.above[t].meets(beginning)) continue;
            older.add(t);
            younger |= taxa.order.above[t] & beginning;
        }
        if (older.empty()) {
            result.push_back(uas[u]);
            continue;
        }
        // A leaving taxon is kept if it also belongs to the staying ones or co-occurs with one of
        // them. Take {1, 2, 3} where 1 ends, 2 begins above it and 3 runs through: if 1 and 2
        // don't co-occur, the parts are {1, 3} and {2, 3}, the older one first.
        const auto without = [&](const NumberSet &leaving, const NumberSet &staying) {
            NumberSet part = uas[u];
            for (const int t : leaving)
                if (!staying.has(t) && !taxa.cooccurring[t].meets(staying)) part.remove(t);
            return part;
        };
        result.push_back(without(younger, older));
        result.push_back(without(older, younger));
        for (Clique &clique : cliques) {
            if (clique.uas.first > u) ++clique.uas.first;
            if (clique.uas.last > u) ++clique.uas.last;
        }
    }
    return result;
}

// For the ranges of one section's levels: 2 for a single association, 0 where a narrower range ends, else 1.
num::TarrayI identify(const num::Vector<Span> &ranges, int associations) {
    num::TarrayD widths;
    num::TarrayI order, flags(ranges.size());
    for (int i = 1; i <= ranges.size(); ++i) {
        widths.push_back(ranges[i].empty() ? -1 : ranges[i].last - ranges[i].first);
        order.push_back(i);
    }
    num::sort2(widths, order);
    NumberSet ends(associations);
    for (const int i : order) {
        const Span range = ranges[i];
        // after() finds the nearest accepted end from range.first upwards, or 0, which lies in no
        // range. After 2..2, the range 1..3 finds the end 2 and keeps the flag 0, while 4..5 finds
        // none and gets 1.
        if (range.empty() || (range.first < range.last && range.has(ends.after(range.first - 1)))) continue;
        flags[i] = range.first == range.last ? 2 : 1;
        ends.add(range.first);
        ends.add(range.last);
    }
    return flags;
}

// The order of each two associations that are identified in one section.
OrderGraph computeBp(const num::TarrayII &BGL) {
    OrderGraph Bp(BGL.rows());
    for (int s = 1; s <= BGL.columns(); ++s)
        for (int i = 1; i <= BGL.rows(); ++i)
            for (int j = i + 1; BGL[i][s] == 2 && j <= BGL.rows(); ++j)
                if (BGL[j][s] == 2) Bp.link(i, j);
    return Bp;
}

} // namespace

Sequence associationsAlong(const num::TarrayI &path, const OrderGraph &BGG, Cliques &cliques,
                           const TaxonGraph &taxa, int threshold) {
    // Cliques are merged into these copies, not into each other, so similarity is always measured
    // against the original cliques.
    NumberSets BGH; // the taxa at each place of the path
    for (const int k : path) BGH.push_back(cliques[k].taxa);
    for (int v = 1; v <= cliques.size(); ++v)
        if (std::ranges::find(path, v) == path.end())
            if (const int p = place(v, path, BGG, cliques, threshold)) BGH[p] |= cliques[v].taxa;

    // The associations once the ranges have no gaps, and once the virtual edges have extended them.
    const NumberSets BG1 = compactlist(setsOf(spansIn(BGH, taxa.size()), BGH.size()), cliques);
    // insertedge needs the ranges in the numbering of BG1, after the contained associations have
    // gone.
    num::Vector<Span> ranges = spansIn(BG1, taxa.size());
    const int virtualEdges = insertedge(ranges, taxa);
    const NumberSets BGM = compactlist(setsOf(ranges, BG1.size()), cliques);
    // The two parts of a split can be equal or lie within a neighbour, hence one more compactlist.
    return {compactlist(residualarcs(BGM, taxa, cliques), cliques), virtualEdges};
}

void correlate(Levels &levels, const NumberSets &uas) {
    for (levelT &level : levels) {
        // An empty level would fit into every association. The ranges are only extended, never
        // reset, so the levels should come with empty ones.
        if (level.taxa.empty()) continue;
        for (int u = 1; u <= uas.size(); ++u)
            if (level.taxa.within(uas[u])) level.uas.include(u);
    }
}

num::TarrayII reproducibility(const Levels &levels, int associations, int sections) {
    num::Vector<num::Vector<Span>> ranges(sections);
    // Keeps the levels of a section in their order, so that flag i belongs to range i below.
    for (const levelT &level : levels) ranges[level.section].push_back(level.uas);
    num::TarrayII BGL(associations, sections);
    for (int s = 1; s <= sections; ++s) {
        const num::TarrayI flags = identify(ranges[s], associations);
        for (int i = 1; i <= flags.size(); ++i)
            for (int u = ranges[s][i].first; flags[i] > 0 && u <= ranges[s][i].last; ++u)
                BGL[u][s] = flags[i];
    }
    return BGL;
}

Biozones reducebiozones(const num::TarrayII &BGL, const NumberSets &uas) {
    const int U = uas.size();
    Biozones zones{computeBp(BGL), {}};
    const NumberSet onPath = setOf(maximumpath(zones.Bp), U);
    // With a single association on the path there is no sequence to merge into.
    if (onPath.count() < 2) return zones;
    // Works on a copy, so the returned Bp keeps only the observed order.
    OrderGraph merged = zones.Bp; // upwards, a merge leads both ways
    for (int v = 1; v <= U; ++v) {
        if (onPath.has(v)) continue;
        // Associations already above or below v can't be merged with it. The merges enter only
        // `above`, so findsuccessors follows them while findpredecessors sees just the edges of
        // Bp.
        const NumberSet beside = onPath - merged.findpredecessors(v) - merged.findsuccessors(v);
        const int w = mostSimilar(
            uas[v], beside, [&](int u) -> auto & { return uas[u]; });
        if (w == 0) continue;
        zones.merges.push_back({std::min(v, w), std::max(v, w)});
        merged.above[v].add(w);
        merged.above[w].add(v);
    }
    return zones;
}

num::Matrix<Membership> prepareUA(const NumberSets &uas, const Cliques &cliques, const Levels &levels,
                                  int taxa) {
    num::Matrix<Membership> table(uas.size(), taxa);
    NumberSet placed(taxa);
    // Inferred is written first, so that the samples can then overwrite it with Observed.
    for (int u = 1; u <= uas.size(); ++u) {
        placed |= uas[u];
        for (const int t : uas[u]) table[u][t] = Membership::Inferred;
    }
    for (const levelT &level : levels)
        if (!level.uas.empty() && level.uas.first == level.uas.last)
            for (const int t : level.origtaxa) table[level.uas.first][t] = Membership::Observed;

    // The reversed start lets min and max take over the first range they meet, and a taxon without
    // an unmerged clique gets no cells. Ranges of several cliques are joined: 2..3 and 5..5 also
    // mark 4.
    num::Vector<Span> fits(taxa, {uas.size() + 1, 0});
    for (const Clique &clique : cliques)
        if (clique.uas.first > 0)
            for (const int t : clique.taxa - placed)
                fits[t] = {std::min(fits[t].first, clique.uas.first),
                           std::max(fits[t].last, clique.uas.last)};
    for (int t = 1; t <= taxa; ++t)
        for (int u = fits[t].first; u <= std::min(fits[t].last, uas.size()); ++u)
            table[u][t] = Membership::Unmerged;
    return table;
}

} // namespace stratigraphy::unitary
