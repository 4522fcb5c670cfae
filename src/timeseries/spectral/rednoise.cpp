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

bool mayBeRedNoise(const TimeSeries &series, double peak, const HighestPeak &highestPeak) {
    const auto &[t, x] = series;
    const int n = x.size();
    num::TarrayD rest = x;
    for (int cycles = 0; cycles < 5; ++cycles) {
        if (cycles > 0) peak = highestPeak(rest);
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
    if (context.failed()) return 0;
    const num::TarrayD &y = series.x;
    int nfft = 1;
    while (nfft < 4 * y.size()) nfft *= 2;
    const auto highestPeak = [nfft](const num::TarrayD &rest) {
        const num::TarrayD power = squaredTransform({rest.begin(), rest.end()}, nfft);
        return double(std::ranges::max_element(power) - power.begin()) / nfft;
    };
    if (!mayBeRedNoise(series, highestPeak(y), highestPeak)) return 0;
    return num::pearsonr(y.head(y.size() - 1), {y.begin() + 1, y.size() - 1});
}

} // namespace timeseries
