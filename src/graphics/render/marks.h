// A graph resolved to pixels: drawgraph hands each mark to a GraphBackend, which puts it on the screen or
// into a file. Coordinates are logical pixels from the picture's top left corner, y downwards; colours follow
// the graph's settings already. Whatever can be decided here is, so that the back ends can't differ.
#pragma once

#include "graphics/graphmodel.h"

#include <QFontMetricsF>
#include <QLineF>
#include <QPointF>
#include <QRectF>
#include <QSizeF>
#include <QTransform>
#include <QtMath>

#include <array>
#include <cmath>
#include <optional>
#include <vector>

// The lengths of dashes and gaps in turn, in widths of the line; empty for a solid one.
QList<double> dashpattern(TStrokeDash style);

struct MatrixMark {
    QImage cells;  // one pixel a cell, at most 8192 a side
    QRectF source; // the part of `cells` inside the viewport; may reach beyond its right and bottom edge
    QRectF target; // where the cells stand on the screen
    QRectF
        documentTarget;  // where the files place documentImage(): up to the plot area's right and bottom edge
    bool smooth = false; // else sharp cells
    MatrixMask mask = MatrixMask::None;
    QRectF disc;
    std::array<QPointF, 3> triangle;

    // The picture of `source` for the files, opaque and white beyond the cells.
    QImage documentImage() const;
};

struct PageMark {
    QSizeF size;
    QString font; // on the screen only
    double fontsize;
    bool plain = false; // no graph: a file's page doesn't grow with its texts
};

struct FrameMark {
    QRectF rect; // the plot area
    std::optional<Argb> fill;
};

struct LineMark {
    QPointF from, to;
    Argb color;
    double width;
    TStrokeDash style;
};

struct SymbolMark {
    otype kind;
    QPointF at;
    double s; // a symbol spans 4s
    Argb color;
};

struct ImageMark {
    int number;     // 1 to 8
    double scale;   // pixels per pixel of the image
    SymbolMark dot; // at its middle, for want of the image
};

struct ErrorBarMark {
    static constexpr double cap = 3; // half the length of the line at each end
    bool horizontal;
    QPointF from, to;
    Argb color;
    double width;
    TStrokeDash style;

    // The bar and the lines at its ends.
    std::array<QLineF, 3> lines() const {
        const QPointF end = horizontal ? QPointF(to.x(), from.y()) : QPointF(from.x(), to.y());
        const QPointF across = horizontal ? QPointF(0, cap) : QPointF(cap, 0);
        return {{{from, end}, {from - across, from + across}, {end - across, end + across}}};
    }
};

struct PolylineMark {            // with round corners, like polygons and sectors
    std::vector<QPointF> points; // rounded to single precision, at least one
    Argb color;
    double width;
    TStrokeDash style;
};

// Without a colour nothing is filled; the opacity (1, 0.5 or 0.25) stands in the files all the same.
struct Fill {
    std::optional<Argb> color; // opaque
    double opacity = 1;
};

struct PolygonMark {             // filled by the even-odd rule
    std::vector<QPointF> points; // rounded to single precision; the last repeats the first
    Argb outline;
    Fill fill;
    double width;
    TStrokeDash style;
    bool outlined = true; // else only filled, and the last point may be any
};

struct RectangleMark { // outlined in black; a line when it has no width or height
    QRectF rect;
    Fill fill;
    double width;
};

struct ArcMark { // of a circle, counter-clockwise from `start` to `end`
    QPointF centre;
    double radius;
    double start, end; // radians, start <= end
    Argb color;
    double width;
    TStrokeDash style;
};

struct SectorMark { // outlined in black, counter-clockwise from `start` to `end`
    QPointF centre;
    double rx, ry;
    double start, end; // degrees, start <= end
    Argb fill;
    double width;
};

struct EllipseMark {
    std::array<QPointF, 13> path; // four cubic curves, from the left end
    Argb outline;
    Fill fill; // opacity 0.25 when translucent
    double width;
    TStrokeDash style;
};

struct BubbleMark {
    QPointF centre;
    double radius;
    Argb outline;
    Fill fill;
    double width;
    TStrokeDash style;
};

struct TextMark {
    enum class Anchor { Start, Middle, End }; // what stays in place when a reader's font has other widths
    static constexpr double edgeOpacity = 0.63;

    // `top` is the anchor's point on the upper edge of the text.
    TextMark(const QString &text, Argb color, const QFontMetricsF &font, QPointF top, Anchor anchor);

    QString text;
    Argb color;
    Anchor anchor;
    QRectF box;                     // exactly as large as the text
    QPointF baseline;               // the anchor's point on it
    std::optional<double> fontsize; // else the page's
    bool amongItems = false;        // it may need a pale edge to stay readable
};

// Which texts among the items have a pale edge: the screen tells by the colours under them, and the files,
// which draw the same texts, follow it.
class TextEdges {
public:
    void add(bool edged) { all.push_back(edged); }
    bool next(const TextMark &text) { return text.amongItems && used < all.size() && all[used++]; }

private:
    std::vector<bool> all;
    std::size_t used = 0;
};

struct RotatedTextMark {
    RotatedTextMark(const QString &text, Argb color, const QFontMetricsF &font, QPointF corner, double angle);

    QString text;
    Argb color;
    QPointF corner; // the text's top left corner, about which it turns
    double angle;   // degrees, clockwise
    QSizeF size;
    QPointF baseline; // where it starts

    QRectF box() const {
        return QTransform().translate(corner.x(), corner.y()).rotate(angle).mapRect(QRectF({0, 0}, size));
    }
};

struct ColorBarMark {
    double left, right;
    double bottom;            // line i, from 1, stands at row bottom - i
    std::vector<Argb> colors; // from the bottom up
};

class GraphBackend {
public:
    virtual ~GraphBackend() = default;

    // False where nothing within that box would be seen, so that a text there need not even be measured.
    virtual bool shows(const QRectF &) const { return true; }

    virtual void begin(const PageMark &) = 0;
    virtual void end() = 0;

    virtual void frame(const FrameMark &) = 0;
    virtual void beginClip(const QRectF &) = 0; // not nested
    virtual void endClip() = 0;

    // A back end needn't know these, which are made of simpler marks.
    virtual void grid(const std::vector<QLineF> &); // from the top, or from the left
    virtual void axis(const std::vector<QLineF> &); // axis lines that belong together, or one tick
    virtual void errorBar(const ErrorBarMark &);
    virtual void image(const ImageMark &mark) { symbol(mark.dot); }

    virtual void symbol(const SymbolMark &) = 0;
    virtual void line(const LineMark &) = 0;
    virtual void polyline(const PolylineMark &) = 0;
    virtual void polygon(const PolygonMark &) = 0;
    virtual void rectangle(const RectangleMark &) = 0;
    virtual void arc(const ArcMark &) = 0;
    virtual void sector(const SectorMark &) = 0;
    virtual void ellipse(const EllipseMark &) = 0;
    virtual void bubble(const BubbleMark &) = 0;
    virtual void matrix(const MatrixMark &) = 0;

    virtual void text(const TextMark &) = 0;
    virtual void rotatedText(const RotatedTextMark &) = 0;
    virtual void colorBar(const ColorBarMark &) = 0;
};
