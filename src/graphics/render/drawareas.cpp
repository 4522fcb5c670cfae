#include "graphics/colormaps.h"
#include "graphics/groupshapes.h"
#include "graphics/render/drawing.h"
#include "graphics/viewport.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

Argb opaque(Argb color) { return color | 0xFF000000; }

Argb fillcolor(const grcontext &g, Argb color) { return g.colors ? opaque(color) : graycolor(color); }

double pen(const grcontext &g) { return g.penwidth; }

// The ellipse with the given semi-axes, turned in data units about (cx, cy).
std::array<QPointF, 13> ellipsepath(const grcontext &g, double cx, double cy, double a, double b,
                                    double angle) {
    const double k = 0.55228474; // of a cubic curve around a quarter of the circle
    const double unit[13][2] = {{-1, 0}, {-1, k}, {-k, 1}, {0, 1},   {k, 1},   {1, k}, {1, 0},
                                {1, -k}, {k, -1}, {0, -1}, {-k, -1}, {-1, -k}, {-1, 0}};
    const double c = std::cos(angle), s = std::sin(angle);
    std::array<QPointF, 13> path;
    for (std::size_t i = 0; i < path.size(); ++i) {
        const double x = a * unit[i][0], y = b * unit[i][1];
        path[i] = toscreen(g, cx + x * c - y * s, cy + x * s + y * c);
    }
    return path;
}

bool boxoutside(const grcontext &g, double cx, double cy, double a, double b) {
    return lineoutside(g, {cx - a, cy - b}, {cx + a, cy + b});
}

EllipseMark ellipsemark(const grcontext &g, const grobject &item, SemiAxes axes, double radians,
                        Argb outline) {
    return {.path = ellipsepath(g, item.x1, item.y1, axes.a, axes.b, radians),
            .outline = outline,
            .fill = {g.filledpoly ? std::optional(fillcolor(g, outline)) : std::nullopt,
                     item.transparent ? 0.25 : 1},
            .width = pen(g),
            .style = item.style};
}

// Painting a curve thousands of times larger than the picture takes seconds. As a polygon it is cut to what
// is seen.
constexpr double hugeRadius = 10'000;

// `at` gives the point at each angle of the curve, in radians.
template <class Curve>
std::vector<QPointF> curvepoints(double radius, double start, double end, const Curve &at) {
    const double flat = std::sqrt(0.4 / radius); // the angle whose chord lies within a twentieth of a pixel
    const int steps = static_cast<int>(std::min((end - start) / flat, 1e6)) + 1;
    std::vector<QPointF> points;
    for (int i = 0; i <= steps; ++i) points.push_back(at(std::lerp(start, end, 1.0 * i / steps)));
    return points;
}

void putellipse(const Drawing &drawing, const EllipseMark &mark) {
    const QPointF centre = (mark.path[0] + mark.path[6]) / 2;
    const QPointF across = mark.path[6] - centre, up = mark.path[3] - centre;
    const double radius = std::max(std::hypot(across.x(), across.y()), std::hypot(up.x(), up.y()));
    if (!std::isfinite(radius)) return;
    if (radius <= hugeRadius) return drawing.out.ellipse(mark);
    const auto at = [&](double angle) { return centre + across * std::cos(angle) + up * std::sin(angle); };
    drawing.out.polygon(
        {curvepoints(radius, 0, 2 * std::numbers::pi, at), mark.outline, mark.fill, mark.width, mark.style});
}

} // namespace

void drawpolygon(const Drawing &drawing, const grobject &item) {
    const grcontext &g = drawing.g;
    std::vector<QPointF> points = vertices(g, item);
    if (points.empty()) return;
    points.push_back(points.front());

    const Argb outline = g.colors ? item.Color : black;
    const grdetail &d = item.detail();
    Fill fill;
    if (d.fillColor != 0)
        fill.color = fillcolor(g, item.colormapped ? valuecolor(g, d.fillValue) : d.fillColor);
    else if (g.filledpoly)
        fill = {fillcolor(g, outline), 0.25};
    drawing.out.polygon({std::move(points), outline, fill, pen(g), item.style});
}

// Without outlines, which would hide its colour: readers of PDF files draw none thinner than a pixel.
static void drawnarrowbar(const Drawing &drawing, QRectF bar, const Fill &fill) {
    drawing.out.polygon({{bar.topLeft(), bar.topRight(), bar.bottomRight(), bar.bottomLeft(), bar.topLeft()},
                         black,
                         fill,
                         0,
                         TStrokeDash::Solid,
                         false});
}

void drawrect(const Drawing &drawing, const grobject &item) {
    const grcontext &g = drawing.g;
    const QPointF p = axisPoint(g, item.x1, item.y1), q = axisPoint(g, item.x2, item.y2);
    if (lineoutside(g, p, q)) return;
    // Flipped bars with negative values come with their corners in any order.
    const double left = std::max(std::min(p.x(), q.x()), g.xscalestart);
    const double right = std::min(std::max(p.x(), q.x()), g.xscaleend);
    const double bottom = std::max(std::min(p.y(), q.y()), g.yscalestart);
    const double top = std::min(std::max(p.y(), q.y()), g.yscaleend);
    if (!(left <= right && bottom <= top)) return;

    Fill fill{std::nullopt, item.transparent ? 0.5 : 1};
    if (item.Color != 0 || g.filledpoly) fill.color = fillcolor(g, item.Color);
    QRectF bar(toscreen(g, left, top), toscreen(g, right, bottom));
    const double width = g.flipaxes ? bar.height() : bar.width();
    const num::Interval uncut = barspan(g, item);
    const double whole = uncut.upper - uncut.lower;
    if (fill.color && width > 0 && whole < 3) {
        if (whole < 1) {
            const auto [lower, upper] = drawing.narrowbars.drawn(item);
            g.flipaxes ? bar.setCoords(bar.left(), lower, bar.right(), upper)
                       : bar.setCoords(lower, bar.top(), upper, bar.bottom());
        }
        return drawnarrowbar(drawing, bar, fill);
    }
    // A narrow one still shows its colour.
    const double outline = fill.color && width > 0 ? std::min(pen(g), width / 5) : pen(g);
    drawing.out.rectangle({bar, fill, outline});
}

void drawarc(const Drawing &drawing, const grobject &item) {
    const grcontext &g = drawing.g;
    const grdetail &d = item.detail();
    if (boxoutside(g, 0, 0, d.r, d.r)) return;
    drawing.out.arc({toscreen(g, 0, 0), d.r * g.scalex, d.a1, d.a2, item.Color, pen(g), item.style});
}

void drawsector(const Drawing &drawing, const grobject &item) {
    const grcontext &g = drawing.g;
    const grdetail &d = item.detail();
    if (boxoutside(g, d.x1r, d.y1r, d.r, d.r)) return;
    const Argb fill = g.colors ? opaque(item.Color) : 0xFFD3D3D3;
    const QPointF centre = toscreen(g, d.x1r, d.y1r);
    const double rx = d.r * g.scalex, ry = d.r * g.scaley, radius = std::max(rx, ry);
    if (!std::isfinite(radius * (d.a2 - d.a1))) return;
    if (radius <= hugeRadius) return drawing.out.sector({centre, rx, ry, d.a1, d.a2, fill, pen(g)});
    std::vector<QPointF> points =
        curvepoints(radius, qDegreesToRadians(d.a1), qDegreesToRadians(d.a2), [&](double angle) {
            return centre + QPointF(rx * std::cos(angle), -ry * std::sin(angle));
        });
    points.insert(points.begin(), centre);
    points.push_back(centre);
    drawing.out.polygon({std::move(points), black, {fill}, pen(g), TStrokeDash::Solid});
}

void drawellipse(const Drawing &drawing, const grobject &item) {
    const grcontext &g = drawing.g;
    const SemiAxes axes = semiaxes(g, item);
    const SemiAxes half = extent(axes, item.detail().r);
    if (((g.logx || g.logy) && !isgroupshape(item)) || boxoutside(g, item.x1, item.y1, half.a, half.b))
        return;
    putellipse(drawing, ellipsemark(g, item, axes, item.detail().r, g.colors ? item.Color : black));
}

void drawcolcircle(const Drawing &drawing, const grobject &item) {
    const grcontext &g = drawing.g;
    const double r = item.detail().r;
    if (boxoutside(g, item.x1, item.y1, r, r)) return;
    const double value = item.detail().fillValue;
    EllipseMark mark = ellipsemark(g, item, {r, r}, 0, g.colors ? valuecolor(g, value) : black);
    if (!g.colors && value < 0 && mark.fill.color) mark.fill.color = white;
    putellipse(drawing, mark);
}

double bubbleradius(const Drawing &drawing, const grobject &item) {
    const double r = item.detail().r;
    return (item.colormapped ? r : r * drawing.bubblescale) + 1; // none vanishes
}

void drawbubble(const Drawing &drawing, const grobject &item) {
    const grcontext &g = drawing.g;
    const grdetail &d = item.detail();
    const QPointF centre = axisPoint(g, item.x1, item.y1);
    const double radius = bubbleradius(drawing, item);
    if (outsideview(g, centre) || !std::isfinite(radius)) return;

    const Argb own = item.colormapped ? valuecolor(g, d.z1) : item.Color;
    const Argb color = g.colors ? own : black;
    const bool pale = qRed(graycolor(color)) >= 224; // nobody would see it on the paper
    const Argb outline = pale ? black : color;
    Fill fill;
    if (d.fillColor != 0)
        fill.color = opaque(item.colormapped ? own : d.fillColor);
    else if (g.filledpoly)
        fill = {fillcolor(g, color), 0.25};
    const QPointF at = toscreen(g, centre);
    if (radius <= hugeRadius) return drawing.out.bubble({at, radius, outline, fill, pen(g), item.style});
    const auto onCircle = [&](double angle) {
        return at + radius * QPointF(std::cos(angle), std::sin(angle));
    };
    drawing.out.polygon(
        {curvepoints(radius, 0, 2 * std::numbers::pi, onCircle), outline, fill, pen(g), item.style});
}
