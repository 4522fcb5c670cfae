#include "graphics/charts/probabilityplot.h"

#include "numerics/distributions/quantiles.h"
#include "numerics/statistics/descriptive.h"

num::TarrayD normalOrderMedians(int n) {
    num::TarrayD medians(n);
    for (int i = 1; i <= n; ++i) medians[i] = num::normalquantile(num::filliben(i, n));
    return medians;
}

void addprobabilityline(grcontext &g, Layer layer, Argb color, num::Values medians, num::Values values) {
    const double b = num::stdev(values) / num::stdev(medians), a = num::mean(values) - b * num::mean(medians);
    const double first = medians[1], last = medians[medians.size()];
    addline(g, layer, color, first, b * first + a, last, b * last + a);
}
