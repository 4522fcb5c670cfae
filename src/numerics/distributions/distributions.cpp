/*
 * Turns test statistics into p values by way of the incomplete beta and gamma functions, and
 * computes normal and Kolmogorov-Smirnov tail areas from approximations of its own. The p value
 * functions screen their arguments and answer NaN before any of the special functions is called.
 * No state is kept between calls.
 */
#include "numerics/distributions/distributions.h"

#include "numerics/distributions/special.h"

#include <cmath>
#include <numbers>

namespace num {

static bool testable(double statistic, double df) {
    return std::isfinite(statistic) && std::isfinite(df) && df > 0;
}

double pNormal(double z) { return std::isfinite(z) ? std::erfc(std::abs(z) / std::numbers::sqrt2) : NAN; }

// Squaring t drops its sign, which makes the result two-sided. At t = 0 the beta argument is 1,
// and so is p.
double pStudent(double t, double df) { return testable(t, df) ? betai(df / 2, 0.5, df / (df + t * t)) : NAN; }

double pFisher(double f, double df1, double df2) {
    if (!testable(f, df1) || !testable(f, df2)) return NAN;
    return f > 0 ? betai(df2 / 2, df1 / 2, df2 / (df2 + df1 * f)) : 1;
}

double pChiSquare(double chi2, double df) {
    if (!testable(chi2, df)) return NAN;
    if (chi2 > 1e100) return 0; // the continued fraction would overflow
    return chi2 > 0 ? GAMMQ(df / 2, chi2 / 2) : 1;
}

// Algorithm AS 66.
double alnorm(double x, bool upper) {
    // Beyond these limits area stays 0, so the result is exactly 0 or 1. The upper limit is larger
    // because a tiny area is returned as it is: alnorm(8, false) is 1, but alnorm(8, true) is
    // still computed.
    constexpr double lowerTailIsOne = 7;
    constexpr double upperTailIsZero = 18.66;
    // By symmetry, the upper tail of -2 is the lower tail of 2.
    if (x < 0) upper = !upper;
    const double z = std::abs(x);
    double area = 0;
    if (!(z > (upper ? upperTailIsZero : lowerTailIsOne))) { // also for NaN
        const double y = 0.5 * z * z;
        if (z <= 1.28) {
            area = 0.5
                 - z
                       * (0.398942280444
                          - 0.39990348504 * y
                                / (y + 5.75885480458
                                   - 29.8213557807
                                         / (y + 2.62433121679 + 48.6959930692 / (y + 5.92885724438))));
        } else {
            double fraction = z + 3.99019417011;
            fraction = z + 0.742380924027 + 30.789933034 / fraction;
            fraction = z + 4.8385912808 - 15.1508972451 / fraction;
            fraction = z - 0.151679116635 + 5.29330324926 / fraction;
            fraction = z + 3.98064794e-4 + 1.98615381364 / fraction;
            fraction = z - 3.8052e-8 + 1.00000615302 / fraction;
            area = 0.398942280385 * std::exp(-y) / fraction;
        }
    }
    return upper ? area : 1 - area;
}

// Abramowitz and Stegun 26.2.17.
double normcdf(double x) {
    const double z = std::abs(x);
    const double t = 1 / (1 + 0.2316419 * z);
    const double density = std::exp(-0.5 * z * z) / std::sqrt(6.283185308);
    const double tail =
        density * t
        * (0.31938153 + t * (-0.356563782 + t * (1.781477937 + t * (-1.821255978 + t * 1.330274429))));
    return x >= 0 ? 1 - tail : tail;
}

double probks(double lambda) {
    if (lambda <= 0.22) return 1;
    // The terms alternate in sign and shrink fast. For lambda = 1 they are 0.27067, -0.00067 and
    // about 3e-8, where the first test stops the loop with 0.2700.
    double factor = 2, sum = 0, last = 0;
    for (int j = 1; j <= 100; ++j) {
        const double term = factor * std::exp(-2 * lambda * lambda * j * j);
        sum += term;
        if (std::abs(term) <= 0.001 * last || std::abs(term) <= 1e-8 * sum) break;
        factor = -factor;
        last = std::abs(term);
    }
    return sum;
}

} // namespace num
