// Fitted equations written out with their numbers, so that the curve can be drawn from them.
#pragma once

#include "document/numbertext.h"
#include "models/curves/curvefit.h"
#include "models/linear/glm.h"

#include <QString>

namespace models {

// How many digits that takes: at least those given, and enough to stay within a thousandth of the range of y.
int parameterDigits(const CurveFit &fit, const Points &points, int least = 5);
int parameterDigits(const PolynomialFit &fit, const Points &points, int least);
int parameterDigits(const GlmFit &fit, const Points &points, int least = 5);

// With a decimal point, as all in a figure.
QString equationText(const CurveFit &fit, const Points &points);
QString equationText(const PolynomialFit &fit, const Points &points, Separator separator = Separator::Point);
QString equationText(const GlmFit &fit, const Points &points);

} // namespace models
