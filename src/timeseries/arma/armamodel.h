// The exact Gaussian likelihood of an ARMA model by Melard's (1984) recursions, algorithm AS 197.
#pragma once

#include "numerics/arrays.h"

#include <optional>

namespace timeseries {

// x(t) = phi1 x(t-1) + ... + e(t) - theta1 e(t-1) - ...
struct ArmaModel {
    num::TarrayD phi, theta;
};

// The stationary and invertible model whose p and then q partial autocorrelations are tanh(parameter / 2)
// (Jones 1980).
ArmaModel armaModelOf(num::Values parameters, int p);

struct ArmaLikelihood {
    num::TarrayD e;   // prediction errors, scaled to equal variance
    double am2ll = 0; // minus twice the log likelihood
};

// The likelihood of a series w with mean 0. Nothing when the model is too near to the border of the
// stationary ones.
std::optional<ArmaLikelihood> lkhood(const ArmaModel &model, num::Values w);

} // namespace timeseries
