// Wilks' lambda with the F approximation of Rao (1951), as R's summary.manova has it.
#pragma once

#include "numerics/arrays.h"

#include <optional>

namespace num {

// ln det of a matrix of sums of squares and products. Nothing when it is singular, whatever the variables'
// units.
std::optional<double> logDeterminant(TarrayDD sums);

// A variable follows from others when they leave no larger part of its sum of squares unexplained.
inline constexpr double leastOwnPart = 1e-12;

struct WilksTest {
    double lambda = 1;
    double f = 0, df1 = 0, df2 = 0;
    double p = 1; // NaN when df2 is not positive
};

// The test of lambda = det E / det (E + H). Lambda, F and p are NaN when E is singular, or vanishes beside H.
WilksTest wilksTest(const TarrayDD &error, const TarrayDD &hypothesis, int hypothesisDf, int errorDf);

// The same test from ln lambda.
WilksTest raoTest(double logLambda, int variables, int hypothesisDf, int errorDf);

} // namespace num
