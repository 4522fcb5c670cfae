/*
 * Thins a chain of points for drawing while keeping their order and outline. One pass cuts the
 * chain into runs that stay within a narrow upright strip, and a second does the same with flat
 * strips on what the first has left.
 */
#include "graphics/render/thinning.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

using Coordinate = double (QPointF::*)() const;

// All that lies before `low` is one strip, and all beyond `high`.
std::vector<QPointF> thinnedAlong(const std::vector<QPointF> &points, Coordinate along, Coordinate across,
                                  double low, double high, double ratio) {
    // Strips are 1 / (2 * ratio) wide: with a ratio of 1, 3.1 and 3.4 fall into strip 6 and 3.6
    // into strip 7.
    const auto strip = [&](QPointF p) { return std::floor(2 * ratio * std::clamp((p.*along)(), low, high)); };
    std::vector<QPointF> kept;
    for (auto first = points.begin(); first != points.end();) {
        const auto end =
            std::find_if(first + 1, points.end(), [&](QPointF p) { return strip(p) != strip(*first); });
        const auto [least, most] = std::ranges::minmax_element(first, end, {}, across);
        // These iterators stand in the order of the points, so equal ones are neighbours and a
        // look at the previous one is enough to keep a point once. A run leaves at most four
        // points.
        const std::array chosen{first, std::min(least, most), std::max(least, most), end - 1};
        for (std::size_t i = 0; i < chosen.size(); ++i)
            if (i == 0 || chosen[i] != chosen[i - 1]) kept.push_back(*chosen[i]);
        first = end;
    }
    return kept;
}

} // namespace

std::vector<QPointF> thinned(const std::vector<QPointF> &points, const QRectF &seen, double ratio) {
    const QRectF near = seen.adjusted(-8, -8, 8, 8); // beyond any pen's width
    return thinnedAlong(thinnedAlong(points, &QPointF::x, &QPointF::y, near.left(), near.right(), ratio),
                        &QPointF::y, &QPointF::x, near.top(), near.bottom(), ratio);
}
