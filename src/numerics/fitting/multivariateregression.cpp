/*
 * Regresses the dependent columns together on the first column, then gathers each one's line,
 * errors and correlation and the fit over all of them. addTest comes last, because it reads r2 to
 * see whether anything varies; it fits again, on the variables that tested chooses if given,
 * before it makes Wilks' test.
 */
#include "numerics/fitting/multivariateregression.h"

#include "numerics/statistics/descriptive.h"
#include "numerics/statistics/pearson.h"
#include "numerics/subarrays.h"

#include <cmath>

namespace num {

namespace {

void addTest(MultivariateRegression &result, const TarrayDD &x, TarrayDD y, const TestedVariables &tested,
             Context &context) {
    if (std::isnan(result.r2)) { // none of them varies
        result.whyNoTest = "Zero stdev on a dependent variable, can not run MANOVA";
        return;
    }
    if (tested) y = tested(y, context);
    // Read before y is moved into regress. Three rows are too few for two variables, as 3 < 4.
    const bool isWide = y.rows() < y.columns() + 2;
    if (const auto fit = y.empty() ? std::nullopt : regress(x, std::move(y), context))
        if (const WilksTest test = testRegression(*fit); !std::isnan(test.lambda)) result.test = test;
    if (!result.test && isWide) result.whyNoTest = "Need two more cases than variables for MANOVA";
}

} // namespace

MultivariateRegression regressOnFirstColumn(TarrayDD values, Context &context,
                                            const TestedVariables &tested) {
    const int p = values.columns() - 1;
    const TarrayDD x = columnsFrom(values, 1, 1), y = columnsFrom(values, 2, p);
    const auto fit = regress(x, y, context);
    if (!fit) {
        context.fail("Zero standard deviation on X");
        return {};
    }
    MultivariateRegression result;
    // x and y have been taken out by now, so values can be moved into the result.
    result.values = std::move(values);
    for (int j = 1; j <= p; ++j) {
        const Pearson correlation = pearson(x.column(1), y.column(j));
        VariableRegression variable{{fit->coefficients[1][j], fit->coefficients[2][j],
                                     fit->standardErrors[1][j], fit->standardErrors[2][j],
                                     fit->residualSS[j]}};
        if (!std::isnan(correlation.r)) variable = {variable.line, correlation.r, correlation.p};
        result.variables.push_back(variable);
    }
    const double explained = total(fit->explainedSS);
    const double residual = total(fit->residualSS);
    // When no dependent variable varies this is 0 / 0, the NaN that addTest looks for.
    result.r2 = explained / (explained + residual);
    result.mse = residual / p / fit->df;
    addTest(result, x, y, tested, context);
    return result;
}

} // namespace num
