/*
 * Fits all dependent variables on the same independents in one call of num::regress, then derives
 * the t and F tests and R2 separately for each dependent. The Wilks tests are taken from the joint
 * fit.
 */
#include "models/linear/multipleregression.h"

#include "numerics/distributions/distributions.h"
#include "numerics/statistics/pearson.h"
#include "numerics/subarrays.h"

#include <cmath>

namespace models {

namespace {

DependentFit dependentFit(const num::Regression &fit, int k, const TarrayDD &x, Values y) {
    const int m = x.columns();
    DependentFit result;
    for (int j = 0; j <= m; ++j) {
        // Row 1 of the fit holds the constant, so independent j is in row j + 1, while x.column(j)
        // counts from 1 without it.
        const double value = fit.coefficients[j + 1][k], error = fit.standardErrors[j + 1][k];
        result.coefficients.push_back({value, error, value / error, num::pStudent(value / error, fit.df),
                                       j == 0 ? notAvailable : std::pow(num::pearsonr(x.column(j), y), 2)});
    }
    const double explained = fit.explainedSS[k], residual = fit.residualSS[k];
    result.r2 = explained / (explained + residual);
    // With 13 rows, 2 independents, 10 degrees of freedom, explained 8 and residual 2, R2 is 0.8,
    // the adjusted value 1 - 0.2 * 12 / 10 = 0.76 and F (8 / 2) / (2 / 10) = 20.
    result.adjustedR2 = 1 - (1 - result.r2) * (y.size() - 1) / fit.df;
    result.F = explained / m / (residual / fit.df);
    result.p = num::pFisher(result.F, m, fit.df);
    return result;
}

} // namespace

MultipleRegression regressMultiple(const TarrayDD &values, int dependents, num::Context &context) {
    const TarrayDD x = num::columnsFrom(values, dependents + 1, values.columns() - dependents);
    const auto fit = num::regress(x, num::columnsFrom(values, 1, dependents), context);
    if (!fit) {
        // The result returned after this has no dependents, so callers must not index it.
        context.fail("Matrix not invertible - multiple regression failed");
        return {};
    }
    MultipleRegression result{
        x.columns(), fit->df, {}, num::testRegression(*fit), num::testEachIndependent(*fit)};
    for (int k = 1; k <= dependents; ++k)
        result.dependents.push_back(dependentFit(*fit, k, x, values.column(k)));
    return result;
}

} // namespace models
