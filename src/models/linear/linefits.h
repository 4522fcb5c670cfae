// Straight lines by least squares, the reduced major axis and the major axis (Warton et al. 2006), least
// trimmed squares, and Prais and Winsten's (1954) method for serially correlated residuals.
#pragma once

#include "models/linear/residualstats.h"
#include "models/points.h"
#include "numerics/fitting/linefit.h"
#include "numerics/task.h"

namespace models {

enum class LineMethod { ordinary, reducedMajorAxis, majorAxis, robust, praisWinsten };

struct LineOptions {
    LineMethod method = LineMethod::ordinary;
    bool zeroIntercept = false;
    bool logLog = false;
};

// About the means, or for a line through the origin about 0; the divisor is n - 1.
struct PairMoments {
    int n = 0;
    double meanx = 0, meany = 0;
    double xx = 0, yy = 0, xy = 0;

    double reducedMajorAxisSlope() const;
    double majorAxisSlope() const;
};

struct LineFit {
    Points points; // as they were fitted: logarithms with logLog
    bool fitted = false;
    PairMoments moments;
    TarrayD residuals;
    double slope = notAvailable, intercept = notAvailable;
    double slopeError = notAvailable, interceptError = notAvailable;
    double slopeT = notAvailable, slopeP = notAvailable; // for the two axes, those of least squares
    double rho = notAvailable;
    bool errorsTooSmall = false;                                   // and slopeP, for so short a series
    std::optional<num::Interval> slopeInterval, interceptInterval; // from 1999 replicates
    double r = notAvailable, t = notAvailable, p = notAvailable, permutationP = notAvailable;
    ResidualStatistics residualStatistics;

    double operator()(double x) const { return slope * x + intercept; }
};

// Why a line is not fitted is one of the task's notices.
LineFit oneregress(Points points, const LineOptions &options, num::Task &task);

// The 95% confidence band of a least-squares line at these x.
Band confidenceBand(const LineFit &fit, bool zeroIntercept, Values x);

} // namespace models
