#include "graphics/groupshapes.h"

#include "graphics/viewport.h"
#include "numerics/geometry/planegeometry.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>

static std::vector<QPointF> pointsOf(num::Values x, num::Values y) {
    std::vector<QPointF> points;
    for (int i = 1; i <= x.size(); ++i) points.emplace_back(x[i], y[i]);
    return points;
}

void addconvexhull(grcontext &g, Argb color, num::Values x, num::Values y) {
    grdetail hull{.group = pointsOf(x, y)};
    for (const num::Point &vertex : num::convexhull(x, y)) {
        hull.pointlistx.push_back(vertex.x);
        hull.pointlisty.push_back(vertex.y);
    }
    if (hull.pointlistx.size() < 3) return;
    append(g, makeItem(otype::Polygon, Layer::Ground, color, 0, 0, 0, 0), std::move(hull));
}

void addgroupellipse(grcontext &g, Argb color, num::Values x, num::Values y) {
    const double xx = num::variance(x), yy = num::variance(y), xy = num::covariance(x, y);
    // The variances along the ellipse's axes: the eigenvalues of the covariance matrix.
    const double middle = (xx + yy) / 2, spread = std::hypot((xx - yy) / 2, xy);
    const double major = middle + spread, minor = std::fabs(middle - spread);
    grobject ellipse =
        makeItem(otype::Ellipse, Layer::Ground, color, num::mean(x), num::mean(y), major, minor);
    ellipse.transparent = true;
    append(g, std::move(ellipse),
           {.x1r = major,
            .y1r = minor,
            .r = std::atan2(2 * xy, xx - yy) / 2,
            .a1 = static_cast<double>(x.size()),
            .group = pointsOf(x, y)});
}

std::optional<grobject> onpresentaxes(const grcontext &g, const grobject &shape) {
    if (!g.logx && !g.logy) return shape;
    num::TarrayD x, y;
    for (const QPointF &member : shape.detail().group) {
        if ((g.logx && member.x() <= 0) || (g.logy && member.y() <= 0)) continue;
        const QPointF point = axisPoint(g, member.x(), member.y());
        x.push_back(point.x());
        y.push_back(point.y());
    }
    if (x.size() < 3) return std::nullopt;

    grcontext plane;
    if (shape.otyp == otype::Ellipse) {
        addgroupellipse(plane, shape.Color, x, y);
        return plane.grobjects.front();
    }
    addconvexhull(plane, shape.Color, x, y);
    if (plane.grobjects.empty()) return std::nullopt;
    grdetail hull = plane.grobjects.front().detail();
    for (std::size_t k = 0; k < hull.pointlistx.size(); ++k) {
        const QPointF vertex = dataPoint(g, hull.pointlistx[k], hull.pointlisty[k]);
        hull.pointlistx[k] = vertex.x();
        hull.pointlisty[k] = vertex.y();
    }
    plane.grobjects.front().setDetail(std::move(hull));
    return plane.grobjects.front();
}
