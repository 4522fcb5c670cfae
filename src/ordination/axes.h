// The conventions that the ordinations share for their axes.
#pragma once

#include "numerics/arrays.h"

namespace ordination {

inline constexpr char degenerateMatrix[] = "Degenerate input matrix for eigenanalysis - aborting";

// Sets to 0 the eigenvalues, in descending order, whose size is below this fraction of the first.
void clearRoundingNoise(num::TarrayD &eigenvalues, double fraction = 1e-12);

int countPositive(const num::TarrayD &eigenvalues);

// For each column 1 or -1: the sign of its element of largest size.
num::TarrayD signsOfLargest(const num::TarrayDD &vectors);

// What takes standard coordinates to principal ones, the roots of the eigenvalues; or ones.
num::TarrayD axisScales(const num::TarrayD &eigenvalues, bool principal);

// A row for each variable, a column for each axis; over the rows where the variable is known, and 0 when
// either is constant there.
num::TarrayDD columnCorrelations(const num::TarrayDD &variables, const num::TarrayDD &scores);

} // namespace ordination
