// Pearson's correlation of evenly spaced series at lags up to half their length. Each lag has the means and
// sums of squares of the complete pairs in the stretches that overlap (Davis 1986), not those of the whole
// series.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace timeseries {

// From lag 0 on; missing where there are no pairs, r also where a stretch has no spread.
struct Autocorrelation {
    num::TarrayD r;
    num::TarrayD confidence; // 95% of the correlations of random values lie this near to 0
};
Autocorrelation autocorr(num::Values x, num::Context &context);

struct CrossCorrelation {
    int cn = 0;        // the lags run from -cn to cn; at a positive one the second series leads
    num::TarrayD r, p; // 0 and 1 where a stretch has no spread
};

// The series begin together and are equally long; they may have missing values anywhere.
CrossCorrelation crosscorr(num::Values x1, num::Values x2, int cn, num::Context &context);

} // namespace timeseries
