/*
 * Compares two samples by t, F and Kolmogorov-Smirnov tests. The parametric t and F tests need
 * only sizes, variances and, for t, means. Their permutation counterparts put both samples into
 * one pool, whose first n1 places stand for the first sample, and shuffle it before each
 * evaluation of the statistic. The Kolmogorov-Smirnov distance comes from walking through both
 * sorted samples at once.
 */
#include "numerics/statistics/twosample.h"

#include "numerics/distributions/distributions.h"
#include "numerics/resampling/repetition.h"
#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"

#include <algorithm>
#include <cmath>

namespace num {

namespace {

TTest withp(double t, double df) { return {t, df, pStudent(t, df)}; }

// statistic(x, y) of the pool divided anew; each shuffle continues from the one before.
template <class Statistic>
double permuteSamples(TarrayD &pool, int n1, double observed, double error, int nperm, Random &random,
                      Context &context, Statistic statistic) {
    // Both are views into the pool, so each shuffle changes what they show. The pool must not be
    // resized while they are in use.
    const Values x(pool.begin(), n1), y(pool.begin() + n1, pool.size() - n1);
    return permutationp(nperm, observed, error, context, [&] {
        shuffle(pool, random, 2);
        return statistic(x, y);
    });
}

} // namespace

TarrayD pooled(Values x, Values y) {
    TarrayD pool(x);
    pool.reserve(x.size() + y.size());
    for (double value : y) pool.push_back(value);
    return pool;
}

TarrayD pooledDeviations(Values x, Values y) {
    TarrayD pool = pooled(x, y);
    const double medianx = median(x), mediany = median(y);
    for (int i = 1; i <= pool.size(); ++i) pool[i] -= i <= x.size() ? medianx : mediany;
    return pool;
}

TTest ttest(int n1, int n2, double var1, double var2, double mean1, double mean2) {
    const double df = double(n1) + n2 - 2;
    // Each variance weighs by its degrees of freedom: sizes 3 and 5 with variances 4 and 1 give (8
    // + 4) / 6 = 2.
    const double sp2 = ((n1 - 1) * var1 + (n2 - 1) * var2) / df;
    return withp((mean1 - mean2) / std::sqrt((1.0 / n1 + 1.0 / n2) * sp2), df);
}

TTest tutest(int n1, int n2, double var1, double var2, double mean1, double mean2) {
    const double a = var1 / n1, b = var2 / n2;
    // The second argument is the approximate df. Two samples of 5 with variance 1 have a = b =
    // 0.2, hence 0.16 / 0.02 = 8, the same as with equal variances.
    return withp((mean1 - mean2) / std::sqrt(a + b),
                 (a + b) * (a + b) / (a * a / (n1 - 1) + b * b / (n2 - 1)));
}

FTest ftest(int n1, int n2, double var1, double var2) {
    // The sizes move with the variances, because df1 must belong to the numerator, the larger
    // variance.
    if (var1 > var2) {
        std::swap(n1, n2);
        std::swap(var1, var2);
    }
    FTest result;
    result.f = var2 / var1;
    result.df1 = n2 - 1;
    result.df2 = n1 - 1;
    const double p = std::isinf(result.f) ? 0 : 2 * pFisher(result.f, result.df1, result.df2);
    // With unequal sizes the upper tail can exceed one half even for f above 1. A tail of 0.6
    // gives 1.2, and 2 - 1.2 = 0.8 is twice the other tail.
    result.p = p > 1 ? 2 - p : p;
    return result;
}

double ttestperm(Values x, Values y, double observed, int nperm, Random &random, Context &context) {
    TarrayD pool = pooled(x, y);
    return permuteSamples(pool, x.size(), observed, roundingError(pool), nperm, random, context,
                          [](Values a, Values b) { return std::abs(mean(a) - mean(b)); });
}

double ftestperm(Values x, Values y, double observed, int nperm, Random &random, Context &context) {
    TarrayD pool = pooledDeviations(x, y);
    const auto [least, greatest] = std::minmax_element(pool.begin(), pool.end());
    // Taken from the samples themselves, since the deviations inherit the rounding of the values
    // they were subtracted from.
    const double rounding = std::max(roundingError(x), roundingError(y));
    const double error = rounding * (*greatest - *least); // of a variance
    return permuteSamples(pool, x.size(), observed, 0, nperm, random, context, [&](Values a, Values b) {
        // The braces make minmax return copies; given two temporaries directly, it would return
        // references to values already gone.
        const auto [smaller, larger] = std::minmax({variance(a), variance(b)});
        if (smaller <= rounding * rounding) return std::nan("");
        const double ratio = larger / smaller;
        // Raises the ratio by what an error in both variances can add, which is why the tolerance
        // passed above is 0. Variances 2 and 4 with an error of 0.01 give 2 + 0.01 * 3 / 2 =
        // 2.015.
        return ratio + error * (1 + ratio) / smaller;
    });
}

double ksdistance(Values x, Values y) {
    const std::int64_t n1 = x.size(), n2 = y.size();
    std::int64_t largest = 0; // in units of 1 / (n1 n2), so that equal distances are equal numbers
    for (int j1 = 1, j2 = 1; j1 <= n1 && j2 <= n2;) {
        // Both samples pass all values equal to this one before the distance is taken, so ties
        // between them count on both sides. For 1 2 and 2 3 the distance is 2 units after each
        // step, and 2 / 4 = 0.5.
        const double value = std::min(x[j1], y[j2]);
        while (j1 <= n1 && !(x[j1] > value)) ++j1;
        while (j2 <= n2 && !(y[j2] > value)) ++j2;
        largest = std::max(largest, std::abs((j1 - 1) * n2 - (j2 - 1) * n1));
    }
    return double(largest) / (double(n1) * double(n2));
}

KolmogorovSmirnov kstwo(MutableValues x, MutableValues y) {
    heapsort(x);
    heapsort(y);
    const double n1 = x.size(), n2 = y.size(), ne = std::sqrt(n1 * n2 / (n1 + n2));
    const double d = ksdistance(x, y);
    return {d, probks((ne + 0.12 + 0.11 / ne) * d)};
}

} // namespace num
