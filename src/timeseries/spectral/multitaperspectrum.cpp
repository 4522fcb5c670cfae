/*
 * Computes a multitaper spectrum and two periodograms on one frequency grid, so that they can be
 * compared point by point. The series is detrended once, and all three start from these residuals,
 * padded to the same length. The smoothed periodogram is derived from the simple one, which must
 * therefore come first.
 */
#include "timeseries/spectral/multitaperspectrum.h"

#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"
#include "timeseries/series.h"

#include <bit>
#include <cmath>
#include <numbers>

namespace timeseries {

namespace {

// Weight k = 0..n-1 of a split cosine bell.
double get_cos_taper(int n, int k, double share) {
    // For n = 100 and a share of 0.05, m is 4: the weights rise as 0, 0.10, 0.35, 0.65, 0.90 and
    // reach 1 at k = 5. The end mirrors this.
    const int m = static_cast<int>((n - 2) * share);
    const auto rising = [m](int i) { return (1 - std::cos(i * std::numbers::pi / (m + 1))) / 2; };
    if (k >= n - m - 2) return rising(n - k - 1);
    return k <= m ? rising(k) : 1;
}

num::TarrayD taperedPeriodogram(std::vector<double> values, int klen) {
    const int n = static_cast<int>(values.size());
    // Dividing the values by n divides their squared transform by n^2. The vector is the
    // function's own copy.
    for (int i = 0; i < n; ++i) values[i] *= get_cos_taper(n, i, 0.05) / n;
    return squaredTransform(values, klen);
}

// The first and the last frequency stay out of the means.
num::TarrayD runningMean(const num::TarrayD &power, int half) {
    num::TarrayD smoothed = power;
    for (int i = 1; i <= power.size(); ++i) {
        // With half = 2 the first frequency gets the mean of the second and third. With half = 0
        // its window is empty, and it keeps the power copied above.
        const int first = std::max(i - half, 2), last = std::min(i + half, power.size() - 1);
        if (first <= last) smoothed[i] = num::mean({&power[first], last - first + 1});
    }
    return smoothed;
}

} // namespace

num::MtmSpectrum adaptiveSpectrum(const std::vector<double> &values, const num::Tapers &tapers, int klen) {
    num::Context neverFails;
    return num::mtmspectrum(values, tapers, num::MtmKind::adaptive, num::MtmNorm::npts, 1, klen, neverFails);
}

MultitaperAnalysis multitaperAnalysis(num::Values x, int tapers, num::Context &context) {
    const int n = x.size();
    if (n < tapers) context.fail(tooFewValuesInSeries);
    const num::TarrayD residuals = detrendedValues(evenSeries(x), context);
    // One test serves both the short series and a failure of the detrending.
    if (context.failed()) return {};
    const std::vector<double> values(residuals.begin(), residuals.end());
    // At least twice the length of the series: 100 values give 256, and so 129 frequencies in
    // steps of 1/256 up to 0.5.
    const int klen = 2 * static_cast<int>(std::bit_ceil(values.size()));

    MultitaperAnalysis result;
    result.freqvec = num::evenSteps(0, klen / 2 + 1, 1.0 / klen);
    auto [spec, dof, Fvalues] = adaptiveSpectrum(values, num::multitap(n, tapers, multitaperBandwidth), klen);
    result.spec = std::move(spec);
    result.dof = std::move(dof);
    result.Fvalues = std::move(Fvalues);
    result.naive_spec2 = taperedPeriodogram(values, klen);
    // For 100 values the band is 3 * 256 / 100, cut to 7 steps. Half of it is 3, so the mean runs
    // over 7 frequencies.
    result.smoothspec = runningMean(result.naive_spec2, static_cast<int>(multitaperBandwidth * klen / n) / 2);

    constexpr double criticalF[][2] = {{6.94, 18.0}, {5.14, 10.92}, {4.46, 8.65}};
    // The rows belong to 3, 4 and 5 tapers; another number would read outside the table.
    result.p95level = criticalF[tapers - 3][0];
    result.p99level = criticalF[tapers - 3][1];
    return result;
}

} // namespace timeseries
