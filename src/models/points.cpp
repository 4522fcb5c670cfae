#include "models/points.h"

#include "numerics/linearalgebra/kernels.h"
#include "numerics/parallel.h"
#include "numerics/resampling/percentilelimits.h"
#include "numerics/resampling/repetition.h"

#include <cmath>

namespace models {

TarrayD less(Values x, double subtracted) {
    return mapped(x, [&](double value) { return value - subtracted; });
}

TarrayD differences(Values x) {
    TarrayD steps;
    for (int i = 2; i <= x.size(); ++i) steps.push_back(x[i] - x[i - 1]);
    return steps;
}

double dot(Values x, Values y) { return num::dot(x.begin(), y.begin(), std::size_t(x.size())); }

double takeOut(TarrayD &from, Values direction) {
    const double multiple = dot(from, direction) / dot(direction, direction);
    num::addScaled(from.begin(), -multiple, direction.begin(), std::size_t(from.size()));
    return multiple;
}

num::Interval rangeOf(Values x) {
    const auto [smallest, largest] = std::minmax_element(x.begin(), x.end());
    return {*smallest, *largest};
}

bool allEqual(Values x) { return std::adjacent_find(x.begin(), x.end(), std::not_equal_to()) == x.end(); }

bool allFinite(Values x) {
    return std::all_of(x.begin(), x.end(), [](double value) { return std::isfinite(value); });
}

TarrayD evenlySpaced(num::Interval range, int count) {
    TarrayD x(count);
    for (int i = 1; i <= count; ++i) x[i] = std::lerp(range.lower, range.upper, (i - 1.0) / (count - 1));
    return x;
}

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
    return std::sqrt(variance) > num::roundingError(y) ? y.size() * std::log(variance) : notAvailable;
}

} // namespace models
