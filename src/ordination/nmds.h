// Non-metric multidimensional scaling by the differences of ranks (Taguchi and Oono 2005), the best of eleven
// runs. Its stress compares ranks, not distances as Kruskal's does; tied dissimilarities may take any order.
#pragma once

#include "numerics/arrays.h"
#include "numerics/task.h"

namespace ordination {

struct NonMetricScaling {
    num::TarrayDD scores; // on their principal axes; the first row is nowhere beyond the last
    double beststress = 0;
    num::TarrayD shepvec1; // Shepard's target ranks, in the order of the distances; of ties the lowest
    num::TarrayD r2;       // of each axis' distances with the dissimilarities
};

// In 2 or 3 dimensions. The first run starts from principal coordinates, the others at random.
NonMetricScaling scaleNonMetrically(const num::TarrayDD &dissimilarities, int dimensions, num::Task &task);

double scalingMemory(int rows); // in doubles, at most

} // namespace ordination
