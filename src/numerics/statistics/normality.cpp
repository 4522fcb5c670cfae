/*
 * Tests whether values could come from a normal distribution, in three ways. jarquebera and
 * andersondarling compute a statistic, convert it to p by a formula, and hand the same statistic
 * function to simulatedp, which applies it to normal samples drawn from random. swilk compares
 * sorted values with the weights expected of normal ones and gets p from 1 - W by a normal
 * approximation. Samples without spread are turned away before any division by it.
 */
#include "numerics/statistics/normality.h"

#include "numerics/distributions/distributions.h"
#include "numerics/distributions/quantiles.h"
#include "numerics/distributions/special.h"
#include "numerics/fitting/polynomial.h"
#include "numerics/resampling/repetition.h"
#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace num {

namespace {

// NaN when all values are equal.
double jarqueberaStatistic(Values x) {
    const double n = x.size(), m = mean(x);
    double m2 = 0, m3 = 0, m4 = 0;
    for (double value : x) {
        const double t = value - m;
        m2 += t * t;
        m3 += t * t * t;
        m4 += t * t * t * t;
    }
    m2 /= n;
    // S is the skewness and K the kurtosis, 3 for a normal distribution. The values -1, 0, 1 give
    // S = 0, K = 1.5 and a statistic of 0.28.
    const double S = m3 / n / std::pow(m2, 1.5), K = m4 / n / (m2 * m2);
    return n / 6 * (S * S + (K - 3) * (K - 3) / 4);
}

// Sorts x.
double andersondarlingStatistic(MutableValues x) {
    heapsort(x);
    const int n = x.size();
    const double m = mean(x), s = stdev(x);
    double sum = 0;
    for (int i = 1; i <= n; ++i) {
        const double z = (x[i] - m) / s;
        // The smaller tail is computed directly, as 1 minus a probability near 1 would lose its
        // digits. The lower limit keeps the logarithm finite for extreme values.
        const double tail = std::max(std::erfc(std::abs(z) / std::numbers::sqrt2) / 2, 1e-300);
        // The weights of the two logarithms add up to 2 n and change places with the sign of z.
        // For n = 4 and i = 4 with z > 0 the tail weighs 1 and the rest 7.
        const double tailWeight = 2.0 * (z < 0 ? i : n + 1 - i) - 1;
        sum += tailWeight * std::log(tail) + (2.0 * n - tailWeight) * std::log(1 - tail);
    }
    return -n - sum / n;
}

// The p of an observed statistic among those of nmc normal samples of n values.
template <class Statistic>
double simulatedp(double observed, int n, int nmc, Random &random, Context &context, Statistic statistic) {
    TarrayD simulated(std::max(nmc, 0));
    const bool finished = repeatInParallel(
        nmc, TarrayD(n), context,
        [&](TarrayD &sample) {
            for (double &value : sample) value = random.gasdev();
        },
        [&](int k, TarrayD &sample) { simulated[k] = statistic(sample); });
    // An unfinished run leaves elements unset, so no p is formed from it.
    if (!finished) return std::numeric_limits<double>::quiet_NaN();
    RepetitionCount count(observed, 0);
    for (double value : simulated) count.add(value);
    return count.p();
}

double andersondarlingp(double a2, double n) {
    // Adjusts the statistic for the sample size: a2 = 0.5 with n = 10 gives A = 0.549 and, by the
    // third line below, p = 0.158.
    const double A = a2 * (1 + 0.75 / n + 2.25 / (n * n));
    // The squared term in the next formula would make p rise again for very large A.
    if (A > 100) return 0;
    if (A >= 0.6) return std::exp(1.2937 - 5.709 * A + 0.0186 * A * A);
    if (A > 0.34) return std::exp(0.9177 - 4.279 * A - 1.38 * A * A);
    if (A > 0.2) return 1 - std::exp(-8.318 + 42.796 * A - 59.938 * A * A);
    return 1 - std::exp(-13.436 + 101.14 * A - 223.73 * A * A);
}

// The weights of the smallest n / 2 values, with the sign turned; those of the largest mirror them.
TarrayD shapirowilkWeights(int n) {
    if (n == 3) return {std::numbers::sqrt2 / 2};
    TarrayD a(n / 2);
    double summ2 = 0;
    for (int i = 1; i <= a.size(); ++i) {
        a[i] = ppnd((i - 0.375) / (n + 0.25));
        summ2 += 2 * a[i] * a[i];
    }
    // n is at least 4 here, so a[2] exists.
    const double rsn = 1 / std::sqrt(n), m1 = a[1], m2 = a[2];
    const double a1 =
        poly(rsn, {0, .221157, -.147981, -2.07119, 4.434685, -2.706056}) - m1 / std::sqrt(summ2);
    const double a2 =
        poly(rsn, {0, .042981, -.293762, -1.752461, 5.682633, -3.582633}) - m2 / std::sqrt(summ2);
    const bool two = n > 5; // corrected weights
    // Chosen so that the squares of all n weights add up to 1 once the corrected ones are in
    // place.
    const double fac = two ? std::sqrt((summ2 - 2 * m1 * m1 - 2 * m2 * m2) / (1 - 2 * a1 * a1 - 2 * a2 * a2))
                           : std::sqrt((summ2 - 2 * m1 * m1) / (1 - 2 * a1 * a1));
    // The scores of the lower half are negative, so the minus makes the weights positive. The
    // corrected ones are put in afterwards, since this loop would scale them too.
    for (double &weight : a) weight /= -fac;
    a[1] = a1;
    if (two) a[2] = a2;
    return a;
}

// p of W = 1 - w1.
double shapirowilkp(double w1, int n) {
    // With three values p runs from 0 at W = 0.75 to 1 at W = 1.
    if (n == 3) return std::max(0.0, 1.909859 * (std::asin(std::sqrt(1 - w1)) - 1.047198));
    double y = std::log(w1), mu, sigma;
    if (n <= 11) {
        const double gamma = poly(n, {-2.273, 0.459});
        // The logarithm below needs gamma - y to be positive; beyond that W is so small that p is
        // practically 0.
        if (y >= gamma) return 1e-19;
        y = -std::log(gamma - y);
        mu = poly(n, {.5440, -.39978, .025054, -6.714e-4});
        sigma = std::exp(poly(n, {1.3822, -.77857, .062767, -.0020322}));
    } else {
        const double xx = std::log(n);
        mu = poly(xx, {-1.5861, -.31082, -.083751, .0038915});
        sigma = std::exp(poly(xx, {-.4803, -.082676, .0030302}));
    }
    return alnorm((y - mu) / sigma, true);
}

} // namespace

JarqueBera jarquebera(Values x, int nmc, Random &random, Context &context) {
    // Equal values would make the statistic 0 / 0.
    if (variance(x) == 0) return {};
    JarqueBera result;
    result.jb = jarqueberaStatistic(x);
    result.p = pChiSquare(result.jb, 2);
    result.pmc = simulatedp(result.jb, x.size(), nmc, random, context, jarqueberaStatistic);
    return result;
}

AndersonDarling andersondarling(MutableValues x, int nmc, Random &random, Context &context) {
    if (variance(x) == 0) return {};
    AndersonDarling result;
    result.a2 = andersondarlingStatistic(x);
    result.p = andersondarlingp(result.a2, x.size());
    result.pmc =
        nmc > 1 ? simulatedp(result.a2, x.size(), nmc, random, context, andersondarlingStatistic) : 1;
    return result;
}

ShapiroWilk swilk(Values x) {
    const int n = x.size();
    if (n < 3) return {};
    const double range = x[n] - x[1];
    // Written as a negation so that a NaN range is turned away as well.
    if (!(range >= 1e-19)) return {};

    const TarrayD a = shapirowilkWeights(n);
    const double m = mean(x) / range;
    double ssa = 0, ssx = 0, sax = 0;
    for (int i = 1; i <= n; ++i) {
        const int mirrored = std::min(i, n + 1 - i);
        // For n = 5 the weights are -a[1], -a[2], 0, a[2], a[1]; the middle value of an odd number
        // has none.
        const double weight = mirrored > a.size() ? 0 : i == mirrored ? -a[mirrored] : a[mirrored];
        // Dividing by the range keeps the sums of squares in a moderate range whatever the units;
        // W doesn't depend on it.
        const double t = x[i] / range - m;
        ssa += weight * weight;
        ssx += t * t;
        sax += weight * t;
    }
    const double ssassx = std::sqrt(ssa * ssx);
    const double w1 = (ssassx - sax) * (ssassx + sax) / (ssa * ssx); // 1 - W without cancellation
    return {1 - w1, shapirowilkp(w1, n)};
}

} // namespace num
