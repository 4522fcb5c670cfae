// The common allometric component of Mitteroecker et al. (2004): the direction of the pooled within-group
// regression of shape on log size. The principal components of what is left follow it.
#pragma once

#include "numerics/components/componentanalysis.h"

namespace morphometrics {

// Component 1 is the allometric one, whether or not its variance is the largest. Rows of no group only get
// scores.
num::ComponentAnalysis commonAllometry(const num::TarrayDD &shapes, num::Values sizes,
                                       num::View<const int> groupnums, int ngroups, num::Context &context);

} // namespace morphometrics
