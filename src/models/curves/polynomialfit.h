// Polynomials by least squares, fitted and evaluated in a standardised x so that years can serve as x.
#pragma once

#include "models/points.h"
#include "numerics/context.h"

namespace models {

struct PolynomialFit {
    double centre = 0, scale = 1;
    num::TarrayE standardised; // of the powers of (x - centre) / scale; empty when the fit failed
    TarrayD a;                 // of 1, x, x^2, ...
    double chisq = 0;          // the sum of squared residuals
    double r2 = notAvailable, F = notAvailable, p = notAvailable;
    double aic = notAvailable, aicc = notAvailable;

    double operator()(double x) const;
};

// The x are not all equal. Too few of them for the order give the solution of the least norm.
PolynomialFit fitPolynomial(const Points &points, int order, bool zeroConstant, num::Context &context);

} // namespace models
