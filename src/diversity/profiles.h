// Diversity profiles: the numbers of Hill (1973), exponentials of Renyi's entropies, for the orders 0, 0.04,
// .. 3.96. Their 95% limits are percentiles of samples drawn with replacement from the truncated counts.
#pragma once

#include "diversity/abundances.h"
#include "numerics/task.h"

namespace diversity {

inline constexpr int profileLength = 100;
num::TarrayD profileOrders();
num::TarrayD hillProfile(num::Values abundances);

struct Profile {
    num::TarrayD value;
    num::TarrayD lower, upper; // empty unless asked for; missing for a sample without a whole individual
};
std::vector<Profile> diversityProfiles(const Samples &samples, bool withLimits, num::Task &task);

} // namespace diversity
