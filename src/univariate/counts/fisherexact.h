// Fisher's exact test of a table of counts, by Mehta and Patel's (1983) network algorithm: the probability,
// given the totals, of all tables that are not more probable than this one.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <chrono>
#include <cmath>

namespace univariate {

struct FisherExact {
    double p = NAN;
    const char *complaint = nullptr; // why there is none
};

// Whole numbers, none negative; up to 60 cells and a total of 120.
FisherExact fexact(const num::TarrayDD &counts, num::Context &context,
                   std::chrono::seconds patience = std::chrono::seconds(60));

} // namespace univariate
