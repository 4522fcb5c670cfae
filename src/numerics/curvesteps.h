// The x at which the curve of a function is computed.
#pragma once

#include "numerics/vectors.h"

#include <utility>

namespace num {

// On a logarithmic axis the curve passes through all of them, on linear axes through those with the numbers
// `linear`.
struct CurveSteps {
    CurveSteps() = default;
    CurveSteps(TarrayD all) : x(std::move(all)), linear(numbersUpTo(x.size())) {}
    operator Values() const { return x; }

    TarrayD x;
    TarrayI linear;
};

// Adds steps where those for linear axes would lie far apart on a logarithmic one: each is at most `factor`
// times the one before.
CurveSteps withLogSteps(Values ascending, double factor = 1.2);

} // namespace num
