#include "univariate/combineerrors.h"

#include <cmath>

WeightedMean combineErrors(num::Values values, num::Values deviations) {
    const double smallest = *std::min_element(deviations.begin(), deviations.end());
    double weights = 0, sum = 0;
    for (int i = 1; i <= values.size(); ++i) {
        const double weight = std::pow(smallest / deviations[i], 2);
        weights += weight;
        sum += weight * values[i];
    }
    return {sum / weights, smallest / std::sqrt(weights)};
}
