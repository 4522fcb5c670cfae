#include "stratigraphy/chart/chartdrawing.h"

#include "document/numbertext.h"
#include "graphics/render/drawgraph.h"
#include "graphics/ticks.h"
#include "stratigraphy/chart/chartplots.h"

#include <QFontMetricsF>

namespace stratchart {

namespace {

struct Tick {
    double value;
    QString label;
};

// The round values within the range, its ends included.
std::vector<Tick> ticksWithin(int count, double least, double greatest) {
    const std::optional<Ticks> scale = least < greatest ? niceticks(count, least, greatest) : std::nullopt;
    if (!scale) return {};
    const double slack = 1e-6 * scale->step;
    std::vector<Tick> ticks;
    int maxdecimals = 0;
    for (int k = 0; k < count; ++k) {
        const double value = scale->first + k * scale->step;
        if (value < least - slack || value > greatest + slack) continue;
        ticks.push_back({std::abs(value) < slack ? 0 : value, {}});
        while (maxdecimals < 20 && std::abs(std::remainder(value, std::pow(10.0, -maxdecimals))) > slack)
            ++maxdecimals;
    }
    for (Tick &tick : ticks) tick.label = ticknumber(tick.value, maxdecimals);
    return ticks;
}

class Axes {
public:
    Axes(const Frame &frame, const QFontMetricsF &font, GraphBackend &out)
        : frame(frame), area(frame.area), font(font), out(out) {}

    void title(const QString &text) {
        if (!text.isEmpty()) label(text, TextMark::Anchor::Middle, area.center().x() + panelGap / 2, 2);
    }

    void levels(const StratPanel &panel, const std::vector<Tick> &ticks) {
        if (panel.levels) line(area.topLeft(), area.bottomLeft());
        if (panel.levelsr) line(area.topRight(), area.bottomRight());
        for (const Tick &tick : ticks) {
            const double y = frame.dconvert(tick.value), top = y - font.height() / 2;
            if (panel.levels) line({area.left() - 5, y}, {area.left(), y});
            if (panel.levelsr) line({area.right(), y}, {area.right() + 5, y});
            if (panel.levels) label(tick.label, TextMark::Anchor::End, area.left() - 7, top);
            if (panel.levelsr) label(tick.label, TextMark::Anchor::Start, area.right() + 7, top);
        }
    }

    // free: where the last number below the chart ends. One that would touch it is left out.
    void values(const std::vector<Tick> &ticks, double &free) {
        line(area.bottomLeft(), area.bottomRight());
        for (const Tick &tick : ticks) {
            const double x = frame.xconvert(tick.value), y = area.bottom();
            line({x, y}, {x, y + 5});
            const double half = font.horizontalAdvance(tick.label) / 2;
            if (x - half < free) continue;
            free = x + half + font.horizontalAdvance(u' ');
            label(tick.label, TextMark::Anchor::Middle, x, y + 7);
        }
    }

private:
    void line(QPointF from, QPointF to) { out.axis({{from, to}}); }

    void label(const QString &text, TextMark::Anchor anchor, double x, double top) {
        out.text({text, black, font, {x, top}, anchor});
    }

    const Frame &frame;
    const QRectF &area;
    const QFontMetricsF &font;
    GraphBackend &out;
};

// Sets the frame's range of values; returns the ticks of its axis.
std::vector<Tick> scaleValues(Frame &frame, const PanelData &data, PlotType type) {
    if (type >= PlotType::Stacked) return {};
    frame.xstart = HUGE_VAL;
    frame.xend = -HUGE_VAL;
    for (const num::TarrayD &column : data.values)
        for (const double value : knownvalues(column)) {
            frame.xstart = std::min(frame.xstart, value);
            frame.xend = std::max(frame.xend, value);
        }
    if (frame.xstart == frame.xend)
        return {{frame.xstart, generalNumber(frame.xstart, 7, 1, Separator::Point)}};
    return ticksWithin(5, frame.xstart, frame.xend);
}

void redrawgraph(const StratChart &chart, const StratPanel &panel, int startx, const QFontMetricsF &font,
                 double &free, GraphBackend &out) {
    Frame frame{
        QRectF(startx, topmargin, graphwidth(panel) - panelGap, chart.chartheight - topmargin - botmargin),
        levelRange(chart), chart.depthaxis};
    Axes axes(frame, font, out);
    axes.title(panel.title);
    if (frame.area.width() < 0 || frame.area.height() <= 0) return;
    axes.levels(panel, ticksWithin(chart.leveltick, frame.levels.least, frame.levels.greatest));
    if (!hasColumns(chart, panel)) return;

    const PanelData data = panelData(chart, panel);
    const auto type = static_cast<PlotType>(panel.type);
    axes.values(scaleValues(frame, data, type), free);
    const double span = frame.levels.greatest - frame.levels.least;
    if (span > 0 && std::isfinite(span) && std::isfinite(frame.xend - frame.xstart) && !data.levels.empty())
        drawplot(type, data, frame, font, out);
}

} // namespace

void redrawchart(const StratChart &chart, GraphBackend &out) {
    const QFontMetricsF font(graphfont(chart.fontname, chart.fontsize));
    out.begin({.size = chartsize(chart).value(),
               .font = chart.fontname,
               .fontsize = chart.fontsize,
               .plain = true});
    int startx = leftmargin;
    double free = -HUGE_VAL;
    for (const StratPanel &panel : chart.panels) {
        redrawgraph(chart, panel, startx, font, free, out);
        startx += graphwidth(panel);
    }
    out.end();
}

} // namespace stratchart
