#include "multivariate/sequencestats.h"

#include "numerics/distances/nucleotides.h"

#include <cmath>

namespace multivariate {

namespace {

struct Changes {
    double transitions, transversions, all; // shares of the positions without a gap
};

Changes changesBetween(num::Values a, num::Values b) {
    int common = 0, differing = 0, transitions = 0;
    for (int k = 1; k <= a.size(); ++k) {
        const double x = a[k], y = b[k];
        if (num::isMissing(x) || num::isMissing(y)) continue;
        ++common;
        differing += x != y;
        transitions += num::isTransition(x, y);
    }
    const double n = common;
    return {transitions / n, (differing - transitions) / n, differing / n};
}

bool hasDifferentBases(num::Values site) {
    const double *first = std::ranges::find_if_not(site, num::isMissing);
    return std::any_of(first, site.end(), [&](double x) { return !num::isMissing(x) && x != *first; });
}

void addComposition(const num::TarrayDD &sequences, SequenceStatistics &result) {
    const double rows = sequences.rows();
    const double *first = sequences.data(), *last = sequences[sequences.rows()].end();
    result.gaps = std::count(first, last, num::missing) / rows;
    for (int code = 1; code <= 4; ++code) result.bases[code - 1] = std::count(first, last, code) / rows;
    for (int k = 1; k <= sequences.columns(); ++k) {
        const num::TarrayD site = sequences.column(k);
        const bool isPolymorphic = std::ranges::count(site, site[1]) < rows;
        result.polymorphic += isPolymorphic;
        result.onlyByGaps += isPolymorphic && !hasDifferentBases(site);
    }
}

} // namespace

SequenceStatistics sequenceStatistics(const num::TarrayDD &sequences, num::Context &context) {
    SequenceStatistics result;
    addComposition(sequences, result);

    const double pairs = sequences.rows() * (sequences.rows() - 1.0) / 2;
    for (int i = 2; i <= sequences.rows() && !context.stopAsked(); ++i) {
        for (int j = 1; j < i; ++j) {
            const Changes changes = changesBetween(sequences[i], sequences[j]);
            const double distance = changes.all < 0.75 ? -0.75 * std::log1p(-4 * changes.all / 3) : NAN;
            result.p += changes.all;
            result.transitions += changes.transitions;
            result.transversions += changes.transversions;
            result.jukesCantor += distance;
            result.maxJukesCantor = std::max(result.maxJukesCantor, distance);
        }
        context.progress(i * (i - 1.0) / 2 / pairs);
    }
    for (double *sum : {&result.p, &result.transitions, &result.transversions, &result.jukesCantor})
        *sum /= pairs;
    if (std::isnan(result.jukesCantor)) result.maxJukesCantor = NAN;
    return result;
}

} // namespace multivariate
