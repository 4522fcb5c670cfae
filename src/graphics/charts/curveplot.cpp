#include "graphics/charts/curveplot.h"

#include "graphics/charts/charts.h"

#include <cmath>

CurvePlot::CurvePlot(grcontext &g, const QString &xname, const QString &yname) : g(g) {
    g.xlabeltext = xname;
    g.ylabeltext = yname;
}

void CurvePlot::curve(num::Values x, num::Values y, Argb color) const {
    addpolyline(g, Layer::Over, color, drawable(x), drawable(y));
}

void CurvePlot::band(num::Values x, num::Values lower, num::Values upper) const {
    if (lower.size() == 0) return;
    curve(x, lower, blue);
    curve(x, upper, blue);
}

num::TarrayD CurvePlot::drawable(num::Values values) {
    num::TarrayD result(values);
    for (double &value : result)
        if (!std::isfinite(value)) value = num::missing;
    return result;
}
