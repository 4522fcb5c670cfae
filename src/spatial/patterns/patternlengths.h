// The distances between all points (Cartwright et al. 2011), or the edges of their minimal spanning tree,
// against those of 999 random patterns that span the same bounding box. The test of the mean is two-sided.
#pragma once

#include "numerics/context.h"
#include "spatial/pointpattern.h"

namespace spatial {

enum class PatternLengths { Pairs, TreeEdges };

struct LengthDistribution {
    num::TarrayD dist; // the upper limit of each class; the first is half as wide as the others
    num::TarrayD counts;
    PatternEnvelope envelope;      // 95%
    double sbar = 0, csr_sbar = 0; // the mean length, and that of the random patterns
    double p = 1;
};

// The bounding box of the points has an area.
LengthDistribution lengthDistribution(const PointPattern &points, PatternLengths lengths, int bins,
                                      num::Random &random, num::Context &context);

} // namespace spatial
