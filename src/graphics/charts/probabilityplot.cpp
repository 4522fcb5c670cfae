/*
 * Computes the normal order medians for n ranks and draws the straight line that a sample's own
 * mean and spread predict over them.
 */
#include "graphics/charts/probabilityplot.h"

#include "graphics/functioncurves.h"
#include "numerics/distributions/quantiles.h"
#include "numerics/statistics/descriptive.h"

num::TarrayD normalOrderMedians(int n) {
    num::TarrayD medians(n);
    for (int i = 1; i <= n; ++i) medians[i] = num::normalquantile(num::filliben(i, n));
    return medians;
}

void addprobabilityline(grcontext &g, Layer layer, Argb color, num::Values medians, num::Values values) {
    const double b = num::stdev(values) / num::stdev(medians), a = num::mean(values) - b * num::mean(medians);
    // Arrays count from 1, and ascending medians make their first and last elements the line's
    // ends.
    addfunctionline(g, layer, color, medians[1], medians[medians.size()],
                    [=](double x) { return b * x + a; });
}
