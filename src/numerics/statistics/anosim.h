// Ranked distances for the analysis of similarities. Only the elements below the diagonal count.
#pragma once

#include "numerics/arrays.h"

namespace num {

// Replaces the distances by their ranks, those equal within rounding by their mean rank.
void rankdist(TarrayDD &dist);

struct MeanRanks {
    double rbmean = 0; // between groups
    double rwmean = 0; // within groups
};
// The two means that the statistic R is made of.
// nw and nb: the number of pairs within and between groups; ranktotal: the sum of all ranks.
MeanRanks anosimr(const TarrayDD &ranks, const TarrayI &groups, int nw, int nb, double ranktotal);

} // namespace num
