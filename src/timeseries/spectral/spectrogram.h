// The short-time Fourier transform: the power spectrum of a window around each value of a detrended, evenly
// spaced series, which counts as 0 beyond its ends.
#pragma once

#include "timeseries/spectral/powerimage.h"

namespace timeseries {

enum class SpectrogramWindow {
    Rectangle,
    Welch,
    Hanning,
    Hamming,
    BlackmanHarris,
    Tapers3,
    Tapers4,
    Tapers5
};

struct Spectrogram {
    num::TarrayDD powmatrix; // row k for the frequency (k - 1) / (4 winsize), a column for each position
    PowerImage image;
};

// winsize is a power of 2.
Spectrogram spectrogram(num::Values x, SpectrogramWindow window, int winsize, num::Context &context);

} // namespace timeseries
