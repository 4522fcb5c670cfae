#include "graphics/charts/curveplot.h"

#include "graphics/functioncurves.h"

#include <cmath>

CurvePlot::CurvePlot(grcontext &g, const QString &xname, const QString &yname) : g(g) {
    g.xlabeltext = xname;
    g.ylabeltext = yname;
}

void CurvePlot::curve(const num::CurveSteps &x, num::Values y, Argb color) const {
    addfunctioncurve(g, Layer::Over, color, x, y);
}

void CurvePlot::band(const num::CurveSteps &x, num::Values lower, num::Values upper) const {
    if (lower.size() == 0) return;
    // No legend names these: where it tells other lines by their dashes, they have those of limits.
    for (const num::Values &limit : {lower, upper})
        addfunctioncurve(g, Layer::Over, blue, x, limit, TStrokeDash::Custom);
}

num::TarrayD CurvePlot::drawable(num::Values values) {
    num::TarrayD result(values);
    for (double &value : result)
        if (!std::isfinite(value)) value = num::missing;
    return result;
}
