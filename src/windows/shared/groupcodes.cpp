#include "windows/shared/groupcodes.h"

#include <map>
#include <ranges>

namespace {

using Levels = std::map<double, int>; // and how often each occurs

Levels levelsOf(num::Values values) {
    constexpr std::size_t enough = 20; // for measurements
    Levels levels;
    for (const double value : values) {
        ++levels[value];
        if (levels.size() == enough) break;
    }
    return levels;
}

bool areWhole(num::Values values) {
    return std::ranges::all_of(values, [](double value) { return value == std::trunc(value); });
}

} // namespace

QStringList codesOfGroups(const Samples &samples) {
    std::vector<Levels> levels;
    std::size_t most = 0;
    bool haveZeros = false, haveFractions = false;
    for (const auto &[name, values] : samples) {
        levels.push_back(levelsOf(values));
        most = std::max(most, levels.back().size());
        haveZeros = haveZeros || (levels.back().size() > 2 && std::ranges::count(values, 0) > 0);
        haveFractions = haveFractions || !areWhole(values);
    }
    const bool areCounts = haveZeros && !haveFractions;

    QStringList codes;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const bool areFew = levels[i].size() > 1 && 2 * levels[i].size() <= most;
        if (!areFew) continue;
        const auto [rarest, commonest] = std::ranges::minmax(levels[i] | std::views::values);
        const bool mayBeCount = areCounts && levels[i].contains(0);
        // Neither rare species nor coarse measurements have equally common values.
        if ((rarest > 1 && areWhole(samples[i].values) && !mayBeCount)
            || (rarest >= 10 && 5 * rarest >= 3 * commonest))
            codes.append(samples[i].name);
    }
    return codes;
}
