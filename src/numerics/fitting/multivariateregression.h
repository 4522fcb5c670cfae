// Each of several variables regressed on one independent variable, and Wilks' test of all slopes together.
#pragma once

#include "numerics/fitting/linefit.h"
#include "numerics/fitting/regression.h"

#include <functional>

namespace num {

struct VariableRegression {
    Line line;
    double r = 0, p = 1; // so for a constant variable
};

struct MultivariateRegression {
    TarrayDD values;                      // x, then the dependent variables
    Vector<VariableRegression> variables; // the dependent ones
    double r2 = 0, mse = 0;               // over all of them
    std::optional<WilksTest> test;        // none when it can't be made
    std::string whyNoTest;                // empty when singular residuals are the reason

    double predicted(int variable, double x) const {
        return variables[variable].line.a + variables[variable].line.b * x;
    }
};

// Chooses the dependent variables that Wilks' test is made on.
using TestedVariables = std::function<TarrayDD(const TarrayDD &dependent, Context &context)>;

// Column 1 is x; there are at least three rows, and no value is missing. Fails when x is constant.
MultivariateRegression regressOnFirstColumn(TarrayDD values, Context &context,
                                            const TestedVariables &tested = {});

} // namespace num
