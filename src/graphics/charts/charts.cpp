#include "graphics/charts/charts.h"

#include <optional>

void addsymbol(grcontext &g, int tag, const QString &name, double x, double y, Argb color) {
    if (const int index = symbolindex(name); index >= 0)
        return addpoint(g, symbolkind(index), tag, color, x, y);
    if (!name.startsWith(QLatin1String("Image ")) || name.size() != 7) return;
    if (const int image = name[6].digitValue(); image >= 1 && image <= 8)
        addimage(g, tag, image, x, y, color);
}

void addxypoints(grcontext &g, num::Values x, num::Values y, Argb color) {
    for (int i = 1; i <= x.size(); ++i)
        if (!num::isMissing(x[i]) && !num::isMissing(y[i])) adddot(g, 2, color, x[i], y[i]);
}

void addpolyline(grcontext &g, num::Values x, num::Values y, int tag, Argb color, TStrokeDash style) {
    std::vector<double> u, v;
    u.reserve(static_cast<std::size_t>(x.size()));
    v.reserve(static_cast<std::size_t>(x.size()));
    for (int i = 1; i <= x.size(); ++i) {
        if (num::isMissing(x[i]) || num::isMissing(y[i])) continue;
        u.push_back(x[i]);
        v.push_back(y[i]);
    }
    addpolyline(g, tag, color, std::move(u), std::move(v), style);
}

void addindexpoints(grcontext &g, num::Values y, int first, Argb color) {
    for (int i = 1; i <= y.size(); ++i)
        if (!num::isMissing(y[i])) adddot(g, 2, color, first + i - 1, y[i]);
}

void addindexsymbols(grcontext &g, num::Values y, const QStringList &symbols, int first, Argb color) {
    for (int i = 1; i <= y.size(); ++i) {
        if (num::isMissing(y[i])) continue;
        addsymbol(g, 2, symbols[i - 1], first + i - 1, y[i], color);
    }
}

void addindexline(grcontext &g, num::Values y, int first, Argb color, TStrokeDash style) {
    int last = 0;
    for (int i = 1; i <= y.size(); ++i) {
        if (num::isMissing(y[i])) continue;
        if (last > 0) addline(g, 1, color, first + last - 1, y[last], first + i - 1, y[i], style);
        last = i;
    }
}

void addbars(grcontext &g, num::Values y, int series, double offset, int nseries, Argb color) {
    const double width = 0.5 / nseries;
    for (int i = 1; i <= y.size(); ++i) {
        if (num::isMissing(y[i])) continue;
        const double start = i + offset - 1.25;
        addrect(g, 1, color, start + (series - 1) * width, 0, start + series * width, y[i], false);
    }
}

void addsteps(grcontext &g, num::Values y, Argb color, double offset) {
    for (int i = 1; i <= y.size(); ++i) {
        if (num::isMissing(y[i])) continue;
        const double end = i + offset;
        addline(g, 1, color, end - 1, y[i], end, y[i]);
        if (i < y.size()) addline(g, 1, color, end, y[i], end, y[i + 1]);
    }
}

void addstems(grcontext &g, num::Values y, Argb color, double offset) {
    for (int i = 1; i <= y.size(); ++i) {
        if (num::isMissing(y[i])) continue;
        const double position = i + offset - 1;
        addline(g, 1, color, position, 0, position, y[i]);
        adddot(g, 1, color, position, y[i]);
    }
}
