/*
 * Fits a box around the data of a 3D plot and adds its axes to a scene group as rods and texts.
 * The constructor finds the limits and the common scale. With these, place turns data into scene
 * positions and ticks judges how much room the numbers have; addAxes builds on both and appends to
 * whatever the group holds.
 */
#include "graphics/scene/plotbox.h"

#include "document/numbertext.h"
#include "graphics/ticks.h"
#include "numerics/rounding.h"

#include <algorithm>
#include <cmath>
#include <limits>

using scene3d::Group;

namespace {

constexpr float rodWidth = 0.2F * PlotBox::def_size;
constexpr float tickLength = PlotBox::def_size;
constexpr float textSize = 2.5F * PlotBox::def_size;

void addRod(Group &group, const QVector3D &from, const QVector3D &to) {
    group.cones.push_back({from, to, rodWidth, rodWidth, black});
}

// The limits lie a tenth of the half width beyond the values: 0 to 10 gives middle 5, low -0.5,
// high 10.5 and radius 5.5. Halving comes before adding or subtracting, so that values near the
// ends of the double range do not overflow. Without values everything is 0.
struct Extent {
    double middle, low, high;
    explicit Extent(num::Values values) {
        const auto [least, most] = std::minmax_element(values.begin(), values.end());
        middle = values.size() ? *least / 2 + *most / 2 : 0;
        const double half = values.size() ? 1.1 * (*most / 2 - *least / 2) : 0;
        constexpr double largest = std::numeric_limits<double>::max();
        low = std::max(middle - half, -largest);
        high = std::min(middle + half, largest);
    }
    double radius() const { return high / 2 - low / 2; } // their difference may overflow
};

} // namespace

PlotBox::PlotBox(num::Values x, num::Values y, num::Values z) {
    const Extent ex(x), ey(y), ez(z);
    cx = ex.middle, minx2 = ex.low, maxx2 = ex.high;
    cy = ey.middle, miny2 = ey.low, maxy2 = ey.high;
    cz = ez.middle, minz2 = ez.low, maxz2 = ez.high;
    boundsphere_radius = std::max({ex.radius(), ey.radius(), ez.radius()});
    // No values, or only equal ones, give 0, by which place could not divide.
    if (!(boundsphere_radius > 0)) boundsphere_radius = 1;
}

QVector3D PlotBox::place(double x, double y, double z) const {
    // The middle of the data lands on the origin. Scene y runs down, hence cz - z, and the depth
    // of the data becomes scene z.
    return {static_cast<float>((x - cx) / boundsphere_radius),
            static_cast<float>((cz - z) / boundsphere_radius),
            static_cast<float>((y - cy) / boundsphere_radius)};
}

int PlotBox::tickmarks(double extent) const {
    // The longest axis spans two radii and so asks for 12 ticks, one half as long for 6.
    return std::max(1, std::min(12, num::toInt(extent / boundsphere_radius * 6 + 1e-9)));
}

std::vector<double> PlotBox::ticks(double low, double high) const {
    if (low == high) return {low};
    const int wanted = std::max(2, tickmarks(high - low));
    std::vector<double> least;
    // Tries more ticks until at least two lie strictly inside the limits. Further attempts end
    // once a step is narrower than the text size: with a radius of 5.5 that is 0.1 * 5.5 = 0.55 in
    // data units. The first attempt is exempt from this test, and its ticks are the fallback.
    for (int count = wanted; count <= 12; ++count) {
        const auto found = niceticks(count, low, high);
        if (!found || (count > wanted && found->step < textSize * boundsphere_radius)) break;
        std::vector<double> values = found->values();
        if (values.empty() || found->last - values.back() > found->step / 2) values.push_back(found->last);
        std::erase_if(values, [&](double t) { return !(t > low && t < high); });
        // One number is no scale, so a short axis gets more than it asks for when they have room.
        if (values.size() > 1) return values;
        if (count == wanted) least = std::move(values);
    }
    return least;
}

void PlotBox::addAxes(Group &group, const QStringList &titles) const {
    for (const double y : {miny2, maxy2}) addRod(group, place(minx2, y, minz2), place(maxx2, y, minz2));
    for (const double x : {minx2, maxx2}) {
        addRod(group, place(x, miny2, minz2), place(x, maxy2, minz2));
        for (const double y : {miny2, maxy2}) addRod(group, place(x, y, minz2), place(x, y, maxz2));
    }

    const auto addAxis = [&](const QString &title, const std::vector<double> &ticks, double middle,
                             const auto &at, const QVector3D &side, const QVector3D &along) {
        QStringList numbers;
        // A twelfth of the longest axis, radius / 6, stands for the step, so the digits suit the
        // scale that all axes share.
        const int digits = tickdigits(std::fabs(middle) + boundsphere_radius, boundsphere_radius / 6);
        for (const double t : ticks) numbers.append(generalNumber(t, digits, 1, Separator::Point));
        // Seen from the front the numbers of the x axis are below it, those of the others beside.
        float room = 7 * tickLength;
        // A number of 6 characters takes 0.65 * 0.1 * 6 = 0.39, more than the usual 0.28, and
        // pushes the title further out.
        if (along.x() == 0)
            for (const QString &number : numbers)
                room = std::max(room, 0.65F * textSize * static_cast<float>(number.size()));

        // The title goes in before its numbers because the first of two overlapping texts is the
        // one drawn.
        group.texts.push_back({title, at(middle) + side * (room + 2 * tickLength), textSize, side, along});
        for (std::size_t k = 0; k < ticks.size(); ++k) {
            const QVector3D tick = at(ticks[k]);
            addRod(group, tick, tick + side * tickLength);
            group.texts.push_back(
                {numbers[static_cast<int>(k)], tick + side * (1.5F * tickLength), textSize, side});
        }
    };

    const QVector3D right(1, 0, 0), front(0, 0, -1), depth(0, 0, 1), up(0, -1, 0);
    addAxis(
        titles.value(0), ticks(minx2, maxx2), cx, [this](double x) { return place(x, miny2, minz2); }, front,
        right);
    addAxis(
        titles.value(1), ticks(miny2, maxy2), cy, [this](double y) { return place(maxx2, y, minz2); }, right,
        depth);

    std::vector<double> heights = ticks(minz2, maxz2);
    // With a floor at -0.5 and heights 0, 2 and 4, the 0 is less than one step above the floor and
    // goes. A lone height stays, as there is no second one to measure the step.
    if (heights.size() > 1 && heights[0] < minz2 + heights[1] - heights[0]) // too close to the y axis
        heights.erase(heights.begin());
    addAxis(
        titles.value(2), heights, cz, [this](double z) { return place(maxx2, maxy2, z); }, right, up);
}
