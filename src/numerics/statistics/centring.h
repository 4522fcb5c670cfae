// Rows centred on the means of all or of their groups, as the analyses of variance need them.
// None of the values is missing.
#pragma once

#include "numerics/arrays.h"

namespace num {

// Equal values have exactly that mean, so that they are 0 when centred.
TarrayD columnMeans(const TarrayDD &a);
void centre(TarrayDD &a);

// Groups are numbered from 1, and each has rows; rows with another number belong to none.
TarrayDD groupMeans(const TarrayDD &a, View<const int> groupnums, int ngroups);
// The rows of the groups, each centred on the mean of its own.
TarrayDD centredWithinGroups(const TarrayDD &a, View<const int> groupnums, int ngroups);

// How far rounding can move the values of each column. Where none has more than so many digits, they count as
// rounded to these.
TarrayD roundingErrors(const TarrayDD &a, int digits = 0);

// The standard deviations of centred columns; 0 where the values differ by no more than rounding.
TarrayD columnDeviations(const TarrayDD &centred, const TarrayD &roundingErrors);
void scaleColumns(TarrayDD &a, const TarrayD &factors);

} // namespace num
