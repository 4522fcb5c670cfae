// Everything around the plot area, and the grid.
#include "graphics/colormaps.h"
#include "graphics/drawing.h"
#include "graphics/ticks.h"
#include "graphics/viewport.h"

#include "document/numbertext.h"

#include <algorithm>
#include <cmath>

namespace {

using Anchor = TextMark::Anchor;
using Form = TextMark::Form;

// The values from one power of ten to the next that get a grid line, between 2 and about 20.
std::vector<double> gridvalues(double start, double end, bool skipTop) {
    auto [m1, e1] = splitexponent(start);
    auto [m2, e2] = splitexponent(end);
    int e = std::max(e1, e2);
    m1 = joinexponent(m1, e1 - e);
    m2 = joinexponent(m2, e2 - e);
    // Each round makes the step ten times finer until the ends are two steps apart. The limit of
    // 20 ends the loop when both ends are equal.
    for (int i = 0; m2 - m1 < 2 && i < 20; ++i, --e) {
        m1 *= 10;
        m2 *= 10;
    }
    // Truncation goes towards zero, so negative ends are lowered by one first. A start of -3.5
    // becomes -4.5, and the first multiple is then -3, not -2.
    if (m1 < 0) --m1;
    if (m2 < 0) --m2;
    if (skipTop && std::trunc(m2) == end) --m2;

    std::vector<double> values;
    for (double i = std::trunc(1 + m1); i <= std::trunc(m2) && values.size() < 100; ++i)
        values.push_back(joinexponent(i, e));
    return values;
}

void drawcolorscale(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    // The bar takes a third of the plot height, with c as its lower end. At H = 440, h is 100 and
    // c is 270, so the bar reaches from 270 up to 170, centred in the graph.
    const double h = (drawing.H - 140) / 3, c = (h + drawing.H) / 2;
    const double low = g.colorscalemin, high = g.colorscalemax;
    // Four labels, at the ends and the thirds of the range, match the four evenly spaced positions
    // below.
    const double labels[]{low, (2 * low + high) / 3, (low + 2 * high) / 3, high};
    for (int i = 0; i < 4; ++i) {
        const QString text = generalNumber(labels[i], 3, 1, Separator::Point);
        const QSizeF size = drawing.textsize(text);
        const QPointF at(drawing.W - 42, c - i * h / 3);
        drawing.text(text, black, {at - QPointF(0, size.height() / 2), size}, at + QPointF(0, 3),
                     Anchor::Leading, Form::Coloured);
    }
    ColorBarMark bar{drawing.W - 55, drawing.W - 45, c, {}};
    // One colour for each whole unit of height, starting with that of the low end.
    for (int i = 1; i <= std::trunc(h); ++i)
        bar.colors.push_back(valuecolor(g, low + (high - low) * (i - 1) / h));
    drawing.out.colorBar(bar);
}

void drawternarylabels(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const double W = drawing.W, H = drawing.H, top = 74 + 0.1 * g.scaley;
    const QSizeF size1 = drawing.textsize(g.ternarylabel1), size2 = drawing.textsize(g.ternarylabel2),
                 size3 = drawing.textsize(g.ternarylabel3);
    // The first label stands centred above its point. The second ends at the left margin and the
    // third starts at the right one, both near the bottom.
    drawing.text(g.ternarylabel1, black, {{W / 2 - size1.width() / 2, top - size1.height()}, size1},
                 {W / 2, top}, Anchor::Middle, Form::Coloured);
    drawing.text(g.ternarylabel2, black, {{60 - size2.width(), H - 70}, size2}, {60, H - 67}, Anchor::End,
                 Form::Coloured);
    drawing.text(g.ternarylabel3, black, {{W - 60, H - 70}, size3}, {W - 60, H - 67}, Anchor::None,
                 Form::Coloured);
}

void drawaxislines(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const double W = drawing.W, H = drawing.H;
    // Centred axes cross at the data origin and span the whole plot area, whatever nohorizaxis
    // says. Otherwise a frame suppresses both lines.
    if (g.centerAx) {
        const QPointF origin = toscreen(g, 0, 0);
        drawing.out.axis({{origin.x(), 70, origin.x(), H - 70}, {60, origin.y(), W - 60, origin.y()}});
    } else if (!g.frame) {
        drawing.out.axis({{60, 70, 60, H - 70}});
        if (!g.nohorizaxis) drawing.out.axis({{60, H - 70, W - 60, H - 70}});
    }
}

// Right-aligned beside the left axis.
void drawleftlabel(const Drawing &drawing, const QString &text, double row) {
    const QSizeF size = drawing.textsize(text);
    // The box ends at 57, which leaves a gap of 3 to the axis at 60.
    const QRectF box({57 - size.width(), row - 7}, size);
    drawing.out.text({text,
                      black,
                      box,
                      {57, row + 3},
                      {box.left(), row - 9 + size.height()},
                      Anchor::End,
                      Form::Coloured});
}

void drawcategorylabels(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    // The list may be shorter than the number of categories; taking the smaller keeps the index
    // inside it.
    const auto count = [](int wanted, const QStringList &texts) {
        return std::min(wanted, static_cast<int>(texts.size()));
    };
    for (int i = 1; g.xlabels && i <= count(g.M, g.xlabelstringlist); ++i) {
        const QString text = g.xlabelstringlist[i - 1].left(20);
        // The same value goes in for both coordinates, so one call serves either orientation:
        // flipped axes use the resulting y, the others x.
        const QPointF at = toscreen(g, i + g.xlabeloffset, i + g.xlabeloffset);
        if (g.flipaxes)
            drawleftlabel(drawing, text, at.y());
        else
            drawing.out.rotatedText({text,
                                     black,
                                     {at.x() - 5, drawing.H - 70 + drawing.textsize(text).width() + 3},
                                     -static_cast<double>(g.vertfontrotation)});
    }
    // The values fall as i grows: for i from 1 to 3 they are the offset plus 0, -1 and -2.
    for (int i = 1; g.ylabels && i <= count(g.N, g.ylabelstringlist); ++i)
        drawleftlabel(drawing, g.ylabelstringlist[i - 1].left(20),
                      toscreen(g, 0, 1 - i + g.xlabeloffset).y());
}

void drawxaxis(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const double W = drawing.W, H = drawing.H;
    const double row = g.centerAx ? toscreen(g, 0, 0).y() : H - 70;
    const auto ticks = niceticks(g.mintick, g.xscalestart, g.xscaleend);
    // Without ticks the loop runs over an empty list, and the title below is still drawn.
    for (const double t : ticks ? ticks->values() : std::vector<double>()) {
        // Ticks may lie beyond the scale. Zero is left out on centred axes, where its label would
        // stand on the crossing.
        if (t < g.xscalestart || t > g.xscaleend || (g.centerAx && t == 0)) continue;
        const QString text =
            g.logx ? powernumber(std::pow(10, t), ticks->decimals) : ticknumber(t, ticks->decimals);
        const QSizeF size = drawing.textsize(text);
        const double x = toscreen(g, t, 0).x();
        drawing.out.axis({{x, row, x, row + 5}});
        drawing.text(text, black, {{x - size.width() / 2, row + (g.centerAx ? 7 : 5)}, size}, {x, row + 16},
                     Anchor::Middle, Form::Black);
    }

    // Flipping exchanges the axes but not the stored titles, so the horizontal axis then takes the
    // y title; drawyaxis does the reverse.
    const QString &title = g.flipaxes ? g.ylabeltext : g.xlabeltext;
    const QSizeF size = drawing.textsize(title);
    if (!title.isEmpty())
        drawing.text(title, black, {{W / 2 - size.width() / 2, H - 45}, size}, {W / 2, H - 35},
                     Anchor::Middle, Form::Black);
}

void drawyaxis(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const double column = g.centerAx ? toscreen(g, 0, 0).x() : 60;
    const auto ticks = niceticks(g.mintick2, g.yscalestart, g.yscaleend);
    for (const double t : ticks ? ticks->values() : std::vector<double>()) {
        if (t < g.yscalestart || t > g.yscaleend || (g.centerAx && t == 0)) continue;
        // Turns the sign round for the label only, so a tick at -3 reads 3 but keeps its place.
        const double shown = g.absolutey ? -t : t;
        // linearizey wins over logy: a tick at 3 reads 8 with the first and 1000 with the second
        // alone.
        const QString text = g.linearizey ? powernumber(std::pow(2, shown), ticks->decimals)
                           : g.logy       ? powernumber(std::pow(10, shown), ticks->decimals)
                                          : ticknumber(shown, ticks->decimals);
        const QSizeF size = drawing.textsize(text);
        const double y = toscreen(g, 0, t).y();
        drawing.out.axis({{column - 5, y, column, y}});
        const QRectF box({column - 7 - size.width(), y - size.height() / 2}, size);
        drawing.out.text(
            {text, black, box, {column - 8, y + 4}, {box.left(), y + 4}, Anchor::End, Form::Black});
    }

    const QString &title = g.flipaxes ? g.xlabeltext : g.ylabeltext;
    if (!title.isEmpty())
        drawing.out.rotatedText({title, black, {10, (drawing.H + drawing.textsize(title).width()) / 2}, -90});
}

void drawlegend(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    for (int i = 0; i < g.legendstringlist.size(); ++i) {
        // Three entries fill a column before the next begins. At W = 520, columns are 100 apart,
        // so entry 4 starts at (160, 22).
        const QPointF corner(60 + i / 3 * (drawing.W - 120) / 4, 10 + 12 * (i % 3));
        // Colours count from 1 and texts from 0. Entries beyond the colours are black.
        const Argb color = i < g.legendcolors.size() ? g.legendcolors[i + 1] : black;
        const QPointF sample = corner + QPointF(0, 6);
        drawing.out.legendSample(
            {sample, sample + QPointF(20, 0), color, static_cast<double>(g.penwidth), TStrokeDash::Solid});

        const QString &text = g.legendstringlist[i];
        const QSizeF size = drawing.textsize(text);
        drawing.text(text, black, {corner + QPointF(24, 6 - size.height() / 2), size},
                     corner + QPointF(24, 10), Anchor::Leading, Form::Black);
    }
}

} // namespace

void drawgrid(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    std::vector<QLineF> lines;
    for (const double value : gridvalues(g.xscalestart, g.xscaleend, false)) {
        const double x = toscreen(g, value, 0).x();
        lines.emplace_back(x, 70, x, drawing.H - 70);
    }
    // Only the vertical scale asks gridvalues to consider leaving out its top value.
    for (const double value : gridvalues(g.yscalestart, g.yscaleend, true)) {
        const double y = toscreen(g, 0, value).y();
        lines.emplace_back(60, y, drawing.W - 60, y);
    }
    drawing.out.grid(lines);
}

// The colour scale is independent of the kind of axes. A ternary graph gets just its corner labels
// after it, and neither axes nor legend.
void drawaxes(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    if (g.colorscale) drawcolorscale(drawing);
    if (g.ternary) {
        drawternarylabels(drawing);
        return;
    }
    drawaxislines(drawing);
    drawcategorylabels(drawing);
    // Category names replace the numbers of the axis they stand on: x labels take the horizontal
    // axis, or the vertical one when flipped. y labels replace the vertical numbers in either
    // case.
    if (!(g.xlabels && !g.flipaxes) && !g.nohorizaxis) drawxaxis(drawing);
    if (!(g.xlabels && g.flipaxes) && !g.ylabels) drawyaxis(drawing);
    if (g.legend) drawlegend(drawing);
}
