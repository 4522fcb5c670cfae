// The sequency power spectrum of a binary series by the fast Walsh-Hadamard transform. The values 0 and 1
// count as -1 and 1, and are padded with zeros to a power of 2.
#pragma once

#include "numerics/arrays.h"

namespace timeseries {

struct WalshSpectrum {
    num::TarrayD sequency, power;
    int peak = 2; // the first of the highest powers above sequency 0
};

// There are at least two values.
WalshSpectrum walshSpectrum(num::Values x);

} // namespace timeseries
