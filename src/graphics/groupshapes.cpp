#include "graphics/groupshapes.h"

#include "graphics/viewport.h"
#include "numerics/geometry/planegeometry.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>

static void keepgroup(grcontext &g, num::Values x, num::Values y) {
    grobject &shape = g.grobjects.back();
    if (g.flipaxes) std::swap(x, y);
    grdetail detail = shape.detail();
    detail.matrix = num::TarrayDD(2, x.size());
    std::copy(x.begin(), x.end(), detail.matrix[1].begin());
    std::copy(y.begin(), y.end(), detail.matrix[2].begin());
    shape.setDetail(std::move(detail));
}

void addconvexhull(grcontext &g, Argb color, num::Values x, num::Values y) {
    std::vector<double> hullx, hully;
    for (const num::Point &vertex : num::convexhull(x, y)) {
        hullx.push_back(vertex.x);
        hully.push_back(vertex.y);
    }
    if (hullx.size() < 3) return;
    addpolygon(g, Layer::Ground, color, std::move(hullx), std::move(hully));
    keepgroup(g, x, y);
}

void addgroupellipse(grcontext &g, Argb color, num::Values x, num::Values y) {
    const double xx = num::variance(x), yy = num::variance(y), xy = num::covariance(x, y);
    // The variances along the ellipse's axes: the eigenvalues of the covariance matrix.
    const double middle = (xx + yy) / 2, spread = std::hypot((xx - yy) / 2, xy);
    addellipse(g, Layer::Ground, color, num::mean(x), num::mean(y), middle + spread,
               std::fabs(middle - spread), std::atan2(2 * xy, xx - yy) / 2, Opacity::Partial, x.size());
    keepgroup(g, x, y);
}

std::optional<grobject> onpresentaxes(const grcontext &g, const grobject &shape) {
    if (!g.logx && !g.logy) return shape;
    const num::TarrayDD &group = shape.detail().matrix;
    num::TarrayD x, y;
    for (int i = 1; i <= group.columns(); ++i) {
        if ((g.logx && group[1][i] <= 0) || (g.logy && group[2][i] <= 0)) continue;
        const QPointF point = axisPoint(g, group[1][i], group[2][i]);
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
