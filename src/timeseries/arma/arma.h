// An ARMA model of one end of a series by exact maximum likelihood, and the intervention analysis of Box and
// Tiao (1975) at the border of that range. The mean is taken off first and doesn't count as a parameter.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace timeseries {

enum class InterventionShape { Step, Pulse };

struct ArmaOptions {
    int p = 2, q = 0;
    int firstsamp = 1, lastsamp = 0; // the range to fit
    InterventionShape shape = InterventionShape::Step;
};

struct Intervention {
    // Missing when the range is the whole series; the errors also with fewer than four values from its start
    // on.
    double magnitude = num::missing, standardError = num::missing, delta = num::missing;
    num::TarrayD effect;          // at each sample
    num::TarrayD deltavec, sevec; // the deltas tried, and the residuals' standard error for each
};

struct ArmaAnalysis {
    num::TarrayD alpha, beta; // (1 + alpha1 B + ...) x = (1 + beta1 B + ...) e
    double logLikelihood = 0, aic = 0;
    num::TarrayD e; // of the whole series
    Intervention intervention;
};

ArmaAnalysis armaAnalysis(num::Values x, const ArmaOptions &options, num::Context &context);

} // namespace timeseries
