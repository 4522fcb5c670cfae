// The scattergram of a well and the dendrogram of the scaled sequence. `names`: of the columns.
#pragma once

#include "graphics/graphmodel.h"
#include "stratigraphy/rasc/wellcorrelation.h"

namespace stratigraphy::rasc {

// The line of correlation stands between two more, two standard deviations of the residuals away.
void drawScattergram(grcontext &g, const WellPoints &points, const QStringList &names, bool labels,
                     bool line);

// Single linkage of neighbours.
void drawDendrogram(grcontext &g, const Scaling &scaling, const QStringList &names);

} // namespace stratigraphy::rasc
