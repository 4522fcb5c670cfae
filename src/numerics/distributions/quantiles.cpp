/*
 * Finds the point of a normal, t, chi-square or F distribution that belongs to a given
 * probability. Most of the normal quantiles come from rational approximations, while GETZ halves a
 * bracket. invt and finv restate their problem as a beta distribution and leave it to incbi, which
 * refines a first guess with Newton steps on incbet. GETCHI2 brackets and halves on the incomplete
 * gamma functions instead. GETZ and GETCHI2 report a failed search to the Context and then return
 * 0.
 */
#include "numerics/distributions/quantiles.h"

#include "numerics/distributions/distributions.h"
#include "numerics/distributions/special.h"
#include "numerics/fitting/polynomial.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace num {

namespace {

constexpr double pi = std::numbers::pi;

// Abramowitz and Stegun 26.2.23.
double roughNormalQuantile(double p) {
    // The approximation holds for the smaller tail; the sign is restored at the end.
    const double w = p <= 0.5 ? p : 1 - p;
    const double t = std::sqrt(-2 * std::log(w));
    const double x =
        t - (2.515517 + t * (0.802853 + t * 0.010328)) / (1 + t * (1.432788 + t * (0.189269 + t * 0.001308)));
    return p > 0.5 ? x : -x;
}

} // namespace

// Odeh and Evans.
double invnorm(double p) {
    if (p == 0) return -2147483647;
    if (p == 1) return 2147483647;
    // NaN also ends here, because the range test is negated.
    if (p == 0.5 || !(p > 0 && p < 1)) return 0;
    const double y = std::sqrt(-2 * std::log(p < 0.5 ? p : 1 - p));
    const double z =
        y
        + poly(y, {-0.322232431088, -1, -0.342242088547, -0.0204231210245, -4.53642210148e-5})
              / poly(y, {0.099348462606, 0.588581570495, 0.531103462366, 0.10353775285, 0.0038560700634});
    return p < 0.5 ? -z : z;
}

// Corrects the rough quantile once: p is shifted by the error that normcdf finds in the first
// answer, p + (p - normcdf(x)), and the approximation is applied again.
double normalquantile(double p) { return roughNormalQuantile(2 * p - normcdf(roughNormalQuantile(p))); }

double ppnd(double p) {
    const double q = p - 0.5;
    if (std::abs(q) <= 0.42) {
        const double r = q * q;
        return q * poly(r, {2.50662823884, -18.61500062529, 41.39119773534, -25.44106049637})
             / poly(r, {1, -8.47351093090, 23.08336743743, -21.06224101826, 3.13082909833});
    }
    const double tail = q > 0 ? 1 - p : p;
    // Catches p outside 0..1 as well as NaN before the logarithm is taken.
    if (!(tail > 0)) return 0;
    const double r = std::sqrt(-std::log(tail));
    const double z = poly(r, {-2.78718931138, -2.29796479134, 4.85014127135, 2.32121276858})
                   / poly(r, {1, 3.54388924762, 1.63706781897});
    return q < 0 ? -z : z;
}

double ndtri(double p) {
    if (p <= 0) return -1e40;
    if (p >= 1) return 1e40;
    const double tail = std::min(p, 1 - p);
    // exp(-2) is about 0.135, so p from about 0.135 to 0.865 takes this branch, which works on the
    // distance from 0.5 and is exactly 0 there.
    if (tail > std::exp(-2)) {
        const double u = p - 0.5;
        const double square = u * u;
        const double ratio =
            poly(square, {-1.23916583867381258016, 1.39312609387279679503e1, -5.66762857469070293439e1,
                          9.80010754185999661536e1, -5.99633501014107895267e1})
            / poly(square, {-1.18331621121330003142, 1.59056225126211695515e1, -8.20372256168333339912e1,
                            2.00260212380060660359e2, -2.25462687854119370527e2, 8.63602421390890590575e1,
                            4.67627912898881538453, 1.95448858338141759834, 1});
        return std::sqrt(2 * pi) * (u + u * square * ratio);
    }
    const double x = std::sqrt(-2 * std::log(tail));
    const double z = 1 / x;
    // x = 8 corresponds to a tail of exp(-32), about 1.3e-14; farther out the second pair of
    // polynomials takes over.
    const double ratio =
        x < 8
            ? poly(z, {-8.57456785154685413611e-4, -3.50424626827848203418e-2, -1.40256079171354495875e-1,
                       2.18663306850790267539, 1.46849561928858024014e1, 4.40805073893200834700e1,
                       5.71628192246421288162e1, 3.15251094599893866154e1, 4.05544892305962419923})
                  / poly(z, {-9.33259480895457427372e-4, -3.80806407691578277194e-2,
                             -1.42182922854787788574e-1, 2.50464946208309415979, 1.50425385692907503408e1,
                             4.13172038254672030440e1, 4.53907635128879210584e1, 1.57799883256466749731e1, 1})
            : poly(z, {6.23974539184983293730e-9, 2.65806974686737550832e-6, 3.01581553508235416007e-4,
                       1.23716634817820021358e-2, 2.01485389549179081538e-1, 1.33303460815807542389,
                       3.93881025292474443415, 6.91522889068984211695, 3.23774891776946035970})
                  / poly(z, {6.79019408009981274425e-9, 2.89247864745380683936e-6, 3.28014464682127739104e-4,
                             1.34204006088543189037e-2, 2.16236993594496635890e-1, 1.37702099489081330271,
                             3.67983563856160859403, 6.02427039364742014255, 1});
    const double quantile = x - std::log(x) / x - z * ratio;
    return p < 0.5 ? -quantile : quantile;
}

// Halving, to 1e-5 in probability.
double GETZ(double p, Context &context) {
    const bool upper = p >= 0.5;
    // Works with the area between -z and z in the upper half and the area outside them in the
    // lower half. For p = 0.975 the target is 0.95, for p = 0.025 it is 0.05, and both lead to z
    // near 1.96.
    const double target = upper ? 2 * (p - 0.5) : 2 * p;
    double low = -0.1, high = 10;
    for (int i = 1; i <= 100; ++i) {
        const double z = (low + high) / 2;
        const double tails = erfcc(z / std::numbers::sqrt2);
        // This area grows with z when upper and falls otherwise, so the end of the bracket to be
        // moved depends on upper too.
        const double area = upper ? 1 - tails : tails;
        if (std::abs(area - target) <= 1e-5) return upper ? z : -z;
        ((area > target) == upper ? high : low) = z;
    }
    context.fail("Error in GETZ: Iter > ItMax");
    return 0;
}

// The first and last positions mirror each other around 0.5. For n = 10 they are 0.067 and 0.933,
// and the second is 1.6825 / 10.365 = 0.162.
double filliben(int i, int n) {
    const double m = std::pow(0.5, 1.0 / n);
    if (i == 1) return 1 - m;
    if (i == n) return m;
    return (i - 0.3175) / (n + 0.365);
}

// With x = n / (n + t^2), the two-sided probability is a beta probability of x. For df = 2 and p =
// 0.975, incbi(1, 0.5, 0.05) is 0.0975, the ratio is 9.256 and t is 4.303. A df of 0 or less
// counts as 2.
double invt(int df, double p) {
    if (!(p > 0 && p < 1)) return 0;
    const double n = df > 0 ? df : 2;
    const double tail = std::min(p, 1 - p);
    double ratio; // t^2 / n, from the end of the beta distribution that keeps its digits
    if (tail < 0.25) {
        const double x = incbi(n / 2, 0.5, 2 * tail);
        ratio = (1 - x) / x;
    } else {
        const double x = incbi(0.5, n / 2, 1 - 2 * tail);
        ratio = x / (1 - x);
    }
    // The ratio holds only the square of t, so the sign comes from the side of 0.5 on which p
    // lies.
    return std::copysign(std::sqrt(n * ratio), p - 0.5);
}

double GETCHI2(double df, double p, Context &context) {
    bool solvable = p > 0 && p < 1 && df > 0;
    // Compares the smaller tails, which keep their digits.
    const auto isBelow = [&](double chi2) {
        // Positive as long as chi2 is below the quantile, in either form.
        const double excess = p > 0.5 ? 1 - p - gammp(df / 2, chi2 / 2) : GAMMQ(df / 2, chi2 / 2) - p;
        // The gamma functions give NaN when they don't converge. That ends both loops below and
        // leads to the failure report.
        solvable = !std::isnan(excess);
        return excess > 0;
    };
    // Doubling high moves low up to the old high, so the quantile stays between them.
    double low = 0, high = df + 1;
    while (solvable && isBelow(high)) low = std::exchange(high, 2 * high);
    // The width is judged relative to high, so a quantile close to 0 takes many more halvings than
    // one near df.
    for (int i = 1; solvable && i <= 1100 && high - low > 1e-12 * high; ++i) {
        const double middle = (low + high) / 2;
        (isBelow(middle) ? low : high) = middle;
    }
    if (solvable) return (low + high) / 2;
    context.fail("Error in GETCHI2: Iter > ItMax");
    return 0;
}

double incbi(double a, double b, double y) {
    if (y <= 0) return 0;
    if (y >= 1) return 1;

    // The mean of the beta distribution is the starting point unless both parameters exceed 1.
    double x = a / (a + b);
    if (a > 1 && b > 1) { // Abramowitz and Stegun 26.5.22
        const double z = -ndtri(y);
        const double u = 1 / (2 * a - 1), v = 1 / (2 * b - 1);
        const double h = 2 / (u + v);
        const double lambda = (z * z - 3) / 6;
        const double w = z * std::sqrt(h + lambda) / h - (v - u) * (lambda + 5.0 / 6 - 2 / (3 * h));
        x = a / (a + b * std::exp(2 * w));
    }

    // Newton steps, replaced by halving where they leave the bracket.
    const double lnBeta = gammln(a) + gammln(b) - gammln(a + b);
    double low = 0, high = 1;
    for (int i = 1; i <= 1100; ++i) {
        // incbet grows with x, so the sign of the error tells which end of the bracket x replaces.
        const double error = incbet(a, b, x) - y;
        (error > 0 ? high : low) = x;
        // The derivative of incbet with respect to x, which is the beta density.
        const double slope = std::exp((a - 1) * std::log(x) + (b - 1) * std::log(1 - x) - lnBeta);
        double next = x - error / slope;
        // The negated test also catches a NaN step, as when the slope underflows to 0 or the
        // density can't be computed.
        if (!(next > low && next < high)) next = (low + high) / 2;
        const double change = std::abs(next - x);
        x = next;
        if (change < 1e-14 * x) break;
    }
    return x;
}

double finv(double df1, double df2, double p) {
    if (!(df1 >= 1 && df2 >= 1 && p > 0 && p <= 1)) return 0;
    // The smaller of w and 1 - w keeps its digits.
    if (p < 0.001 || incbet(df2 / 2, df1 / 2, 0.5) > p) {
        // Here w stands for df2 / (df2 + df1 F), below for df1 F / (df2 + df1 F). For df1 = df2 =
        // 2 and p = 0.05, w is 0.05 and F is 2 * 0.95 / (2 * 0.05) = 19.
        const double w = incbi(df2 / 2, df1 / 2, p);
        return df2 * (1 - w) / (df1 * w);
    }
    const double w = incbi(df1 / 2, df2 / 2, 1 - p);
    return df2 * w / (df1 * (1 - w));
}

// For n = 12 and a level of 95, this is 2 * 11 / 10 times the F quantile 4.10 of 2 and 10 degrees
// of freedom at p = 0.05, about 9.03.
double concentrationscale(double n, double level) {
    if (n < 3) return 0;
    return 2 * (n - 1) / (n - 2) * finv(2, std::trunc(n - 2), 1 - level / 100);
}

} // namespace num
