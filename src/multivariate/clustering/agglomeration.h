// Hierarchical clustering by reciprocal nearest neighbours, with the updates of Lance and Williams (1967).
// The trees are those of R's hclust; Ward's levels are minus the root of each cluster's sum of squares.
#pragma once

#include "multivariate/clustering/tree.h"
#include "numerics/arrays.h"
#include "numerics/context.h"

#include <optional>

namespace multivariate {

enum class ClusterAlgorithm { PairedGroup, SingleLinkage, Ward };

// Joins rows by a symmetric matrix of similarities; for Ward's method they are Euclidean distances with a
// minus sign. `constrained`: only neighbours in the order of the rows are joined. Nothing when a similarity
// is not finite or the context asks to stop.
std::optional<Tree> agglomerate(num::TarrayDD similarities, ClusterAlgorithm algorithm, bool constrained,
                                double leaflevel, const num::Context &context);

// Puts the leaves of a constrained tree into the order of the rows, and no node above a child.
void fixconstraintree(Tree &tree);

// The correlation of the similarities with the levels at which the rows meet; NaN when either is constant.
double cophenetic(const Tree &tree, const num::TarrayDD &similarities);

} // namespace multivariate
