// Tests of multivariate normality: Mardia's (1970) skewness and kurtosis, from the covariances with the
// divisor n - 1, and the omnibus test of Doornik and Hansen (2008).
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace multivariate {

struct MultivariateNormality {
    struct Test {
        double statistic = 0, p = 1;
    };
    double b1p = 0, b2p = 0; // skewness and kurtosis
    double df = 0;           // of the skewness
    Test skewness, corrected, kurtosis;
    Test omnibus; // NaN when there are too few rows
};

// The data are complete. With more than one group, each row is centred on the mean of its own.
MultivariateNormality multivariateNormality(const num::TarrayDD &data, const num::TarrayI &groupnums,
                                            int groups, num::Context &context);

} // namespace multivariate
