/*
 * Turns the marks of a graph into PDF operators. Positions pass through up(), because marks count
 * y downwards and the page upwards; shapes become a path in text form that paint() wraps in its
 * own graphics state. Texts and the matrix image go to PdfDocument, which gathers the page's
 * content in drawing order. begin() has to come first, since up() needs the page height it stores,
 * and beginClip() must be matched by endClip(). Texts may enlarge `area`, from which finished()
 * takes the page box.
 */
#include "graphics/render/pdfbackend.h"

#include "graphics/render/longpaths.h"
#include "graphics/render/symbols.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// Selects round joins; the leading blank lets it be appended to what pen() returns.
constexpr const char *roundCorners = " 1 j";

// The operators that set the outline.
QByteArray pen(Argb color, double width, TStrokeDash style = TStrokeDash::Solid) {
    // Dash lengths are in pen widths, as QPen counts them, while PDF wants page units: a length of
    // 3 at width 2 becomes 6.
    QByteArrayList dashes;
    for (const double length : dashpattern(style)) dashes << filenumber(length * width);
    const QByteArray solid = tokens(pdfcolor(color), "RG", width, "w");
    // A solid line needs no dash operator, because paint() starts from a saved state in which none
    // has been set.
    return dashes.isEmpty() ? solid : solid + " [" + dashes.join(' ') + "] 0 d";
}

// An arc from `start` to `end` (degrees, counter-clockwise), as curves of at most 8 degrees or so.
QByteArray arcPath(QPointF centre, double rx, double ry, double start, double end, const char *toFirst) {
    const double sweep = std::max(0.0, std::min(360.0, end - start)); // whatever a damaged file says
    // The division truncates, so pieces come out slightly longer than 8 degrees: a sweep of 90
    // gives 11 pieces of about 8.2. An empty sweep still gives one piece, which avoids dividing by
    // zero.
    const int pieces = std::max(1, static_cast<int>(sweep / 8));
    const double step = sweep / pieces * std::numbers::pi / 180;
    const double tangent = std::tan(step / 2);
    // Length of the control handles as a share of the radius; for small steps it is close to step
    // / 3.
    const double alpha = std::sin(step) * (std::sqrt(4 + 3 * tangent * tangent) - 1) / 3;
    const auto at = [&](double angle) {
        return centre + QPointF(rx * std::cos(angle), ry * std::sin(angle));
    };
    // The tangent at `angle`, scaled to a handle. It is added at the start of a piece and
    // subtracted at its end, so that neighbouring pieces meet without a corner.
    const auto along = [&](double angle) {
        return alpha * QPointF(-rx * std::sin(angle), ry * std::cos(angle));
    };

    double angle = start * std::numbers::pi / 180;
    // "m" begins a new path here; "l" joins the arc to the current point, as sector() needs.
    QByteArray path = tokens(at(angle), toFirst);
    for (int i = 0; i < pieces; ++i, angle += step)
        path +=
            ' '
            + tokens(at(angle) + along(angle), at(angle + step) - along(angle + step), at(angle + step), "c");
    return path;
}

} // namespace

// Needs at least one point, as the first is read unconditionally.
QByteArray PdfBackend::pathThrough(std::span<const QPointF> points) const {
    QByteArray path = tokens(up(points[0]), "m");
    for (const QPointF p : points.subspan(1)) path += ' ' + tokens(up(p), "l");
    return path;
}

// Without a pen nothing is outlined. The next path inherits nothing.
void PdfBackend::paint(const QByteArray &pen, const Fill &fill, const QByteArray &path) {
    // The q opened here is closed by the Q at the end, so pen, colour and opacity last for this
    // path only.
    QByteArray state = pen.isEmpty() ? "q" : "q " + pen;
    if (fill.color) state += ' ' + pdfcolor(*fill.color) + " rg";
    // Only three opacities exist: 1 needs no state, 0.5 takes GS2 and any other value GS1, which
    // is 0.25.
    if (fill.opacity != 1) state += fill.opacity == 0.5 ? " /GS2 gs" : " /GS1 gs";
    // f* fills, B* fills and outlines, both by the even-odd rule; S only outlines.
    pdf.pdfcontent(state, path, pen.isEmpty() ? "f*" : fill.color ? "B*" : "S", "Q");
}

void PdfBackend::begin(const PageMark &mark) {
    page = mark.size;
    area = {{0, 0}, page};
    fontsize = mark.fontsize;
    plain = mark.plain;
}

void PdfBackend::frame(const FrameMark &mark) { rectangle({mark.rect, {mark.fill}, 1}); }

// W with n makes the rectangle the clip without painting it. The q stays open until endClip(),
// whose Q is the only way to widen the clip again.
void PdfBackend::beginClip(const QRectF &room) {
    pdf.pdfcontent("q", rect(room), "re", "W", "n");
    clip = room;
    clipped = true;
}

void PdfBackend::endClip() {
    pdf.pdfcontent("Q");
    clipped = false;
}

void PdfBackend::symbol(const SymbolMark &exact) {
    SymbolMark mark = exact;
    // Done before the shape's points are added, so that all corners and radii are measured from
    // the same position.
    mark.at = tothousandths(mark.at);
    const SymbolShape &shape = symbolshape(mark.kind);
    const QPointF radii = mark.s * QPointF(shape.rx, shape.ry);
    std::vector<QPointF> points;
    for (const QPointF p : shape.points) points.push_back(mark.at + p * mark.s);

    QByteArrayList path;
    switch (shape.form) {
    case SymbolShape::Form::Strokes:
        // Two points make one stroke, each with its own "m": four points give two separate lines.
        for (std::size_t i = 0; i < points.size(); i += 2) path << pathThrough({&points[i], 2});
        break;
    case SymbolShape::Form::Polygon:
        path << pathThrough(points) << "h";
        break;
    case SymbolShape::Form::Rectangle:
        path << rect({mark.at - radii, mark.at + radii}) << "re";
        break;
    case SymbolShape::Form::Circle:
    case SymbolShape::Form::Oval:
        path << pdfellipsepath(up(mark.at), radii.x(), radii.y());
        break;
    }
    if (shape.filled)
        paint({}, {mark.color}, path.join(' '));
    else
        paint(pen(mark.color, 1), {}, path.join(' '));
}

void PdfBackend::line(const LineMark &mark) {
    paint(pen(mark.color, mark.width, mark.style), {}, pathThrough(std::array{mark.from, mark.to}));
}

void PdfBackend::polyline(const PolylineMark &mark) {
    constexpr std::size_t most = 30000; // as in SVG
    const std::vector<QPointF> points = filepath(mark.points, seen());
    // Index of the last point, and so the number of segments; a single point draws nothing.
    const std::size_t last = points.size() - 1;
    // Neighbouring pieces share a point so that the line has no gap: 60001 points become 0 to
    // 30000 and 30000 to 60000.
    for (std::size_t i = 0; i < last; i += most)
        paint(pen(mark.color, mark.width, mark.style) + roundCorners, {},
              pathThrough({&points[i], std::min(most, last - i) + 1}));
}

// Unlike a polyline this is never split, because the fill needs the whole outline in one path.
void PdfBackend::polygon(const PolygonMark &mark) {
    paint(mark.outlined ? pen(mark.outline, mark.width, mark.style) + roundCorners : QByteArray(), mark.fill,
          pathThrough(filepath(mark.points, seen())) + " h");
}

void PdfBackend::rectangle(const RectangleMark &mark) {
    paint(pen(black, mark.width), mark.fill, rect(mark.rect) + " re");
}

void PdfBackend::arc(const ArcMark &mark) {
    paint(pen(mark.color, mark.width, mark.style), {},
          arcPath(up(mark.centre), mark.radius, mark.radius, qRadiansToDegrees(mark.start),
                  qRadiansToDegrees(mark.end), "m"));
}

// The path runs from the centre to the arc's first point, along the arc and back by "h". The
// angles are in degrees already, whereas those of arc() are radians.
void PdfBackend::sector(const SectorMark &mark) {
    const QPointF centre = up(mark.centre);
    paint(pen(black, mark.width) + roundCorners, {mark.fill},
          tokens(centre, "m", arcPath(centre, mark.rx, mark.ry, mark.start, mark.end, "l"), "h"));
}

void PdfBackend::ellipse(const EllipseMark &mark) {
    QByteArray path = tokens(up(mark.path[0]), "m");
    // After the start point, three points make one curve: 13 points give four. An incomplete group
    // at the end is left out.
    for (std::size_t i = 1; i + 2 < mark.path.size(); i += 3)
        path += ' ' + tokens(up(mark.path[i]), up(mark.path[i + 1]), up(mark.path[i + 2]), "c");
    paint(pen(mark.outline, mark.width, mark.style), mark.fill, path);
}

void PdfBackend::bubble(const BubbleMark &mark) {
    paint(pen(mark.outline, mark.width, mark.style), mark.fill,
          pdfellipsepath(up(mark.centre), mark.radius, mark.radius));
}

// The file has one image: that of the last matrix, which covers the others.
void PdfBackend::matrix(const MatrixMark &mark) {
    const QImage picture = mark.documentImage();
    // Without an image nothing is written, and one set earlier stays.
    if (picture.isNull()) return;
    pdf.setImage(picture, mark.smooth);
    pdf.pdfcontent("q");
    if (mark.mask == MatrixMask::Disc)
        pdf.pdfcontent(pdfellipsepath(up(mark.disc.center()), mark.disc.width() / 2, mark.disc.height() / 2),
                       "W", "n");
    if (mark.mask == MatrixMask::Triangle)
        pdf.pdfcontent(up(mark.triangle[0]), "m", up(mark.triangle[1]), "l", up(mark.triangle[2]), "l", "W",
                       "n");
    const QRectF &target = mark.documentTarget;
    // An image fills the unit square, so the matrix stretches it to the target's size and moves
    // its lower left corner into place.
    pdf.pdfcontent(target.width(), 0, 0, target.height(), up(target.bottomLeft()), "cm", "/Im1", "Do", "Q");
}

void PdfBackend::text(const TextMark &mark) {
    // A clipped text cannot show outside the clip, so it must not enlarge the page.
    if (!clipped) area |= mark.box;
    const QPointF start = up({mark.box.left(), mark.baseline.y()});
    const double size = mark.fontsize.value_or(fontsize);
    // The edge goes first, since it would otherwise cover the letters. next() is asked once for
    // each text, in drawing order.
    if (edges.next(mark)) pdf.textedge(mark.text, start.x(), start.y(), size);
    pdf.pdftext(mark.text, mark.color, start.x(), start.y(), size);
}

void PdfBackend::rotatedText(const RotatedTextMark &mark) {
    if (!clipped) area |= mark.box();
    const QPointF start = up(mark.baseline);
    // The mark's angle turns clockwise and the page's counter-clockwise, hence the sign.
    pdf.rotatedText(mark.text, mark.color, start.x(), start.y(), fontsize, -mark.angle);
}

void PdfBackend::colorBar(const ColorBarMark &mark) {
    // Goes upwards from the bottom: with 100 the first line lies at 99 and covers 98 to 100, the
    // next at 98 covers its upper half.
    double row = mark.bottom;
    for (const Argb color : mark.colors) {
        --row;
        line({{mark.left, row}, {mark.right, row}, color, 2, TStrokeDash::Solid}); // overlap without gaps
    }
}
