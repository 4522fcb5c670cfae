// Linear discriminant or canonical variates analysis (Fisher 1936; Rao 1948). The eigenvalues are those of
// W^-1 B, the scores have variance 1 within the groups, and all groups have the same prior probability.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace ordination {

struct Discriminants {
    num::TarrayD eigenvalues; // descending; one less than groups, and no more than variables
    num::TarrayDD scores;     // of all rows
    num::TarrayDD loadings;   // the variables' covariances with the scores, within the groups
    // The group with the nearest mean by Mahalanobis' distance, for each row. Empty, with a notice, when the
    // covariances are singular.
    num::TarrayI classified;
    num::TarrayI jackknifed; // with the row itself left out; 0 for one without a group
};

// No value is missing. Rows with a number outside 1..ngroups only get scores and a class.
Discriminants cva(num::TarrayDD data, num::View<const int> groupnums, int ngroups, num::Context &context);

// Rows are the given groups, columns the predicted ones; a last row and column hold the totals.
num::TarrayII confusionMatrix(num::View<const int> groupnums, const num::TarrayI &predicted, int ngroups);
double percentCorrect(const num::TarrayII &confusion);

} // namespace ordination
