// Gamma, beta, error, Bessel and Fresnel functions.
#pragma once

namespace num {

// ln Gamma(x): two Lanczos series, which differ from about the tenth digit on. New code takes std::lgamma;
// these stay because published results have their digits.
double gammln(double x); // x > 0
double lgamma(double x); // -1e29 for x <= 0

// The regularised incomplete beta function I_x(a, b). New code takes incbet, which has full precision; betai
// stays because published results have its digits.
double incbet(double a, double b, double x); // finv inverts it
double betai(double a, double b, double x);

// The regularised incomplete gamma functions, lower P(a, x) and upper Q(a, x).
double gammp(double a, double x);
double GAMMQ(double a, double x);

// The complementary error function, to 1.2e-7 of its value.
double erfcc(double x);

// ln I0(x) and ln I1(x); bessi1 needs x > 0.
double bessi0(double x);
double bessi1(double x);

struct Fresnel {
    double s = 0;
    double c = 0;
};
Fresnel fresnel(double x);

} // namespace num
