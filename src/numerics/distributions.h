// The normal and Kolmogorov-Smirnov distributions. p values of t, F and chi-square: betai and GAMMQ.
#pragma once

namespace num {

// Tail area of the standard normal distribution: P(Z > x) when upper, else P(Z < x).
double alnorm(double x, bool upper);

// P(Z < x), to 7.5e-8; normalquantile rests on it.
double normcdf(double x);

// P(D > lambda) of the Kolmogorov-Smirnov test.
double probks(double lambda);

} // namespace num
