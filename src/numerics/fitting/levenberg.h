// Levenberg-Marquardt fitting of the built-in curves.
#pragma once

#include "numerics/arrays.h"

#include <vector>

namespace num {

// The curves have the parameters a, b, c, d in this order.
enum class CurveModel {
    power,           // a x^b + c
    exponential,     // a exp(b x) + c
    vonBertalanffy,  // a (1 - b exp(-c x))
    michaelisMenten, // a x / (b + x)
    logistic,        // a / (1 + b exp(-c x))
    gompertz,        // a exp(b exp(c x))
    gaussian,        // a exp(-(x - b)^2 / (2 c^2))
    hill             // d + (a - d) / (1 + (b / x)^c)
};

double curveValue(CurveModel model, const std::vector<double> &par, double x);

struct LevenbergControl {
    double ftol = 1e-14;    // relative change of the sum of squares
    double xtol = 1e-14;    // relative change of the parameters
    double gtol = 1e-14;    // orthogonality of residuals and Jacobian
    double epsilon = 1e-14; // square of the relative step of the numerical derivatives
    double stepbound = 100; // the first step, relative to the parameters
    int maxcall = 100;      // model evaluations for each parameter and one
    bool scale_diag = true; // scale the parameters by the Jacobian
};

enum class LevenbergOutcome {
    exactFit,
    sumConverged,
    parametersConverged,
    bothConverged,
    orthogonal,
    callsExhausted,
    ftolTooSmall,
    xtolTooSmall,
    gtolTooSmall,
    improperInput = 10
};

struct LevenbergStatus {
    double fnorm = 0; // Euclidean norm of the residuals
    int nfev = 0;     // model evaluations
    LevenbergOutcome info = LevenbergOutcome::exactFit;
};

// Fits par[0 .. npar - 1], which hold starting values, to the points; further parameters that the model reads
// keep their values.
LevenbergStatus levenbergfit(int npar, std::vector<double> &par, Values xdata, Values ydata, CurveModel model,
                             const LevenbergControl &control = {});

} // namespace num
