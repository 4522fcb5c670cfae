// The SHE analysis of Buzas and Hayek (1998): H = ln S + ln E as the samples are pooled one after the other.
#pragma once

#include "diversity/abundances.h"

namespace diversity {

// Element k is for the first k samples. N counts whole individuals.
struct SheSeries {
    num::TarrayD n, lnN, lnS, h, lnE;
};
SheSeries sheSeries(const Samples &samples);

} // namespace diversity
