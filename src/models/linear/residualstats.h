// Tests on the residuals of a line: Durbin and Watson's, with its exact p against positive autocorrelation,
// and Breusch and Pagan's in Koenker's studentised form.
#pragma once

#include "models/points.h"

namespace models {

struct ResidualStatistics {
    double standardError = notAvailable; // of the estimate, with the divisor n
    double durbinWatson = notAvailable, durbinWatsonP = notAvailable;
    double breuschPagan = notAvailable, breuschPaganP = notAvailable;
};

ResidualStatistics residualstats(Values x, Values residuals);

// The probability that sum(w z^2) / sum(z^2) is below `limit` for independent standard normal z.
double GRADSOL(Values w, double limit);

} // namespace models
