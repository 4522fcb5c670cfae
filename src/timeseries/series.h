// A series of values in time, and what the spectral analyses do to it first.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <vector>

namespace timeseries {

struct TimeSeries {
    num::TarrayD t, x; // ascending times; no value is missing
};

inline constexpr auto zeroVarianceInColumn = "Zero variance in column";
inline constexpr auto noSpreadInTimes = "No spread in data";
inline constexpr auto tooLargeValuesInSeries = "Values too large";
inline constexpr auto tooFewValuesInSeries = "Too few values";

// The values at the times 1..n.
TimeSeries evenSeries(num::Values x);

// Whether all steps between ascending times are the same, to a thousandth.
bool isEvenlySpaced(num::Values times);

// The values less their least-squares line. Fails when the times are all equal, or when nothing but rounding
// errors is left.
num::TarrayD detrendedValues(const TimeSeries &series, num::Context &context);

// The mean interval between ascending times. Fails when they are all equal, or too far apart.
double meanEventInterval(num::Values times, num::Context &context);

// The squared moduli of the Fourier transform of values padded with zeros to nfft, a power of 2, at the
// nfft/2 + 1 frequencies from 0 to half the sampling rate.
num::TarrayD squaredTransform(const std::vector<double> &values, int nfft);

} // namespace timeseries
