// p values of the common tests; the normal and Kolmogorov-Smirnov distributions.
#pragma once

namespace num {

// NaN when the statistic isn't finite or has no degrees of freedom.
double pNormal(double z);                         // two-sided
double pStudent(double t, double df);             // two-sided
double pFisher(double f, double df1, double df2); // upper tail
double pChiSquare(double chi2, double df);        // upper tail

// Tail area of the standard normal distribution: P(Z > x) when upper, else P(Z < x).
double alnorm(double x, bool upper);

// P(Z < x), to 7.5e-8; normalquantile rests on it.
double normcdf(double x);

// P(D > lambda) of the Kolmogorov-Smirnov test.
double probks(double lambda);

} // namespace num
