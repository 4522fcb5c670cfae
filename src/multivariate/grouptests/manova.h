// One-way MANOVA: Wilks' lambda and Pillai's trace as in R's summary.manova, and Hotelling's test of each
// pair with the covariances pooled over all groups. Directions in which no row differs are left out.
#pragma once

#include "numerics/context.h"
#include "numerics/statistics/pairwisetests.h"
#include "numerics/statistics/wilks.h"

namespace multivariate {

struct GroupSeparation {
    int rows = 0;
    int variables = 0; // without those that are constant or follow from the others
    int constraints = 0;
    num::TarrayI sizes;
    num::TarrayD eval;   // of W^-1 B; none when there are too many variables for the cases
    num::TarrayDD means; // of the groups, in axes along which the pooled covariances are the identity
};

// The data are complete; every row has a group, and every group two rows. Each constraint is a variable less:
// only so many leading components of all rows count, which keeps the tests exact (Läuter 1996). Deviations
// within the groups in place of those of all rows would reject equal groups too often.
GroupSeparation groupSeparation(const num::TarrayDD &data, const num::TarrayI &groupnums, int groups,
                                int constraints, num::Context &context);

struct ManovaTests {
    num::WilksTest wilks;
    struct {
        double trace = 0, df1 = 0, df2 = 0;
        double f = 0; // infinite when the trace is as large as its degrees of freedom allow
        double p = 1;
    } pillai;
    num::PairwiseTests pairs; // their statistic is the squared Mahalanobis distance
};

ManovaTests manovaTests(const GroupSeparation &separation);

} // namespace multivariate
