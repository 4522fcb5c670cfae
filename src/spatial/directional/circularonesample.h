// One sample of directions: mean, concentration and tests of uniformity after Fisher (1993), Rao's spacing
// test after Russell and Levitin (1995), Watson's test of fit after Lockhart and Stephens (1985).
#pragma once

#include "numerics/context.h"
#include "numerics/resampling/bootstrap.h"
#include "numerics/resampling/random.h"

namespace spatial {

struct AngleConvention {
    bool geographic = false; // clockwise from north, else counterclockwise from the x axis
    bool axial = false;

    double fromXAxis(double angle) const { return geographic ? 90 - angle : angle; }
};

// The significance levels between which a p value lies; 0 and 1 at the ends of the table.
using PRange = num::Interval;

struct CircularSample {
    AngleConvention convention;
    num::TarrayD angles; // from the x axis: 0..360, axes 0..180

    double theta = 0; // the mean; it and its limits follow the convention
    num::Interval confidence, bootstrapped;
    double kappa = 0;
    double watsonU2 = 0;
    PRange watsonP;
    double R = 0, rayleighP = 1;
    double raoU = 0, raoP = 1;
    int df = 0;
    double chi2 = 0, chi2P = 1;
};

// At least one angle, in degrees.
CircularSample circularSample(num::Values angles, const AngleConvention &convention, num::Random &random,
                              num::Context &context);

double rayleigh(double r, int n);
double raoProbability(double U, int n);
PRange watsonProbability(double U2, double kappa);

} // namespace spatial
