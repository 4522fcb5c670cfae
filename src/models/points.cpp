/*
 * Small calculations that several fits can share: counting distinct values, projection, bootstrap
 * limits and the terms of Akaike's criterion. What cannot be computed comes back as notAvailable
 * from the Akaike functions, and that NaN carries through later sums.
 */
#include "models/points.h"

#include "numerics/parallel.h"
#include "numerics/resampling/percentilelimits.h"
#include "numerics/resampling/repetition.h"

#include <cmath>
#include <set>

namespace models {

int differentValues(Values x, int enough) {
    std::set<double> found;
    for (auto value = x.begin(); value != x.end() && std::ssize(found) < enough; ++value)
        found.insert(*value);
    return static_cast<int>(found.size());
}

// The direction must not be all zeros. Taking (1, 1) out of (3, 1) returns 4 / 2 = 2 and leaves
// (1, -1).
double takeOut(TarrayD &from, Values direction) {
    const double multiple = dot(from, direction) / dot(direction, direction);
    addScaled(from, -multiple, direction);
    return multiple;
}

// Needs at least one replicate, and equal lengths. Each position writes its own two elements, so
// the threads need no lock.
Band percentileBand(const std::vector<TarrayD> &replicates) {
    const int positions = replicates.front().size();
    Band band{TarrayD(positions), TarrayD(positions)};
    num::Context uninterrupted;
    num::inParallel(positions, uninterrupted, [&](int j) {
        TarrayD values;
        for (const TarrayD &replicate : replicates) values.push_back(replicate[j]);
        const num::Interval limits = num::percentileLimits(values, num::RankRule::OfCountPlusOne);
        band.lower[j] = limits.lower;
        band.upper[j] = limits.upper;
    });
    return band;
}

// The exchange sets the new upper limit while the old lower one is still there. Around the
// estimate 10, limits 7 and 12 become 8 and 13.
Band mirrored(Band band, Values estimates) {
    for (int j = 1; j <= estimates.size(); ++j)
        band.lower[j] = 2 * estimates[j] - std::exchange(band.upper[j], 2 * estimates[j] - band.lower[j]);
    return band;
}

double akaikePenalty(int k, int n) {
    return n > k + 1 ? 2 * k + 2.0 * k * (k + 1) / (n - k - 1) : notAvailable;
}

double akaikeDeviance(double squares, Values y) {
    const double variance = squares / y.size();
    // The root brings the variance to the unit of y, in which rounding is measured; an exact fit
    // would otherwise give the logarithm of 0.
    return std::sqrt(variance) > num::roundingError(y) ? y.size() * std::log(variance) : notAvailable;
}

} // namespace models
