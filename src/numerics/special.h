// Gamma, beta, error, Bessel and Fresnel functions.
#pragma once

namespace num {

// ln Gamma(x): two Lanczos series, which differ from about the tenth digit on.
double gammln(double x); // x > 0
double lgamma(double x); // -1e29 for x <= 0

// The regularised incomplete beta function I_x(a, b), and the p values from it:
// t test betai(df/2, 0.5, df/(df + t^2)), F test betai(df2/2, df1/2, df2/(df2 + df1 F)).
double betai(double a, double b, double x);

// The same function to full precision; finv inverts it.
double incbet(double a, double b, double x);

// The regularised incomplete gamma functions, lower P(a, x) and upper Q(a, x).
// The p value of a chi-square test is GAMMQ(df/2, chi2/2).
double gammp(double a, double x);
double GAMMQ(double a, double x);

// The complementary error function, to 1.2e-7 of its value; erfcc(|z|/sqrt 2) is the two-tailed p of z.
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
