/*
 * Prepares series for spectral analysis and rejects those without spread or with values too large
 * to sum. Failures are recorded in the context, which callers have to check, as detrendedValues()
 * and meanEventInterval() may return numbers even then.
 */
#include "timeseries/series.h"

#include "numerics/resampling/repetition.h"
#include "numerics/statistics/fourier.h"
#include "numerics/statistics/multitaper.h"
#include "numerics/vectors.h"

#include <algorithm>
#include <cmath>

namespace timeseries {

static constexpr double largest = 1e100; // whose powers can still be summed

TimeSeries evenSeries(num::Values x) { return {num::evenSteps(1, x.size()), num::TarrayD(x)}; }

bool isEvenlySpaced(num::Values times) {
    const int n = times.size();
    const double step = n > 1 ? (times[n] - times[1]) / (n - 1) : 0;
    // Each step is compared with the mean one: the times 0, 1, 2.01 have a mean step of 1.005,
    // which both steps miss by 0.005, more than the 0.001005 allowed. A single time has no steps
    // and passes.
    const auto differs = [step](double a, double b) { return std::abs(b - a - step) > 1e-3 * step; };
    return std::adjacent_find(times.begin(), times.end(), differs) == times.end();
}

num::TarrayD detrendedValues(const TimeSeries &series, num::Context &context) {
    const auto &[t, x] = series;
    const int n = t.size();
    if (t[n] == t[1]) {
        context.fail(noSpreadInTimes);
        return {};
    }
    num::TarrayD residuals = x;
    num::detrend(t, residuals);
    num::detrend(t, residuals); // the line that the rounding of long sums has left

    const double slope = std::abs((x[n] - x[1]) / (t[n] - t[1]));
    // An error in a time shifts the line's value there by the slope times that error.
    const double rounding = num::roundingError(x) + slope * num::roundingError(t);
    const auto within = [&](double limit) {
        return std::ranges::all_of(residuals, [limit](double value) { return std::abs(value) <= limit; });
    };
    // As within() asks for values inside the limit, a NaN residual fails here too.
    if (!within(largest) || t[n] - t[1] > largest) context.fail(tooLargeValuesInSeries);
    if (within(std::max(rounding, 1 / largest))) context.fail(zeroVarianceInColumn);
    return residuals;
}

double meanEventInterval(num::Values times, num::Context &context) {
    const int n = times.size();
    const double interval = n > 1 ? (times[n] - times[1]) / (n - 1) : 0;
    if (interval > largest) context.fail(tooLargeValuesInSeries);
    if (interval < 1 / largest) context.fail(noSpreadInTimes);
    return interval;
}

num::TarrayD squaredTransform(const std::vector<double> &values, int nfft) {
    // The first two numbers are the real terms at frequency 0 and at half the sampling rate; pairs
    // of real and imaginary parts follow. For nfft = 8 the pairs 2-3, 4-5 and 6-7 fill squares 2
    // to 4.
    const std::vector<double> packed = num::taperedspectra(values, nfft);
    num::TarrayD squares(nfft / 2 + 1);
    squares[1] = packed[0] * packed[0];
    for (int k = 1; k < nfft / 2; ++k)
        squares[k + 1] = packed[2 * k] * packed[2 * k] + packed[2 * k + 1] * packed[2 * k + 1];
    squares[nfft / 2 + 1] = packed[1] * packed[1];
    return squares;
}

} // namespace timeseries
