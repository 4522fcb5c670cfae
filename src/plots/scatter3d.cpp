/*
 * Turns an array into points in space and builds the scene for them. Points3d fills parallel
 * arrays with one entry for each complete point, and plotpoints places these in a box and fills
 * the named groups, one for each way of showing them.
 */
#include "plots/scatter3d.h"

#include "graphics/scene/plotbox.h"

#include <algorithm>

namespace plots {

Points3d::Points3d(const Tmyarray &arr) : titles(arr.colnames.mid(0, 3)) {
    const bool hasbubble = arr.numcolumns == 4;
    // Four columns are x, y, z and a bubble width. Otherwise each three columns are a point, so
    // six give two points a row, and columns left over are ignored.
    const int values = hasbubble ? 4 : 3;
    for (int row = 1; row <= arr.numrows; ++row)
        for (int first = 1; first + values - 1 <= arr.numcolumns; first += values) {
            const double *point = &arr.arr[row][first];
            if (std::any_of(point, point + values, num::isMissing)) continue;
            vecx.push_back(point[0]);
            vecy.push_back(point[1]);
            vecz.push_back(point[2]);
            width.push_back(hasbubble ? point[3] : 0.04);
            colors.push_back(arr.rowcolors[row]);
        }
    if (!hasbubble || width.empty()) return;

    const auto [least, most] = std::minmax_element(width.begin(), width.end());
    const double minw = *least, maxw = *most;
    // Scales the widths to between 0.02 and 0.12; if all are equal they become 0.07.
    for (double &w : width) w = 0.1 * ((maxw > minw ? (w - minw) / (maxw - minw) : 0.5) + 0.2);
}

std::map<QString, scene3d::Group> plotpoints(const Points3d &points) {
    constexpr float stickWidth = 0.2F * PlotBox::def_size, lineWidth = 0.3F * PlotBox::def_size;
    const PlotBox box(points.vecx, points.vecy, points.vecz);
    std::map<QString, scene3d::Group> groups;
    box.addAxes(groups["axes"], points.titles);
    auto &bubbles = groups["bubbles"].spheres;
    auto &sticks = groups["sticks"].cones, &bars = groups["bars"].cones, &lines = groups["lines"].cones;
    for (int n = 1; n <= points.vecx.size(); ++n) {
        const double x = points.vecx[n], y = points.vecy[n];
        const QVector3D point = box.place(x, y, points.vecz[n]), floor = box.place(x, y, box.minz2);
        const float width = static_cast<float>(points.width[n]);
        const Argb color = points.colors[n];
        // Has to come before the new bubble is added, while the last bubble is still the previous
        // point.
        if (n > 1) lines.push_back({bubbles.back().centre, point, lineWidth, lineWidth, color});
        bubbles.push_back({point, width, color});
        sticks.push_back({floor, point, stickWidth, stickWidth, color});
        bars.push_back({floor, point, width, width, color});
    }
    return groups;
}

} // namespace plots
