/*
 * Lays out a whole stratigraphic chart before drawing it, so that its size and its picture come
 * from the same numbers. Arrangement gives each panel a frame, its data, the ticks of its values
 * and its title, then shifts the frames sideways and downwards to make room for the labels.
 * chartsize uses only the resulting width and height, while redrawchart builds the arrangement
 * anew and sends each panel through redrawgraph to the backend. One running limit passes from
 * panel to panel, to keep the numbers below the chart apart.
 */
#include "stratigraphy/chart/chartdrawing.h"

#include "document/numbertext.h"
#include "graphics/render/drawgraph.h"
#include "graphics/ticks.h"
#include "stratigraphy/chart/chartplots.h"

#include <QFontMetricsF>

namespace stratigraphy {

namespace {

constexpr double leftmargin = 50, rightmargin = 10, topmargin = 40, botmargin = 40; // at least
constexpr double titleTop = 2, numberGap = 7;                                       // from an axis

struct Tick {
    double value;
    QString label;
};

// The round values within the range, its ends included.
std::vector<Tick> ticksWithin(int count, double least, double greatest) {
    // Equal or NaN bounds give no ticks at all.
    const std::optional<Ticks> scale = least < greatest ? niceticks(count, least, greatest) : std::nullopt;
    if (!scale) return {};
    // A millionth of a step absorbs rounding: it keeps a tick that lands just outside an end of
    // the range and turns a tiny remainder near zero into a plain 0.
    const double slack = 1e-6 * scale->step;
    std::vector<Tick> ticks;
    int maxdecimals = 0;
    for (int k = 0; k < count; ++k) {
        const double value = scale->first + k * scale->step;
        if (value < least - slack || value > greatest + slack) continue;
        ticks.push_back({std::abs(value) < slack ? 0 : value, {}});
        // Raises the decimals until the tick is a multiple of the last place. For 0.25 the
        // remainder is 0.25 by 1, 0.05 by 0.1 and 0 by 0.01, so all labels get two decimals.
        while (maxdecimals < 20 && std::abs(std::remainder(value, std::pow(10.0, -maxdecimals))) > slack)
            ++maxdecimals;
    }
    for (Tick &tick : ticks) tick.label = ticknumber(tick.value, maxdecimals);
    return ticks;
}

// The size is that of the block as drawn, so for an upward title the width is the height of the
// font. The top is final only after placeTitles.
struct Title {
    QStringList lines = {};
    bool upwards = false;
    QSizeF size = {0, 0};
    double top = titleTop;
};

// In lines no wider than the room, or upwards where a word is wider.
Title brokenTitle(const QString &text, double room, const QFontMetricsF &font) {
    const auto fits = [&](const QString &line) { return font.horizontalAdvance(line) <= room; };
    const QStringList words = text.split(u' ', Qt::SkipEmptyParts);
    Title title{.lines = {text}};
    // Words are never split, so a single one that is too wide turns the whole title. Room of zero
    // or less does the same.
    if (!std::ranges::all_of(words, fits)) {
        title.upwards = true;
        title.size = {font.height(), font.horizontalAdvance(text)};
        return title;
    }
    // Fills each line with as many words as fit before starting the next. With two or more words
    // the first is already in the list, so last() has a line to read.
    if (!fits(text)) {
        title.lines = words.mid(0, 1);
        for (const QString &word : words.mid(1))
            if (const QString longer = title.lines.last() + u' ' + word; fits(longer))
                title.lines.last() = longer;
            else
                title.lines.append(word);
    }
    for (const QString &line : title.lines)
        title.size = {std::max(title.size.width(), font.horizontalAdvance(line)),
                      title.size.height() + font.height()};
    return title;
}

// The middle of the panel, whose gap lies right of its plot area.
double titleCentre(const Frame &frame) { return frame.area.center().x() + panelGap / 2; }

// Draws what surrounds the plot of one panel. It holds only references, so the frame, the font and
// the backend must outlive it.
class Axes {
public:
    Axes(const Frame &frame, const QFontMetricsF &font, GraphBackend &out)
        : frame(frame), area(frame.area), font(font), out(out) {}

    void title(const Title &title) {
        // TextOutA wants the centre of the text, and the size was measured for the turned title,
        // so half its height is half the length of the text.
        if (title.upwards)
            return TextOutA({area.center().x(), title.top + title.size.height() / 2}, title.lines.first(),
                            font, out);
        double top = title.top;
        for (const QString &line : title.lines) {
            label(line, TextMark::Anchor::Middle, titleCentre(frame), top);
            top += font.height();
        }
    }

    void levels(const StratPanel &panel, const std::vector<Tick> &ticks) {
        if (panel.levels) line(area.topLeft(), area.bottomLeft());
        if (panel.levelsr) line(area.topRight(), area.bottomRight());
        // Infinity lets the first number through the distance test.
        double former = HUGE_VAL; // a number that would touch it is left out
        for (const Tick &tick : ticks) {
            const double y = frame.dconvert(tick.value), top = y - font.height() / 2;
            if (panel.levels) line({area.left() - 5, y}, {area.left(), y});
            if (panel.levelsr) line({area.right(), y}, {area.right() + 5, y});
            // Comes after the tick marks, so a level whose number is left out still keeps its
            // mark.
            if (std::abs(y - former) < font.height()) continue;
            former = y;
            if (panel.levels) label(tick.label, TextMark::Anchor::End, area.left() - numberGap, top);
            if (panel.levelsr) label(tick.label, TextMark::Anchor::Start, area.right() + numberGap, top);
        }
    }

    // free: where the last number below the chart ends. One that would touch it is left out.
    void values(const std::vector<Tick> &ticks, double &free) {
        line(area.bottomLeft(), area.bottomRight());
        for (const Tick &tick : ticks) {
            const double x = frame.xconvert(tick.value), y = area.bottom();
            line({x, y}, {x, y + 5});
            const double half = font.horizontalAdvance(tick.label) / 2;
            // The limit is carried on from the panel to the left, so numbers of neighbouring
            // panels can't run into each other either.
            if (x - half < free) continue;
            free = x + half + font.horizontalAdvance(u' ');
            label(tick.label, TextMark::Anchor::Middle, x, y + numberGap);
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
    // Relies on Stacked, Spindle and Zones standing last in PlotType. They have no numbered axis
    // and leave the frame's range as it was.
    if (type >= PlotType::Stacked) return {};
    // Starts as a reversed infinite range. Without a known value it stays so, which yields no
    // ticks and makes redrawgraph skip the plot.
    frame.xstart = HUGE_VAL;
    frame.xend = -HUGE_VAL;
    for (const num::TarrayD &column : data.values)
        for (const double value : knownvalues(column)) {
            frame.xstart = std::min(frame.xstart, value);
            frame.xend = std::max(frame.xend, value);
        }
    if ((type == PlotType::Silhouette || type == PlotType::Bars) && frame.xstart >= 0
        && frame.xstart <= frame.xend) {
        frame.xstart = 0; // else the least amount would look like none
        // Amounts that are all 0 would leave a range without extent, so it becomes 0 to 1.
        if (frame.xend == 0) frame.xend = 1;
    }
    // ticksWithin gives nothing for a range of one value, so that value becomes the only tick.
    if (frame.xstart == frame.xend)
        return {{frame.xstart, generalNumber(frame.xstart, 7, 1, Separator::Point)}};
    return ticksWithin(5, frame.xstart, frame.xend);
}

// Refers to a panel of the chart, which must therefore outlive the arrangement. redrawgraph
// unpacks the members by position, so their order matters there.
struct PlacedPanel {
    const StratPanel &panel;
    Frame frame;
    std::optional<PanelData> data = {}; // nothing without its columns
    std::vector<Tick> values = {};
    Title title = {};
};

// The panels side by side, with as much room around and between them as the numbers and the titles need.
class Arrangement {
public:
    // place must come before placeTitles, because the titles are centred over the final plot areas
    // and the last one may reach as far as the width.
    explicit Arrangement(const StratChart &chart)
        : font(graphfont(chart.fontname, chart.fontsize)), height(chart.chartheight) {
        const LevelRange range = drawnLevels(chart);
        levels = ticksWithin(chart.leveltick, range.least, range.greatest);
        // The half is the upper part of a level number that stands at the very top of the axis.
        const double top =
            std::max(topmargin, std::ceil(titleTop + 1.5 * font.height())); // and half a number
        const double bottom = height - std::max(botmargin, std::ceil(numberGap + font.height()));
        for (const StratPanel &panel : chart.panels) {
            // Every plot area starts at x = 0 until place moves it. A panel narrower than the gap
            // gets a negative width here, and redrawgraph then draws only its title.
            const QRectF area(0, top, graphwidth(panel) - panelGap, bottom - top);
            panels.push_back({panel, {area, range, chart.depthaxis}});
            if (!hasColumns(chart, panel)) continue;
            PlacedPanel &placed = panels.back();
            placed.data = panelData(chart, panel);
            placed.values = scaleValues(placed.frame, *placed.data, static_cast<PlotType>(panel.type));
        }
        place();
        placeTitles();
    }

    const QFontMetricsF font;
    std::vector<Tick> levels;
    std::vector<PlacedPanel> panels;
    qint64 width = 0, height;

private:
    void place() {
        double widest = 0;
        for (const Tick &tick : levels) widest = std::max(widest, font.horizontalAdvance(tick.label));
        const double room = std::ceil(numberGap + widest + font.horizontalAdvance(u' '));

        double end = 0, taken = 0, gap = leftmargin; // after the former plot area
        for (PlacedPanel &placed : panels) {
            QRectF &area = placed.frame.area;
            // The usual gap grows only where level numbers need more. With a room of 35, numbers
            // right of the former panel and left of this one put 70 between the plot areas instead
            // of 20.
            area.translate(end + std::max(gap, taken + (placed.panel.levels ? room : 0)), 0);
            end = area.right();
            taken = placed.panel.levelsr ? room : 0;
            gap = panelGap;
        }
        end += std::max(gap + rightmargin, taken);

        // A number centred on a tick near an edge may stick out of the chart. The farthest
        // overhang on the left becomes a shift of all panels, and that on the right widens the
        // chart.
        double start = 0;
        for (const PlacedPanel &placed : panels)
            for (const Tick &tick : placed.values) {
                const double x = placed.frame.xconvert(tick.value);
                const double half = font.horizontalAdvance(tick.label) / 2;
                start = std::min(start, std::floor(x - half));
                end = std::max(end, std::ceil(x + half));
            }
        for (PlacedPanel &placed : panels) placed.frame.area.translate(-start, 0);
        width = static_cast<qint64>(end - start);
    }

    // Each title has the room up to its neighbours, but leaves the next one its panel's width if that needs
    // it. The chart grows by what is higher than the margin.
    void placeTitles() {
        // The pointers stay valid because no panel is added any more.
        std::vector<PlacedPanel *> titled;
        for (PlacedPanel &placed : panels)
            if (!placed.panel.title.isEmpty()) titled.push_back(&placed);
        const double space = font.horizontalAdvance(u' ');
        // Where the title would begin if it took no more than the width of its panel. The former
        // title may reach up to a space before this.
        const auto leastStart = [&](const PlacedPanel &placed) {
            const double panel = placed.frame.area.width() + panelGap;
            return titleCentre(placed.frame)
                 - std::min(font.horizontalAdvance(placed.panel.title), panel) / 2;
        };
        double start = 0, highest = 0;
        for (std::size_t i = 0; i < titled.size(); ++i) {
            const double end = i + 1 < titled.size() ? leastStart(*titled[i + 1]) - space : width;
            const double centre = titleCentre(titled[i]->frame);
            Title &title = titled[i]->title;
            // The title is centred, so its room is twice the shorter side. With a centre of 100, a
            // start of 20 and an end of 160 that is 120, not 140.
            title = brokenTitle(titled[i]->panel.title, 2 * std::min(centre - start, end - centre), font);
            // Continues from the width the title really has, so one that was broken or turned
            // leaves more room to the next.
            start = centre + title.size.width() / 2 + space;
            highest = std::max(highest, title.size.height());
        }

        if (panels.empty()) return;
        const double lowest = panels.front().frame.area.top() - font.height() / 2; // above the level numbers
        // With lowest at 33 and titles 60 and 15 high, the growth is 2 + 60 - 33 = 29. The high
        // title then starts at 29 - 27 = 2 and ends right above the level numbers, at 62, while
        // the low one starts at 29 + 2 = 31.
        const double growth = std::max(0.0, std::ceil(titleTop + highest - lowest));
        for (PlacedPanel &placed : panels) {
            placed.frame.area.translate(0, growth);
            placed.title.top = growth + std::min(titleTop, lowest - placed.title.size.height());
        }
        height += static_cast<qint64>(growth);
    }
};

// Draws from the outside in and stops as soon as something needed for the next part is lacking:
// first the title, then the level axes, then the axis of values, then the plot.
void redrawgraph(const PlacedPanel &placed, const Arrangement &chart, double &free, GraphBackend &out) {
    const auto &[panel, frame, data, values, title] = placed;
    Axes axes(frame, chart.font, out);
    axes.title(title);
    if (frame.area.width() < 0 || frame.area.height() <= 0) return;
    axes.levels(panel, chart.levels);
    if (!data) return;

    axes.values(values, free);
    const double span = frame.levels.greatest - frame.levels.least;
    // The plots read the first level without a test, so there must be one. An infinite difference
    // of values also marks a panel without any known value.
    if (span > 0 && std::isfinite(span) && std::isfinite(frame.xend - frame.xstart) && !data->levels.empty())
        drawplot(static_cast<PlotType>(panel.type), *data, frame, chart.font, out);
}

} // namespace

std::optional<QSize> chartsize(const StratChart &chart) {
    constexpr qint64 farthest = 32767, mostPixels = 100'000'000; // QPainter draws no further; 400 MB
    const Arrangement arranged(chart);
    const auto &[width, height] = std::pair(arranged.width, arranged.height);
    // The sides are tested first, so the product is formed only from numbers up to 32767. A chart
    // of 32767 by 3000 still passes, one of 32767 by 3100 doesn't.
    if (std::max(width, height) > farthest || width * height > mostPixels) return std::nullopt;
    return QSize(static_cast<int>(width), static_cast<int>(height));
}

void redrawchart(const StratChart &chart, GraphBackend &out) {
    const Arrangement arranged(chart);
    out.begin({.size = QSizeF(static_cast<double>(arranged.width), static_cast<double>(arranged.height)),
               .font = chart.fontname,
               .fontsize = chart.fontsize,
               .plain = true});
    double free = -HUGE_VAL;
    // The panels must come in order from left to right, since the limit only ever moves to the
    // right.
    for (const PlacedPanel &placed : arranged.panels) redrawgraph(placed, arranged, free, out);
    out.end();
}

} // namespace stratigraphy
