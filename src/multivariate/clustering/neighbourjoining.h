// Neighbour joining (Saitou and Nei 1987). A negative branch becomes 0, and its sister takes the whole
// distance. The levels of the tree are the distances from its root.
#pragma once

#include "multivariate/clustering/tree.h"
#include "numerics/arrays.h"
#include "numerics/context.h"

#include <optional>

namespace multivariate {

// Takes a symmetric matrix. The root halves the branch of the row `outgroup`; with 0, the last branch made.
// Nothing when a distance is not finite or the context asks to stop.
std::optional<Tree> neighjoin(num::TarrayDD distances, int outgroup, const num::Context &context);

} // namespace multivariate
