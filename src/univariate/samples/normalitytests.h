// Three tests of normal distribution for one sample.
#pragma once

#include "numerics/statistics/normality.h"
#include "numerics/task.h"

#include <optional>

namespace univariate {

struct NormalityTests {
    int n = 0;
    num::ShapiroWilk shapiroWilk;
    num::JarqueBera jarqueBera;
    num::AndersonDarling andersonDarling;
};

// Nothing for fewer than three values, or equal ones.
std::optional<NormalityTests> testNormality(num::TarrayD values, int simulations, num::Task &task);

} // namespace univariate
