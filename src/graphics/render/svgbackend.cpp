/*
 * Writes the marks of a drawing as SVG elements, in the order they arrive, so later ones lie on
 * top. A method works out the geometry, passes the element through stroked and filled for its
 * attributes, and appends it to the document as a line. begin must come first, since it sets the
 * page and the font size. Between beginClip and endClip the elements stand in a clipped group;
 * that state also decides which part of long paths is seen and whether texts may widen the file's
 * visible area.
 */
#include "graphics/render/svgbackend.h"

#include "graphics/render/longpaths.h"
#include "graphics/render/symbols.h"

#include <QBuffer>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

SvgElement lineElement(const QLineF &line) {
    return SvgElement("line")
        .set("x1", line.x1())
        .set("y1", line.y1())
        .set("x2", line.x2())
        .set("y2", line.y2());
}

// "none" has to be written out, since SVG fills shapes black by default.
QByteArray fillColor(const Fill &fill) { return fill.color ? svgcolor(*fill.color) : "none"; }

SvgElement stroked(SvgElement element, Argb color, double width, TStrokeDash style = TStrokeDash::Solid) {
    element.set("stroke", svgcolor(color)).set("stroke-width", width);
    QByteArrayList dashes;
    // The pattern is in units of the line width: a length of 3 at width 2 becomes 6. A style
    // without a pattern gets no attribute and is solid.
    for (const double length : dashpattern(style)) dashes << filenumber(length * width);
    if (!dashes.isEmpty()) element.set("stroke-dasharray", dashes.join(','));
    return element;
}

SvgElement filled(SvgElement element, const Fill &fill) {
    element.set("fill", fillColor(fill));
    if (fill.color) element.set("fill-opacity", fill.opacity);
    return element;
}

SvgElement pathElement(const QByteArray &path) { return SvgElement("path").set("d", path); }

SvgElement roundCornered(const QByteArray &path) { return pathElement(path).set("stroke-linejoin", "round"); }

SvgElement rectElement(const QRectF &r) {
    return SvgElement("rect")
        .set("width", r.width())
        .set("height", r.height())
        .set("x", r.x())
        .set("y", r.y());
}

// `last` is one past the final point, and there must be at least one point. A single L serves all
// points after the first.
QByteArray pathThrough(const QPointF *first, const QPointF *last) {
    QByteArray path = tokens("M", *first, "L");
    for (const QPointF *p = first + 1; p != last; ++p) path += ' ' + tokens(*p);
    return path;
}

// The arc to the point at `end`, counter-clockwise; a full turn needs two, since its ends coincide.
QByteArray arcTo(QPointF centre, double rx, double ry, double start, double end) {
    const auto at = [&](double angle) {
        // Minus, because rows grow downwards while angles run counter-clockwise.
        return QPointF(centre.x() + rx * std::cos(angle), centre.y() - ry * std::sin(angle));
    };
    const double sweep = end - start;
    // The tolerance lets a full turn with rounding errors count as one. The flag 1 picks the
    // longer way round: three quarters of a turn need it, one quarter doesn't. The arc starts
    // where the path stands, so the caller must have led it to `start`.
    if (sweep < 2 * std::numbers::pi - 1e-6)
        return tokens("A", rx, ry, 0, sweep >= std::numbers::pi ? 1 : 0, 0, at(end));
    // Two half turns, over the opposite point and back.
    return tokens("A", rx, ry, 0, 0, 0, at(start + std::numbers::pi), "A", rx, ry, 0, 0, 0, at(start));
}

QByteArray base64Png(const QImage &image) {
    QBuffer png;
    png.open(QIODevice::WriteOnly);
    image.save(&png, "PNG");
    const QByteArray text = png.data().toBase64();
    QByteArray lines;
    // Two more bytes for each 76 characters, which is a 38th: 7600 characters need 99 line breaks,
    // and 202 bytes are set aside.
    lines.reserve(text.size() + text.size() / 38 + 2);
    for (qsizetype i = 0; i < text.size(); i += 76) {
        if (i > 0) lines += "\r\n";
        lines += text.mid(i, 76);
    }
    return lines;
}

// The image at least so large, each cell by the same whole factor: most readers blur the cells of a smaller
// picture.
QImage enlarged(const QImage &image, QSizeF least) {
    const auto side = [](int cells, double wanted) {
        // 10 cells for a wanted 64 get the factor 7, so 70 pixels. The factor is at least 1, so
        // nothing shrinks. Width and height may get different factors.
        return cells * std::max(1, static_cast<int>(std::ceil(wanted / cells)));
    };
    return image.scaled(side(image.width(), least.width()), side(image.height(), least.height()));
}

} // namespace

void SvgBackend::begin(const PageMark &mark) {
    page = mark.size;
    // Starts as the page; texts outside the clipped groups extend it.
    area = {{0, 0}, page};
    fontsize = mark.fontsize;
    plain = mark.plain;
}

void SvgBackend::frame(const FrameMark &mark) { rectangle({mark.rect, {mark.fill}, 1}); }

void SvgBackend::beginClip(const QRectF &room) {
    // A room equal to the last one uses its definition again. Only the last is remembered, so the
    // rooms A, B, A give three definitions. The test for 0 matters for a first room that equals
    // the initial empty clip.
    if (clips == 0 || room != clip)
        svg.line(SvgElement("clipPath").set("id", "clip" + QByteArray::number(++clips)).start()
                 + rectElement(room).empty() + "</clipPath>");
    svg.line(SvgElement("g").set("clip-path", "url(#clip" + QByteArray::number(clips) + ')').start());
    clip = room;
    clipped = true;
}

void SvgBackend::endClip() {
    // `clip` keeps its value, so that the next beginClip can compare with it.
    svg.line("</g>");
    clipped = false;
}

void SvgBackend::symbol(const SymbolMark &exact) {
    SymbolMark mark = exact;
    // Rounded before the corners are worked out, so that they all count from the centre as
    // rounded.
    mark.at = tothousandths(mark.at);
    const SymbolShape &shape = symbolshape(mark.kind);
    const double rx = shape.rx * mark.s;
    const double ry = shape.ry * mark.s;
    // Shapes are given in units of the symbol size: the point (1, -1) at size 4 around (100, 50)
    // is (104, 46).
    const auto at = [&](std::size_t i) { return mark.at + shape.points[i] * mark.s; };
    const auto write = [&](SvgElement element) {
        const QByteArray color = svgcolor(mark.color);
        // Either filled or outlined, not both. No width is written, so outlines get SVG's default
        // of 1.
        if (shape.filled)
            element.set("fill", color).set("stroke", "none");
        else
            element.set("stroke", color).set("fill", "none");
        svg.line(element.empty());
    };

    switch (shape.form) {
    case SymbolShape::Form::Strokes: {
        QByteArray path;
        // Two points make a stroke, so their number must be even.
        for (std::size_t i = 0; i < shape.points.size(); i += 2)
            path += (i > 0 ? " " : "") + tokens("M", at(i), "L", at(i + 1));
        svg.line(SvgElement("path")
                     .set("d", path)
                     .set("stroke-width", "1")
                     .set("stroke", svgcolor(mark.color))
                     .empty());
        break;
    }
    case SymbolShape::Form::Polygon: {
        QByteArray path = tokens("M", at(0), "L");
        for (std::size_t i = 1; i < shape.points.size(); ++i) path += ' ' + tokens(at(i));
        // A fill closes itself, but an outline needs the way back to the first point.
        if (!shape.filled) path += ' ' + tokens(at(0));
        write(SvgElement("path").set("d", path));
        break;
    }
    case SymbolShape::Form::Rectangle:
        write(rectElement({mark.at - QPointF(rx, ry), QSizeF(2 * rx, 2 * ry)}));
        break;
    case SymbolShape::Form::Circle:
        write(SvgElement("circle").set("cx", mark.at.x()).set("cy", mark.at.y()).set("r", rx));
        break;
    case SymbolShape::Form::Oval:
        write(
            SvgElement("ellipse").set("cx", mark.at.x()).set("cy", mark.at.y()).set("rx", rx).set("ry", ry));
        break;
    }
}

void SvgBackend::line(const LineMark &mark) {
    svg.line(stroked(lineElement({mark.from, mark.to}), mark.color, mark.width, mark.style).empty());
}

void SvgBackend::polyline(const PolylineMark &mark) {
    // Some readers refuse longer paths.
    constexpr std::size_t most = 30000;
    const std::vector<QPointF> points = filepath(mark.points, seen());
    const std::size_t last = points.size() - 1;
    // Neighbouring paths share a point, so the line has no gap: 70001 points give the paths 0 to
    // 30000, 30000 to 60000 and 60000 to 70000. The + 1 is there because pathThrough stops before
    // its end. A single point writes nothing.
    for (std::size_t i = 0; i < last; i += most) {
        const QByteArray path = pathThrough(&points[i], points.data() + std::min(i + most, last) + 1);
        svg.line(filled(stroked(roundCornered(path), mark.color, mark.width, mark.style), {}).empty());
    }
}

void SvgBackend::polygon(const PolygonMark &mark) {
    const std::vector<QPointF> points = filepath(mark.points, seen());
    const QByteArray corners = pathThrough(points.data(), points.data() + points.size());
    const bool closed =
        mark.outlined && mark.style == TStrokeDash::Solid; // the last dash doesn't join the first
    SvgElement path = roundCornered(closed ? corners + " z" : corners);
    if (mark.outlined) path = stroked(path, mark.outline, mark.width, mark.style);
    // With evenodd, an area enclosed twice stays empty, so inner rings become holes.
    svg.line(filled(path, mark.fill).set("fill-rule", "evenodd").empty());
}

void SvgBackend::rectangle(const RectangleMark &mark) {
    // The corners may come in any order; a negative width or height would otherwise count as
    // empty.
    const QRectF rect = mark.rect.normalized();
    // Readers leave out the outline of an empty one.
    if (rect.isEmpty())
        return line({rect.topLeft(), rect.bottomRight(), black, mark.width, TStrokeDash::Solid});
    svg.line(stroked(filled(rectElement(rect), mark.fill), black, mark.width).empty());
}

void SvgBackend::arc(const ArcMark &mark) {
    const double r = mark.radius;
    // The angles are in radians here, while a sector's are in degrees.
    const QPointF from = mark.centre + r * QPointF(std::cos(mark.start), -std::sin(mark.start));
    const QByteArray path = tokens("M", from, arcTo(mark.centre, r, r, mark.start, mark.end));
    svg.line(filled(stroked(pathElement(path), mark.color, mark.width, mark.style), {}).empty());
}

void SvgBackend::sector(const SectorMark &mark) {
    const double start = qDegreesToRadians(mark.start), end = qDegreesToRadians(mark.end);
    const QPointF from = mark.centre + QPointF(mark.rx * std::cos(start), -mark.ry * std::sin(start));
    // From the centre to the rim, along the arc, and back by z.
    const QByteArray path =
        tokens("M", mark.centre, "L", from, arcTo(mark.centre, mark.rx, mark.ry, start, end), "z");
    svg.line(filled(stroked(roundCornered(path), black, mark.width), {mark.fill}).empty());
}

void SvgBackend::ellipse(const EllipseMark &mark) {
    // The first point is the start; after it come Bézier points, three to a curve.
    QByteArray path = tokens("M", mark.path[0], "C");
    for (std::size_t i = 1; i < mark.path.size(); ++i) path += ' ' + tokens(mark.path[i]);
    svg.line(filled(stroked(pathElement(path), mark.outline, mark.width, mark.style), mark.fill).empty());
}

void SvgBackend::bubble(const BubbleMark &mark) {
    const SvgElement circle =
        SvgElement("circle").set("cx", mark.centre.x()).set("cy", mark.centre.y()).set("r", mark.radius);
    svg.line(filled(stroked(circle, mark.outline, mark.width, mark.style), mark.fill).empty());
}

void SvgBackend::matrix(const MatrixMark &mark) {
    if (mark.mask != MatrixMask::None) {
        SvgElement shape("path");
        if (mark.mask == MatrixMask::Disc)
            shape = SvgElement("ellipse")
                        .set("cx", mark.disc.center().x())
                        .set("cy", mark.disc.center().y())
                        .set("rx", mark.disc.width() / 2)
                        .set("ry", mark.disc.height() / 2);
        else
            shape.set("d", pathThrough(mark.triangle.data(), mark.triangle.data() + 3));
        svg.line(SvgElement("clipPath").set("id", "MYCLIP").start() + ' ' + shape.empty() + "</clipPath>");
    }
    QImage picture = mark.documentImage();
    // Twice the target: 40 cells over a width of 300 get the factor 15, so 600 pixels. A smooth
    // picture keeps its size, as its cells are meant to blend.
    if (!mark.smooth) picture = enlarged(picture, 2 * mark.documentTarget.size());
    SvgElement image("image");
    // Without this, readers would keep the picture's proportions and not fill the target.
    image.set("preserveAspectRatio", "none")
        .set("width", mark.documentTarget.width())
        .set("height", mark.documentTarget.height())
        .set("x", mark.documentTarget.x())
        .set("y", mark.documentTarget.y());
    if (mark.mask != MatrixMask::None) image.set("clip-path", "url(#MYCLIP)");
    image.set("xlink:href", "data:image/png;base64," + base64Png(picture));
    svg.line(image.empty());
}

void SvgBackend::text(const TextMark &mark) {
    // Text in a clipped group can't show beyond it, so only other text widens the visible area.
    if (!clipped) area |= mark.box;
    // Indexed by the value of TextMark::Anchor, so the order must follow that enum.
    constexpr const char *anchors[] = {"start", "middle", "end"};
    const auto write = [&](const QByteArray &fill, bool edge) {
        SvgElement text("text");
        text.set("x", mark.baseline.x())
            .set("y", mark.baseline.y())
            .set("font-size", mark.fontsize.value_or(fontsize))
            .set("text-anchor", anchors[static_cast<int>(mark.anchor)])
            .set("fill", fill)
            .set("font-family", "Arial");
        if (edge)
            text.set("stroke", svgcolor(white))
                .set("stroke-opacity", TextMark::edgeOpacity)
                .set("stroke-width", 2)
                .set("stroke-linejoin", "round");
        svg.line(text.with(mark.text));
    };
    // The white edge goes first, so that the letters lie over it. Half of its width of 2 shows
    // outside them.
    if (edges.next(mark)) write("none", true);
    write(svgcolor(mark.color), false);
}

void SvgBackend::rotatedText(const RotatedTextMark &mark) {
    if (!clipped) area |= mark.box();
    const QPointF start = mark.baseline;
    // SVG applies the last transform first: the text turns about its own start and is then moved.
    // The other way round, it would swing about the page's corner.
    const QByteArray transform = "translate(" + filenumber(start.x()) + ',' + filenumber(start.y())
                               + "),rotate(" + filenumber(mark.angle) + ')';
    svg.line(SvgElement("text")
                 .set("transform", transform)
                 .set("font-size", fontsize)
                 .set("fill", svgcolor(mark.color))
                 .set("font-family", "Arial")
                 .with(mark.text));
}

void SvgBackend::colorBar(const ColorBarMark &mark) {
    // One line for a colour, upwards: bottom = 300 and three colours give the rows 299, 298 and
    // 297.
    double row = mark.bottom;
    for (const Argb color : mark.colors) {
        --row;
        svg.line(lineElement({mark.left, row, mark.right, row})
                     .set("stroke-width", "2.2") // overlap without gaps
                     .set("stroke", svgcolor(color))
                     .empty());
    }
}
