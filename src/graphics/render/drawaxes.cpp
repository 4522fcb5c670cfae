// Everything around the plot area, and the grid.
#include "graphics/colormaps.h"
#include "graphics/render/drawing.h"
#include "graphics/ticks.h"
#include "graphics/viewport.h"

#include "document/numbertext.h"

#include <QtMath>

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
    for (int i = 0; m2 - m1 < 2 && i < 20; ++i, --e) {
        m1 *= 10;
        m2 *= 10;
    }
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
    const double h = (drawing.H - 2 * topMargin) / 3, c = (h + drawing.H) / 2;
    const double low = g.colorscalemin, high = g.colorscalemax;
    const double labels[]{low, (2 * low + high) / 3, (low + 2 * high) / 3, high};
    for (int i = 0; i < 4; ++i) {
        const bool nothing = std::fabs(labels[i]) < 1e-9 * (high - low); // a density far from all points
        const QString text = generalNumber(nothing ? 0 : labels[i], 3, 1, Separator::Point);
        const QSizeF size = drawing.textsize(text);
        const QPointF at(drawing.W - 42, c - i * h / 3);
        drawing.text(text, black, {at - QPointF(0, size.height() / 2), size}, at + QPointF(0, 3),
                     Anchor::Leading, Form::Coloured);
    }
    ColorBarMark bar{drawing.W - 55, drawing.W - 45, c, {}};
    for (int i = 1; i <= std::trunc(h); ++i)
        bar.colors.push_back(valuecolor(g, low + (high - low) * (i - 1) / h));
    drawing.out.colorBar(bar);
}

void drawternarylabels(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const double W = drawing.W, H = drawing.H, top = 74 + 0.1 * g.scaley;
    const QSizeF size1 = drawing.textsize(g.ternarylabel1), size2 = drawing.textsize(g.ternarylabel2),
                 size3 = drawing.textsize(g.ternarylabel3);
    drawing.text(g.ternarylabel1, black, {{W / 2 - size1.width() / 2, top - size1.height()}, size1},
                 {W / 2, top}, Anchor::Middle, Form::Coloured);
    drawing.text(g.ternarylabel2, black, {{sideMargin - size2.width(), H - topMargin}, size2},
                 {sideMargin, H - topMargin + 3}, Anchor::End, Form::Coloured);
    drawing.text(g.ternarylabel3, black, {{W - sideMargin, H - topMargin}, size3},
                 {W - sideMargin, H - topMargin + 3}, Anchor::None, Form::Coloured);

    // The scale of the bottom edge stands below it, at equal distances.
    const double distance = g.scalex / static_cast<double>(g.xlabelstringlist.size() + 1);
    double x = sideMargin;
    for (const QString &text : g.xlabelstringlist) {
        const QSizeF size = drawing.textsize(text);
        x += distance;
        drawing.text(text, black, {{x - size.width() / 2, H - topMargin + 3}, size}, {x, H - topMargin + 13},
                     Anchor::Middle, Form::Coloured);
    }
}

void drawaxislines(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const double W = drawing.W, H = drawing.H;
    if (g.centerAx) {
        const QPointF origin = toscreen(g, 0, 0);
        drawing.out.axis({{origin.x(), topMargin, origin.x(), H - topMargin},
                          {sideMargin, origin.y(), W - sideMargin, origin.y()}});
    } else if (!g.frame) {
        drawing.out.axis({{sideMargin, topMargin, sideMargin, H - topMargin}});
        if (!g.nohorizaxis) drawing.out.axis({{sideMargin, H - topMargin, W - sideMargin, H - topMargin}});
    }
}

// Labels `room` apart that need more: only each so manieth is written.
int everyfitting(double needed, double room) {
    return needed > room && room > 0 ? static_cast<int>(std::min(std::ceil(needed / room), 1e9)) : 1;
}

// Lines of text may come this close to each other.
double lineheight(const Drawing &drawing) { return 0.8 * drawing.font.height(); }

// Right-aligned beside the left axis.
void drawleftlabel(const Drawing &drawing, const QString &text, double row) {
    const QSizeF size = drawing.textsize(text);
    const QRectF box({57 - size.width(), row - 7}, size);
    drawing.out.text({text,
                      black,
                      box,
                      {57, row + 3},
                      {box.left(), row - 9 + size.height()},
                      Anchor::End,
                      Form::Coloured});
}

bool steepnames(const grcontext &g) { return g.vertfontrotation > 30; }

// Steep names end below their tick, others are centred under it.
void drawbottomlabel(const Drawing &drawing, const QString &text, double column) {
    const double angle = qDegreesToRadians(1.0 * drawing.g.vertfontrotation);
    const QSizeF size = drawing.textsize(text);
    const double width = size.width();
    const double before = steepnames(drawing.g) ? 5 + width * std::cos(angle) : width / 2 * std::cos(angle);
    drawing.out.rotatedText({text,
                             black,
                             {column - before, drawing.H - topMargin + 3 + width * std::sin(angle)},
                             -static_cast<double>(drawing.g.vertfontrotation),
                             size});
}

// Between the starts of two names along the horizontal axis.
double categorywidth(const Drawing &drawing) {
    if (steepnames(drawing.g))
        return lineheight(drawing) / std::sin(qDegreesToRadians(1.0 * drawing.g.vertfontrotation));
    double widest = 0;
    for (const QString &text : drawing.g.xlabelstringlist)
        widest = std::max(widest, drawing.textsize(text.left(20)).width() + 4);
    return widest;
}

void drawcategorylabels(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const auto count = [](int wanted, const QStringList &texts) {
        return std::min(wanted, static_cast<int>(texts.size()));
    };
    const int everyrow = everyfitting(lineheight(drawing), g.scaley);
    if (g.xlabels) {
        const int every = g.flipaxes ? everyrow : everyfitting(categorywidth(drawing), g.scalex);
        for (int i = 1; i <= count(g.M, g.xlabelstringlist); i += every) {
            const QString text = g.xlabelstringlist[i - 1].left(20);
            const QPointF at = toscreen(g, i + g.xlabeloffset, i + g.xlabeloffset);
            if (g.flipaxes)
                drawleftlabel(drawing, text, at.y());
            else
                drawbottomlabel(drawing, text, at.x());
        }
    }
    for (int i = 1; g.ylabels && i <= count(g.N, g.ylabelstringlist); i += everyrow)
        drawleftlabel(drawing, g.ylabelstringlist[i - 1].left(20),
                      toscreen(g, 0, 1 - i + g.xlabeloffset).y());
}

struct Tick {
    double at;
    QString number; // empty when there is no room for it
    QSizeF size;
};

// The ticks in view.
template <class Number>
std::vector<Tick> axisticks(const Drawing &drawing, bool vertical, const Number &number) {
    const grcontext &g = drawing.g;
    const double start = vertical ? g.yscalestart : g.xscalestart;
    const double end = vertical ? g.yscaleend : g.xscaleend;
    const auto ticks = niceticks(vertical ? g.mintick2 : g.mintick, start, end);
    if (!ticks) return {};

    std::vector<Tick> result;
    double needed = vertical ? lineheight(drawing) : 0;
    for (const double t : ticks->values()) {
        if (t < start || t > end || (g.centerAx && t == 0)) continue;
        const QString text = number(t, ticks->decimals);
        result.push_back({t, text, drawing.textsize(text)});
        if (!vertical) needed = std::max(needed, result.back().size.width() + 4);
    }
    const int every = everyfitting(needed, ticks->step * (vertical ? g.scaley : g.scalex));
    for (std::size_t i = 0; i < result.size(); ++i)
        if (i % static_cast<std::size_t>(every) != 0) result[i].number.clear();
    return result;
}

void drawxaxis(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const double W = drawing.W, H = drawing.H;
    const double row = g.centerAx ? toscreen(g, 0, 0).y() : H - topMargin;
    const auto number = [&](double t, int decimals) {
        return g.logx ? powernumber(std::pow(10, t), decimals) : ticknumber(t, decimals);
    };
    for (const Tick &tick : axisticks(drawing, false, number)) {
        const double x = toscreen(g, tick.at, 0).x();
        drawing.out.axis({{x, row, x, row + 5}});
        if (tick.number.isEmpty()) continue;
        const QPointF corner(x - tick.size.width() / 2, row + (g.centerAx ? 7 : 5));
        drawing.text(tick.number, black, {corner, tick.size}, {x, row + 16}, Anchor::Middle, Form::Black);
    }

    const QString &title = g.flipaxes ? g.ylabeltext : g.xlabeltext;
    const QSizeF size = drawing.textsize(title);
    if (!title.isEmpty())
        drawing.text(title, black, {{W / 2 - size.width() / 2, H - 45}, size}, {W / 2, H - 35},
                     Anchor::Middle, Form::Black);
}

void drawyaxis(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const double column = g.centerAx ? toscreen(g, 0, 0).x() : sideMargin;
    const auto number = [&](double t, int decimals) {
        const double shown = g.absolutey ? -t : t;
        return g.linearizey ? powernumber(std::pow(2, shown), decimals)
             : g.logy       ? powernumber(std::pow(10, shown), decimals)
                            : ticknumber(shown, decimals);
    };
    double free = column; // of numbers, up to here
    for (const Tick &tick : axisticks(drawing, true, number)) {
        const double y = toscreen(g, 0, tick.at).y();
        drawing.out.axis({{column - 5, y, column, y}});
        if (tick.number.isEmpty()) continue;
        const QRectF box({column - 7 - tick.size.width(), y - tick.size.height() / 2}, tick.size);
        drawing.out.text(
            {tick.number, black, box, {column - 8, y + 4}, {box.left(), y + 4}, Anchor::End, Form::Black});
        free = std::min(free, box.left());
    }

    const QString &title = g.flipaxes ? g.xlabeltext : g.ylabeltext;
    const QSizeF size = drawing.textsize(title);
    if (!title.isEmpty())
        drawing.out.rotatedText(
            {title,
             black,
             {std::clamp(free - size.height(), 0.0, 10.0), (drawing.H + size.width()) / 2},
             -90,
             size});
}

// In columns of three. Four of them span the plot area; more stand closer, and long texts push them on.
void drawlegend(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const int count = static_cast<int>(g.legendstringlist.size());
    const double distance = (drawing.W - 2 * sideMargin) / std::max(4, (count + 2) / 3);
    double left = 0, end = 0; // of the column, and of all texts so far
    for (int i = 0; i < count; ++i) {
        if (i % 3 == 0) left = std::max(sideMargin + i / 3 * distance, end + 10);
        const QPointF corner(left, 10 + 12 * (i % 3));
        const Argb color = i < g.legendcolors.size() ? g.legendcolors[i + 1] : black;
        const QPointF sample = corner + QPointF(0, 6);
        drawing.out.legendSample(
            {sample, sample + QPointF(20, 0), color, static_cast<double>(g.penwidth), TStrokeDash::Solid});

        const QString &text = g.legendstringlist[i];
        const QSizeF size = drawing.textsize(text);
        drawing.text(text, black, {corner + QPointF(24, 6 - size.height() / 2), size},
                     corner + QPointF(24, 10), Anchor::Leading, Form::Black);
        end = std::max(end, left + 24 + size.width());
    }
}

} // namespace

void drawgrid(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    std::vector<QLineF> lines;
    for (const double value : gridvalues(g.xscalestart, g.xscaleend, false)) {
        const double x = toscreen(g, value, 0).x();
        lines.emplace_back(x, topMargin, x, drawing.H - topMargin);
    }
    for (const double value : gridvalues(g.yscalestart, g.yscaleend, true)) {
        const double y = toscreen(g, 0, value).y();
        lines.emplace_back(sideMargin, y, drawing.W - sideMargin, y);
    }
    drawing.out.grid(lines);
}

void drawaxes(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    if (g.colorscale) drawcolorscale(drawing);
    if (g.ternary) {
        drawternarylabels(drawing);
        return;
    }
    drawaxislines(drawing);
    drawcategorylabels(drawing);
    if (!(g.xlabels && !g.flipaxes) && !g.nohorizaxis) drawxaxis(drawing);
    if (!(g.xlabels && g.flipaxes) && !g.ylabels) drawyaxis(drawing);
    if (g.legend) drawlegend(drawing);
}
