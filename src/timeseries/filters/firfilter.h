// Lowpass, highpass, bandpass and bandstop filters whose stop bands weigh five times as much as their pass
// bands, their responses, and their use on an evenly spaced series.
#pragma once

#include "timeseries/filters/remez.h"

namespace timeseries {

enum class FilterType { Lowpass, Highpass, Bandpass, Bandstop };

struct FilterDesign {
    FilterType type = FilterType::Lowpass;
    int tapn = 67;
    double startfreq = 0, endfreq = 0.1, transition = 0.02;
};

// Where the band of a bandpass or bandstop can begin.
inline double lowestBand(double transition) { return 0.005 + transition; }

// The edges moved so that the bands of the type fit between 0 and 0.5.
FilterDesign withFittingEdges(FilterDesign design);

// The edges must fit.
FirFilter computeFilter(const FilterDesign &design);

// The gain at even steps from frequency 0 to just below 0.5.
num::TarrayD filterResponse(num::Values h);

// Whether the line through the series rises or falls by over 1.4 standard deviations, as through two cycles
// it never does.
bool hasTrend(num::Values x);

// The filtered series, without delay; it counts as 0 beyond its ends. Missing where a tap meets a missing
// value.
num::TarrayD filterData(num::Values x, num::Values h);

} // namespace timeseries
