// Transitions between states against those expected from the states' frequencies, by chi-square. For an
// embedded chain, in which no state follows itself, the diagonal is estimated by iteration (Davis 1986).
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <vector>

namespace timeseries {

struct MarkovChain {
    num::TarrayD states;                              // ascending
    num::TarrayDD obsfreq, obsprob, expfreq, expprob; // from the row's state to the column's
    double chi2 = 0;
    double p = 1; // NaN without degrees of freedom
};

// No transition leads from one sequence to the next.
MarkovChain markovChain(const std::vector<num::TarrayD> &sequences, bool embedded, num::Context &context);

} // namespace timeseries
