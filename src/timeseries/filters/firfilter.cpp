/*
 * Designs filters from band edges, measures their gain and applies them to a series. The edges
 * should pass through withFittingEdges before computeFilter turns them into bands for remez; the
 * resulting taps then serve filterResponse and filterData. Frequencies are in cycles per sample,
 * up to 0.5.
 */
#include "timeseries/filters/firfilter.h"

#include "numerics/fitting/linefit.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"
#include "timeseries/series.h"

#include <bit>
#include <cmath>

namespace timeseries {

FilterDesign withFittingEdges(FilterDesign design) {
    double &f1 = design.startfreq, &f2 = design.endfreq;
    // Leaves at least 0.005 for the band that starts one transition above the edge.
    const double highest = 0.495 - design.transition;
    const auto inside = [highest](double edge) { return std::min(edge <= 0 ? 0.01 : edge, highest); };
    if (design.type == FilterType::Lowpass) {
        f1 = 0;
        f2 = inside(f2);
    } else if (design.type == FilterType::Highpass) {
        f1 = inside(f1);
        f2 = 0.5;
    } else {
        // The lower limit keeps 0.005 for the band below. With transition 0.02, a start of 0 moves
        // to 0.025.
        f1 = std::clamp(f1, lowestBand(design.transition), highest - 0.01);
        f2 = std::min(f2, highest);
        // The start is at most highest - 0.01, so the widened band still fits.
        if (f2 <= f1 + 1e-9) f2 = f1 + (design.type == FilterType::Bandpass ? 0.01 : 0.005);
    }
    return design;
}

FirFilter computeFilter(const FilterDesign &design) {
    const auto pass = [](double low, double high) { return FilterBand{low, high, 1, 1}; };
    const auto stop = [](double low, double high) { return FilterBand{low, high, 0, 5}; };
    const auto [type, tapn, f1, f2, transition] = design;
    switch (type) {
    case FilterType::Lowpass:
        return remez(tapn, {pass(0, f2), stop(f2 + transition, 0.5)});
    case FilterType::Highpass:
        return remez(tapn, {stop(0, f1), pass(f1 + 0.01, 0.5)});
    case FilterType::Bandpass:
        return remez(tapn, {stop(0, f1 - transition), pass(f1, f2), stop(f2 + transition, 0.5)});
    case FilterType::Bandstop:
        break;
    }
    return remez(tapn, {pass(0, f1 - transition), stop(f1, f2), pass(f2 + transition, 0.5)});
}

num::TarrayD filterResponse(num::Values h) {
    // 67 taps are rounded up to 128, which makes 4096 points and 2048 gains.
    const int nfft = 32 * static_cast<int>(std::bit_ceil(unsigned(h.size())));
    num::TarrayD gain = squaredTransform({h.begin(), h.end()}, nfft);
    gain.resize(nfft / 2);
    for (double &value : gain) value = std::sqrt(value);
    return gain;
}

bool hasTrend(num::Values x) {
    const auto line = num::linfit(num::evenSteps(1, x.size()), x);
    // For the values 1 to 10 the line rises by 9 and the limit is about 4.2, so they have a trend.
    return line && std::abs(line->b) * (x.size() - 1) > 1.4 * num::stdev(x);
}

num::TarrayD filterData(num::Values x, num::Values h) {
    const int half = h.size() / 2;
    const auto output = [&](int i) {
        double sum = 0;
        // Cutting j to the series makes it 0 outside. With 5 taps, output 1 uses x[1] to x[3] with
        // h[3] to h[1], so the middle tap meets the sample itself.
        for (int j = std::max(1, i + half + 1 - h.size()); j <= std::min(x.size(), i + half); ++j) {
            if (num::isMissing(x[j])) return num::missing;
            sum += h[i + half + 1 - j] * x[j];
        }
        return sum;
    };
    num::TarrayD filtered(x.size());
    for (int i = 1; i <= x.size(); ++i) filtered[i] = output(i);
    return filtered;
}

} // namespace timeseries
