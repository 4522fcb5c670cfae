// Box's (1949) M test for equal covariance matrices, with his F approximation and a permutation test.
#pragma once

#include "numerics/task.h"

namespace multivariate {

struct BoxM {
    double m = 0, f = 0, df1 = 0, df2 = 0, p = 1;
    double monteCarloP = 1;
};

// The data are complete and every row has a group.
BoxM boxMTest(const num::TarrayDD &data, const num::TarrayI &groupnums, int groups, num::Task &task);

} // namespace multivariate
