/*
 * Fills a graph with drawing items and derives its viewport from them. The add routines build an
 * item with makeItem and pass it to one of the two append overloads, which store it as it stands
 * in the picture, so flipaxes has to be settled before the first item goes in. autoscale then
 * collects the bounds of the stored items, as log10 on logarithmic axes, widens them, writes them
 * to the viewport and ends in setscale, which turns viewport and picture size into pixels per
 * unit. Bounds and viewport share these units, which is why holdsitems can compare them directly.
 */
#include "graphics/graphmodel.h"

#include "graphics/functioncurves.h"
#include "graphics/groupshapes.h"
#include "graphics/ticks.h"
#include "graphics/viewport.h"
#include "numerics/distributions/quantiles.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <utility>

namespace {

struct SymbolName {
    const char *name;
    otype kind;
};
// The position in this table is the symbol's index: symbolname, symbolindex and symbolkind all
// count by it. A new order would give existing indices another symbol, and a new entry also needs
// the upper limit of 15 in symbolname raised.
constexpr std::array<SymbolName, 16> symbols{{{"Dot", otype::Dot},
                                              {"Plus", otype::Cross},
                                              {"Square", otype::Square},
                                              {"X", otype::Crossx},
                                              {"Triangle", otype::Triangle},
                                              {"O", otype::Circle},
                                              {"Diamond", otype::Diamond},
                                              {"Dash", otype::Linesymbol},
                                              {"Bar", otype::Bar},
                                              {"Fill square", otype::Filledsq},
                                              {"Star", otype::Star},
                                              {"Oval", otype::Oval},
                                              {"Fill triang", otype::Filledtri},
                                              {"Inv. triang", otype::Invtri},
                                              {"Fill inv. tri", otype::Fillinvtri},
                                              {"Fill diamond", otype::Filldiamond}}};

} // namespace

// Fills in the fields without looking at flipaxes, since the turning is left to append. The second
// point is not a point for each kind: an Ellipse has its semi-axes there, and a Toplabel has its
// count in x2.
grobject makeItem(otype kind, Layer layer, Argb color, double x1, double y1, double x2, double y2,
                  TStrokeDash style) {
    grobject item;
    item.otyp = kind;
    item.layer = layer;
    item.Color = color;
    item.x1 = x1;
    item.y1 = y1;
    item.x2 = x2;
    item.y2 = y2;
    item.style = style;
    return item;
}

// Items are kept as they stand in the picture. No flipped graph has arcs, sectors or matrices.
static void append(grcontext &g, grobject item) {
    // Turning means mirroring on the diagonal: a point given as (2, 5) is stored with x1 = 5 and
    // y1 = 2.
    if (g.flipaxes) {
        std::swap(item.x1, item.y1);
        if (item.otyp != otype::Ellipse) std::swap(item.x2, item.y2); // an ellipse's are its semi-axes
        // These kinds carry their direction in the name, so the kind has to turn together with the
        // ends.
        if (item.otyp == otype::Horibarline)
            item.otyp = otype::Vertbarline;
        else if (item.otyp == otype::Vertbarline)
            item.otyp = otype::Horibarline;
    }
    g.grobjects.push_back(std::move(item));
}

// Turns the detail here and leaves the item's own coordinates to the other overload, so that each
// is swapped once.
void append(grcontext &g, grobject item, grdetail detail) {
    if (g.flipaxes) {
        if (item.otyp == otype::Ellipse) {
            // The semi-axes stay as they are and the angle alone carries the mirroring: 30 degrees
            // become 60. x1r and y1r are not swapped either, because semiaxes derives the lengths
            // of a and b from them.
            detail.r = std::numbers::pi / 2 - detail.r;
        } else {
            std::swap(detail.x1r, detail.y1r);
            detail.pointlistx.swap(detail.pointlisty);
        }
        for (std::vector<QPointF> *points : {&detail.group, &detail.logvertices})
            for (QPointF &point : *points) point = point.transposed();
    }
    item.setDetail(std::move(detail));
    append(g, std::move(item));
}

namespace {

void addanchored(grcontext &g, otype kind, Layer layer, Argb color, double x, double y, const QString &text,
                 bool visible, double span = 0) {
    // The place is held three times: in both points of the item and in x1r and y1r of the detail.
    // For a Txt the bounds are read from the second point, so it must keep the place as given.
    grobject item = makeItem(kind, layer, color, x, y, x, y);
    item.visible = visible;
    append(g, std::move(item), {.x1r = x, .y1r = y, .text = text, .span = span});
}

// The bounds along one axis, in its units.
struct Bounds {
    // With log set, values are taken in data units but min and max are exponents. The start values
    // have min above max, which marks a range that has taken nothing yet.
    bool log;
    double min = 1e30, max = -1e30;

    void take(double value) {
        // The logarithm comes before the test: 1000 is taken as 3, while 0 gives minus infinity
        // and a negative number NaN, and both are then dropped without touching the range.
        if (log) value = std::log10(value);
        if (!std::isfinite(value)) return;
        min = std::min(min, value);
        max = std::max(max, value);
    }
    // A bar from 0 starts at the edge of a logarithmic axis, and needs some room there to be seen.
    void takeSides(double a, double b) {
        take(a);
        take(b);
        // On a logarithmic axis a bar from 0 to 100 takes 2 for its top and log10(50), about 1.7,
        // for its start. If neither side is positive, the half is not positive either and take
        // drops it.
        if (log && std::min(a, b) <= 0) take(std::max(a, b) / 2);
    }
    // Cells that begin at 0 are seen from the middle of the first.
    void takeCells(double from, double to, int count) {
        // Five cells from 0 to 10 are 2 wide, so the range starts at 10 / (2 * 5) = 1, the middle
        // of the first. The max keeps an empty matrix from dividing by 0.
        take(log && from <= 0 ? to / (2 * std::max(count, 1)) : from);
        take(to);
    }
    // A single value makes min equal to max and counts as found; scaleAxis gives it room later.
    bool found() const { return min <= max; }
    // A function may fall to 1E-280, so what the data or bars begin with stays the start of a logarithmic
    // axis.
    void takeFunction(const Bounds &function, bool hasData) {
        if (!log || !hasData) min = std::min(min, function.min);
        max = std::max(max, function.max);
    }
};

// Two opposite corners of the box around the turned ellipse are enough, since each brings one
// bound for x and one for y.
void takeEllipse(const grcontext &g, const grobject &item, Bounds &x, Bounds &y) {
    const auto [dx, dy] = extent(semiaxes(g, item), item.detail().r);
    for (const int side : {-1, 1}) {
        const QPointF edge = dataPoint(g, item.x1 + side * dx, item.y1 + side * dy);
        x.take(edge.x());
        y.take(edge.y());
    }
}

void takeItem(const grcontext &g, const grobject &item, Bounds &x, Bounds &y) {
    switch (item.otyp) {
    case otype::Ellipse:
        // One in data units has no place on a logarithmic axis, where it is not drawn either.
        if (isgroupshape(item)) {
            // A group shape without a place on the present axes yields nothing here and leaves the
            // bounds alone.
            if (const auto shown = onpresentaxes(g, item)) takeEllipse(g, *shown, x, y);
        } else if (!g.logx && !g.logy) {
            takeEllipse(g, item, x, y);
        }
        return;
    case otype::Txt: // drawing may have moved its first point
        x.take(item.x2);
        y.take(item.y2);
        return;
    case otype::Rec:
        x.takeSides(item.x1, item.x2);
        y.takeSides(item.y1, item.y2);
        return;
    case otype::Matrix:
        x.takeCells(item.x1, item.x2, item.detail().matrix.columns());
        y.takeCells(item.y1, item.y2, item.detail().matrix.rows());
        return;
    case otype::Polybez:
    case otype::Polygon:
    case otype::Polyline:
    case otype::PolyCard:
        // addpolygon and addpolyline leave the item's own coordinates at 0; reading those would
        // pull the origin into the viewport.
        for (const double value : item.detail().pointlistx) x.take(value);
        for (const double value : item.detail().pointlisty) y.take(value);
        return;
    default:
        break;
    }
    // This relies on the order of otype: a kind inserted between these two would be treated as
    // three-dimensional too.
    if (item.otyp >= otype::Line3D && item.otyp <= otype::Filldiamond3D) {
        const grdetail &d = item.detail();
        // Dividing by z projects the point onto the picture: x 6 at z 2 appears at 3. Where z is 0
        // the result is not finite, and take drops it.
        x.take(d.x1r / d.z1r);
        x.take(d.x2r / d.z2r);
        y.take(d.y1r / d.z1r);
        y.take(d.y2r / d.z2r);
        return;
    }
    x.take(item.x1);
    x.take(item.x2);
    y.take(item.y1);
    y.take(item.y2);
}

// Goes through the items twice, because how far a function may lower the start of an axis depends
// on whether anything else gave that axis a range. Texts widen the range but do not count as data.
std::pair<Bounds, Bounds> boundsOf(const grcontext &g) {
    Bounds x{g.logx}, y{g.logy};
    bool hasData = false;
    for (const grobject &item : g.grobjects) {
        if (isfunction(item)) continue;
        takeItem(g, item, x, y);
        hasData = hasData || item.otyp != otype::Txt; // it may be a curve's name
    }
    const bool hasx = hasData && x.found(), hasy = hasData && y.found();
    for (const grobject &item : g.grobjects) {
        if (!isfunction(item)) continue;
        Bounds across{g.logx}, up{g.logy};
        takeItem(g, item, across, up);
        // On a flipped graph the function's values run along the horizontal axis.
        Bounds &height = g.flipaxes ? across : up;
        constexpr double decades = 4; // that are seen of a curve without data
        // A curve between 1E-280 and 10 has exponents from -280 to 1, and its start is raised to 1
        // - 4 = -3.
        if (height.log) height.min = std::max(height.min, height.max - decades);
        x.takeFunction(across, hasx);
        y.takeFunction(up, hasy);
    }
    return {x, y};
}

// Moves both ends out to a whole mantissa at a common exponent, or pads them when that would leave
// the items too little of the axis. A range of no width comes out unchanged and is left to
// scaleAxis.
void roundOutwards(Bounds &range) {
    auto [m1, e1] = splitexponent(range.min);
    auto [m2, e2] = splitexponent(range.max);
    const int e = std::max(e1, e2);
    m1 = joinexponent(m1, e1 - e);
    m2 = joinexponent(m2, e2 - e);
    // trunc goes towards 0, so an end that has to move away from 0 gets one step more: mantissas
    // -1.2 and 3.4 become -2 and 4.
    const double low = joinexponent(std::trunc(m1) - (m1 < 0 ? 1 : 0), e);
    const double high = joinexponent(std::trunc(m2) + (m2 >= 0 ? 1 : 0), e);
    const double spread = range.max - range.min;
    // In that example the items fill 4.6 of 6, about 0.77 of the axis, and the round ends are
    // kept.
    if (spread >= 0.6 * (high - low)) {
        range.min = low;
        range.max = high;
        return;
    }
    // A tenth of the spread on either side turns 101 to 104 into 100.7 to 104.3. A start that is
    // not negative stops at 0: 1 to 21 begins at 0, not at -1.
    const double padded = range.min - 0.1 * spread;
    range.min = range.min >= 0 ? std::max(padded, 0.0) : padded;
    range.max += 0.1 * spread;
}

// Leaves start and end as they were when a linear axis has nothing to show. On a logarithmic one
// the value 1 stands in, exponent 0, which the room below widens to -1 to 1.
void scaleAxis(Bounds range, bool round, double &start, double &end) {
    if (!range.found() && range.log) range.take(1); // the former viewport would be read as exponents
    if (!range.found()) return;
    if (round) roundOutwards(range);
    if (range.min == range.max) { // else nothing would be drawn
        // A lone 50 gets 5 on either side, and a lone 3 gets the least room of 1.
        const double room = std::max(1.0, 0.1 * std::abs(range.min));
        range.min -= room;
        range.max += room;
    }
    start = range.min;
    end = range.max;
}

} // namespace

void cleargraph(grcontext &g) {
    g.grobjects.clear();
    g.xlabelstringlist.clear();
    g.ylabelstringlist.clear();
    g.legendstringlist.clear();
    g.legendcolors = {};
    g.countedx = g.countedy = false;
}

// Text and colour belong together by their position alone, so both lists have to grow in step.
void addlegend(grcontext &g, Argb color, const QString &text) {
    g.legendstringlist.append(text);
    g.legendcolors.push_back(color);
}

void setscale(grcontext &g) {
    // With the usual margins a picture 640 wide leaves 640 - 60 - 60 = 520 pixels. The floor of 1
    // keeps a picture smaller than its margins from getting an area of no or negative size.
    g.width = std::max(1.0, g.bitmapsize.width() - g.margins.left() - g.margins.right());
    g.height = std::max(1.0, g.bitmapsize.height() - g.margins.top() - g.margins.bottom());
    // Equal ends keep the former scale, as there is no span to divide by.
    if (g.xscaleend != g.xscalestart) g.scalex = g.width / (g.xscaleend - g.xscalestart);
    if (g.yscaleend != g.yscalestart) g.scaley = g.height / (g.yscaleend - g.yscalestart);
}

void autoscale(grcontext &g, Rounded axes) {
    // Without items the viewport and the scale stay as they are; setscale is not reached either.
    if (g.grobjects.empty()) return;
    const auto [x, y] = boundsOf(g);
    bool roundx = axes == Rounded::X || axes == Rounded::Both,
         roundy = axes == Rounded::Y || axes == Rounded::Both;
    // The caller names the axes as the items were given, but the bounds are those of the stored,
    // turned items.
    if (g.flipaxes) std::swap(roundx, roundy);
    scaleAxis(x, roundx, g.xscalestart, g.xscaleend);
    scaleAxis(y, roundy, g.yscalestart, g.yscaleend);
    setscale(g);
}

// Looks at each item's own bounds rather than at their union, so a viewport lying in a gap between
// two items holds none. Items without a finite place on this axis are left out, and if that goes
// for all of them the answer is true.
bool holdsitems(const grcontext &g, Qt::Orientation axis) {
    const bool across = axis == Qt::Horizontal;
    const double start = across ? g.xscalestart : g.yscalestart, end = across ? g.xscaleend : g.yscaleend;
    bool any = false, anyAfterStart = false, anyBeforeEnd = false;
    for (const grobject &item : g.grobjects) {
        Bounds x{g.logx}, y{g.logy};
        takeItem(g, item, x, y);
        const Bounds &bounds = across ? x : y;
        const bool afterStart = bounds.max >= start, beforeEnd = bounds.min <= end;
        if (afterStart && beforeEnd) return true;
        any |= bounds.found();
        anyAfterStart |= afterStart;
        anyBeforeEnd |= beforeEnd;
    }
    // With start 5 and end 2, one item has to reach 5 or more and one, perhaps another, 2 or less.
    return !any || (start > end && anyAfterStart && anyBeforeEnd);
}

// NaN fails the comparison and gives -10 as well.
double safelog10(double x) { return x > 0 ? std::log10(x) : -10; }

// A positive a1 marks an ellipse whose size depends on the level: x1r and y1r are multiplied by k
// before the root, so 1.5 with k = 6 gives 3. As this is worked out at each call, a new
// ellipselevel needs no change to the items.
SemiAxes semiaxes(const grcontext &g, const grobject &ellipse) {
    const grdetail &d = ellipse.detail();
    const double n = d.a1;
    if (n <= 0) return {ellipse.x2, ellipse.y2};
    const double k = num::concentrationscale(n, g.ellipselevel);
    return {std::sqrt(k * d.x1r), std::sqrt(k * d.y1r)};
}

// Adds the shares of both axes, which gives the box around the turned rectangle that encloses the
// ellipse. Axes 3 and 1 at a right angle give 1 and 3.
SemiAxes extent(const SemiAxes &axes, double angle) {
    const double c = std::cos(angle), s = std::sin(angle);
    return {std::fabs(axes.a * c) + std::fabs(axes.b * s), std::fabs(axes.b * c) + std::fabs(axes.a * s)};
}

QString symbolname(int index) {
    return index < 0 || index > 15 ? QString() : QLatin1String(symbols[static_cast<std::size_t>(index)].name);
}

// Compares the whole name, with case. The result may be -1, which must not go on to symbolkind.
int symbolindex(QStringView name) {
    for (std::size_t i = 0; i < symbols.size(); ++i)
        if (name == QLatin1String(symbols[i].name)) return static_cast<int>(i);
    return -1;
}

// An index outside the table, -1 included, makes at throw std::out_of_range.
otype symbolkind(int index) { return symbols.at(static_cast<std::size_t>(index)).kind; }

void addpoint(grcontext &g, Layer layer, Argb color, double x, double y, otype pointsymbol) {
    append(g, makeItem(pointsymbol, layer, color, x, y, x, y));
}

void addimage(grcontext &g, Layer layer, Argb color, double x, double y, int image) {
    append(g, makeItem(otype::Image, layer, color, x, y, x, y), {.symbol = image});
}

void addline(grcontext &g, Layer layer, Argb color, double x1, double y1, double x2, double y2,
             TStrokeDash style) {
    for (const double value : {x1, y1, x2, y2})
        if (num::isMissing(value)) return;
    append(g, makeItem(otype::Line, layer, color, x1, y1, x2, y2, style));
}

// Direction and ends are meant for unflipped axes; append makes a Vertbarline of it on a flipped
// graph.
void addhoribarline(grcontext &g, Argb color, double x1, double x2, double y, TStrokeDash style) {
    append(g, makeItem(otype::Horibarline, Layer::Data, color, x1, y, x2, y, style));
}

void addvertbarline(grcontext &g, Argb color, double x, double y1, double y2, TStrokeDash style) {
    append(g, makeItem(otype::Vertbarline, Layer::Data, color, x, y1, x, y2, style));
}

void addrect(grcontext &g, Argb color, double x1, double y1, double x2, double y2, Opacity opacity) {
    grobject item = makeItem(otype::Rec, Layer::Data, color, x1, y1, x2, y2);
    item.transparent = opacity == Opacity::Partial;
    append(g, std::move(item));
}

void addcolcircle(grcontext &g, double x, double y, double r, double value) {
    append(g, makeItem(otype::Colcircle, Layer::Over, 0, x, y, 0, 0), {.r = r, .fillValue = value});
}

void addellipse(grcontext &g, Layer layer, Argb color, double cx, double cy, double a, double b, double angle,
                Opacity opacity, TStrokeDash style) {
    // The semi-axes travel in x2 and y2, which is why append does not swap those for this kind.
    grobject item = makeItem(otype::Ellipse, layer, color, cx, cy, a, b, style);
    item.transparent = opacity == Opacity::Partial;
    append(g, std::move(item), {.r = angle});
}

// The angles are in radians, and the ends follow from them: 0 and pi / 2 with r = 2 give (2, 0)
// and (0, 2).
void addarc(grcontext &g, Argb color, double a1, double a2, double r, TStrokeDash style) {
    append(g,
           makeItem(otype::Arc, Layer::Ground, color, r * std::cos(a1), r * std::sin(a1), r * std::cos(a2),
                    r * std::sin(a2), style),
           {.r = r, .a1 = a1, .a2 = a2});
}

void addsector(grcontext &g, Argb color, double a1, double a2, double r, double cx, double cy) {
    // The corners span the full circle around the origin, whatever part of it the sector covers;
    // cx and cy go into the detail.
    append(g, makeItem(otype::Sector, Layer::Data, color, -r, -r, r, r),
           {.x1r = cx, .y1r = cy, .r = r, .a1 = a1, .a2 = a2});
}

void addmatrix(grcontext &g, double x1, double y1, double x2, double y2, num::TarrayDD matrix, bool smooth,
               MatrixMask mask) {
    grobject item = makeItem(otype::Matrix, Layer::Ground, 0, x1, y1, x2, y2);
    item.colormapped = smooth;
    // The mask travels as a number in symbol, the field that holds the image's index for addimage.
    append(g, std::move(item), {.symbol = static_cast<int>(mask), .matrix = std::move(matrix)});
}

void addpolygon(grcontext &g, Layer layer, Argb color, std::vector<double> x, std::vector<double> y,
                TStrokeDash style, const AreaFill &fill) {
    grobject item = makeItem(otype::Polygon, layer, color, 0, 0, 0, 0, style);
    item.colormapped = fill.colormapped;
    append(g, std::move(item),
           {.fillValue = fill.fillValue,
            .fillColor = fill.fillColor,
            .pointlistx = std::move(x),
            .pointlisty = std::move(y)});
}

void addbubble(grcontext &g, Argb color, double x, double y, double r, const AreaFill &fill) {
    grobject item = makeItem(otype::Bubble, Layer::Data, color, x, y, x, y);
    item.colormapped = fill.colormapped;
    // The value for the colour map goes into z1 here, whereas addpolygon puts it into fillValue.
    append(g, std::move(item), {.z1 = fill.fillValue, .r = r, .fillColor = fill.fillColor});
}

void addpolyline(grcontext &g, Layer layer, Argb color, std::vector<double> x, std::vector<double> y,
                 TStrokeDash style) {
    append(g, makeItem(otype::Polyline, layer, color, 0, 0, 0, 0, style),
           {.pointlistx = std::move(x), .pointlisty = std::move(y)});
}

void addtext(grcontext &g, Layer layer, Argb color, double x, double y, const QString &text, bool visible) {
    addanchored(g, otype::Txt, layer, color, x, y, text, visible);
}

void addtextright(grcontext &g, Layer layer, Argb color, double x, double y, const QString &text,
                  bool visible) {
    addanchored(g, otype::TxtRight, layer, color, x, y, text, visible);
}

void addtextcenter(grcontext &g, Layer layer, Argb color, double x, double y, const QString &text,
                   bool visible) {
    addanchored(g, otype::TxtCenter, layer, color, x, y, text, visible);
}

void addtextrot(grcontext &g, Layer layer, Argb color, double x, double y, const QString &text) {
    append(g, makeItem(otype::TxtRot, layer, color, x, y, x, y), {.text = text});
}

void addtopspan(grcontext &g, Argb color, double x, double y, double span, const QString &text) {
    // The span is what sets this apart from a plain addtext label, as both are of the kind Txt.
    addanchored(g, otype::Txt, Layer::Data, color, x, y, text, true, span);
}

void addleftspan(grcontext &g, Layer layer, Argb color, double x, double y, double span,
                 const QString &text) {
    append(g, makeItem(otype::TxtRot, layer, color, x, y, x, y), {.text = text, .span = span});
}

void addtoplabel(grcontext &g, Argb color, double x, int count, const QString &text) {
    append(g, makeItem(otype::Toplabel, Layer::Edge, color, x, 0, count, 0), {.text = text});
}
