// Whether several lines have one slope: the F test for least squares, and for the (reduced) major axis the
// likelihood ratio test of Warton and Weber (2002).
#pragma once

#include "models/linear/linefits.h"

namespace models {

struct SlopeTest {
    double statistic = notAvailable, p = notAvailable;
    double initialSlope = notAvailable;
    std::optional<double> commonSlope; // none when the iteration does not converge
};

SlopeTest compareLeastSquaresSlopes(const std::vector<PairMoments> &lines);
SlopeTest compareAxisSlopes(const std::vector<PairMoments> &lines, LineMethod method);

} // namespace models
