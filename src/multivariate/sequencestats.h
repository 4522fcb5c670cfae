// Composition of aligned sequences (1 = A, 2 = T, 3 = C, 4 = G; a missing cell is a gap) and the means of
// their pairwise distances. Gaps are left out pair by pair. What is undefined is not finite.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <array>

namespace multivariate {

struct SequenceStatistics {
    int polymorphic = 0, onlyByGaps = 0;
    double gaps = 0; // the mean number in a sequence
    std::array<double, 4> bases{};
    double p = 0, jukesCantor = 0, maxJukesCantor = 0;
    double transitions = 0, transversions = 0;
};

SequenceStatistics sequenceStatistics(const num::TarrayDD &sequences, num::Context &context);

} // namespace multivariate
