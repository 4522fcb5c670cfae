/*
 * Draws graphs with QPainter into images. drawpart() lays tiles over one image and calls the
 * drawing function once for each, with a ScreenBackend that paints its marks in the picture's
 * coordinates. Long paths and point symbols take quicker ways of their own. The backend also
 * records which texts got a pale edge, judged by the pixels already painted; textedges() draws the
 * whole graph just to obtain that record.
 */
#include "graphics/render/picture.h"

#include "graphics/render/drawgraph.h"
#include "graphics/render/longpaths.h"
#include "graphics/render/symbols.h"

#include <QPainter>
#include <QPainterPath>
#include <QtMath>

#include <algorithm>
#include <array>
#include <cmath>
#include <unordered_map>

namespace {

QBrush brush(const Fill &fill) {
    if (!fill.color) return Qt::NoBrush;
    QColor color = toColor(*fill.color);
    // The same three steps as in the PDF: full, half, and a quarter for anything else.
    color.setAlpha(fill.opacity == 1 ? 255 : fill.opacity == 0.5 ? 128 : 64);
    return color;
}

// The symbol is drawn about the point (0, 0).
void drawsymbol(QPainter &painter, const SymbolMark &mark) {
    const SymbolShape &shape = symbolshape(mark.kind);
    const QColor color = toColor(mark.color);
    // A filled shape has no outline, which would enlarge it by half a pen width on every side.
    painter.setPen(shape.filled ? QPen(Qt::NoPen)
                                : QPen(color, 1, Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
    painter.setBrush(shape.filled ? QBrush(color) : QBrush());

    const double rx = shape.rx * mark.s, ry = shape.ry * mark.s;
    // Room for eight points; a shape with more would write past the end.
    std::array<QPointF, 8> points;
    std::transform(shape.points.begin(), shape.points.end(), points.begin(),
                   [&](QPointF p) { return p * mark.s; });
    const int count = static_cast<int>(shape.points.size());
    switch (shape.form) {
    case SymbolShape::Form::Strokes:
        painter.drawLines(points.data(), count / 2);
        break;
    case SymbolShape::Form::Polygon:
        painter.drawPolygon(points.data(), count);
        break;
    case SymbolShape::Form::Rectangle:
        painter.drawRect(QRectF(-rx, -ry, 2 * rx, 2 * ry));
        break;
    case SymbolShape::Form::Circle:
    case SymbolShape::Form::Oval:
        painter.drawEllipse(QPointF(), rx, ry);
        break;
    }
}

// Keeps one painter for its whole life. Its pen, brush and font carry over from mark to mark, so
// each method sets what it needs and puts back the font or transform it changes.
class ScreenBackend : public GraphBackend {
public:
    // The image shows the picture from `corner` on, with `ratio` of its pixels to each of the picture's.
    ScreenBackend(QImage &image, QPointF corner, double ratio, const SymbolImages &images)
        : painter(&image), images(images), ratio(ratio), part(corner, QSizeF(image.size()) / ratio) {
        painter.setRenderHint(QPainter::Antialiasing);
        // Scaling comes first, so that the shift counts in the picture's units. A point p lands at
        // (p + 0.5 - corner) * ratio: 12 with corner 10 and ratio 2 lands at pixel 5.
        painter.scale(ratio, ratio);
        painter.translate(QPointF(0.5, 0.5) - corner); // lines at whole coordinates cover whole pixels
    }

    bool shows(const QRectF &box) const override { return part.intersects(box); }

    void begin(const PageMark &page) override {
        size = page.size;
        painter.setFont(graphfont(page.font, page.fontsize));
        // Texts are placed by their upper corner, and this leads to the baseline. It belongs to
        // the font set here, so the two must change together.
        ascent = QFontMetricsF(painter.font()).ascent();
    }
    void end() override {}

    void frame(const FrameMark &mark) override {
        stroke(black, 1);
        // The added bits make the background opaque whatever alpha the colour has.
        painter.setBrush(mark.fill ? QBrush(toColor(*mark.fill | 0xFF000000)) : QBrush());
        painter.drawRect(mark.rect);
    }
    void beginClip(const QRectF &room) override {
        // The clip includes the pixels of the picture's own edge, which lie half outside it.
        painter.setClipRect(room.topLeft().isNull() ? room.translated(-0.5, -0.5) : room);
    }
    void endClip() override { painter.setClipping(false); }

    void symbol(const SymbolMark &mark) override;
    void image(const ImageMark &mark) override;

    void line(const LineMark &mark) override {
        stroke(mark.color, mark.width, mark.style);
        painter.drawLine(mark.from, mark.to);
    }
    void polyline(const PolylineMark &mark) override {
        stroke(mark.color, mark.width, mark.style, Qt::RoundJoin);
        // A reduced path suffices: thinned() is told the visible part and the ratio.
        if (mark.points.size() > manyPoints) return strokeLong(thinned(mark.points, part, ratio));
        painter.drawPolyline(mark.points.data(), static_cast<int>(mark.points.size()));
    }
    void polygon(const PolygonMark &mark) override;
    void rectangle(const RectangleMark &mark) override {
        stroke(black, mark.width);
        // A bar of height 0 has no area but should still be seen, so it becomes a line.
        // Normalizing keeps rectangles with negative extents from counting as empty.
        if (mark.rect.normalized().isEmpty())
            return painter.drawLine(mark.rect.topLeft(), mark.rect.bottomRight());
        painter.setBrush(brush(mark.fill));
        painter.drawRect(mark.rect);
    }
    void arc(const ArcMark &mark) override {
        stroke(mark.color, mark.width, mark.style);
        const QRectF box(mark.centre - QPointF(mark.radius, mark.radius), QSizeF(2, 2) * mark.radius);
        QPainterPath path;
        path.arcMoveTo(box, qRadiansToDegrees(mark.start));
        path.arcTo(box, qRadiansToDegrees(mark.start), qRadiansToDegrees(mark.end - mark.start));
        // Strokes only; drawPath() would also fill with the brush that the last mark left.
        painter.strokePath(path, painter.pen());
    }
    void sector(const SectorMark &mark) override {
        stroke(black, mark.width, TStrokeDash::Solid, Qt::RoundJoin);
        painter.setBrush(toColor(mark.fill));
        const QRectF box(mark.centre - QPointF(mark.rx, mark.ry), QSizeF(2 * mark.rx, 2 * mark.ry));
        QPainterPath path(mark.centre);
        // The path begins at the centre, so arcTo() first draws the straight side to the start of
        // the arc. These angles are in degrees.
        path.arcTo(box, mark.start, mark.end - mark.start);
        path.closeSubpath();
        painter.drawPath(path);
    }
    void ellipse(const EllipseMark &mark) override {
        stroke(mark.outline, mark.width, mark.style);
        painter.setBrush(brush(mark.fill));
        QPainterPath path(mark.path[0]);
        // Takes the points after the first in threes, so their number must be one more than a
        // multiple of three.
        for (std::size_t i = 1; i < mark.path.size(); i += 3)
            path.cubicTo(mark.path[i], mark.path[i + 1], mark.path[i + 2]);
        painter.drawPath(path);
    }
    void bubble(const BubbleMark &mark) override {
        stroke(mark.outline, mark.width, mark.style);
        painter.setBrush(brush(mark.fill));
        painter.drawEllipse(mark.centre, mark.radius, mark.radius);
    }
    void matrix(const MatrixMark &mark) override;

    // A text that begins outside the picture loses its end instead.
    void text(const TextMark &mark) override {
        // Returns before the record of edges is touched.
        if (mark.fontsize) return smallText(mark);
        // On points and lines a pale edge keeps a text readable; thousands of texts are not.
        const bool edged = mark.amongItems && !isOnFilledShape(mark.box) && ++edgedtexts <= 1000;
        // Refusals are recorded too, which keeps the entries in step with the texts among items.
        if (mark.amongItems) edges.add(edged);
        if (edged) {
            painter.setPen(QColor::fromRgbF(1, 1, 1, TextMark::edgeOpacity));
            // Four pale copies, each a unit aside, lie under the text that follows. A box starting
            // at -12 gives an excess of 12, the length lost beyond the left rim.
            for (const QPointF edge : {QPointF(-1, 0), QPointF(1, 0), QPointF(0, -1), QPointF(0, 1)})
                drawshortened(mark.text, mark.box.topLeft() + edge, -mark.box.left());
        }
        painter.setPen(toColor(mark.color));
        drawshortened(mark.text, mark.box.topLeft(), -mark.box.left());
    }
    void rotatedText(const RotatedTextMark &mark) override {
        const double angle = qDegreesToRadians(-mark.angle);
        // How far the start of the baseline lies below the picture. Dividing by the sine turns
        // this height into a length along the text: at 90 degrees, 15 below means 15 too long. The
        // whole picture's height counts, not the tile's, so that all tiles shorten alike.
        const double below = mark.corner.y() + ascent * std::cos(angle) - size.height();
        const QTransform before = painter.transform();
        painter.translate(mark.corner);
        painter.rotate(mark.angle);
        painter.setPen(toColor(mark.color));
        drawshortened(mark.text, {}, below / std::sin(angle));
        painter.setTransform(before);
    }
    const TextEdges &textedges() const { return edges; }

    void colorBar(const ColorBarMark &mark) override {
        const int rows = static_cast<int>(mark.colors.size());
        QImage bar(1, rows, QImage::Format_RGB32);
        for (int i = 0; i < rows; ++i)
            bar.setPixel(0, rows - 1 - i, mark.colors[static_cast<std::size_t>(i)]);
        // The half taken from the top cancels the painter's own shift, so that rows fall on whole
        // pixels vertically.
        painter.drawImage(QRectF(mark.left, mark.bottom - rows - 0.5, mark.right - mark.left, rows), bar);
    }

private:
    // Most of the box has one colour, and not the paper's.
    bool isOnFilledShape(const QRectF &box) const {
        // Looks at what has been painted so far, so the answer depends on the shapes being drawn
        // before their texts.
        const QImage &canvas = *static_cast<const QImage *>(painter.device());
        // Samples the centre and the corners. Points off the canvas are left out, and its last row
        // and column are trimmed because toPoint() rounds: 99.5 would become 100.
        QVarLengthArray<QRgb, 5> colors;
        for (const QPointF at :
             {box.center(), box.topLeft(), box.topRight(), box.bottomLeft(), box.bottomRight()})
            if (const QPointF pixel = painter.transform().map(at);
                QRectF(canvas.rect()).adjusted(0, 0, -1, -1).contains(pixel))
                colors.append(canvas.pixel(pixel.toPoint()));
        // Three equal samples are needed even if some were left out.
        return std::ranges::any_of(
            colors, [&](QRgb color) { return color != white && std::ranges::count(colors, color) >= 3; });
    }
    void smallText(const TextMark &mark) {
        // `ascent` still describes the usual font, so this text is placed by its baseline, and the
        // usual font must come back afterwards.
        const QFont usual = painter.font();
        painter.setFont(graphfont(usual.families().first(), *mark.fontsize));
        painter.setPen(toColor(mark.color));
        painter.drawText(QPointF(mark.box.left(), mark.baseline.y()), mark.text);
        painter.setFont(usual);
    }
    void stroke(Argb color, double width, TStrokeDash style = TStrokeDash::Solid,
                Qt::PenJoinStyle join = Qt::MiterJoin) {
        QPen pen(toColor(color), width, Qt::SolidLine, Qt::FlatCap, join);
        // A dash pattern changes the pen's style from SolidLine, which strokeLong() relies on to
        // recognize dashes.
        if (const QList<double> dashes = dashpattern(style); !dashes.isEmpty()) pen.setDashPattern(dashes);
        painter.setPen(pen);
    }
    // Draws the text without its last part, `excess` long, ending where the whole text would.
    void drawshortened(const QString &text, QPointF corner, double excess) {
        // Written this way round so that a NaN excess also draws the whole text.
        if (!(excess > 0)) return painter.drawText(corner + QPointF(0, ascent), text);
        const QFontMetricsF font(painter.font());
        const double width = font.horizontalAdvance(text);
        // At width 100 and excess 30 at most 70 remain, ellipsis included, and the drawing starts
        // at 30 or later so that the end stays in place.
        const QString shortened = font.elidedText(text, Qt::ElideRight, width - excess);
        painter.drawText(corner + QPointF(width - font.horizontalAdvance(shortened), ascent), shortened);
    }
    void fillLong(const std::vector<QPointF> &points) {
        const QTransform toPixels = painter.transform();
        const QPolygonF corners = toPixels.map(QPolygonF(QList(points.begin(), points.end())));
        // Only the visible part of the polygon gets an image, however far its corners reach.
        const QRect box = (corners.boundingRect() & QRectF(painter.viewport())).toAlignedRect();
        if (box.isEmpty()) return;
        const QImage inside =
            polygonimage(corners.translated(-box.topLeft()), box.size(), painter.brush().color().rgba());
        // The image is already in device pixels, so the painter must not scale or shift it again.
        painter.resetTransform();
        painter.drawImage(box.topLeft(), inside);
        painter.setTransform(toPixels);
    }
    // Draws piece by piece: the outline of a path that crosses itself thousands of times takes seconds.
    void strokeLong(const std::vector<QPointF> &points) {
        QPen pen = painter.pen();
        // Dashes would start anew at every segment if drawn piece by piece, and lines up to a
        // pixel wide are drawn whole as well.
        if (pen.style() != Qt::SolidLine || pen.widthF() * ratio <= 1)
            return painter.drawPolyline(points.data(), static_cast<int>(points.size()));
        // Separate segments have no joins; square ends overlap and close the notches at the
        // corners.
        pen.setCapStyle(Qt::SquareCap);
        painter.setPen(pen);
        for (std::size_t i = 1; i < points.size(); ++i) painter.drawLine(points[i - 1], points[i]);
    }

    QPainter painter;
    // Only a reference: the caller's function must outlive the backend.
    const SymbolImages &images;
    double ratio;
    QRectF part;
    QSizeF size;
    double ascent = 0;
    int edgedtexts = 0;
    TextEdges edges;
    // Symbols already drawn, by kind, position within the pixel and colour.
    std::unordered_map<std::uint64_t, QImage> stamps;
};

// Point symbols come by the hundred thousand: each is drawn once for every eighth of a pixel, then copied.
void ScreenBackend::symbol(const SymbolMark &mark) {
    // The position in pixels, with the painter's half unit included. The sixteenth makes the
    // truncation below round to the nearest eighth: 10.3 becomes 10.3625, so pixel 10 and column
    // 2, which is 10.25.
    const QPointF at = (mark.at + QPointF(0.5, 0.5)) * ratio + QPointF(1, 1) / 16;
    const QPointF pixel(std::floor(at.x()), std::floor(at.y()));
    const int column = static_cast<int>((at.x() - pixel.x()) * 8),
              row = static_cast<int>((at.y() - pixel.y()) * 8);
    // Distance from the stamp's rim to its middle pixel, with two pixels to spare: s = 4 at ratio
    // 1 gives 10 and a stamp of 21 by 21.
    const int middle = static_cast<int>(std::ceil(2 * mark.s * ratio)) + 2;

    const auto kind = static_cast<std::uint64_t>(mark.kind);
    // The colour fills the lower 32 bits, the 64 places within a pixel follow, and the kind starts
    // at bit 40, so the parts cannot overlap.
    QImage &stamp = stamps[kind << 40 | static_cast<std::uint64_t>(column * 8 + row) << 32 | mark.color];
    if (stamp.isNull()) {
        stamp = QImage(2 * middle + 1, 2 * middle + 1, QImage::Format_ARGB32_Premultiplied);
        stamp.fill(Qt::transparent);
        QPainter one(&stamp);
        one.setRenderHint(QPainter::Antialiasing);
        one.translate(middle + column / 8.0, middle + row / 8.0);
        one.scale(ratio, ratio);
        drawsymbol(one, mark);
        one.end();
        // Set only after drawing, as a painter on the stamp would otherwise apply the ratio a
        // second time. With it the stamp is copied pixel for pixel.
        stamp.setDevicePixelRatio(ratio);
    }
    // Undoes the painter's scale and half-unit shift, so that the stamp's middle lands on `pixel`.
    painter.drawImage((pixel - QPointF(middle, middle)) / ratio - QPointF(0.5, 0.5), stamp);
}

void ScreenBackend::image(const ImageMark &mark) {
    const QImage image = images ? images(mark.number) : QImage();
    // Without a function or an image for this number, the ordinary symbol stands in.
    if (image.isNull()) return symbol(mark.dot);
    constexpr int largest = 48; // pixels: a photograph would cover the graph
    // Never above 1, so small images are not enlarged: 96 by 48 gives 0.5 and thus 48 by 24, while
    // 20 by 20 keeps its size.
    const double reduced = double(largest) / std::max({largest, image.width(), image.height()});
    const QSizeF shown = QSizeF(image.size()) * (mark.scale * reduced);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawImage(QRectF(mark.dot.at - QPointF(shown.width(), shown.height()) / 2, shown), image);
    painter.setRenderHint(QPainter::SmoothPixmapTransform, false);
}

void ScreenBackend::polygon(const PolygonMark &mark) {
    stroke(mark.outline, mark.width, mark.style, Qt::RoundJoin);
    if (!mark.outlined) painter.setPen(Qt::NoPen);
    painter.setBrush(brush(mark.fill));
    if (mark.points.size() <= manyPoints)
        return painter.drawPolygon(mark.points.data(), static_cast<int>(mark.points.size()));
    const std::vector<QPointF> points = thinned(mark.points, part, ratio);
    // The fill comes first, as it would otherwise cover the inner half of the outline.
    if (mark.fill.color) fillLong(points);
    if (mark.outlined) strokeLong(points);
}

void ScreenBackend::matrix(const MatrixMark &mark) {
    painter.save();
    // Takes back the half unit from the constructor, because cells are areas that should begin at
    // pixel edges, not lines through pixel centres.
    painter.translate(-0.5, -0.5);
    QPainterPath mask;
    if (mark.mask == MatrixMask::Disc) mask.addEllipse(mark.disc);
    if (mark.mask == MatrixMask::Triangle) mask.addPolygon({mark.triangle.begin(), mark.triangle.end()});
    // Intersects, so that a clip set by beginClip() stays in force; restore() then drops the mask.
    if (!mask.isEmpty()) painter.setClipPath(mask, Qt::IntersectClip);
    painter.setRenderHint(QPainter::SmoothPixmapTransform, mark.smooth);
    painter.drawImage(mark.target, mark.cells, mark.source.intersected(mark.cells.rect()));
    painter.restore();
}

} // namespace

QImage whitepicture(QSize size, double pixelratio) {
    // At least one pixel, since QPainter cannot paint on an image without any.
    QImage image((QSizeF(size) * pixelratio).toSize().expandedTo({1, 1}), QImage::Format_RGB32);
    image.setDevicePixelRatio(pixelratio);
    image.fill(Qt::white);
    return image;
}

static QImage drawpart(const QRect &part, double pixelratio, const SymbolImages &images,
                       const std::function<void(GraphBackend &)> &draw) {
    constexpr int side = 16384; // of the tiles: QPainter draws nothing beyond pixel 32767
    QImage image = whitepicture(part.size(), pixelratio);
    for (int top = 0; top < image.height(); top += side)
        for (int left = 0; left < image.width(); left += side) {
            // A view into the image's own memory, not a copy: it uses the whole image's line
            // length and must not outlive it. A width of 20000 gives tiles of 16384 and 3616.
            QImage tile(image.scanLine(top) + left * sizeof(QRgb), std::min(side, image.width() - left),
                        std::min(side, image.height() - top), image.bytesPerLine(), image.format());
            // The tile's offset is in pixels and the corner in the picture's units, hence the
            // division.
            ScreenBackend screen(tile, part.topLeft() + QPointF(left, top) / pixelratio, pixelratio, images);
            // Runs once for each tile, so `draw` must give the same marks every time.
            draw(screen);
        }
    return image;
}

static double affordable(double pixelratio, QSize size) {
    constexpr double mostPixels = 1e8;
    // Lowers the ratio so that the image stays near the limit: 20000 by 20000 is 4e8, four times
    // too many, so at most 0.5 is left. The inner 1.0 avoids an int overflow, the outer one a
    // division by zero.
    return std::min(pixelratio, std::sqrt(mostPixels / std::max(1.0 * size.width() * size.height(), 1.0)));
}

QImage drawpicture(QSize size, const std::function<void(GraphBackend &)> &draw, double pixelratio) {
    return drawpart({{0, 0}, size}, affordable(pixelratio, size), {}, draw);
}

QImage drawpicture(grcontext &g, double pixelratio, const SymbolImages &images) {
    return drawpicturepart(g, {{0, 0}, g.bitmapsize}, affordable(pixelratio, g.bitmapsize), images);
}

// Uses the ratio as given; drawpicture() limits it beforehand by the size of the whole picture.
QImage drawpicturepart(grcontext &g, const QRect &part, double pixelratio, const SymbolImages &images) {
    return drawpart(part, pixelratio, images, [&g](GraphBackend &out) { drawgraph(g, out); });
}

TextEdges textedges(grcontext &g) {
    const auto mayHaveEdge = [](const grobject &item) {
        return item.visible
            && (item.otyp == otype::Txt || item.otyp == otype::TxtRight || item.otyp == otype::TxtCenter);
    };
    // Spares drawing the whole graph if it has no visible text item.
    if (std::ranges::none_of(g.grobjects, mayHaveEdge)) return {};
    QImage image = whitepicture(g.bitmapsize);
    // A named object, because the backend keeps a reference to it while drawing.
    const SymbolImages none;
    ScreenBackend screen(image, {}, 1, none);
    drawgraph(g, screen);
    return screen.textedges();
}
