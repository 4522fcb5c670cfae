// Fast Fourier transforms of a power of two of values, in place.
// Complex data are stored as pairs: real part, imaginary part.
#pragma once

#include "numerics/arrays.h"

#include <vector>

namespace num {

// The complex transforms of n pairs. Each has its own numbering, scaling and sign.
enum class FftKernel {
    minus, // sum of x exp(-2 pi i jk/n), times 2; undoes plus
    plus   // sum of x exp(+2 pi i jk/n), divided by 2n
};
void fft(std::vector<double> &data, int n, FftKernel kernel);
void cfftmt(MutableValues data, int n, int isign); // exponent of the sign isign, not scaled
void four1(MutableValues data, int n, int isign);  // the same with a slightly different 2 pi

// The transform of n real values: data[1] holds the zero frequency, data[2] half the sampling rate, and
// data[2j + 1], data[2j + 2] the real and imaginary parts of frequency j. isign -1 returns the values times
// n/2.
void realft(MutableValues data, int n, int isign);

// Subtracts from y the least-squares line of y on x.
void detrend(Values x, MutableValues y);

} // namespace num
