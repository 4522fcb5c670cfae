// The SHE analysis of Buzas and Hayek (1998): H = ln S + ln E as the samples are pooled one after the other.
#pragma once

#include "diversity/abundances.h"

namespace diversity {

// Element k is for the first k samples. N counts whole individuals.
struct SheSeries {
    num::TarrayD nvec, lnnvec, lnsvec, hvec, lnevec; // N, ln N, ln S, H and ln E
};
SheSeries sheSeries(const Samples &samples);

} // namespace diversity
