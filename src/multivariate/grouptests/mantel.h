// The Mantel (1967) test of two distance matrices, or with a third held constant (Smouse, Long and Sokal
// 1986). One-tailed; the objects of the first matrix are permuted.
#pragma once

#include "multivariate/grouptests/distancetests.h"

namespace multivariate {

// Two or three tables with a row for each object, and an index for each.
PermutationTest mantelTest(const std::vector<num::TarrayDD> &blocks,
                           const std::vector<num::ChosenIndex> &indices, int permutations, num::Task &task);

// The rows of a group, without the columns behind their last value.
num::TarrayDD mantelBlock(const num::TarrayDD &data, const num::TarrayI &groupnums, int group);

} // namespace multivariate
