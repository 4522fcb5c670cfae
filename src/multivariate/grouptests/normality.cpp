#include "multivariate/grouptests/normality.h"

#include "multivariate/grouptests/correlationaxes.h"
#include "numerics/distributions/distributions.h"
#include "numerics/distributions/special.h"
#include "numerics/linearalgebra/crossproducts.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/centring.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"

#include <cmath>
#include <numbers>

namespace multivariate {

namespace {

// The standard normal deviates of a sample's skewness (D'Agostino) and kurtosis (Wilson and Hilferty); NaN
// where the sample is too small for them.
double skewnessDeviate(double skewness, double n) {
    const double beta =
        3 * (n * n + 27 * n - 70) * (n + 1) * (n + 3) / ((n - 2) * (n + 5) * (n + 7) * (n + 9));
    const double w2 = std::sqrt(2 * (std::max(beta, 1.0) - 1)) - 1;
    if (!(w2 > 1)) return NAN;
    const double y = skewness * std::sqrt((w2 - 1) / 2 * (n + 1) * (n + 3) / (6 * (n - 2)));
    return std::asinh(y) / std::sqrt(std::log(w2) / 2);
}

double kurtosisDeviate(double b1, double b2, double n) {
    const double scale = (n + 5) * (n + 7) / (6 * (n - 3) * (n + 1) * (n * n + 15 * n - 4));
    const double alpha = scale * ((n - 2) * (n * n + 27 * n - 70) + b1 * (n - 7) * (n * n + 2 * n - 5));
    if (!(alpha > 0)) return NAN;
    const double chi = std::abs(scale * (n * n * n + 37 * n * n + 11 * n - 313) * (b2 - 1 - b1));
    return (std::cbrt(chi / (2 * alpha)) - 1 + 1 / (9 * alpha)) * std::sqrt(9 * alpha);
}

// A row for each variable.
double omnibusStatistic(const num::TarrayDD &variables) {
    const double n = variables.columns();
    double ep = 0;
    for (int i = 1; i <= variables.rows(); ++i) {
        double s2 = 0, s3 = 0, s4 = 0;
        for (const double y : variables[i]) {
            s2 += y * y;
            s3 += y * y * y;
            s4 += y * y * y * y;
        }
        const double skewness = std::sqrt(n) * s3 / std::pow(s2, 1.5);
        const double z1 = skewnessDeviate(skewness, n),
                     z2 = kurtosisDeviate(skewness * skewness, n * s4 / (s2 * s2), n);
        ep += z1 * z1 + z2 * z2;
    }
    return ep;
}

// Both give the sum of the cubed products of all pairs of rows: this one for many columns, ...
double cubesByRows(const num::TarrayDD &scores, num::Context &context) {
    double sum = 0;
    for (int r = 1; r <= scores.rows() && !context.stopAsked(); ++r)
        for (int s = 1; s <= r; ++s) {
            const double product = num::dot(scores[r], scores[s]);
            sum += (s == r ? 1 : 2) * product * product * product;
        }
    return sum;
}

// ... and this one, from the third moments, for many rows.
double cubesByColumns(const num::TarrayDD &scores, num::Context &context) {
    const num::TarrayDD columns = num::transposed(scores);
    num::TarrayD products(scores.rows());
    double sum = 0;
    for (int i = 1; i <= columns.rows() && !context.stopAsked(); ++i)
        for (int j = 1; j <= i; ++j) {
            std::ranges::transform(columns[i], columns[j], products.begin(), std::multiplies());
            for (int k = 1; k <= j; ++k) {
                const double moment = num::dot(products, columns[k]);
                const int orders = i == k ? 1 : i == j || j == k ? 3 : 6;
                sum += orders * moment * moment;
            }
        }
    return sum;
}

MultivariateNormality mardiaTests(const num::TarrayDD &scores, num::Context &context) {
    const double n = scores.rows(), p = scores.columns();
    MultivariateNormality result;
    const double cubes = p * p < 3 * n ? cubesByColumns(scores, context) : cubesByRows(scores, context);
    result.b1p = std::max(cubes, 0.0) / (n * n);
    for (int r = 1; r <= scores.rows(); ++r) result.b2p += std::pow(num::dot(scores[r], scores[r]), 2) / n;

    result.df = p * (p + 1) * (p + 2) / 6;
    const double chi2 = n * result.b1p / 6;
    const double corrected = chi2 * (p + 1) * (n + 1) * (n + 3) / (n * ((n + 1) * (p + 1) - 6));
    const double z = (result.b2p - p * (p + 2)) / std::sqrt(8 * p * (p + 2) / n);
    result.skewness = {chi2, num::pChiSquare(chi2, result.df)};
    result.corrected = {corrected, num::pChiSquare(corrected, result.df)};
    result.kurtosis = {z, num::erfcc(std::abs(z) / std::numbers::sqrt2)};
    return result;
}

// As many axes as the tests can take without rejecting over 8% of normal samples. The last 1% of the variance
// may come from the curvature of the space, as for landmarks after Procrustes, which is never normal.
int testableAxes(const num::TarrayD &variances, int rows) {
    const auto canTakeMore = [&](int axes) {
        return axes < variances.size() && num::total(variances.head(axes)) <= 0.99 * num::total(variances)
            && (axes < 3 || 8 * (axes + 1) * (axes + 3) <= rows);
    };
    int axes = std::min(variances.size(), 2);
    while (canTakeMore(axes)) ++axes;
    return axes;
}

} // namespace

MultivariateNormality multivariateNormality(const num::TarrayDD &data, const num::TarrayI &groupnums,
                                            int groups, num::Context &context) {
    num::TarrayDD standardized = groups > 1 ? num::centredWithinGroups(data, groupnums, groups) : data;
    if (std::ranges::min(standardizeColumns(standardized, num::roundingErrors(data))) == 0) {
        context.fail("Data contains column with zero variance");
        return {};
    }
    const auto axes = correlationAxes(standardized, context);
    if (!axes) return {};
    if (axes->vectors.columns() < data.columns()) {
        context.fail("Data do not have full rank. Suggest run test on PCA scores, first "
                     + std::to_string(testableAxes(axes->variances, data.rows())) + " axes");
        return {};
    }

    MultivariateNormality result = mardiaTests(axes->scores, context);
    const double ep = omnibusStatistic(num::rowProducts(axes->vectors, axes->scores));
    // In fewer rows it misses heavy tails or, with many variables, rejects over a tenth of normal samples.
    if (const int p = data.columns(); data.rows() < 2 * p * (p + 2))
        context.notice(std::isnan(ep) ? "Kurtosis: p is unreliable"
                                      : "Kurtosis: p is unreliable; trust the omnibus test");
    if (std::isnan(ep)) context.notice("Omnibus test failed");
    result.omnibus = {ep, num::pChiSquare(ep, 2 * data.columns())};
    return result;
}

} // namespace multivariate
