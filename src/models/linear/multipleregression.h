// Least-squares regression of one or several variables on several others, with the usual t and F tests, and
// Wilks' tests of all independent variables and of each beside the others (type II).
#pragma once

#include "models/points.h"
#include "numerics/fitting/regression.h"

namespace models {

struct Coefficient {
    double value = 0, error = 0, t = 0, p = 0;
    double r2 = notAvailable; // of the dependent variable with this one alone
};

struct DependentFit {
    std::vector<Coefficient> coefficients; // the constant first
    double r2 = 0, adjustedR2 = 0, F = 0, p = 0;
};

struct MultipleRegression {
    int df1 = 0, df2 = 0; // of each dependent variable's F
    std::vector<DependentFit> dependents;
    num::WilksTest overall;
    std::vector<num::WilksTest> independents;
};

// The first columns are the dependent variables. No value is missing, and rows are left for the residuals.
MultipleRegression regressMultiple(const TarrayDD &values, int dependents, num::Context &context);

} // namespace models
