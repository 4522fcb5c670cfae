#include "windows/shared/groupcodes.h"

#include "numerics/decimals.h"
#include "numerics/distributions/distributions.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"

#include <map>
#include <ranges>

namespace {

using Levels = std::map<double, int>; // and how often each occurs

// Nothing when there are too many for groups.
Levels levelsOf(num::Values values) {
    constexpr std::size_t mostGroups = 10;
    Levels levels;
    for (const double value : values) {
        ++levels[value];
        if (levels.size() > mostGroups) return {};
    }
    return levels;
}

// As in a planned experiment. Scores, counts and rounded measurements have rare values, too.
bool areEquallyCommon(const Levels &levels) {
    const auto [rarest, commonest] = std::ranges::minmax(levels | std::views::values);
    return rarest >= 4 && 4 * rarest >= 3 * commonest;
}

bool mayBeCodes(const Levels &levels) {
    const auto isWhole = [](double value) { return value == std::trunc(value); };
    return levels.size() > 1 && std::ranges::min(levels | std::views::values) > 1
        && (std::ranges::all_of(levels | std::views::keys, isWhole) || areEquallyCommon(levels));
}

// Counts vary at least as much as a Poisson distribution.
bool areTooAlikeForCounts(num::Values values) {
    constexpr double byChance = 0.001;
    const double mean = num::mean(values), df = values.size() - 1;
    return mean > 0 && 1 - num::pChiSquare(df * num::variance(values) / mean, df) < byChance;
}

// Few scales have only two or three steps. With more, codes are told by how often each occurs.
bool areHardlyScores(const Levels &levels, num::Values values, bool besideCounts) {
    const double first = levels.begin()->first, last = levels.rbegin()->first;
    if (levels.size() > 3) return areEquallyCommon(levels);
    if (first != 0 && first != 1) return false;
    return last == first + static_cast<double>(levels.size()) - 1
        && (first == 1 || !besideCounts || areTooAlikeForCounts(values));
}

// As of dishes with three seeds each, or of a case and its two controls in turn.
bool areSamplesOfFixedSize(const num::TarrayDD &counts) {
    for (int row = 3; row <= counts.rows(); ++row)
        if (num::total(counts[row]) != num::total(counts[row - 2])) return false;
    return true;
}

} // namespace

QStringList codesOfGroups(const Samples &samples) {
    std::vector<std::pair<const Sample *, Levels>> candidates;
    int others = 0, withZeros = 0, withManyZeros = 0;
    bool areWhole = true;
    double lowest = INFINITY, highest = -INFINITY, steps = 1;
    for (const Sample &sample : samples) {
        const num::TarrayD &values = sample.values;
        if (const Levels levels = levelsOf(values); mayBeCodes(levels)) {
            candidates.emplace_back(&sample, levels);
        } else {
            const auto zeros = std::ranges::count(values, 0);
            ++others;
            withZeros += zeros > 0;
            withManyZeros += 20 * zeros > values.size();
            areWhole = areWhole && num::stepsIn1(values) == 1;
        }
        lowest = std::min(lowest, std::ranges::min(values));
        highest = std::max(highest, std::ranges::max(values));
        steps = std::max(steps, num::stepsIn1(values));
    }
    const double range = std::nearbyint((highest - lowest) * steps);
    const bool arePresences = range <= 1;
    const bool areScores = range < 10;                                                // or replicates
    const bool besideCounts = areWhole ? withZeros > 0 : 2 * withManyZeros >= others; // or percentages
    if (others == 0 || arePresences) return {};

    QStringList codes;
    for (const auto &[sample, levels] : candidates)
        if (areHardlyScores(levels, sample->values, besideCounts)
            || (!areScores && !(besideCounts && levels.contains(0))))
            codes.append(sample->name);
    return codes;
}

bool areCodesOfRows(const num::TarrayDD &table) {
    constexpr int many = 10;
    if (table.rows() < many || table.columns() < 2 || areSamplesOfFixedSize(table)) return false;
    const num::Values values = num::allValues(table);
    if (std::ranges::all_of(values, [](double x) { return x == 0 || x == 1; })) return true;
    bool areAlike = false;
    for (int j = 1; j <= table.columns(); ++j) {
        const num::TarrayD column = table.column(j);
        if (!mayBeCodes(levelsOf(column))) return false;
        areAlike = areAlike || areTooAlikeForCounts(column);
    }
    return areAlike;
}
