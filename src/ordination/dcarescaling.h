// Hill's non-linear rescaling of an axis: its segments are stretched until the species of a sample have
// variance 1 everywhere along it.
#pragma once

#include "ordination/dcatable.h"

namespace ordination {

// One cycle of stretching. x are the weighted averages of y, before and after; afterwards the lowest is 0.
void STRTCH(const SparseTable &table, num::TarrayD &x, num::TarrayD &y);

// The segment of a score, of `count` segments of this length from 0 on; what lies outside belongs to the
// first or the last.
int segmentOf(double score, double length, int count);

} // namespace ordination
