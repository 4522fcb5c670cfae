// Multitaper spectra with discrete prolate spheroidal (Slepian) tapers.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <vector>

namespace num {

struct Tapers {
    int npts = 0;
    TarrayD el;                 // concentration of each taper, at most 1
    std::vector<double> tapers; // taper k (from 0) at k npts .. k npts + npts - 1; root mean square 1
    std::vector<double> tapsum; // sum of each taper
};

// nwin tapers of npts values for the time-bandwidth product npi.
Tapers multitap(int npts, int nwin, double npi);

// Mtm: the multitaper method.
enum class MtmKind { highresolution = 1, adaptive = 2 };
enum class MtmNorm { none, npts, dt, rootnpts };

struct MtmSpectrum { // klen/2 + 1 frequencies from 0 to half the sampling rate
    TarrayD ospec;   // the spectrum: amplitudes for highresolution, powers for adaptive
    TarrayD dof;     // its degrees of freedom
    TarrayD Fvalues; // test of a line at the frequency, with 2 and 2 nwin - 2 degrees of freedom
};

// The spectrum of as many values as the (at least two) tapers are long, padded with zeros to klen, a power
// of 2.
MtmSpectrum mtmspectrum(const std::vector<double> &data, const Tapers &tapers, MtmKind kind, MtmNorm inorm,
                        double dt, int klen, Context &context);

// The packed transform (as realft leaves it) of the data padded with zeros to nfft values.
std::vector<double> taperedspectra(std::vector<double> data, int nfft);

} // namespace num
