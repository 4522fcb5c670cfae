#include "numerics/statistics/covariances.h"

#include <gtest/gtest.h>

using namespace num;

// By hand: the means are 3 and 20, the deviations (-2, -1, 3) and (-10, 0, 10), two of them in common rows.
TEST(PairwiseCovariances, CentreEachColumnOnItsOwnKnownValues) {
    const TarrayDD a{{1, 10, missing}, {2, missing, 7}, {missing, 20, missing}, {6, 30, missing}};
    const TarrayDD expected{{7, 50, missing}, {50, 100, missing}, {missing, missing, missing}};
    EXPECT_EQ(pairwiseCovariances(a), expected);
    EXPECT_EQ(pairwiseCovariances({{1, 10}, {2, 20}, {6, 30}}), (TarrayDD{{7, 25}, {25, 100}}));
}
