// Linear-phase FIR filters of positive symmetry whose largest weighted error is least, by the Remez exchange
// (McClellan, Parks and Rabiner 1973). Frequencies are in cycles per sample.
#pragma once

#include "numerics/arrays.h"

#include <vector>

namespace timeseries {

struct FilterBand {
    double low, high;
    double desired, weight;
};

struct FirFilter {
    num::TarrayD h;
    bool filterfailed = false; // the exchange did not converge, or h is not the filter that it promised
};

FirFilter remez(int numtaps, const std::vector<FilterBand> &bands);

} // namespace timeseries
