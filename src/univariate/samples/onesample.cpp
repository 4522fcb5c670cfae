#include "univariate/samples/onesample.h"

#include "numerics/distributions/distributions.h"
#include "numerics/distributions/quantiles.h"
#include "numerics/statistics/descriptive.h"
#include "univariate/anova/squares.h"

namespace univariate {

std::optional<OneSampleT> testMean(num::Values x, double given, double roundingError) {
    const int n = x.size();
    const double mean = num::mean(x);
    SquareSum squares(roundingError);
    for (double value : x) squares.add(value - mean);
    if (squares.value() == 0) return std::nullopt;
    const double standardError = std::sqrt(squares.value() / (n - 1) / n), t = (mean - given) / standardError;
    return OneSampleT{mean, num::invt(n - 1, 0.975) * standardError, t, num::pStudent(t, n - 1)};
}

std::optional<SingleCaseTest> testSingleCase(num::Values x, double single) {
    const double n = x.size(), mean = num::mean(x), deviation = num::stdev(x);
    if (deviation == 0) return std::nullopt;
    const double z = (single - mean) / deviation, t = z / std::sqrt((n + 1) / n);
    return SingleCaseTest{mean, z, num::pNormal(z), t, num::pStudent(t, n - 1)};
}

} // namespace univariate
