/*
 * Tests whether groups have equal covariance matrices by comparing the log determinant of the
 * pooled matrix with those of the groups. boxMTest standardizes the columns, computes M once for
 * the real groups and takes an approximate p from F. It then computes M again for shuffled labels
 * to get the Monte Carlo p. NaN is the signal for a singular matrix throughout, and stops the test
 * only when the real groups give it.
 */
#include "multivariate/grouptests/boxm.h"

#include "multivariate/grouptests/correlationaxes.h"
#include "multivariate/grouptests/permutations.h"
#include "multivariate/rowdistances.h"
#include "numerics/distributions/distributions.h"
#include "numerics/linearalgebra/cholesky.h"
#include "numerics/linearalgebra/crossproducts.h"
#include "numerics/statistics/centring.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"

namespace multivariate {

namespace {

constexpr int shuffles = 1999;

// The logarithm for the covariance matrix that sums of products give; NaN when it is singular.
double logCovarianceDeterminant(num::TarrayDD sums, int df) {
    // This is positive definite just when the correlation matrix has no eigenvalue below the least.
    num::TarrayDD lowered = sums;
    // Lowering the diagonal by this share equals subtracting leastEigenvalue times the identity
    // from the correlation matrix, because rescaling rows and columns alike doesn't change whether
    // a matrix is positive definite.
    for (int i = 1; i <= sums.rows(); ++i) lowered[i][i] *= 1 - leastEigenvalue;
    if (!num::cholesky(lowered) || !num::cholesky(sums)) return NAN;
    // The covariance matrix is sums / df, so its determinant is that of sums divided by df once
    // for each column. The determinant of sums is the squared product of the Cholesky diagonal,
    // hence the factor 2 below.
    double result = -sums.rows() * std::log(df);
    for (int i = 1; i <= sums.rows(); ++i) result += 2 * std::log(sums[i][i]);
    return result;
}

// NaN when a group is singular.
double statisticM(const num::TarrayDD &data, const num::TarrayI &groupnums, int groups,
                  const num::TarrayD &roundingErrors) {
    const int r = data.columns();
    num::TarrayDD pooled(r, r);
    double ofGroups = 0;
    for (int group = 1; group <= groups; ++group) {
        num::TarrayDD rows = num::rowsInOrder(data, rowsOfGroups(groupnums, {group}));
        // Centring costs one degree of freedom: 3 rows in 3 columns have at most rank 2, so their
        // covariance matrix is singular.
        if (rows.rows() <= r) return NAN;
        num::centre(rows);
        if (std::ranges::min(num::columnDeviations(rows, roundingErrors)) == 0) return NAN;
        const num::TarrayDD sums = num::crossProducts(rows);
        num::addScaled(num::allValues(pooled), 1, num::allValues(sums));
        ofGroups += (rows.rows() - 1) * logCovarianceDeterminant(sums, rows.rows() - 1);
    }
    const int df = data.rows() - groups;
    return df * logCovarianceDeterminant(pooled, df) - ofGroups;
}

// For two groups of 10 rows and r = 2, pooledDf is 18, a is 1/9 + 1/9 - 1/18 = 1/6, a1 is 13/108
// and df1 is 3. The caller ensures at least two groups, as groups - 1 is a divisor.
void approximateF(BoxM &test, const num::TarrayI &groupnums, int groups, double r) {
    const double pooledDf = groupnums.size() - groups;
    double a = -1 / pooledDf, b = -1 / (pooledDf * pooledDf);
    for (int group = 1; group <= groups; ++group) {
        const double df = std::ranges::count(groupnums, group) - 1;
        a += 1 / df;
        b += 1 / (df * df);
    }
    const double a1 = a * (2 * r * r + 3 * r - 1) / (6 * (r + 1) * (groups - 1));
    const double a2 = b * (r - 1) * (r + 2) / (6 * (groups - 1));
    test.df1 = (groups - 1) * r * (r + 1) / 2;
    test.df2 = (test.df1 + 2) / std::abs(a2 - a1 * a1);
    test.f = test.m * (1 - a1 - test.df1 / test.df2) / test.df1;
    test.p = test.f > 0 ? num::pFisher(test.f, test.df1, test.df2) : 1;
}

} // namespace

BoxM boxMTest(const num::TarrayDD &data, const num::TarrayI &groupnums, int groups, num::Task &task) {
    // M does not depend on the units, and with these its logarithms keep their digits.
    num::TarrayDD scaled = data;
    // Taken from the data before standardizeColumns changes them, then divided by the deviations
    // to be in the new units.
    num::TarrayD errors = num::roundingErrors(data);
    const num::TarrayD deviations = standardizeColumns(scaled, errors);
    for (int j = 1; j <= errors.size(); ++j) errors[j] /= deviations[j];
    const auto statistic = [&](const num::TarrayI &labels) {
        return statisticM(scaled, labels, groups, errors);
    };

    BoxM test;
    test.m = statistic(groupnums);
    if (std::isnan(test.m)) {
        task.fail("Singular covariance matrix");
        return test;
    }
    // Differences below this count as rounding: 100 rows and 5 columns give 5e-10. An M below it,
    // even a slightly negative one, becomes 0.
    const double rounding = 1e-12 * data.rows() * data.columns();
    if (test.m < rounding) test.m = 0;
    approximateF(test, groupnums, groups, data.columns());

    // Only the labels move, so each shuffle keeps the group sizes and the rows stay as they are.
    const auto shuffled = permutedStatistics(
        shuffles, groupnums, task, [&](num::TarrayI &labels) { num::shuffle(labels, task.random(), 2); },
        [&](const num::TarrayI &labels) {
            const double m = statistic(labels);
            return std::isnan(m) ? HUGE_VAL : m; // the limit, as the determinant of a group goes to 0
        });
    test.monteCarloP = permutationP(shuffled, test.m, rounding);
    return test;
}

} // namespace multivariate
