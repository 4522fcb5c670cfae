/*
 * Turns a matrix into a picture of its cells and works out which part of it the viewport shows,
 * and where. drawmatrix gathers this in a MatrixMark and hands it to the back end, after a white
 * polygon that blanks the room. documentImage renders the mark's source from the same cells, pixel
 * for pixel if the view cuts no cell, else at twice the target's size. Rows of cells count
 * downwards but y upwards, hence the flips in y.
 */
#include "graphics/colormaps.h"
#include "graphics/render/drawing.h"
#include "graphics/viewport.h"
#include "numerics/rounding.h"

#include <QPainter>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr int largestSide = 8192;

// Halves rather than cuts to the limit: 10000 cells give 5000 pixels, 20000 also 5000.
int bitmapside(int cells) {
    while (cells > largestSide) cells /= 2;
    return cells;
}

QImage cellimage(const grcontext &g, const num::TarrayDD &matrix) {
    const int rows = matrix.rows(), columns = matrix.columns();
    const int height = bitmapside(rows), width = bitmapside(columns);
    QImage image(width, height, QImage::Format_RGB32);
    for (int r = 1; r <= height; ++r) {
        // Matrix indices start at 1. With 10000 rows on 5000 pixels, pixel row 1 shows matrix row
        // 2 and the last shows row 10000. The product can exceed 32 bits.
        const auto values = matrix[static_cast<int>(std::int64_t(r) * rows / height)];
        auto *pixels = reinterpret_cast<QRgb *>(image.scanLine(r - 1));
        for (int c = 1; c <= width; ++c)
            pixels[c - 1] = valuecolor(g, values[static_cast<int>(std::int64_t(c) * columns / width)]);
    }
    return image;
}

bool whole(double value) { return std::fabs(value - std::nearbyint(value)) < 1e-6; }

} // namespace

void drawmatrix(const Drawing &drawing, const grobject &item) {
    const grcontext &g = drawing.g;
    const num::TarrayDD &matrix = item.detail().matrix;
    const double width = item.x2 - item.x1, height = item.y2 - item.y1;
    // Written as a negation so that a NaN size is turned away as well.
    if (matrix.empty() || !(width > 0) || !(height > 0)
        || lineoutside(g, {item.x1, item.y1}, {item.x2, item.y2}))
        return;

    MatrixMark mark;
    mark.cells = cellimage(g, matrix);
    const double w = mark.cells.width(), h = mark.cells.height();
    // For 100 columns from x = 0 to 10, a view from 2.5 to 12 gives a source from 25 to 120. The
    // start is held at 0, as the gap before the cells goes into the target's corner; the end
    // isn't, as documentTarget runs on to the plot area's edge.
    const QPointF topLeft(std::max(0.0, w * (g.xscalestart - item.x1) / width),
                          std::max(0.0, h * (1 - (g.yscaleend - item.y1) / height)));
    const QPointF bottomRight(w * (g.xscaleend - item.x1) / width,
                              h * (1 - (g.yscalestart - item.y1) / height));
    mark.source = {topLeft, bottomRight};

    // Whole pixels between the plot area's edge and the cells, or 0 where the cells reach beyond
    // that edge.
    const auto gap = [](double pixels) { return std::max(0.0, std::trunc(pixels)); };
    const double right = g.width + g.margins.left(), bottom = g.height + g.margins.top();
    const QPointF corner(g.margins.left() + gap((item.x1 - g.xscalestart) * g.scalex),
                         g.margins.top() + gap((g.yscaleend - item.y2) * g.scaley));
    mark.documentTarget = {corner, QPointF(right, bottom)};
    mark.target = {corner, QPointF(right - gap((g.xscaleend - item.x2) * g.scalex),
                                   bottom - gap((item.y1 - g.yscalestart) * g.scaley))};
    mark.smooth = item.colormapped;

    mark.mask = static_cast<MatrixMask>(item.detail().symbol);
    mark.disc = {toscreen(g, -90, 90), toscreen(g, 90, -90)};
    mark.triangle = {toscreen(g, 0, 0), toscreen(g, 1, 0), toscreen(g, 0.5, std::numbers::sqrt3 / 2)};

    // It covers what lies beneath, also outside its cells.
    const QRectF &room = drawing.room;
    // Must come before the matrix, which it would otherwise hide.
    drawing.out.polygon({{room.topLeft(), room.topRight(), room.bottomRight(), room.bottomLeft()},
                         white,
                         {white},
                         0,
                         TStrokeDash::Solid,
                         false});
    drawing.out.matrix(mark);
}

QImage MatrixMark::documentImage() const {
    const bool exact = whole(source.left()) && whole(source.top()) && whole(source.right())
                    && whole(source.bottom()) && source.width() <= largestSide
                    && source.height() <= largestSide;
    const QSizeF size = exact ? source.size() : documentTarget.size() * 2;
    // At least one pixel a side, since an image without width or height would be null and couldn't
    // be painted on.
    QImage image(std::clamp(num::roundToInt(size.width()), 1, largestSide),
                 std::clamp(num::roundToInt(size.height()), 1, largestSide), QImage::Format_RGB32);
    image.fill(Qt::white);

    QPainter painter(&image);
    painter.setRenderHint(QPainter::SmoothPixmapTransform, smooth && !exact);
    // Only real cells are drawn, scaled like the whole source: of a source 120 wide with 100
    // cells, the last sixth stays white.
    const QRectF part = source.intersected(cells.rect());
    const double sx = image.width() / source.width(), sy = image.height() / source.height();
    painter.drawImage(QRectF((part.left() - source.left()) * sx, (part.top() - source.top()) * sy,
                             part.width() * sx, part.height() * sy),
                      cells, part);
    return image;
}
