// Taxonomic diversity and distinctness of Warwick and Clarke (1995), with an unscaled step of 1 for a level.
// The 95% limits are those of as many individuals drawn without replacement from all samples pooled.
#pragma once

#include "diversity/abundances.h"
#include "numerics/task.h"

namespace diversity {

// For each level, from the lowest, the group of each taxon. Nothing is shared with a taxon of noGroup.
using Classification = std::vector<num::TarrayI>;

struct Distinctness {
    double diversity, distinctness;
    num::Interval diversityLimits, distinctnessLimits;
};

// Nothing for a sample of fewer than two taxa.
std::vector<std::optional<Distinctness>> taxonomicDistinctness(const Samples &samples,
                                                               const Classification &levels, num::Task &task);

} // namespace diversity
