/*
 * Cuts point lists down to what pixels can show, and fills polygons row by row. thinned goes over
 * a path twice, by columns and then by rows on what the first pass left; filepath adds a pass that
 * drops points on nearly straight stretches. These passes pick from the given points and keep
 * their order, the first and last included. polygonimage stands apart: it marks where edges cross
 * the rows of a bitmap, then fills the rows from these marks.
 */
#include "graphics/render/longpaths.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <new>
#include <numeric>

namespace {

using Coordinate = double (QPointF::*)() const;

// All that lies before `low` is one strip, and all beyond `high`.
std::vector<QPointF> thinnedAlong(const std::vector<QPointF> &points, Coordinate along, Coordinate across,
                                  double low, double high, double ratio) {
    // The factor 2 makes strips half a pixel wide: at ratio 1, 3.2 falls into strip 6 and 3.6 into
    // strip 7.
    const auto strip = [&](QPointF p) { return std::floor(2 * ratio * std::clamp((p.*along)(), low, high)); };
    std::vector<QPointF> kept;
    for (auto first = points.begin(); first != points.end();) {
        const auto end =
            std::find_if(first + 1, points.end(), [&](QPointF p) { return strip(p) != strip(*first); });
        const auto [least, most] = std::ranges::minmax_element(first, end, {}, across);
        // In path order, as either extreme may come first; where some of the four coincide, the
        // point is kept once.
        const std::array chosen{first, std::min(least, most), std::max(least, most), end - 1};
        for (std::size_t i = 0; i < chosen.size(); ++i)
            if (i == 0 || chosen[i] != chosen[i - 1]) kept.push_back(*chosen[i]);
        first = end;
    }
    return kept;
}

double cross(QPointF a, QPointF b) { return a.x() * b.y() - a.y() * b.x(); }

// Each stretch goes as far as one line passes all of its points (Williams 1978).
std::vector<QPointF> straightened(const std::vector<QPointF> &points, double tolerance) {
    // Needs at least one point, which filepath's check of the length ensures.
    std::vector<QPointF> kept{points.front()};
    QPointF low, high; // the directions from the last point kept that pass all points since
    double farthest = 0;
    for (std::size_t i = 1; i < points.size(); ++i) {
        QPointF way = points[i] - kept.back();
        // With low (10, -0.05) and high (10, 0.05), way (20, 0.08) passes and (20, 0.12) doesn't.
        // A point nearer than the farthest fails too, or the tip where a path turns back would be
        // lost.
        const bool passes =
            farthest == 0
            || (std::hypot(way.x(), way.y()) >= farthest && cross(low, way) >= 0 && cross(way, high) >= 0);
        if (!passes) {
            kept.push_back(points[i - 1]);
            way = points[i] - kept.back();
            farthest = 0;
        }
        const double length = std::hypot(way.x(), way.y());
        // A point this close to the last one kept lies near any line from there, so it sets no
        // limit.
        if (length <= tolerance) continue;
        const QPointF aside = QPointF(-way.y(), way.x()) * (tolerance / length);
        if (farthest == 0 || cross(low, way - aside) > 0) low = way - aside;
        if (farthest == 0 || cross(way + aside, high) > 0) high = way + aside;
        farthest = length;
    }
    kept.push_back(points.back());
    return kept;
}

} // namespace

std::vector<QPointF> filepath(const std::vector<QPointF> &points, const QRectF &seen) {
    return points.size() > manyPoints ? straightened(thinned(points, seen, 8), 0.05) : points;
}

std::vector<QPointF> thinned(const std::vector<QPointF> &points, const QRectF &seen, double ratio) {
    const QRectF near = seen.adjusted(-8, -8, 8, 8); // beyond any pen's width
    return thinnedAlong(thinnedAlong(points, &QPointF::x, &QPointF::y, near.left(), near.right(), ratio),
                        &QPointF::y, &QPointF::x, near.top(), near.bottom(), ratio);
}

QImage polygonimage(const QPolygonF &corners, QSize size, QRgb color) {
    QImage image(size, QImage::Format_Indexed8);
    if (image.isNull()) throw std::bad_alloc();
    image.setColorTable({0, color});
    image.fill(0);
    // The first pixel whose middle lies beyond the coordinate.
    const auto pixel = [](double at, int count) {
        return static_cast<int>(std::clamp(std::ceil(at - 0.5), 0.0, 1.0 * count));
    };

    // Each edge marks where it crosses a row; along the row each mark then leads in or out.
    uchar *const bits = image.bits();
    const qsizetype stride = image.bytesPerLine();
    for (qsizetype k = 0; k < corners.size(); ++k) {
        QPointF top = corners[k], bottom = corners[(k + 1) % corners.size()];
        if (top.y() > bottom.y()) std::swap(top, bottom);
        const double slope = (bottom.x() - top.x()) / (bottom.y() - top.y());
        // Where a path runs on downwards through a corner, one edge ends at the row where the next
        // starts, so no row is marked twice. A level edge has no rows, and its slope goes unused.
        for (int row = pixel(top.y(), size.height()), end = pixel(bottom.y(), size.height()); row < end;
             ++row)
            if (const int column = pixel(top.x() + (row + 0.5 - top.y()) * slope, size.width());
                column < size.width())
                bits[row * stride + column] ^= 1;
    }
    for (int row = 0; row < size.height(); ++row) {
        uchar *const line = bits + row * stride;
        // Marks 0 1 0 0 1 0 become 0 1 1 1 0 0. Crossings left of the picture were marked in
        // column 0, so they count here too.
        std::partial_sum(line, line + size.width(), line, std::bit_xor<uchar>());
    }
    return image;
}
