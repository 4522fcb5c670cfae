#include "graphics/functioncurves.h"

#include <cmath>

namespace {

struct Path {
    explicit Path(const CurvePoints &points) {
        for (int i = 1; i <= points.x.size(); ++i) {
            if (!std::isfinite(points.x[i]) || !std::isfinite(points.y[i])) continue;
            x.push_back(points.x[i]);
            y.push_back(points.y[i]);
        }
    }
    std::vector<double> x, y;
};

CurvePoints linearpoints(const num::CurveSteps &steps, num::Values y) {
    const auto those = [&](num::Values values) {
        num::TarrayD chosen;
        for (const int i : steps.linear) chosen.push_back(values[i]);
        return chosen;
    };
    return {those(steps), those(y)};
}

// For the item that was added last.
void keepforlogaxes(grcontext &g, const CurvePoints &points) {
    Path path(points);
    if (g.flipaxes) path.x.swap(path.y);
    num::TarrayDD vertices(static_cast<int>(path.x.size()), 2);
    for (int i = 1; i <= vertices.rows(); ++i) {
        vertices[i][1] = path.x[std::size_t(i - 1)];
        vertices[i][2] = path.y[std::size_t(i - 1)];
    }
    grdetail detail = g.grobjects.back().detail();
    detail.matrix = std::move(vertices);
    g.grobjects.back().setDetail(std::move(detail));
}

} // namespace

void addfunctioncurve(grcontext &g, Layer layer, Argb color, const CurvePoints &onlinearaxes,
                      const CurvePoints &onlogaxes, TStrokeDash style) {
    Path path(onlinearaxes);
    addpolyline(g, layer, color, std::move(path.x), std::move(path.y), style);
    keepforlogaxes(g, onlogaxes);
}

void addfunctioncurve(grcontext &g, Layer layer, Argb color, const num::CurveSteps &x, num::Values y) {
    addfunctioncurve(g, layer, color, linearpoints(x, y), {x.x, num::TarrayD(y)});
}

void addfunctionarea(grcontext &g, Layer layer, Argb color, const num::CurveSteps &x, num::Values y) {
    num::TarrayD closed(y);
    closed[1] = closed[y.size()] = 0;
    Path path(linearpoints(x, closed));
    addpolygon(g, layer, color, std::move(path.x), std::move(path.y));
    keepforlogaxes(g, {x.x, closed});
}

void addfunctionline(grcontext &g, Layer layer, Argb color, double from, double to,
                     const std::function<double(double)> &function) {
    addline(g, layer, color, from, function(from), to, function(to));
    const num::CurveSteps x = num::withLogSteps(num::TarrayD{from, to}, 1.05);
    keepforlogaxes(g, {x.x, num::mapped(x, function)});
}

grobject onlogaxes(const grobject &function) {
    grobject item = function;
    if (item.otyp == otype::Line) item.otyp = otype::Polyline;
    grdetail detail = item.detail();
    const num::TarrayD x = detail.matrix.column(1), y = detail.matrix.column(2);
    detail.pointlistx.assign(x.begin(), x.end());
    detail.pointlisty.assign(y.begin(), y.end());
    item.setDetail(std::move(detail));
    return item;
}
