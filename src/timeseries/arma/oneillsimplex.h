// The simplex search of Nelder and Mead in O'Neill's (1971) form, algorithm AS 47, which starts anew as long
// as a small step along an axis leads further down.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <functional>

// Searches from `start`, with first steps of 1, until the variance of the values at the vertices is below
// eps. A value that is not finite counts as infinitely bad. Fails after maxit evaluations, and when all the
// first values are such.
num::TarrayD oneillMinimum(const std::function<double(num::Values)> &function, num::TarrayD start, double eps,
                           int maxit, num::Context &context);
