// Lomb-Scargle spectra averaged over Welch's overlapped segments (Schulz and Stattegger 1997), for any number
// of series that share their times.
#pragma once

#include "timeseries/series.h"

#include <functional>

namespace timeseries {

enum class WosaWindow { Rectangle, Welch, Hanning, Triangle, BlackmanHarris };

class Wosa {
public:
    // n50 segments that overlap by half; the frequencies are oversampled ofac times.
    Wosa(num::Values times, WosaWindow window, int ofac, int n50);

    // Segment 1..n50 of a series, less its least-squares line.
    TimeSeries segment(num::Values x, int number) const;

    // Row k is the spectrum of series(k) at the frequencies 0, df, ...; the series 1..count are asked for in
    // order. Not complete when stopped.
    using Series = std::function<num::TarrayD(int)>;
    num::TarrayDD spectr(int count, const Series &series, num::Context &context) const;

    double getdof() const;
    double winbw() const; // the 6 dB bandwidth

    const num::Values times;
    const WosaWindow window;
    const int ofac, n50, nseg, nfreq;
    const double avgdt, df;

private:
    struct Tapered;
    std::vector<Tapered> tapered(int count, const Series &series) const;
    void addPowers(const Tapered &segment, int first, int last, num::TarrayDD &gxx) const;
};

} // namespace timeseries
