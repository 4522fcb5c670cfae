// The Epps-Singleton test whether two samples come from the same distribution.
#pragma once

#include "numerics/arrays.h"

#include <optional>

namespace num {

struct EppsSingleton {
    double w2 = 0; // the statistic
    double p = 1;
};
// Nothing when undefined: fewer than 4 values, or no spread between the quartiles.
std::optional<EppsSingleton> eppssingleton(Values x, Values y);

} // namespace num
