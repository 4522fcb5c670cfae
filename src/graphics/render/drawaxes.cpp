// Everything around the plot area, and the grid.
#include "graphics/colormaps.h"
#include "graphics/render/drawing.h"
#include "graphics/render/legend.h"
#include "graphics/render/margins.h"
#include "graphics/ticks.h"
#include "graphics/viewport.h"

#include <QtMath>

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace {

using Anchor = TextMark::Anchor;

// The values from one power of ten to the next that get a grid line, between 2 and about 20.
std::vector<double> gridvalues(double start, double end, bool skipTop) {
    // Both ends are brought to the larger exponent, so that m1 and m2 count in the same unit,
    // joinexponent(1, e).
    auto [m1, e1] = splitexponent(start);
    auto [m2, e2] = splitexponent(end);
    int e = std::max(e1, e2);
    m1 = joinexponent(m1, e1 - e);
    m2 = joinexponent(m2, e2 - e);
    // Each round makes the unit ten times finer until at least two of them fit. Mantissas 1.2 and
    // 1.5 at exponent 0 become 12 and 15 at exponent -1, and the lines stand at 1.3, 1.4 and 1.5.
    // The limit of 20 rounds ends the loop when start and end are equal.
    for (int i = 0; m2 - m1 < 2 && i < 20; ++i, --e) {
        m1 *= 10;
        m2 *= 10;
    }
    // std::trunc rounds towards zero, so negative ends are moved down by one first. With m1 = -2.5
    // the loop below starts at trunc(-2.5) = -2, the first whole number above it.
    if (m1 < 0) --m1;
    if (m2 < 0) --m2;
    if (skipTop && std::trunc(m2) == end) --m2;

    std::vector<double> values;
    // Counts in whole units and converts each one on its own, so rounding errors do not add up. A
    // positive start that is a whole number gets no line, as 1 + m1 is already the next one.
    for (double i = std::trunc(1 + m1); i <= std::trunc(m2) && values.size() < 100; ++i)
        values.push_back(joinexponent(i, e));
    return values;
}

std::vector<AxisTick> xticks(const grcontext &g) {
    // With flipped axes the horizontal one carries the y values, so it takes over their countedy.
    // A logarithmic axis has ticks at powers of ten.
    return g.logx ? powerticks(10, g.mintick, g.xscalestart, g.xscaleend)
                  : linearticks(g.mintick, g.xscalestart, g.xscaleend, g.flipaxes ? g.countedy : g.countedx);
}

std::vector<double> places(const std::vector<AxisTick> &ticks) {
    std::vector<double> values;
    for (const AxisTick &tick : ticks) values.push_back(tick.at);
    return values;
}

// What names a corner or a place on the bottom edge, while that is in view.
void drawternarylabels(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    // The triangle has sides of length 1 and its lower corners at (0, 0) and (1, 0), which puts
    // the apex at (0.5, 0.866).
    constexpr double height = std::numbers::sqrt3 / 2; // of the triangle
    if (!outsideview(g, 0.5, height)) {
        const QPointF apex = toscreen(g, 0.5, height);
        // The gap between the name and the apex grows with the plot: a g.height of 400 gives 0.034
        // * 400 - 4, about 9.6 pixels. The font height is added below because texts are placed by
        // their top.
        const double distance = (0.9 - height) * g.height - 4;
        drawing.text(g.ternarylabel1, apex - QPointF(0, distance + drawing.font.height()), Anchor::Middle);
    }

    // Beside the lower corners; one that has no room there stands below the scale.
    const auto corner = [&](const QString &name, bool left) {
        const double place = left ? 0 : 1;
        if (outsideview(g, place, 0)) return;
        // Less than half the picture for each name, so that the two lower ones do not meet.
        const QString text = fittedname(name, drawing.font, drawing.W / 2 - 4);
        const QSizeF size = drawing.textsize(text);
        const QPointF at = toscreen(g, place, 0);
        // How many pixels the name lacks between its corner and the picture's edge. A left corner
        // at 30 and a name 50 wide give 21: the name moves right to end at 51, and any shift above
        // 0 also drops it by its height and 5 pixels, clear of the scale.
        const double shift = std::max(0.0, size.width() + 1 - (left ? at.x() : drawing.W - at.x()));
        drawing.text(text, at + QPointF(left ? shift : -shift, shift > 0 ? size.height() + 5 : 0),
                     left ? Anchor::End : Anchor::Start);
    };
    corner(g.ternarylabel2, true);
    corner(g.ternarylabel3, false);

    // The scale of the bottom edge stands below it, at equal distances.
    double x = 0;
    for (const QString &text : g.xlabelstringlist) {
        // n labels divide the edge into n + 1 equal parts: three stand at 0.25, 0.5 and 0.75.
        // Labels out of view still take their step, so the others keep their places.
        x += 1 / static_cast<double>(g.xlabelstringlist.size() + 1);
        if (!outsideview(g, x, 0)) drawing.text(text, toscreen(g, x, 0) + QPointF(0, 3), Anchor::Middle);
    }
}

void drawaxislines(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const QRectF area = plotarea(drawing);
    // Centred axes cross at the origin of the data and are drawn with or without a frame.
    // Otherwise a frame already serves as the axis lines, and nothing is added to it.
    if (g.centerAx) {
        const QPointF origin = toscreen(g, 0, 0);
        drawing.out.axis({{origin.x(), area.top(), origin.x(), area.bottom()},
                          {area.left(), origin.y(), area.right(), origin.y()}});
    } else if (!g.frame) {
        drawing.out.axis({{area.topLeft(), area.bottomLeft()}});
        if (!g.nohorizaxis) drawing.out.axis({{area.bottomLeft(), area.bottomRight()}});
    }
}

// Labels `room` apart that need more: only each so manieth is written.
int everyfitting(double needed, double room) {
    // Labels that need 25 pixels and stand 10 apart give ceil(2.5) = 3. An infinite, zero or
    // negative room gives 1, which leaves out none. The cap of 1e9 keeps the quotient within the
    // range of int.
    return needed > room && room > 0 ? static_cast<int>(std::min(std::ceil(needed / room), 1e9)) : 1;
}

// Lines of text may come this close to each other.
double lineheight(const Drawing &drawing) { return 0.8 * drawing.font.height(); }

// Right-aligned beside the left axis.
void drawleftlabel(const Drawing &drawing, const QString &name, double row) {
    const double end = drawing.g.margins.left() - 3;
    drawing.textAtRow(fittedname(name, drawing.font, end), {end, row}, Anchor::End);
}

void drawbottomlabel(const Drawing &drawing, const QString &name, double column) {
    const double angle = qDegreesToRadians(1.0 * drawing.g.vertfontrotation);
    // The height left under the axis for a slanted name, after the gap of 3 and the part its
    // letters take up. Divided by the sine it becomes a length along the slope: 40 pixels at 30
    // degrees allow a name of 80. At 0 degrees the quotient is infinite for a positive room, so
    // the margin sets no limit.
    const double room = drawing.g.margins.bottom() - 3 - drawing.font.ascent() * std::cos(angle);
    const QString text = fittedname(name, drawing.font, room / std::sin(angle));
    const double width = drawing.textsize(text).width(), half = std::round(lineheight(drawing) / 2);
    // How far left of its column the text starts. A steep name has its end at the column, set off
    // by half a line; at 90 degrees the cosine is 0 and only that half line remains, which centres
    // the name. A flatter one has its middle there.
    const double before =
        steepnames(drawing.g) ? half + width * std::cos(angle) : width / 2 * std::cos(angle);
    // The start lies width * sin(angle) lower than the end, so the turned text rises to finish 3
    // pixels under the plot area.
    drawing.out.rotatedText({text,
                             black,
                             drawing.font,
                             {column - before, plotarea(drawing).bottom() + 3 + width * std::sin(angle)},
                             -static_cast<double>(drawing.g.vertfontrotation)});
}

// The room between the starts of two names along the horizontal axis.
double categorywidth(const Drawing &drawing, const QStringList &names) {
    // Parallel slanted lines need more room sideways than across: a line height of 12 at 30
    // degrees takes 12 / 0.5 = 24 pixels. For flatter names the widest one decides, even if it is
    // out of view.
    if (steepnames(drawing.g))
        return lineheight(drawing) / std::sin(qDegreesToRadians(1.0 * drawing.g.vertfontrotation));
    double widest = 0;
    for (const QString &text : names) widest = std::max(widest, drawing.textsize(text).width() + 4);
    return widest;
}

// `place(i)` is where name i stands along its axis. Of those in view each is drawn that has room beside the
// one before.
template <class Place> void drawleftlabels(const Drawing &drawing, const QStringList &names, Place place) {
    const grcontext &g = drawing.g;
    // Infinity lets the first name in view pass the distance test.
    double last = std::numeric_limits<double>::infinity();
    for (int i = 1; i <= names.size(); ++i) {
        const double y = axisPoint(g, 0, place(i)).y(), row = toscreen(g, 0, y).y();
        // The x passed here is the view's own start, so only y decides. Rows may run up or down,
        // hence the absolute distance, and the 1e-6 forgives rounding where names fit exactly.
        // With a line height of 12 and rows 5 apart, every third name is drawn.
        if (outsideview(g, g.xscalestart, y) || std::fabs(row - last) < lineheight(drawing) - 1e-6) continue;
        // `last` changes only when a name is drawn, so skipped names do not push the following
        // ones away.
        drawleftlabel(drawing, names[i - 1], last = row);
    }
}

template <class Place> void drawbottomlabels(const Drawing &drawing, const QStringList &names, Place place) {
    const grcontext &g = drawing.g;
    const double width = categorywidth(drawing, names);
    double last = -std::numeric_limits<double>::infinity();
    for (int i = 1; i <= names.size(); ++i) {
        const double x = axisPoint(g, place(i), 0).x(), column = toscreen(g, x, 0).x();
        // Expects columns that run from left to right: the distance has its sign, and a name left
        // of the last one drawn would be skipped.
        if (outsideview(g, x, g.yscalestart) || column - last < width - 1e-6) continue;
        drawbottomlabel(drawing, names[i - 1], last = column);
    }
}

void drawcategorylabels(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    // No more names than columns or rows, even if the lists are longer. A list that is switched
    // off is empty, and the functions below then draw nothing.
    const QStringList columns = g.xlabels ? g.xlabelstringlist.mid(0, g.M) : QStringList();
    const QStringList rows = g.ylabels ? g.ylabelstringlist.mid(0, g.N) : QStringList();
    const auto column = [&](int i) { return i + g.xlabeloffset; };
    g.flipaxes ? drawleftlabels(drawing, columns, column) : drawbottomlabels(drawing, columns, column);
    // Rows count downwards from the offset: with an offset of 0 the first three stand at 0, -1 and
    // -2, while the columns stand at 1, 2 and 3.
    drawleftlabels(drawing, rows, [&](int i) { return 1 - i + g.xlabeloffset; });
}

struct Tick {
    double at;
    QString number; // empty when there is no room for it
    QSizeF size;
};

std::vector<Tick> fittedticks(const Drawing &drawing, bool vertical) {
    const grcontext &g = drawing.g;
    std::vector<Tick> result;
    // Numbers beside the vertical axis need one line each whatever their length, those along the
    // horizontal one the width of the widest and 4 pixels.
    double needed = vertical ? lineheight(drawing) : 0;
    double step = std::numeric_limits<double>::infinity(); // the least
    for (const auto &[at, number] : vertical ? yticks(g) : xticks(g)) {
        // The two axes cross at 0, where a number would stand on the other axis.
        if (g.centerAx && at == 0) continue;
        if (!result.empty()) step = std::min(step, at - result.back().at);
        result.push_back({at, number, drawing.textsize(number)});
        if (!vertical) needed = std::max(needed, result.back().size.width() + 4);
    }
    // The closest pair of ticks decides for all, with its distance turned into pixels by the
    // scale. A widest number of 36 needs 40; ticks 25 apart then keep every second number. With
    // fewer than two ticks the step stays infinite and nothing is left out.
    const int every = everyfitting(needed, step * (vertical ? g.scaley : g.scalex));
    for (std::size_t i = 0; i < result.size(); ++i)
        if (i % static_cast<std::size_t>(every) != 0) result[i].number.clear();
    return result;
}

void drawxnumbers(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const double row = g.centerAx ? toscreen(g, 0, 0).y() : plotarea(drawing).bottom();
    for (const Tick &tick : fittedticks(drawing, false)) {
        const double x = toscreen(g, tick.at, 0).x();
        // The mark comes before the test for a number, so ticks whose number was dropped still
        // show.
        drawing.out.axis({{x, row, x, row + 5}});
        if (tick.number.isEmpty()) continue;
        drawing.text(tick.number, {x, row + (g.centerAx ? 7 : 5)}, Anchor::Middle);
    }
}

void drawxtitle(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const QRectF area = plotarea(drawing);
    const QString &title = g.flipaxes ? g.ylabeltext : g.xlabeltext;
    const QPointF top(area.center().x(), area.bottom() + xtitledistance(drawing.font));
    if (!title.isEmpty()) drawing.text(title, top, Anchor::Middle);
}

// Gives the column up to which the numbers leave room for the title.
double drawynumbers(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const double column = g.centerAx ? toscreen(g, 0, 0).x() : g.margins.left();
    // Without any numbers the whole strip up to the axis is free.
    double free = column;
    for (const Tick &tick : fittedticks(drawing, true)) {
        const double y = toscreen(g, 0, tick.at).y();
        drawing.out.axis({{column - 5, y, column, y}});
        if (tick.number.isEmpty()) continue;
        drawing.textAtRow(tick.number, {column - 7, y}, Anchor::End);
        // The widest number decides: an axis at 60 and a number 30 wide leave 60 - 7 - 30 = 23.
        free = std::min(free, column - 7 - tick.size.width());
    }
    return free;
}

void drawytitle(const Drawing &drawing, double free) {
    const grcontext &g = drawing.g;
    // Titles belong to the data, so flipped axes exchange them, here and in drawxtitle.
    const QString &title = g.flipaxes ? g.xlabeltext : g.ylabeltext;
    const QSizeF size = drawing.textsize(title);
    // The title is turned to read upwards, so it starts half its length below the middle of the
    // plot area. It keeps 3 pixels from the numbers but stays 0 to 10 from the picture's edge:
    // free = 23 and a height of 16 put it at 4. Where the numbers leave too little room it stands
    // at 0.
    if (!title.isEmpty())
        drawing.out.rotatedText({title,
                                 black,
                                 drawing.font,
                                 {std::clamp(free - size.height() - 3, 0.0, 10.0),
                                  plotarea(drawing).center().y() + size.width() / 2},
                                 -90});
}

} // namespace

std::vector<AxisTick> yticks(const grcontext &g) {
    // A linearized axis has its ticks at powers of 2 and a logarithmic one at powers of 10;
    // linearizey wins if both are set.
    if (!g.linearizey && !g.logy)
        return linearticks(g.mintick2, g.yscalestart, g.yscaleend, g.flipaxes ? g.countedx : g.countedy,
                           g.absolutey);
    return powerticks(g.linearizey ? 2 : 10, g.mintick2, g.yscalestart, g.yscaleend, g.absolutey);
}

QStringList colorscalenumbers(const grcontext &g) {
    const double low = g.colorscalemin, high = g.colorscalemax;
    // From -2 to 2 four steps give -2, -1, 0, 1 and 2, where three would miss the 0.
    const int steps = low == -high && low != 0 ? 4 : 3; // a scale around 0 shows it
    std::vector<double> values;
    for (int i = 0; i <= steps; ++i) {
        const double value = std::lerp(low, high, 1.0 * i / steps);
        const bool nothing = std::fabs(value) < 1e-9 * (high - low); // a density far from all points
        values.push_back(nothing ? 0 : value);
    }
    return distinctnumbers(values);
}

// Filled with a colour of the scale.
static bool isshaded(const grobject &item) {
    return item.otyp == otype::Polygon && item.colormapped && item.detail().fillColor != 0;
}

// A net and a deformed grid have no axes, but their colours need the scale all the same.
bool showscale(const grcontext &g) {
    const auto isalone = [](const grobject &item) {
        return isshaded(item)
            || (item.otyp == otype::Matrix
                && static_cast<MatrixMask>(item.detail().symbol) == MatrixMask::Disc);
    };
    return g.colorscale && (g.axes || std::ranges::any_of(g.grobjects, isalone));
}

void drawcolorscale(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    // The bar is a third as high as the plot area and centred on it; c is its lower end, from
    // which the numbers climb. Four numbers on 120 pixels stand 40 apart.
    const double h = g.height / 3, c = plotarea(drawing).center().y() + h / 2;
    const double low = g.colorscalemin, high = g.colorscalemax;
    const double left = plotarea(drawing).right() + 5;
    const QStringList numbers = colorscalenumbers(g);
    for (int i = 0; i < numbers.size(); ++i)
        drawing.textAtRow(numbers[i], {left + 13, c - i * h / static_cast<double>(numbers.size() - 1)},
                          Anchor::Start);
    ColorBarMark bar{left, left + 10, c, {}};
    // One colour for each whole pixel of height, from the low end on. The first is exactly that of
    // `low`, the last falls one step short of `high`.
    for (int i = 1; i <= std::trunc(h); ++i)
        bar.colors.push_back(valuecolor(g, low + (high - low) * (i - 1) / h));
    if (!g.colors && std::ranges::any_of(g.grobjects, isshaded)) // maps and bubbles keep their colours
        std::ranges::transform(bar.colors, bar.colors.begin(), graycolor);
    drawing.out.colorBar(bar);
}

int everytoplabel(const Drawing &drawing, const QStringList &names) {
    // The room is g.scalex, the pixels of one unit, which is the distance between neighbouring
    // columns.
    const bool ofColumns = drawing.g.ylabels; // the names of leaves may come closer
    return everyfitting(ofColumns ? categorywidth(drawing, names) : drawing.font.height() / 2,
                        drawing.g.scalex);
}

void drawgrid(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const QRectF area = plotarea(drawing);
    std::vector<QLineF> lines;
    // Logarithmic axes have their grid lines at the ticks, linear ones at the round values from
    // gridvalues.
    for (const double value : g.logx ? places(xticks(g)) : gridvalues(g.xscalestart, g.xscaleend, false)) {
        const double x = toscreen(g, value, 0).x();
        lines.emplace_back(x, area.top(), x, area.bottom());
    }
    for (const double value :
         g.logy || g.linearizey ? places(yticks(g)) : gridvalues(g.yscalestart, g.yscaleend, true)) {
        const double y = toscreen(g, 0, value).y();
        lines.emplace_back(area.left(), y, area.right(), y);
    }
    drawing.out.grid(lines);
}

void drawaxes(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    // A ternary graph ends here, without axis lines, numbers, titles or legend.
    if (g.ternary) {
        drawternarylabels(drawing);
        return;
    }
    drawaxislines(drawing);
    drawcategorylabels(drawing);

    // Names along an axis replace its numbers and its title. The column names stand at the bottom,
    // or on the left with flipped axes, and so switch off a different axis in each case.
    const bool hasX = !(g.xlabels && !g.flipaxes) && !g.nohorizaxis;
    const bool hasY = !(g.xlabels && g.flipaxes) && !g.ylabels;
    const bool beyond =
        g.centerAx && outsideview(g, 0, 0); // perhaps far beyond the picture, which a page shows
    if (beyond) drawing.out.beginClip({0, 0, drawing.W, drawing.H});
    if (hasX) drawxnumbers(drawing);
    // The numbers come before the title because their width decides where it goes.
    const double free = hasY ? drawynumbers(drawing) : 0;
    if (beyond) drawing.out.endClip();
    if (hasX) drawxtitle(drawing);
    if (hasY) drawytitle(drawing, free);
    if (g.legend) Legend(g).draw(drawing);
}
