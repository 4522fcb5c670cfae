/*
 * Turns series of values into the points, lines, rectangles and images of a graph. The functions
 * for indexed series set `countedx` and use the index as x, while the others take both coordinates
 * from the caller. All series count from 1, and a missing value never starts an item of its own.
 * Lines run straight on across a gap.
 */
#include "graphics/charts/charts.h"

#include "numerics/vectors.h"

#include <optional>

void addsymbol(grcontext &g, Layer layer, Argb color, double x, double y, const QString &name) {
    // A negative index means that the name is none of the point symbols, so it may still be an
    // image.
    if (const int index = symbolindex(name); index >= 0)
        return addpoint(g, layer, color, x, y, symbolkind(index));
    // Exactly seven characters: the prefix takes six and leaves one for the digit, so "Image 3"
    // passes and "Image 12" does not.
    if (!name.startsWith(QLatin1String("Image ")) || name.size() != 7) return;
    if (const int image = name[6].digitValue(); image >= 1 && image <= 8)
        addimage(g, layer, color, x, y, image);
}

void addxypoints(grcontext &g, Argb color, num::Values x, num::Values y) {
    for (int i = 1; i <= x.size(); ++i)
        if (!num::isMissing(x[i]) && !num::isMissing(y[i])) addpoint(g, Layer::Over, color, x[i], y[i]);
}

void addpolyline(grcontext &g, Layer layer, Argb color, num::Values x, num::Values y, TStrokeDash style) {
    std::vector<double> u, v;
    u.reserve(static_cast<std::size_t>(x.size()));
    v.reserve(static_cast<std::size_t>(x.size()));
    for (int i = 1; i <= x.size(); ++i) {
        // A pair is dropped as a whole, which keeps u and v equally long. The line then joins the
        // neighbours of the gap.
        if (num::isMissing(x[i]) || num::isMissing(y[i])) continue;
        u.push_back(x[i]);
        v.push_back(y[i]);
    }
    addpolyline(g, layer, color, std::move(u), std::move(v), style);
}

void addindexpoints(grcontext &g, Argb color, num::Values y, int first) {
    g.countedx = true;
    for (int i = 1; i <= y.size(); ++i)
        if (!num::isMissing(y[i])) addpoint(g, Layer::Over, color, first + i - 1, y[i]);
}

void addindexsymbols(grcontext &g, Argb color, num::Values y, const QStringList &symbols) {
    g.countedx = true;
    // The values count from 1 but the list from 0, so there must be a symbol for each known
    // value's index.
    for (int i = 1; i <= y.size(); ++i)
        if (!num::isMissing(y[i])) addsymbol(g, Layer::Over, color, i, y[i], symbols[i - 1]);
}

void addindexline(grcontext &g, Argb color, num::Values y, TStrokeDash style) {
    g.countedx = true;
    if (style != TStrokeDash::Solid) // in one piece, as dashes begin anew in each line
        return addpolyline(g, Layer::Data, color, num::evenSteps(1, y.size()), y, style);
    // Index of the last known value, 0 before the first. With values at 1 and 4 only, one line
    // joins these two.
    int last = 0;
    for (int i = 1; i <= y.size(); ++i) {
        if (num::isMissing(y[i])) continue;
        if (last > 0) addline(g, Layer::Data, color, last, y[last], i, y[i], style);
        last = i;
    }
}

void addbars(grcontext &g, Argb color, num::Values y, int first, int series, int nseries) {
    g.countedx = true;
    // The bars of all series at one place share a width of 0.5. With two series, the first place
    // has its bars from 0.75 to 1 and from 1 to 1.25, so the pair is centred on 1.
    const double width = 0.5 / nseries;
    for (int i = 1; i <= y.size(); ++i) {
        if (num::isMissing(y[i])) continue;
        const double start = first + i - 1.25;
        addrect(g, color, start + (series - 1) * width, 0, start + series * width, y[i]);
    }
}

void addsteps(grcontext &g, Argb color, num::Values y) {
    g.countedx = true;
    for (int i = 1; i <= y.size(); ++i) {
        if (num::isMissing(y[i])) continue;
        addline(g, Layer::Data, color, i, y[i], i + 1, y[i]);
        // The riser to the next value; the last value has none, as y[i + 1] would lie past the
        // end.
        if (i < y.size()) addline(g, Layer::Data, color, i + 1, y[i], i + 1, y[i + 1]);
    }
}

void addstems(grcontext &g, Argb color, num::Values y) {
    g.countedx = true;
    for (int i = 1; i <= y.size(); ++i) {
        if (num::isMissing(y[i])) continue;
        addline(g, Layer::Data, color, i, 0, i, y[i]);
        addpoint(g, Layer::Data, color, i, y[i]);
    }
}
