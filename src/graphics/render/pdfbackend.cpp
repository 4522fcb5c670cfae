#include "graphics/render/pdfbackend.h"

#include "graphics/render/symbols.h"
#include "graphics/viewport.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// The operators that set the fill, in front of a path.
QByteArray fillState(const Fill &fill) {
    QByteArray state;
    if (fill.color) state += pdfcolor(*fill.color) + " rg ";
    if (fill.opacity != 1) state += "/GS1 gs ";
    return state;
}

// From `start` to `end` (degrees, counter-clockwise), as curves of at most 8 degrees or so.
QByteArray arcPath(QPointF centre, double r, double start, double end, const char *toFirst) {
    const double sweep = std::max(0.0, std::min(360.0, end - start)); // whatever a damaged file says
    const int pieces = std::max(1, static_cast<int>(sweep / 8));
    const double step = sweep / pieces * std::numbers::pi / 180;
    const double tangent = std::tan(step / 2);
    const double alpha = std::sin(step) * (std::sqrt(4 + 3 * tangent * tangent) - 1) / 3;
    const auto at = [&](double angle) { return centre + r * QPointF(std::cos(angle), std::sin(angle)); };
    const auto along = [&](double angle) { return alpha * r * QPointF(-std::sin(angle), std::cos(angle)); };

    double angle = start * std::numbers::pi / 180;
    QByteArray path = tokens(at(angle), toFirst);
    for (int i = 0; i < pieces; ++i, angle += step)
        path +=
            ' '
            + tokens(at(angle) + along(angle), at(angle + step) - along(angle + step), at(angle + step), "c");
    return path;
}

} // namespace

QByteArray PdfBackend::strokes(const QLineF *first, const QLineF *last) const {
    QByteArray path;
    for (const QLineF *line = first; line != last; ++line)
        path += tokens(up(line->p1()), "m", up(line->p2()), "l ");
    return path + 'S';
}

// Only lines are dashed, and their pattern stays in force.
void PdfBackend::solid() {
    if (dashed) pdf.pdfcontent("[]", 0, "d");
    dashed = false;
}

void PdfBackend::begin(const PageMark &mark) {
    page = mark.size;
    margins = mark.margins;
    fontsize = mark.fontsize;
    plain = mark.plain;
    if (!mark.image) return;
    const QImage picture = mark.image->documentImage();
    hasImage = !picture.isNull();
    pdf.setImage(picture, mark.image->smooth);
}

void PdfBackend::frame(const FrameMark &mark) {
    if (mark.fill)
        pdf.pdfcontent(1, "w", pdfcolor(*mark.fill), "rg", 0, 0, 0, "RG", rect(mark.rect), "re", "B");
    else
        pdf.pdfcontent(1, "w", 0, 0, 0, "RG", rect(mark.rect), "re", "S");
}

void PdfBackend::beginClip(const QRectF &plotArea, bool) {
    pdf.pdfcontent("q", rect(plotArea), "re", "W", "n");
}

void PdfBackend::endClip() {
    pdf.pdfcontent("Q");
    dashed = false;
    area = {{0, 0}, page};
}

void PdfBackend::grid(const std::vector<QLineF> &lines) {
    pdf.pdfcontent("q");
    for (const QLineF &line : lines)
        pdf.pdfcontent("[5]", 0, "d", 0.75, "w", 0.5, 0.5, 0.5, "RG", strokes(&line, &line + 1));
    pdf.pdfcontent("Q");
}

void PdfBackend::axis(const std::vector<QLineF> &lines) {
    pdf.pdfcontent(0, 0, 0, "RG", 1, "w", strokes(lines.data(), lines.data() + lines.size()));
}

void PdfBackend::symbol(const SymbolMark &mark) {
    solid();
    const SymbolShape &shape = symbolshape(mark.kind);
    const QByteArray color = pdfcolor(mark.color);
    const QPointF radii = mark.s * QPointF(shape.rx, shape.ry);
    const auto at = [&](std::size_t i) { return up(mark.at + shape.points[i] * mark.s); };

    switch (shape.form) {
    case SymbolShape::Form::Strokes: {
        std::vector<QLineF> lines;
        for (std::size_t i = 0; i < shape.points.size(); i += 2)
            lines.emplace_back(mark.at + shape.points[i] * mark.s, mark.at + shape.points[i + 1] * mark.s);
        pdf.pdfcontent(color, "RG", 1, "w", strokes(lines.data(), lines.data() + lines.size()));
        break;
    }
    case SymbolShape::Form::Polygon: {
        QByteArray path = tokens(at(0), "m");
        for (std::size_t i = 1; i < shape.points.size(); ++i) path += ' ' + tokens(at(i), "l");
        if (shape.filled)
            pdf.pdfcontent(color, "rg", path, "f");
        else
            pdf.pdfcontent(color, "RG", mark.kind == otype::Diamond ? 1.5 : 1, "w", path, "s");
        break;
    }
    case SymbolShape::Form::Rectangle: {
        const QByteArray box = rect({mark.at - radii, mark.at + radii});
        if (shape.filled)
            pdf.pdfcontent(color, "rg", box, "re", "f");
        else
            pdf.pdfcontent(color, "RG", 1, "w", box, "re", "S");
        break;
    }
    case SymbolShape::Form::Circle:
    case SymbolShape::Form::Oval: {
        PdfEllipse ellipse{up(mark.at), radii.x(), radii.y()};
        (shape.filled ? ellipse.fill : ellipse.stroke) = color;
        pdf.pdfcontent(pdfellipsepath(ellipse));
        break;
    }
    }
}

void PdfBackend::line(const LineMark &mark) {
    dashed = mark.style != TStrokeDash::Solid;
    const QLineF line(mark.from, mark.to);
    pdf.pdfcontent(dashed ? "[5]" : "[]", 0, "d", mark.width, "w", pdfcolor(mark.color), "RG",
                   strokes(&line, &line + 1));
}

void PdfBackend::errorBar(const ErrorBarMark &mark) {
    solid();
    const auto lines = mark.lines();
    pdf.pdfcontent(pdfcolor(mark.color), "RG", mark.width, "w",
                   strokes(lines.data(), lines.data() + lines.size()));
}

void PdfBackend::polyline(const PolylineMark &mark) {
    constexpr std::size_t most = 30000; // as in SVG
    const std::size_t last = mark.points.size() - 1;
    if (last == 0) return;
    solid();
    pdf.pdfcontent(pdfcolor(mark.color), "RG", mark.width, "w", up(mark.points[0]), "m");
    for (std::size_t i = 1; i <= last; ++i) {
        pdf.pdfcontent(up(mark.points[i]), "l");
        if (i == last || i % most == 0) pdf.pdfcontent("S");
        if (i < last && i % most == 0) pdf.pdfcontent(up(mark.points[i]), "m");
    }
}

void PdfBackend::polygon(const PolygonMark &mark) {
    solid();
    QByteArray path = tokens(up(mark.points[0]), "m");
    for (std::size_t i = 1; i + 1 < mark.points.size(); ++i) path += ' ' + tokens(up(mark.points[i]), "l");
    if (!mark.outlined)
        return pdf.pdfcontent("q", fillState(mark.fill) + path, up(mark.points.back()), "l", "f", "Q");
    pdf.pdfcontent("q", mark.width, "w", pdfcolor(mark.outline), "RG", fillState(mark.fill) + path,
                   mark.fill.color ? "b" : "s", "Q");
}

void PdfBackend::rectangle(const RectangleMark &mark) {
    solid();
    pdf.pdfcontent("q", 0, 0, 0, "RG", fillState(mark.fill) + tokens(mark.width), "w", rect(mark.rect), "re",
                   mark.fill.color ? "b" : "s", "Q");
}

void PdfBackend::arc(const ArcMark &mark) {
    solid();
    constexpr double degrees = 180 / std::numbers::pi;
    pdf.pdfcontent(mark.width, "w", pdfcolor(mark.color), "RG",
                   arcPath(up(mark.centre), mark.radius, mark.start * degrees, mark.end * degrees, "m"), "S");
}

void PdfBackend::sector(const SectorMark &mark) {
    solid();
    const QPointF centre = up(mark.centre);
    pdf.pdfcontent(mark.width, "w", pdfcolor(mark.fill), "rg", 0, 0, 0, "RG", centre, "m",
                   arcPath(centre, mark.rx, mark.start, mark.end, "l"), "b");
}

void PdfBackend::ellipse(const EllipseMark &mark) {
    solid();
    const bool translucent = mark.fill.opacity != 1;
    const QByteArray fill = mark.fill.color ? pdfcolor(*mark.fill.color) : QByteArray();
    if (!mark.evenScales()) {
        // The transformation would scale the outline too.
        QByteArray path = tokens(up(mark.path[0]), "m");
        for (std::size_t i = 1; i + 2 < mark.path.size(); i += 3)
            path += ' ' + tokens(up(mark.path[i]), up(mark.path[i + 1]), up(mark.path[i + 2]), "c");
        return pdf.pdfcontent("q", mark.width, "w", pdfcolor(mark.outline), "RG", fillState(mark.fill) + path,
                              mark.fill.color ? "B" : "S", "Q");
    }
    const auto exact = [](double v) { return std::fabs(v) < 1e-8 ? 0 : v; };
    const double c = exact(std::cos(mark.angle * std::numbers::pi / 180));
    const double s = exact(std::sin(mark.angle * std::numbers::pi / 180));
    const auto [scalex, scaley] = std::pair(mark.scalex, mark.scaley);
    pdf.pdfcontent(pdfellipsepath(
        {{},
         mark.a,
         std::fabs(mark.b),
         pdfcolor(mark.outline),
         fill,
         mark.width / scalex,
         translucent,
         tokens(c * scalex, s * scaley, -s * scalex, c * scaley, mark.centre.x() * scalex + margins.left(),
                mark.centre.y() * scaley + margins.bottom(), "cm")}));
}

void PdfBackend::colcircle(const EllipseMark &mark) {
    solid();
    const QPointF centre(mark.centre.x() * mark.scalex + margins.left(),
                         mark.centre.y() * mark.scaley + margins.bottom());
    pdf.pdfcontent(pdfellipsepath({{},
                                   mark.a * mark.scalex,
                                   mark.a * mark.scaley,
                                   pdfcolor(mark.outline),
                                   mark.fill.color ? pdfcolor(*mark.fill.color) : QByteArray(),
                                   mark.width,
                                   mark.fill.opacity != 1,
                                   tokens(1, 0, 0, 1, centre, "cm")}));
}

void PdfBackend::bubble(const BubbleMark &mark) {
    solid();
    pdf.pdfcontent(pdfellipsepath({up(mark.centre), mark.radius, mark.radius, pdfcolor(mark.outline),
                                   mark.fill.color ? pdfcolor(*mark.fill.color) : QByteArray(), mark.width,
                                   mark.fill.opacity != 1}));
}

void PdfBackend::matrix(const MatrixMark &mark) {
    if (!hasImage) return;
    pdf.pdfcontent("q");
    if (mark.mask == MatrixMark::Mask::Disc)
        pdf.pdfcontent(pdfellipseclip(up(mark.disc.center()), mark.disc.width() / 2, mark.disc.height() / 2));
    if (mark.mask == MatrixMark::Mask::Triangle)
        pdf.pdfcontent(up(mark.triangle[0]), "m", up(mark.triangle[1]), "l", up(mark.triangle[2]), "l", "W",
                       "n");
    const QRectF &target = mark.documentTarget;
    pdf.pdfcontent(target.width(), 0, 0, target.height(), up(target.bottomLeft()), "cm", "/Im1", "Do", "Q");
}

void PdfBackend::text(const TextMark &mark) {
    area |= mark.box;
    const QPointF start = up(mark.pdf);
    pdf.pdftext(mark.text, mark.color, start.x(), start.y(), mark.fontsize.value_or(fontsize));
}

void PdfBackend::rotatedText(const RotatedTextMark &mark) {
    area |= mark.box();
    const QPointF start = up(mark.baseline());
    pdf.rotatedText(mark.text, mark.color, start.x(), start.y(), fontsize, -mark.angle);
}

void PdfBackend::colorBar(const ColorBarMark &mark) {
    double row = mark.bottom;
    for (const Argb color : mark.colors) {
        --row;
        const QLineF line(mark.left, row, mark.right, row);
        pdf.pdfcontent(pdfcolor(color), "RG", "2.0", "w", strokes(&line, &line + 1)); // overlap without gaps
    }
}

void PdfBackend::legendSample(const LineMark &mark) {
    const QLineF line(mark.from, mark.to);
    pdf.pdfcontent(pdfcolor(mark.color), "RG", mark.width, "w", strokes(&line, &line + 1));
}
