/*
 * Computes the mean weighted by 1 / variance, its standard error and a chi-square p for the
 * scatter about it.
 */
#include "univariate/combineerrors.h"

#include "numerics/distributions/distributions.h"

#include <cmath>

namespace univariate {

WeightedMean combineErrors(num::Values values, num::Values deviations) {
    const double smallest = *std::min_element(deviations.begin(), deviations.end());
    double weights = 0, sum = 0;
    for (int i = 1; i <= values.size(); ++i) {
        // Scaling by the smallest deviation keeps the weights between 0 and 1; deviations 1 and 2
        // give 1 and 0.25, so the standard error is 1 / sqrt(1.25) = 0.894.
        const double weight = std::pow(smallest / deviations[i], 2);
        weights += weight;
        sum += weight * values[i];
    }
    const double mean = sum / weights;
    double chi2 = 0;
    for (int i = 1; i <= values.size(); ++i) chi2 += std::pow((values[i] - mean) / deviations[i], 2);
    return {mean, smallest / std::sqrt(weights), num::pChiSquare(chi2, values.size() - 1)};
}

} // namespace univariate
