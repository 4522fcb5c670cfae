// Foster's (1996) weighted wavelet Z-transform of a detrended, unevenly spaced series, at 401 times and 1001
// frequencies from 1 to 100 cycles in its span. The window is that of a Morlet wavelet of wavenumber 6.
#pragma once

#include "timeseries/series.h"
#include "timeseries/spectral/powerimage.h"

namespace timeseries {

struct WeightedWavelet {
    num::TarrayD tau, freq; // the times and the frequencies
    num::TarrayD coi;       // cone of influence: each time's lowest frequency that the ends hardly disturb
    num::TarrayDD Z;        // a row for each frequency, a column for each time
    PowerImage image;
};

// The weighted wavelet transform.
WeightedWavelet wwt(const TimeSeries &series, num::Context &context);

} // namespace timeseries
