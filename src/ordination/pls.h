// Two-block partial least squares (Rohlf and Corti 2000): the singular values of the covariances between two
// blocks of variables. The permutations test each axis's share of the squared covariance, not its size.
#pragma once

#include "numerics/arrays.h"
#include "numerics/task.h"

#include <array>

namespace ordination {

struct PlsOptions {
    int firstBlock = 2;       // its number of columns
    bool correlation = false; // else covariances
    int permutations = 0;
};

struct PartialLeastSquares {
    num::TarrayD singularValues; // descending
    num::TarrayD percentages;    // of the sum of their squares; NaN when that is 0
    num::TarrayD p;              // empty without permutations; NaN without percentages
    // The sum of the squared covariances between the blocks, in percent of what it would be if all their
    // correlations were 1.
    double PLScovar = 0;
    std::array<num::TarrayDD, 2> loadings, scores; // of each block
};

// No value is missing.
PartialLeastSquares analyseBlocks(num::TarrayDD data, const PlsOptions &options, num::Task &task);

} // namespace ordination
