#include "stratigraphy/unitary/levels.h"

#include "stratigraphy/unitary/ordergraph.h"

namespace stratigraphy::unitary {

namespace {

int numsections(const Levels &levels) { return levels.empty() ? 0 : levels[levels.size()].section; }

// The level next above (-1) or below (1) in the same section, or 0.
int neighbour(const Levels &levels, int level, int direction) {
    const int next = level + direction;
    return next >= 1 && next <= levels.size() && levels[next].section == levels[level].section ? next : 0;
}

num::TarrayI levelsNamed(const Levels &levels, const QString &name) {
    num::TarrayI found;
    for (int level = 1; level <= levels.size() && !name.isEmpty(); ++level)
        if (levels[level].levelabel == name) found.push_back(level);
    return found;
}

// A side without a level is 0.
markerlinkT locate(const Levels &levels, const markerT &marker, QString &problem) {
    const num::TarrayI above = levelsNamed(levels, marker.abovesample),
                       below = levelsNamed(levels, marker.belowsample);
    const QString given = marker.abovesample.isEmpty() ? marker.belowsample : marker.abovesample;
    if (given.isEmpty())
        problem = "Marker bed above and below sample are blank";
    else if (above.empty() && below.empty())
        problem = "Marker bed sample " + given + " not found";
    else if (above.size() > 1 || below.size() > 1)
        problem = "Marker bed sample " + (above.size() > 1 ? given : marker.belowsample) + " not unique";
    else if (above.size() == below.size())
        problem = "Both below and above sample given for marker bed - exiting";
    else if (below.empty())
        return {above[1], neighbour(levels, above[1], 1)};
    else
        return {neighbour(levels, below[1], -1), below[1]};
    return {};
}

num::TarrayI maximalAmong(const Levels &levels, const num::TarrayI &candidates) {
    NumberSets sets;
    for (const int level : candidates) sets.push_back(levels[level].taxa);
    num::TarrayI maximal = maximalSets(sets);
    for (int &place : maximal) place = candidates[place];
    return maximal;
}

} // namespace

Levels readLevels(const Tmyarray &arr, const num::TarrayI &seclist) {
    Levels levels;
    for (int section = 1; section <= seclist.size(); ++section)
        for (int row = 1; row <= arr.numrows; ++row) {
            if (arr.group1nums[row] != seclist[section]) continue;
            NumberSet taxa(arr.numcolumns);
            for (int t = 1; t <= arr.numcolumns; ++t)
                if (arr.arr[row][t] > 0 && !num::isMissing(arr.arr[row][t])) taxa.add(t);
            levels.push_back({section, arr.rownames[row - 1], taxa, taxa});
        }
    return levels;
}

std::vector<markerlinkT> makemarkerlinklist(const Levels &levels, const QList<markerT> &markers,
                                            QString &problem) {
    std::vector<markerlinkT> beds, links;
    for (const markerT &marker : markers) {
        beds.push_back(locate(levels, marker, problem));
        if (!problem.isEmpty()) return {};
    }
    for (int i = 0; i < markers.size(); ++i)
        for (int j = 0; j < markers.size(); ++j)
            if (i != j && markers[i].markername == markers[j].markername && beds[i].abovelevel
                && beds[j].belowlevel)
                links.push_back({beds[i].abovelevel, beds[j].belowlevel});
    return links;
}

void removeEndemicTaxa(Levels &levels, int taxa) {
    num::Vector<Span> sections(taxa);
    for (const levelT &level : levels)
        for (const int t : level.origtaxa) sections[t].include(level.section);
    NumberSet endemic(taxa);
    for (int t = 1; t <= taxa; ++t)
        if (sections[t].first == sections[t].last) endemic.add(t);
    for (levelT &level : levels) level.taxa = level.origtaxa -= endemic;
}

std::optional<Succession> succession(const Levels &levels, const std::vector<markerlinkT> &links) {
    OrderGraph graph(levels.size());
    for (int level = 1; level <= levels.size(); ++level)
        if (const int lower = neighbour(levels, level, 1)) graph.link(lower, level);
    for (const markerlinkT &link : links) graph.link(link.belowlevel, link.abovelevel);

    Succession result{bottomUp(graph), num::TarrayII(levels.size(), numsections(levels))};
    if (result.topDown.size() < levels.size()) return std::nullopt;
    for (const int level : result.topDown) {
        const auto note = [&](int lower) {
            int &first = result.firstBelow[level][levels[lower].section];
            if (first == 0 || lower < first) first = lower;
        };
        for (const int lower : graph.below[level]) {
            note(lower);
            for (const int deeper : result.firstBelow[lower])
                if (deeper) note(deeper);
        }
    }
    std::reverse(result.topDown.begin(), result.topDown.end());
    return result;
}

void fillRanges(Levels &levels, const Succession &succession) {
    NumberSets foundabove;
    for (const levelT &level : levels) foundabove.push_back(level.origtaxa);
    NumberSets foundbelow = foundabove;
    const num::TarrayI &order = succession.topDown;
    for (const int level : order)
        for (const int lower : succession.firstBelow[level])
            if (lower) foundabove[lower] |= foundabove[level];
    for (int i = order.size(); i >= 1; --i) {
        const int level = order[i];
        for (const int lower : succession.firstBelow[level])
            if (lower) foundbelow[level] |= foundbelow[lower];
        levels[level].taxa = foundabove[level] & foundbelow[level];
    }
}

num::TarrayI local_maximal_horizons(const Levels &levels) {
    num::TarrayI horizons, section;
    for (int level = 1; level <= levels.size(); ++level) {
        section.push_back(level);
        if (neighbour(levels, level, 1)) continue;
        for (const int horizon : maximalAmong(levels, section)) horizons.push_back(horizon);
        section = {};
    }
    return horizons;
}

num::TarrayI residual_maximal_horizons(const Levels &levels, const num::TarrayI &local) {
    return maximalAmong(levels, local);
}

} // namespace stratigraphy::unitary
