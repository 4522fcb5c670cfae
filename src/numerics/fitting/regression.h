// Least-squares regression of several variables on the same independent ones and a constant, by the singular
// values of the standardised independent variables. No value is missing.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"
#include "numerics/statistics/wilks.h"

#include <optional>

namespace num {

struct Regression {
    // A column for each dependent variable; row 1 belongs to the constant.
    TarrayDD coefficients, standardErrors;
    TarrayDD residuals;              // exactly 0 for a variable that is fitted to within rounding
    TarrayDD explained;              // the fitted values less their mean
    TarrayD residualSS, explainedSS; // of each dependent variable
    TarrayD varianceFactors;         // the diagonal of the inverse of X'X
    int df = 0;                      // of the residuals
};

// Nothing when a column of x is constant, or follows from the others.
std::optional<Regression> regress(TarrayDD x, TarrayDD y, Context &context);

// Whether any independent variable explains any dependent one. Dependent variables that are constant or
// follow from the other ones don't count. Lambda is NaN when the residuals of the rest are singular.
WilksTest testRegression(const Regression &fit);

// The same for each independent variable, beside all others.
std::vector<WilksTest> testEachIndependent(const Regression &fit);

} // namespace num
