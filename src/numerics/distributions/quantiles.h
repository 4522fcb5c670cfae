// Quantiles of the normal, t, chi-square and F distributions, and what rests directly on them.
#pragma once

#include "numerics/context.h"

namespace num {

// Standard normal quantiles of the lower-tail probability p. New code takes ndtri; the others stay because
// published results have their digits.
double ndtri(double p);                  // to full precision; -+1e40 for p <= 0 and p >= 1
double invnorm(double p);                // -+2147483647 for p = 0 and 1, 0 outside
double normalquantile(double p);         // for probability plots, to 4e-4
double ppnd(double p);                   // algorithm AS 111; 0 outside 0 < p < 1
double GETZ(double p, Context &context); // by bisection, to 1e-5 in p

// Plotting position of the i-th of n ordered values in a normal probability plot.
double filliben(int i, int n);

// Student t quantile of the lower-tail probability p; 0 outside 0 < p < 1.
double invt(int df, double p);

// Chi-square and F quantiles of the upper-tail probability p; finv is 0 outside its domain.
double GETCHI2(double df, double p, Context &context);
double finv(double df1, double df2, double p);

// The x with incbet(a, b, x) = y.
double incbi(double a, double b, double y);

// The ellipse expected to hold `level` percent of a sample of n points has the semi-axes
// sqrt(scale * variance along the axis). 0 for n below 3.
double concentrationscale(double n, double level);

} // namespace num
