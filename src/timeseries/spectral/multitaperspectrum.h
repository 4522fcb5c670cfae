// Thomson's (1982) adaptive multitaper spectrum of a detrended, evenly spaced series, with a time-bandwidth
// product of 3, and the periodograms to compare it with. Squared transforms are divided by n^2.
#pragma once

#include "numerics/statistics/multitaper.h"

namespace timeseries {

struct MultitaperAnalysis {
    num::TarrayD freqvec;
    num::TarrayD spec, Fvalues, dof;
    num::TarrayD naive_spec2;          // the periodogram, with 5% of each end tapered by a cosine
    num::TarrayD smoothspec;           // its running mean over half the tapers' band
    double p95level = 0, p99level = 0; // of F
};

inline constexpr double multitaperBandwidth = 3;

// Takes 3, 4 or 5 tapers.
MultitaperAnalysis multitaperAnalysis(num::Values x, int tapers, num::Context &context);

// The adaptive spectrum of as many values as the tapers are long, padded to klen.
num::MtmSpectrum adaptiveSpectrum(const std::vector<double> &values, const num::Tapers &tapers, int klen);

} // namespace timeseries
