// Lomb's normalised periodogram of a detrended series, oversampled eight times, up to twice the average
// Nyquist frequency, with the false-alarm probabilities of Press and Rybicki (1989).
#pragma once

#include "timeseries/series.h"

namespace timeseries {

struct LombPeriodogram {
    num::TarrayD px2, py2;         // frequencies and their powers
    int jmax = 1;                  // the highest peak up to 0.98 times the average Nyquist frequency
    double prob = 1;               // that white noise has a peak as high
    double sig001 = 0, sig005 = 0; // the powers with such a probability of 0.01 and 0.05
};

LombPeriodogram lombPeriodogram(const TimeSeries &series, num::Context &context);

} // namespace timeseries
