#include "graphics/render/svgbackend.h"

#include "graphics/render/symbols.h"
#include "graphics/viewport.h"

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

QByteArray fillColor(const Fill &fill) { return fill.color ? svgcolor(*fill.color) : "none"; }

QByteArray pathThrough(const QPointF *first, const QPointF *last) {
    QByteArray path = tokens("M", *first, "L");
    for (const QPointF *p = first + 1; p != last; ++p) path += ' ' + tokens(*p);
    return path;
}

// The arc to the point at `end`, counter-clockwise; a full turn needs two, since its ends coincide.
QByteArray arcTo(QPointF centre, double rx, double ry, double start, double end) {
    const auto at = [&](double angle) {
        return QPointF(centre.x() + rx * std::cos(angle), centre.y() - ry * std::sin(angle));
    };
    const double sweep = end - start;
    if (sweep < 2 * std::numbers::pi - 1e-6)
        return tokens("A", rx, ry, 0, sweep >= std::numbers::pi ? 1 : 0, 0, at(end));
    return tokens("A", rx, ry, 0, 0, 0, at(start + std::numbers::pi), "A", rx, ry, 0, 0, 0, at(start));
}

QByteArray base64Png(const QImage &image) {
    QBuffer png;
    png.open(QIODevice::WriteOnly);
    image.save(&png, "PNG");
    const QByteArray text = png.data().toBase64();
    QByteArray lines;
    lines.reserve(text.size() + text.size() / 38 + 2);
    for (qsizetype i = 0; i < text.size(); i += 76) {
        if (i > 0) lines += "\r\n";
        lines += text.mid(i, 76);
    }
    return lines;
}

// At least so large, each cell by the same whole factor: most readers blur the cells of a smaller picture.
QImage enlarged(const QImage &image, QSizeF least) {
    const auto side = [](int cells, double wanted) {
        return cells * std::max(1, static_cast<int>(std::ceil(wanted / cells)));
    };
    return image.scaled(side(image.width(), least.width()), side(image.height(), least.height()));
}

} // namespace

void SvgBackend::begin(const PageMark &mark) {
    page = mark.size;
    margins = mark.margins;
    fontsize = mark.fontsize;
    plain = mark.plain;
    if (plain) return;
    svg.line("<defs>");
    svg.line("  " + SvgElement("clipPath").set("id", "cliprect").start());
    svg.line("    "
             + SvgElement("rect")
                   .set("x", margins.left())
                   .set("y", margins.top())
                   .set("width", page.width() - margins.left() - margins.right())
                   .set("height", page.height() - margins.top() - margins.bottom())
                   .empty(" />"));
    svg.line("  </clipPath>");
    svg.line("</defs>");
}

void SvgBackend::frame(const FrameMark &mark) {
    svg.line(SvgElement("rect")
                 .set("width", mark.rect.width())
                 .set("height", mark.rect.height())
                 .set("x", mark.rect.x())
                 .set("y", mark.rect.y())
                 .set("stroke", "black")
                 .set("fill", fillColor({mark.fill}))
                 .empty());
}

void SvgBackend::beginClip(const QRectF &, bool) {
    svg.line(SvgElement("g").set("clip-path", "url(#cliprect)").start());
}

void SvgBackend::endClip() {
    svg.line("</g>");
    area = {{0, 0}, page}; // the texts up to here are cut to the plot area
}

void SvgBackend::grid(const std::vector<QLineF> &lines) {
    for (const QLineF &line : lines)
        svg.line(lineElement(line)
                     .set("stroke-width", "0.75")
                     .set("stroke", "gray")
                     .set("stroke-dasharray", "5,5")
                     .empty(" />"));
}

void SvgBackend::axis(const std::vector<QLineF> &lines) {
    for (const QLineF &line : lines)
        svg.line(lineElement(line).set("stroke-width", "1").set("stroke", "black").empty());
}

void SvgBackend::symbol(const SymbolMark &mark) {
    const SymbolShape &shape = symbolshape(mark.kind);
    const double rx = shape.rx * mark.s;
    const double ry = shape.ry * mark.s;
    const auto at = [&](std::size_t i) { return mark.at + shape.points[i] * mark.s; };
    const auto write = [&](SvgElement element) {
        const QByteArray color = svgcolor(mark.color);
        if (shape.filled)
            element.set("fill", color).set("stroke", "none");
        else
            element.set("stroke", color).set("fill", "none");
        svg.line(element.empty());
    };

    switch (shape.form) {
    case SymbolShape::Form::Strokes: {
        QByteArray path;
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
        if (!shape.filled) path += ' ' + tokens(at(0));
        write(SvgElement("path").set("d", path));
        break;
    }
    case SymbolShape::Form::Rectangle:
        write(SvgElement("rect")
                  .set("width", 2 * rx)
                  .set("height", 2 * ry)
                  .set("x", mark.at.x() - rx)
                  .set("y", mark.at.y() - ry));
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
    SvgElement element = lineElement({mark.from, mark.to});
    element.set("stroke-width", mark.width).set("stroke", svgcolor(mark.color)).newline();
    if (mark.style != TStrokeDash::Solid) element.set("stroke-dasharray", "5,5").newline();
    svg.line(element.empty());
}

void SvgBackend::errorBar(const ErrorBarMark &mark) {
    QByteArray path;
    for (const QLineF &line : mark.lines())
        path += (path.isEmpty() ? "" : " ") + tokens("M", line.p1(), "L", line.p2());
    svg.line(SvgElement("path")
                 .set("d", path)
                 .set("stroke", svgcolor(mark.color))
                 .set("fill", "none")
                 .set("stroke-width", mark.width)
                 .empty());
}

void SvgBackend::polyline(const PolylineMark &mark) {
    // Some readers refuse longer paths.
    constexpr std::size_t most = 30000;
    const std::size_t last = mark.points.size() - 1;
    for (std::size_t i = 0; i < last; i += most)
        svg.line(
            SvgElement("path")
                .set("d", pathThrough(&mark.points[i], mark.points.data() + std::min(i + most, last) + 1))
                .set("stroke", svgcolor(mark.color))
                .set("fill", "none")
                .set("stroke-width", mark.width)
                .empty());
}

void SvgBackend::polygon(const PolygonMark &mark) {
    SvgElement path("path");
    path.set("d", pathThrough(mark.points.data(), mark.points.data() + mark.points.size()))
        .set("stroke", mark.outlined ? svgcolor(mark.outline) : "none")
        .set("fill", fillColor(mark.fill));
    if (mark.outlined) path.set("stroke-width", mark.width);
    svg.line(path.set("fill-opacity", mark.fill.opacity).empty());
}

void SvgBackend::rectangle(const RectangleMark &mark) {
    svg.line(SvgElement("rect")
                 .set("width", mark.rect.width())
                 .set("height", mark.rect.height())
                 .set("x", mark.rect.x())
                 .set("y", mark.rect.y())
                 .set("fill", fillColor(mark.fill))
                 .set("stroke", "black")
                 .set("stroke-width", mark.width)
                 .set("fill-opacity", mark.fill.opacity)
                 .empty());
}

void SvgBackend::arc(const ArcMark &mark) {
    const double r = mark.radius;
    const QPointF from = mark.centre + r * QPointF(std::cos(mark.start), -std::sin(mark.start));
    svg.line(SvgElement("path")
                 .set("d", tokens("M", from, arcTo(mark.centre, r, r, mark.start, mark.end)))
                 .set("fill", "none")
                 .set("stroke", svgcolor(mark.color))
                 .set("stroke-width", mark.width)
                 .empty());
}

void SvgBackend::sector(const SectorMark &mark) {
    const double start = mark.start * std::numbers::pi / 180;
    const double end = mark.end * std::numbers::pi / 180;
    const QPointF from = mark.centre + QPointF(mark.rx * std::cos(start), -mark.ry * std::sin(start));
    svg.line(SvgElement("path")
                 .set("d", tokens("M", mark.centre, "L", from,
                                  arcTo(mark.centre, mark.rx, mark.ry, start, end), "z"))
                 .set("fill", svgcolor(mark.fill))
                 .set("stroke", "black")
                 .set("stroke-width", mark.width)
                 .empty());
}

void SvgBackend::ellipse(const EllipseMark &mark) {
    // In data units while that scales the outline evenly, else point by point.
    const double unit = mark.evenScales() ? mark.scalex : 1;
    const auto write = [&](SvgElement &element) {
        element.set("stroke-width", mark.width / unit).set("stroke", svgcolor(mark.outline));
        if (mark.fill.opacity != 1) element.set("fill-opacity", mark.fill.opacity);
        element.set("fill", fillColor(mark.fill));
        const QByteArray dash = filenumber(5 / unit);
        if (mark.style != TStrokeDash::Solid) element.set("stroke-dasharray", dash + ',' + dash);
        svg.line(element.empty());
    };
    if (!mark.evenScales()) {
        QByteArray path = tokens("M", mark.path[0], "C");
        for (std::size_t i = 1; i < mark.path.size(); ++i) path += ' ' + tokens(mark.path[i]);
        return write(SvgElement("path").set("d", path));
    }
    const auto pair = [](double x, double y) { return filenumber(x) + ',' + filenumber(y); };
    write(SvgElement("ellipse")
              .set("cx", "0")
              .set("cy", "0")
              .set("rx", mark.a)
              .set("ry", std::fabs(mark.b))
              .set("transform", "translate(" + pair(margins.left(), page.height() - margins.bottom())
                                    + "),scale(" + pair(mark.scalex, -mark.scaley) + "),translate("
                                    + pair(mark.centre.x(), mark.centre.y()) + "),rotate("
                                    + filenumber(mark.angle) + ",0,0)"));
}

void SvgBackend::bubble(const BubbleMark &mark) {
    svg.write(SvgElement("circle")
                  .set("cx", mark.centre.x())
                  .set("cy", mark.centre.y())
                  .set("r", mark.radius)
                  .set("stroke", svgcolor(mark.outline))
                  .set("fill", fillColor(mark.fill))
                  .set("stroke-width", mark.width)
                  .set("fill-opacity", mark.fill.opacity)
                  .empty());
}

void SvgBackend::matrix(const MatrixMark &mark) {
    if (mark.mask != MatrixMark::Mask::None) {
        SvgElement shape("path");
        if (mark.mask == MatrixMark::Mask::Disc)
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
    if (!mark.smooth) picture = enlarged(picture, 2 * mark.documentTarget.size());
    SvgElement image("image");
    image.set("preserveAspectRatio", "none")
        .set("width", mark.documentTarget.width())
        .set("height", mark.documentTarget.height())
        .set("x", mark.documentTarget.x())
        .set("y", mark.documentTarget.y());
    if (mark.mask != MatrixMark::Mask::None) image.set("clip-path", "url(#MYCLIP)");
    image.set("xlink:href", "data:image/png;base64," + base64Png(picture));
    svg.line(image.empty());
}

void SvgBackend::text(const TextMark &mark) {
    area |= mark.box;
    SvgElement element("text");
    element.set("x", mark.svg.x()).set("y", mark.svg.y()).set("font-size", mark.fontsize.value_or(fontsize));
    const auto anchor = [&] {
        constexpr const char *names[] = {nullptr, "leading", "middle", "end"};
        if (const char *name = names[static_cast<int>(mark.anchor)]) element.set("text-anchor", name);
    };
    if (mark.form == TextMark::Form::Black) {
        anchor();
        element.set("fill", "black").set("font-family", "Arial");
    } else {
        element.set("fill", svgcolor(mark.color)).set("font-family", "Arial");
        anchor();
    }
    svg.line(element.with(mark.text));
}

void SvgBackend::rotatedText(const RotatedTextMark &mark) {
    area |= mark.box();
    const QPointF start = mark.baseline();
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
    double row = mark.bottom;
    for (const Argb color : mark.colors) {
        --row;
        svg.line(lineElement({mark.left, row, mark.right, row})
                     .set("stroke-width", "2.2") // overlap without gaps
                     .set("stroke", svgcolor(color))
                     .empty());
    }
}

void SvgBackend::legendSample(const LineMark &mark) {
    svg.line(lineElement({mark.from, mark.to})
                 .set("stroke-width", mark.width)
                 .set("stroke", svgcolor(mark.color))
                 .empty());
}
