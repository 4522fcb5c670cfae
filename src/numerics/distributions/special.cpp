/*
 * Evaluates gamma, beta, error, Bessel and Fresnel functions by series, continued fractions and
 * fitted polynomials. The incomplete gamma and beta functions first choose the expansion that
 * converges fast for their arguments, and use a complement or a swap of parameters to reach it.
 * Their leading factors are built as logarithms from gammln, so that large parameters don't
 * overflow along the way. GSER, gcf and betacf give NaN when their term limit runs out, and this
 * passes through GAMMQ, gammp and betai to the caller.
 */
#include "numerics/distributions/special.h"

#include "numerics/fitting/polynomial.h"

#include <algorithm>
#include <cmath>
#include <complex>
#include <initializer_list>
#include <iterator>
#include <limits>
#include <numbers>
#include <span>
#include <utility>

namespace num {

namespace {

constexpr double pi = std::numbers::pi;
constexpr double tolerance = 1e-13;
constexpr double notConverged = std::numeric_limits<double>::quiet_NaN();
// Half of epsilon, 2^-53 or about 1.1e-16: adding a smaller relative amount no longer changes a
// sum near 1.
constexpr double precision = std::numeric_limits<double>::epsilon() / 2;

// The series and continued fractions need about sqrt(a) terms; the limit only stops impossible arguments.
double termLimit(double least, double a) { return std::min(least + 20 * std::sqrt(a), 1e7); }

// x must be positive, since x itself is the divisor of coefficient 0 and log(t) needs a positive
// t.
double lanczos(double x, double g, double constant, std::span<const double> coefficients) {
    double sum = 0;
    for (std::size_t i = coefficients.size(); i-- > 0;) sum += coefficients[i] / (x + static_cast<double>(i));
    const double t = x - 0.5 + g;
    return std::log(constant + sum) + 0.9189385332046727 + (x - 0.5) * std::log(t) - t;
}

double lnBeta(double a, double b) { return gammln(a) + gammln(b) - gammln(a + b); }

// The factor exp(-x) x^a / Gamma(a) of both incomplete gamma functions.
double gammaFactor(double a, double x) { return std::exp(-x + a * std::log(x) - gammln(a)); }

// P by its series.
double GSER(double a, double x) {
    // Returned before gammaFactor would take the logarithm of x.
    if (x <= 0) return 0;
    // Term n is the previous one times x / (a + n). The terms are all positive for positive a and
    // x, so nothing cancels.
    double term = 1 / a;
    double sum = term;
    const double limit = termLimit(1000, a);
    for (double n = 1; n <= limit; ++n) {
        term *= x / (a + n);
        sum += term;
        // Near x = a the terms fall slowly: those left out add up to about sqrt(a) times this one.
        if (std::abs(term) < precision * std::abs(sum)) return sum * gammaFactor(a, x);
    }
    return notConverged;
}

// Q by its continued fraction.
double gcf(double a, double x) {
    // a0, a1 and b0, b1 are the denominators and numerators of successive convergents, b1 / a1.
    // For a = 1 the first round gives 1 / x, which times the factor x exp(-x) is exp(-x), as it
    // should be.
    double last = 0, result = 0;
    double a0 = 1, a1 = x, b0 = 0, b1 = 1, scale = 1;
    const double limit = termLimit(1000, a);
    for (double n = 1; n <= limit; ++n) {
        a0 = (a1 + a0 * (n - a)) * scale;
        b0 = (b1 + b0 * (n - a)) * scale;
        a1 = x * a0 + n * scale * a1;
        b1 = x * b0 + n * scale * b1;
        if (a1 == 0) continue;
        // Dividing by a1 keeps the recurrence within the range of a double; the ratio b1 / a1
        // isn't affected.
        scale = 1 / a1;
        result = b1 * scale;
        if (std::abs((result - last) / result) < tolerance) return result * gammaFactor(a, x);
        last = result;
    }
    return notConverged;
}

// The continued fraction of betai.
double betacf(double a, double b, double x) {
    double am = 1, bm = 1, az = 1;
    double bz = 1 - (a + b) * x / (a + 1);
    const double limit = termLimit(100, std::max(a, b));
    for (double m = 1; m <= limit; ++m) {
        // One round applies two coefficients of the fraction, the even and then the odd one.
        const double even = m * (b - m) * x / ((a - 1 + 2 * m) * (a + 2 * m));
        const double ap = az + even * am;
        const double bp = bz + even * bm;
        const double odd = -(a + m) * (a + b + m) * x / ((a + 1 + 2 * m) * (a + 2 * m));
        const double app = ap + odd * az;
        const double bpp = bp + odd * bz;
        const double last = az;
        // Everything is divided by bpp, so bz is 1 from here on and az is the convergent itself.
        am = ap / bpp;
        bm = bp / bpp;
        az = app / bpp;
        bz = 1;
        if (std::abs(az - last) < tolerance * std::abs(az)) return az;
    }
    return notConverged;
}

// Power series of incbet for small b x.
double pseries(double a, double b, double x) {
    // The terms are compared with the first one, 1 / a. For a whole positive b, the product
    // becomes 0 at n = b and the series ends by itself.
    const double smallest = precision / a;
    double product = 1;
    double sum = 1 / a;
    double term = sum;
    for (double n = 1; std::abs(term) > smallest; ++n) {
        product *= (n - b) * x / n;
        term = product / (a + n);
        sum += term;
    }
    return std::exp(a * std::log(x) - lnBeta(a, b) + std::log(sum));
}

// Both continued fractions of incbet: `first` grows by `step` a round while `second` shrinks by it.
double incbetFraction(double a, double z, double first, double second, double step) {
    // 2^52. Once p or q leaves the range from 1 / big to big, all four values are scaled together,
    // which leaves p / q as it was.
    constexpr double big = 4503599627370496;
    double lastP = 0, lastQ = 1, p = 1, q = 1, result = 1;
    const auto advance = [&](double x) {
        lastP = std::exchange(p, p + lastP * x);
        lastQ = std::exchange(q, q + lastQ * x);
    };
    // When the limit runs out, the last convergent is returned, not NaN as in betacf.
    const double limit = termLimit(300, std::max(first, second));
    for (double n = 0; n <= limit; ++n) {
        const double k = a + 2 * n;
        advance(-z * (a + n) * (first + step * n) / (k * (k + 1)));
        advance(z * (n + 1) * (second - step * n) / ((k + 1) * (k + 2)));

        const double last = std::exchange(result, q != 0 ? p / q : result);
        if (std::abs(result - last) < 3 * precision * std::abs(result)) break;

        double scale = 1;
        if (std::abs(q) + std::abs(p) > big) scale = 1 / big;
        if (std::abs(q) < 1 / big || std::abs(p) < 1 / big) scale = big;
        for (double *value : {&lastP, &lastQ, &p, &q}) *value *= scale;
    }
    return result;
}

// incbcf expands in x and incbd in x / (1 - x); incbet chooses between them.
double incbcf(double a, double b, double x) { return incbetFraction(a, x, a + b, b - 1, 1); }
double incbd(double a, double b, double x) { return incbetFraction(a, x / (1 - x), b - 1, a + b, -1); }

} // namespace

double gammln(double x) {
    static constexpr double coefficients[] = {76.18009173,  -86.50532033,  24.01409822,
                                              -1.231739516, 0.00120858003, -5.36382e-6};
    return lanczos(x, 5, 1, coefficients);
}

// Shares its name with the C library function, which is why ptukey writes num::lgamma.
double lgamma(double x) {
    static constexpr double coefficients[] = {676.5203681218835,    -1259.139216722289,  771.3234287757674,
                                              -176.6150291498386,   12.50734324009056,   -0.1385710331296526,
                                              9.934937113930748e-6, 1.659470187408462e-7};
    if (x <= 0) return -1e29;
    return lanczos(x, 7, 0.9999999999995183, coefficients);
}

double betai(double a, double b, double x) {
    if (x <= 0) return 0;
    if (x >= 1) return 1;
    const double factor = std::exp(a * std::log(x) + b * std::log(1 - x) - lnBeta(a, b));
    // The fraction converges fast below this bound. Above it, I_x(a, b) = 1 - I_{1-x}(b, a) is
    // used: for a = b = 1 and x = 0.75, the fraction is evaluated at 0.25 and gives 1 - 0.25.
    if (x < (a + 1) / (a + b + 2)) return factor * betacf(a, b, x) / a;
    return 1 - factor * betacf(b, a, 1 - x) / b;
}

double incbet(double a, double b, double x) {
    if (a <= 0 || b <= 0 || x <= 0 || x > 1) return 0;
    if (x == 1) return 1;
    if (b * x <= 1 && x <= 0.95) return pseries(a, b, x);

    // Kept beside x so that after the swap both are at hand without another subtraction, which
    // would lose digits.
    double xc = 1 - x;
    // Beyond the mean of the distribution, the other tail is computed and subtracted from 1 at the
    // end.
    const bool reflected = x > a / (a + b);
    if (reflected) {
        std::swap(a, b);
        std::swap(x, xc);
    }
    double result;
    if (reflected && b * x <= 1 && x <= 0.95) {
        result = pseries(a, b, x);
    } else {
        // For a = 5, b = 3 and x = 0.5 the test gives 3 - 4 = -1, so incbcf is taken. The fraction
        // in x / (1 - x) goes with one power of xc less, hence the division.
        const double w = x * (a + b - 2) - (a - 1) < 0 ? incbcf(a, b, x) : incbd(a, b, x) / xc;
        result = std::exp(a * std::log(x) + b * std::log(xc) - lnBeta(a, b) + std::log(w / a));
    }
    if (!reflected) return result;
    // With at least 2^-53 subtracted, a reflected result stays below 1.
    return 1 - std::max(result, precision);
}

// The series suits x below a + 1 and the fraction the rest. The part computed directly keeps its
// digits when it is small; the one taken as a difference from 1 doesn't.
double GAMMQ(double a, double x) { return x < a + 1 ? 1 - GSER(a, x) : gcf(a, x); }

double gammp(double a, double x) { return x < a + 1 ? GSER(a, x) : 1 - gcf(a, x); }

double erfcc(double x) {
    const double z = std::abs(x);
    const double t = 1 / (1 + 0.5 * z);
    const double series = poly(t, {-1.26551223, 1.00002368, 0.37409196, 0.09678418, -0.18628806, 0.27886807,
                                   -1.13520398, 1.48851587, -0.82215223, 0.17087277});
    const double result = t * std::exp(-z * z + series);
    // The fit covers x >= 0; erfc(-x) = 2 - erfc(x) gives the rest.
    return x >= 0 ? result : 2 - result;
}

// The polynomials of Abramowitz and Stegun 9.8.1 to 9.8.4.
double bessi0(double x) {
    const double z = std::abs(x);
    if (z < 3.75) {
        const double y = (x / 3.75) * (x / 3.75);
        return std::log(poly(y, {1, 3.5156229, 3.0899424, 1.2067492, 0.2659732, 0.0360768, 0.0045813}));
    }
    // The exponential growth enters as the plain summand z, so nothing overflows: ln I0(1000)
    // comes out near 995.6, although exp(1000) doesn't fit into a double.
    return z - 0.5 * std::log(z)
         + std::log(poly(3.75 / z, {0.39894228, 0.01328592, 0.00225319, -0.00157565, 0.00916281, -0.02057706,
                                    0.02635537, -0.01647633, 0.00392377}));
}

double bessi1(double x) {
    const double z = std::abs(x);
    if (z < 3.75) {
        const double y = (x / 3.75) * (x / 3.75);
        return std::log(
            x * poly(y, {0.5, 0.87890594, 0.51498869, 0.15084934, 0.02658733, 0.00301532, 0.00032411}));
    }
    return z - 0.5 * std::log(z)
         + std::log(poly(3.75 / z, {0.39894228, -0.03988024, -0.00362018, 0.00163801, -0.01031555, 0.02282967,
                                    -0.02895312, 0.01787654, -0.00420059}));
}

Fresnel fresnel(double x) {
    constexpr double smallest = 1e-30;
    // Hides the much finer constant of the same name above; the loops here stop at this one.
    constexpr double precision = 6e-8;
    const double z = std::abs(x);
    Fresnel result;
    if (z < std::sqrt(smallest)) {
        result.c = z;
    } else if (z <= 1.5) {
        // Even k feed C and odd k feed S, with the signs + + - -. For z = 1 the first
        // contributions are 1 to C, 0.5236 to S and -0.2467 to C.
        double term = z;
        for (int k = 0; k <= 100; ++k) {
            if (k > 0) term *= pi / 2 * z * z / k;
            double &sum = k % 2 ? result.s : result.c;
            sum += (k % 4 < 2 ? term : -term) / (2 * k + 1);
            if (term < precision * std::abs(sum)) break;
        }
    } else {
        using Complex = std::complex<double>;
        const double angle = pi * z * z;
        Complex b(1, -angle);
        // A huge start value stands for the infinite first ratio of Lentz's method. h is then
        // multiplied by factors that tend to 1.
        Complex c = 1 / smallest;
        Complex d = 1.0 / b;
        Complex h = d;
        for (double n = 1; n < 200; n += 2) {
            const double a = -n * (n + 1);
            b += 4;
            d = 1.0 / (a * d + b);
            c = b + a / c;
            const Complex factor = c * d;
            h *= factor;
            if (std::abs(factor.real() - 1) + std::abs(factor.imag()) < precision) break;
        }
        const Complex cs = Complex(0.5, 0.5) * (1.0 - std::polar(1.0, angle / 2) * Complex(z, -z) * h);
        // The real part is C and the imaginary part S, but Fresnel holds s first.
        result = {cs.imag(), cs.real()};
    }
    // Both integrals are odd functions of x.
    if (x < 0) result = {-result.s, -result.c};
    return result;
}

} // namespace num
