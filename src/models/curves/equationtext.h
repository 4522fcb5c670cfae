// Fitted equations written out with their numbers.
#pragma once

#include "models/curves/curvefit.h"
#include "models/linear/glm.h"

#include <QString>

namespace models {

QString equationText(const CurveFit &fit);
QString equationText(const PolynomialFit &fit);
QString equationText(const GlmFit &fit);

} // namespace models
