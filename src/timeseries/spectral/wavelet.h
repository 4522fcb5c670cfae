// The continuous wavelet transform of a detrended, evenly spaced series, with the significance levels and the
// cone of influence of Torrence and Compo (1998). Scales count samples, 16 to the octave from 2 on.
#pragma once

#include "timeseries/spectral/powerimage.h"

namespace timeseries {

enum class WaveletBasis { Morlet, Paul4, Dog2, Dog6 };

struct WaveletOptions {
    WaveletBasis basis = WaveletBasis::Morlet;
    bool power = true; // else the real part
    double lag = 0;    // the lag-1 autocorrelation of the background
};

struct WaveletTransform {
    num::TarrayD scale;
    num::TarrayD signif;  // for each scale the power that the background exceeds with p = 0.05
    num::TarrayD coi;     // for each sample the largest scale that the ends hardly disturb
    num::TarrayDD values; // a row for each scale, a column for each sample
    PowerImage image;
};

// There are at least 32 values.
WaveletTransform waveletTransform(num::Values x, const WaveletOptions &options, num::Context &context);

// Each power divided by the level of its scale.
num::TarrayDD powerOverLevel(const WaveletTransform &transform);

// n times a step apart: `factor` times the distance of each from the nearer end, and a little above 0 there.
num::TarrayD coneOfInfluence(int n, double factor);

double waveletFourierFactor(WaveletBasis basis); // period divided by scale

} // namespace timeseries
