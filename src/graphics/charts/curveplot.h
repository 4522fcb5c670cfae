// Points with the curve fitted to them, and its confidence band. What is not finite is left out.
#pragma once

#include "graphics/charts/pointplot.h"
#include "numerics/curvesteps.h"

class CurvePlot {
public:
    CurvePlot(grcontext &g, const QString &xname, const QString &yname);

    // `rows` tells each point's symbol, colour and name.
    template <class Rows>
    void points(num::Values x, num::Values y, const Rows &rows, bool labels, bool symbols = true) const {
        const num::TarrayD u = drawable(x), v = drawable(y);
        if (symbols) addrowpoints(g, Layer::Data, rows.rowcolors, u, v, rows.rowsymbols);
        addlabels(g, blue, u, v, rows.rownames, labels);
    }
    void curve(const num::CurveSteps &x, num::Values y, Argb color = red) const;
    void band(const num::CurveSteps &x, num::Values lower, num::Values upper) const;

private:
    static num::TarrayD drawable(num::Values values);

    grcontext &g;
};
