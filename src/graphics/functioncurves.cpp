/*
 * Stores each function in two forms: a sparse one in the item for linear axes and a finer one in
 * logvertices for logarithmic axes. Curves, areas and lines are all appended this way, and
 * onlogaxes later swaps in the finer form. Non-empty logvertices are also what marks an item as a
 * function.
 */
#include "graphics/functioncurves.h"

#include <cmath>

namespace {

std::vector<QPointF> verticesOf(const CurvePoints &points) {
    // A point is dropped when either coordinate is infinite or NaN, and its neighbours are then
    // joined directly.
    std::vector<QPointF> vertices;
    for (int i = 1; i <= points.x.size(); ++i)
        if (std::isfinite(points.x[i]) && std::isfinite(points.y[i]))
            vertices.emplace_back(points.x[i], points.y[i]);
    return vertices;
}

void setVertices(grdetail &detail, const std::vector<QPointF> &vertices) {
    detail.pointlistx.clear();
    detail.pointlisty.clear();
    for (const QPointF &vertex : vertices) {
        detail.pointlistx.push_back(vertex.x());
        detail.pointlisty.push_back(vertex.y());
    }
}

grdetail detailOf(const CurvePoints &onlinearaxes, const CurvePoints &onlogaxes) {
    grdetail detail{.logvertices = verticesOf(onlogaxes)};
    setVertices(detail, verticesOf(onlinearaxes));
    return detail;
}

CurvePoints linearpoints(const num::CurveSteps &steps, num::Values y) {
    const auto those = [&](num::Values values) {
        num::TarrayD chosen;
        // steps.linear holds indices into the full steps, so x and y are thinned alike and stay
        // paired.
        for (const int i : steps.linear) chosen.push_back(values[i]);
        return chosen;
    };
    return {those(steps), those(y)};
}

} // namespace

void addfunctioncurve(grcontext &g, Layer layer, Argb color, const CurvePoints &onlinearaxes,
                      const CurvePoints &onlogaxes, TStrokeDash style) {
    append(g, makeItem(otype::Polyline, layer, color, 0, 0, 0, 0, style), detailOf(onlinearaxes, onlogaxes));
}

void addfunctioncurve(grcontext &g, Layer layer, Argb color, const num::CurveSteps &x, num::Values y,
                      TStrokeDash style) {
    addfunctioncurve(g, layer, color, linearpoints(x, y), {x.x, num::TarrayD(y)}, style);
}

void addfunctionarea(grcontext &g, Layer layer, Argb color, const num::CurveSteps &x, num::Values y) {
    num::TarrayD closed(y);
    // The first and last heights become 0, so the outline starts and ends on the base line. y must
    // not be empty.
    closed[1] = closed[y.size()] = 0;
    append(g, makeItem(otype::Polygon, layer, color, 0, 0, 0, 0),
           detailOf(linearpoints(x, closed), {x.x, closed}));
}

void addfunctionline(grcontext &g, Layer layer, Argb color, double from, double to,
                     const std::function<double(double)> &function) {
    const num::CurveSteps x = num::withLogSteps(num::TarrayD{from, to}, 1.05);
    // Two end points suffice on linear axes; the steps between them follow the bend on logarithmic
    // ones.
    append(g, makeItem(otype::Line, layer, color, from, function(from), to, function(to)),
           {.logvertices = verticesOf({x.x, num::mapped(x, function)})});
}

grobject onlogaxes(const grobject &function) {
    grobject item = function;
    // A line is given by its two ends, so it must become a polyline for the point lists to count.
    if (item.otyp == otype::Line) item.otyp = otype::Polyline;
    grdetail detail = item.detail();
    // Replaces the point lists in a copy; the original keeps its linear form, and the result still
    // counts as a function.
    setVertices(detail, detail.logvertices);
    item.setDetail(std::move(detail));
    return item;
}
