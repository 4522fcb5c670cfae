#include "timeseries/spectral/rednoise.h"

#include "numerics/statistics/pearson.h"
#include "numerics/vectors.h"
#include "timeseries/spectral/lomb.h"

#include <cmath>

namespace timeseries {

static num::TarrayD withoutSinusoid(const TimeSeries &series, double frequency) {
    const Phasors wave(series.t, frequency, 0);
    num::TarrayD rest = series.x;
    const auto [cosine, sine] =
        wave.basis().coefficients(num::dot(rest, wave.cosines), num::dot(rest, wave.sines));
    num::addScaled(rest, -cosine, wave.cosines);
    num::addScaled(rest, -sine, wave.sines);
    return rest;
}

// Its frequency, from the Fourier transform of the values at the nearest of 4n even times.
static double highestPeak(const TimeSeries &series) {
    const auto &[t, x] = series;
    const int n = x.size(), last = 4 * (n - 1);
    const double steps = last / (t[n] - t[1]);
    std::vector<double> values(static_cast<std::size_t>(last) + 1);
    for (int i = 1; i <= n; ++i) values[static_cast<std::size_t>(std::lround((t[i] - t[1]) * steps))] += x[i];
    int nfft = 1;
    while (nfft < 8 * last) nfft *= 2;
    const num::TarrayD power = squaredTransform(values, nfft);
    const num::Values upToNyquist = power.head(nfft / 8 + 1);
    return double(std::ranges::max_element(upToNyquist) - upToNyquist.begin()) / nfft * steps;
}

bool mayBeRedNoise(const TimeSeries &series) {
    const auto &[t, x] = series;
    const int n = x.size();
    num::TarrayD rest = x;
    for (int cycles = 0; cycles < 5; ++cycles) {
        const double peak = highestPeak({t, rest});
        num::TarrayD without = withoutSinusoid({t, rest}, peak);
        const double share = 1 - num::dot(without, without) / num::dot(rest, rest);
        // Red noise has no cycles so regular. One peak of white noise in twenty is as high.
        const bool isCycle = (t[n] - t[1]) * peak >= 3 && (n - 1) * share / 2 > std::log(2 * n / 0.05);
        if (isCycle || cycles == 0) rest = std::move(without);
        if (!isCycle) break;
        // What is left of cycles is alike for want of their exact frequencies.
        if (num::dot(rest, rest) < 0.15 * num::dot(x, x)) return false;
    }
    // Below 0.1 hardly more than the usual share of series is found significant.
    return num::pearsonr(rest.head(n - 1), {rest.begin() + 1, n - 1}) > std::max(0.1, 1.64 / std::sqrt(n));
}

double redness(num::Values x, num::Context &context) {
    const TimeSeries series{num::evenSteps(1, x.size()), detrendedValues(evenSeries(x), context)};
    if (context.failed() || !mayBeRedNoise(series)) return 0;
    const num::TarrayD &y = series.x;
    return num::pearsonr(y.head(y.size() - 1), {y.begin() + 1, y.size() - 1});
}

} // namespace timeseries
