// Lines and curves that show a function, rather than join data. They are true on logarithmic axes too, whose
// range follows the data and not the far tails of a curve.
#pragma once

#include "graphics/graphmodel.h"
#include "numerics/curvesteps.h"

#include <functional>

struct CurvePoints { // those that are not finite are left out
    num::TarrayD x, y;
};

void addfunctioncurve(grcontext &g, Layer layer, Argb color, const CurvePoints &onlinearaxes,
                      const CurvePoints &onlogaxes, TStrokeDash style = TStrokeDash::Solid);
void addfunctioncurve(grcontext &g, Layer layer, Argb color, const num::CurveSteps &x, num::Values y,
                      TStrokeDash style = TStrokeDash::Solid);
// The area between the base line and a curve.
void addfunctionarea(grcontext &g, Layer layer, Argb color, const num::CurveSteps &x, num::Values y);
// Straight on linear axes.
void addfunctionline(grcontext &g, Layer layer, Argb color, double from, double to,
                     const std::function<double(double)> &function);

inline bool isfunction(const grobject &item) { return !item.detail().logvertices.empty(); }
grobject onlogaxes(const grobject &function); // as a polyline or polygon
