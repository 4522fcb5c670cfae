// Two samples of directions in degrees: the tests of Watson and Williams (1956) and of Mardia, Watson and
// Wheeler (ties get their mean rank), and the correlation of Jammalamadaka and SenGupta (2001).
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace spatial {

struct CircularComparison {
    double mean1, mean2;
    double R1, R2, R; // resultant lengths, not divided by the sizes
    double kappa;
    double F, meanP; // NaN when neither sample has any spread
    double W, sameP;
};
CircularComparison compareDirections(num::Values first, num::Values second, bool axial,
                                     num::Context &context);

struct CircularCorrelation {
    double mean1, mean2;
    double R, T, p; // NaN when a sample has no spread, or no mean direction
};
CircularCorrelation correlateDirections(num::Values first, num::Values second, bool axial);

} // namespace spatial
