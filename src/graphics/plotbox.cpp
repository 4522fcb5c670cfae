#include "graphics/plotbox.h"

#include "document/numbertext.h"
#include "graphics/ticks.h"

#include <algorithm>
#include <cmath>

using scene3d::Group;

namespace {

constexpr float rodWidth = 0.2F * PlotBox::def_size;
constexpr float tickLength = PlotBox::def_size;
constexpr float textSize = 2.5F * PlotBox::def_size;

void addRod(Group &group, const QVector3D &from, const QVector3D &to) {
    group.cones.push_back({from, to, rodWidth, rodWidth, black});
}

struct Extent {
    double middle, low, high;
    explicit Extent(num::Values values) {
        const auto [least, most] = std::minmax_element(values.begin(), values.end());
        middle = values.size() ? (*least + *most) / 2 : 0;
        const double half = values.size() ? 1.1 * (*most - *least) / 2 : 0;
        low = middle - half;
        high = middle + half;
    }
};

} // namespace

PlotBox::PlotBox(num::Values x, num::Values y, num::Values z) {
    const Extent ex(x), ey(y), ez(z);
    cx = ex.middle, minx2 = ex.low, maxx2 = ex.high;
    cy = ey.middle, miny2 = ey.low, maxy2 = ey.high;
    cz = ez.middle, minz2 = ez.low, maxz2 = ez.high;
    boundsphere_radius = std::max({maxx2 - minx2, maxy2 - miny2, maxz2 - minz2}) / 2;
    if (!(boundsphere_radius > 0)) boundsphere_radius = 1;
}

QVector3D PlotBox::place(double x, double y, double z) const {
    return {static_cast<float>((x - cx) / boundsphere_radius),
            static_cast<float>((cz - z) / boundsphere_radius),
            static_cast<float>((y - cy) / boundsphere_radius)};
}

int PlotBox::tickmarks(double extent) const {
    return std::max(1, static_cast<int>(6 * extent / boundsphere_radius + 1e-9));
}

void PlotBox::addAxes(Group &group, const QStringList &titles) const {
    for (const double y : {miny2, maxy2}) addRod(group, place(minx2, y, minz2), place(maxx2, y, minz2));
    for (const double x : {minx2, maxx2}) {
        addRod(group, place(x, miny2, minz2), place(x, maxy2, minz2));
        for (const double y : {miny2, maxy2}) addRod(group, place(x, y, minz2), place(x, y, maxz2));
    }

    // Texts on the floor lean towards a viewer in front, who would else see them very flat.
    const QVector3D right(1, 0, 0), front(0, 0, -1), down(0, 1, 0), depth(0, 0, 1);
    const QVector3D leaning = QVector3D(0, 1, -1).normalized();
    const auto ticks = [this](double low, double high) {
        const auto found = niceticks(std::max(2, tickmarks(high - low)), low, high);
        std::vector<double> values;
        if (found)
            for (double t = found->first; t < high && t <= found->last; t += found->step)
                if (t > low) values.push_back(std::abs(t) < found->step / 1e6 ? 0 : t);
        return values;
    };
    const auto addTick = [&](const QVector3D &at, const QVector3D &out, double value,
                             const QVector3D &textDown, float align) {
        addRod(group, at, at + out * tickLength);
        const float gap = align == 0 ? 1.5F * tickLength : 2.5F * tickLength;
        group.texts.push_back(
            {generalNumber(value, 5), at + out * gap, right, textDown, textSize, align, black});
    };

    for (const double x : ticks(minx2, maxx2)) addTick(place(x, miny2, minz2), front, x, leaning, 0.5F);
    for (const double y : ticks(miny2, maxy2)) addTick(place(maxx2, y, minz2), right, y, leaning, 0);
    const std::vector<double> heights = ticks(minz2, maxz2);
    for (const double z : heights)
        if (heights.size() < 2 || z >= minz2 + heights[1] - heights[0]) // clear of the y axis
            addTick(place(maxx2, maxy2, z), right, z, down, 0);

    const auto addTitle = [&](int axis, const QVector3D &at, const QVector3D &along,
                              const QVector3D &textDown) {
        group.texts.push_back({titles.value(axis), at, along, textDown, textSize, 0.5F, black});
    };
    constexpr float away = 9 * tickLength;
    addTitle(0, place(cx, miny2, minz2) + front * away, right, leaning);
    addTitle(1, place(maxx2, cy, minz2) + right * away, depth, right);
    addTitle(2, place(maxx2, maxy2, cz) + right * away, -down, right);
}
