/*
 * Computes Wilks' lambda as a difference of log determinants and turns it into an approximate F
 * test. wilksTest passes the error and hypothesis matrices through logLambda to raoTest, which can
 * also be entered with a known ln lambda. Failure to get a determinant travels on as NaN instead
 * of an exception.
 */
#include "numerics/statistics/wilks.h"

#include "numerics/distributions/distributions.h"

#include <cmath>
#include <utility>

namespace num {

namespace {

// Residuals below 1e-10 of a variable's spread are what rounding leaves of an exact fit.
constexpr double leastErrorPart = 1e-20;

void exchangeVariables(TarrayDD &a, int i, int j) {
    if (i == j) return;
    std::swap_ranges(a[i].begin(), a[i].end(), a[j].begin());
    for (int k = 1; k <= a.rows(); ++k) std::swap(a[k][i], a[k][j]);
}

double logLambda(const TarrayDD &error, TarrayDD total) {
    for (int i = 1; i <= error.rows(); ++i) {
        for (int j = 1; j <= error.rows(); ++j) total[i][j] += error[i][j];
        // Compared only once row i has its sums, so total[i][i] is already E + H here. A variable
        // with 0 in both is caught as well.
        if (error[i][i] <= leastErrorPart * total[i][i]) return NAN;
    }
    const auto ofError = logDeterminant(error), ofTotal = logDeterminant(std::move(total));
    // Adding H cannot make the determinant smaller, so a positive difference is rounding.
    return ofError && ofTotal ? std::min(0.0, *ofError - *ofTotal) : NAN;
}

} // namespace

// Elimination in the correlation matrix, always of the variable that has most left.
std::optional<double> logDeterminant(TarrayDD a) {
    const int n = a.rows();
    double result = 0;
    TarrayD scale(n);
    for (int i = 1; i <= n; ++i) {
        if (!(a[i][i] > 0) || !std::isfinite(a[i][i])) return std::nullopt;
        // The logs of the diagonal restore what scaling to correlations takes out. For rows (4, 2)
        // and (2, 9), ln 36 + ln(1 - 1/9) = ln 32.
        result += std::log(a[i][i]);
        scale[i] = 1 / std::sqrt(a[i][i]);
    }
    for (int i = 1; i <= n; ++i)
        for (int j = 1; j <= n; ++j) a[i][j] = a[i][j] * scale[i] * scale[j];

    for (int k = 1; k <= n; ++k) {
        int largest = k;
        for (int i = k + 1; i <= n; ++i)
            if (a[i][i] > a[largest][largest]) largest = i;
        // Rows and columns are exchanged together, which keeps the matrix symmetric and the sign
        // of the determinant unchanged.
        exchangeVariables(a, k, largest);
        const Values pivotRow = a[k];
        // The pivot is the share of this variable's sum of squares that the earlier ones leave
        // unexplained. Written negated, the test also stops at NaN.
        if (!(pivotRow[k] > leastOwnPart)) return std::nullopt;
        result += std::log(pivotRow[k]);
        for (int i = k + 1; i <= n; ++i) {
            const MutableValues row = a[i];
            const double factor = row[k] / pivotRow[k];
            for (int j = k + 1; j <= n; ++j) row[j] -= factor * pivotRow[j];
        }
    }
    return result;
}

WilksTest wilksTest(const TarrayDD &error, const TarrayDD &hypothesis, int hypothesisDf, int errorDf) {
    return raoTest(logLambda(error, hypothesis), error.rows(), hypothesisDf, errorDf);
}

WilksTest raoTest(double logLambda, int variables, int hypothesisDf, int errorDf) {
    const double p = variables, q = hypothesisDf;
    // At p * p + q * q = 5 the fraction would be 0 / 0. Two variables with 2 hypothesis df give
    // sqrt(12 / 3) = 2, and with 20 error df, df2 = 19.5 * 2 - 1 = 38.
    const double s = p * p + q * q > 5 ? std::sqrt((p * p * q * q - 4) / (p * p + q * q - 5)) : 1;
    WilksTest test;
    test.lambda = std::exp(logLambda);
    test.df1 = p * q;
    test.df2 = (errorDf - (p - q + 1) / 2) * s - (p * q - 2) / 2;
    // expm1 keeps the digits that lambda^(-1/s) - 1 would lose when lambda is close to 1.
    test.f = std::expm1(-logLambda / s) * test.df2 / test.df1;
    test.p = pFisher(test.f, test.df1, test.df2);
    return test;
}

} // namespace num
