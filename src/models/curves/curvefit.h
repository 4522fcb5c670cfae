// Growth curves and other equations by least squares: a start from a linearised form, then Levenberg and
// Marquardt's method; intervals from resampled pairs.
#pragma once

#include "models/curves/polynomialfit.h"
#include "numerics/curvesteps.h"
#include "numerics/task.h"

#include <optional>

namespace models {

enum class Equation {
    linear,
    quadratic,
    power,
    exponential,
    vonBertalanffy,
    michaelis,
    logistic,
    gompertz,
    gaussian,
    hill
};

struct CurveFit {
    Equation equation = Equation::linear;
    bool zeroConstant = false;
    bool converged = true;
    PolynomialFit polynomial; // linear and quadratic

    // The others are fitted in (x - origin) / xUnit and y / unit, where their parameters are of moderate
    // size.
    std::vector<double> scaled = std::vector<double>(4);
    double origin = 0, xUnit = 1, unit = 1;

    int parameterCount() const;
    TarrayD parameters() const;                             // a, b, c, d, as many as there are
    num::CurveSteps curvepoints(num::Interval range) const; // where to draw it
    double operator()(double x) const;
    double at(double x, const TarrayD &parameters) const; // from others than its own
};

// The x are not all equal.
CurveFit fitCurve(const Points &points, Equation equation, bool zeroConstant, num::Context &context);
double akaikeCriterion(const CurveFit &fit, const Points &points);

// The Gaussian response of a taxon along a gradient, where both are known; nothing for one that does not
// occur.
std::optional<CurveFit> fitResponse(Values gradient, Values abundances);

struct CurveIntervals { // 95%
    Band parameters;    // the percentiles mirrored at the fitted values
    Band curve;         // the percentiles
};

// The intervals from 1999 replicates; nothing when too many fail.
std::optional<CurveIntervals> bootstrapCurve(const CurveFit &fit, const Points &points, Values curvex,
                                             num::Task &task);

} // namespace models
