/*
 * Draws the inside of one panel's plot area as marks for the backend. drawplot sets up a Plotter
 * with the sorted levels and the frame, then handles the simple types column by column, while
 * stacks and spindles need all columns at once for their totals, and zones use the text columns.
 * Paths are built by points, which drops what lies outside the frame, and boxes by interval, which
 * clips them.
 */
#include "stratigraphy/chart/chartplots.h"

#include "numerics/statistics/descriptive.h"
#include "stratigraphy/chart/zonecolors.h"

#include <QFontMetricsF>

namespace stratigraphy {

namespace {

using Points = std::vector<QPointF>;

// Applied only when a path is handed over, so the geometry before it is worked out in double
// precision.
Points singlePrecision(Points points) {
    for (QPointF &p : points) p = {static_cast<float>(p.x()), static_cast<float>(p.y())};
    return points;
}

// Expects ascending levels and, in each column, one value per level at the same index. It keeps
// references and is meant to live for one call of drawplot.
class Plotter {
public:
    Plotter(num::Values levels, const Frame &frame, GraphBackend &out)
        : levels(levels), frame(frame), out(out) {}

    void drawpolyline(num::Values values) {
        // A point outside the frame is left out, and the line runs straight on between its
        // neighbours.
        const Points path = points(values);
        if (!path.empty()) out.polyline({singlePrecision(path), black, 1, TStrokeDash::Solid});
    }

    void drawdots(num::Values values) {
        for (const QPointF p : points(values)) out.symbol({otype::Dot, p, 1, black});
    }

    void drawlinedots(num::Values values) {
        drawpolyline(values);
        drawdots(values);
    }

    void drawbars(num::Values values) {
        const double left = frame.area.left();
        // A bar is 4 high with its level in the middle. Where the range starts below 0, the point
        // at the left edge isn't a count of 0 and keeps its mark.
        for (const QPointF p : points(values))
            if (p.x() != left || frame.xstart != 0) // a count of 0 has no bar
                out.rectangle({{left, p.y() - 2, p.x() - left, 4}, {black, 0.5}, 1});
    }

    void drawsilhouette(num::Values values) {
        const Points used = points(values);
        if (used.empty()) return;
        // The outline leaves the axis at the first level, follows the points and returns to the
        // axis at the last level. These are the ends of all levels, even where the values there
        // aren't drawn.
        Points outline = foot(levels[1], used.front());
        outline.insert(outline.end(), used.begin(), used.end());
        const Points end = foot(levels[levels.size()], used.back());
        // foot starts at the axis, so its points are reversed here to end there.
        outline.insert(outline.end(), end.rbegin(), end.rend());
        fill(outline, {black, 0.25});
    }

    void drawstack(const std::vector<num::TarrayD> &columns) {
        constexpr Argb colrs[] = {0xFF808080, 0xFF0000FF, 0xFFFFA500, 0xFF90EE90, 0xFFFFC0CB,
                                  0xFFA52A2A, 0xFF800080, 0xFFFFFF00, 0xFFFF0000};
        // A missing amount counts as 0, so it doesn't spoil the total of its level.
        const auto amount = [](double value) { return num::isMissing(value) ? 0 : value; };
        const int n = levels.size();
        num::TarrayD total(n), sum(n), edge(n);
        for (const num::TarrayD &column : columns)
            for (int i = 1; i <= n; ++i) total[i] += amount(column[i]);

        for (std::size_t j = 0; j < columns.size(); ++j) {
            // The left side of a band is the right edge of the one before, so it must be taken
            // before the loop moves the edge.
            Points band = points(edge);
            const bool closes = frame.inside(levels[1], edge[1]);
            for (int i = 1; i <= n; ++i) {
                sum[i] += amount(columns[j][i]);
                // Amounts of 1, 3 and 4 give edges at 12.5, 50 and 100. Both sums are added in the
                // same order, hence the exact end. A level with a total of 0 isn't divided.
                edge[i] = 100 * (total[i] == 0 ? sum[i] : sum[i] / total[i]); // the last is exactly 100
            }
            const Points right = points(edge);
            band.insert(band.end(), right.rbegin(), right.rend());
            if (closes) band.push_back(QPointF(band.front()));
            if (!band.empty()) fill(band, {colrs[j % std::size(colrs)]});
        }
    }

    void drawspindle(const std::vector<num::TarrayD> &columns) {
        num::TarrayD largest;
        for (const num::TarrayD &column : columns) {
            largest.push_back(0);
            for (const double value : knownvalues(column))
                largest[largest.size()] = std::max(largest[largest.size()], value);
        }
        // Each column gets a share of the width in proportion to its largest value, so that all
        // spindles have one scale.
        const double sum = num::total(largest), width = frame.area.width();
        if (!(sum > 0) || !std::isfinite(sum)) return;
        const int m = largest.size();
        // Where the full gaps would use up the width, half of it goes to the gaps: a width of 30
        // with three columns gives 30 / 6 = 5 each.
        const double gap = width > panelGap * (m - 1) ? panelGap : width / (2 * m);
        double x = frame.area.left() + gap / 2;
        for (int j = 1; j <= m; ++j) {
            const double slot = (width - gap * m) * (largest[j] / sum);
            // The scale is one gap wider than what the slots share. With a width of 200 and three
            // columns the slots share 140 but the thicknesses 160, so a spindle reaches a little
            // into its gaps.
            spindle(columns[j - 1], x + slot / 2, width - gap * (m - 1), sum);
            x += slot + gap;
        }
    }

    void drawzones(const num::Vector<std::optional<QString>> &names, const QFontMetricsF &font) {
        std::vector<std::pair<QRectF, QString>> zones;
        // A zone runs from its level to the next, so a name at the last level starts none. A level
        // without a name leaves its stretch blank.
        for (int i = 1; i < levels.size(); ++i)
            if (const auto box = interval(levels[i], levels[i + 1], frame.area.left(), frame.area.right());
                box && names[i])
                zones.emplace_back(*box, *names[i]);
        for (const auto &[box, name] : zones) out.rectangle({box, {zonecolor(name)}, 1});
        for (const auto &[box, name] : zones) // a name may be longer than its zone
            if (!name.isEmpty()) TextOutA(box.center(), name, font, out);
    }

private:
    Points points(num::Values values) const {
        Points result;
        for (int i = 1; i <= levels.size(); ++i)
            if (frame.inside(levels[i], values[i])) result.push_back(frame.transpoint(levels[i], values[i]));
        return result;
    }

    // What the plot area shows of a silhouette's edge from the axis at this level to the point.
    Points foot(double level, QPointF point) const {
        const QPointF start(frame.area.left(), frame.dconvert(frame.cut(level)));
        if (frame.cut(level) == level) return {start};
        // The share of the way from the point to the axis at which the edge is cut. With the point
        // at y = 30, the level at 10 and the cut at 20 it is 0.5, so x is halfway. Point and level
        // at the same y give 0 / 0, replaced by 0.
        const double share = (start.y() - point.y()) / (frame.dconvert(level) - point.y());
        return {start, {std::lerp(point.x(), start.x(), std::isfinite(share) ? share : 0), start.y()}};
    }

    // The part of an interval that the plot area shows.
    std::optional<QRectF> interval(double start, double end, double left, double right) const {
        // An interval that only touches the range is left out as well.
        if (end <= frame.levels.least || start >= frame.levels.greatest) return std::nullopt;
        const QPointF from(std::max(left, frame.area.left()), frame.dconvert(frame.cut(start)));
        const QPointF to(std::min(right, frame.area.right()), frame.dconvert(frame.cut(end)));
        // Greater levels may lie higher or lower on the screen, so the corners can come in either
        // order.
        return QRectF(from, to).normalized();
    }

    void spindle(num::Values values, double centre, double width, double sum) {
        for (int i = 1; i <= levels.size(); ++i) {
            if (num::isMissing(values[i]) || values[i] <= 0) continue;
            const double half = width * (values[i] / sum) / 2;
            // A sample reaches to the next level, even if the value there is missing. A single
            // level gives a box without thickness.
            const double end = i < levels.size() ? levels[i + 1] : lastSampleEnd(levels);
            if (const auto box = interval(levels[i], end, centre - half, centre + half))
                out.rectangle({*box, {black}, 1});
        }
    }

    void fill(const Points &outline, const Fill &with) {
        out.polygon({singlePrecision(outline), black, with, 1, TStrokeDash::Solid, false});
    }

    num::Values levels;
    const Frame &frame;
    GraphBackend &out;
};

} // namespace

void TextOutA(QPointF centre, const QString &text, const QFontMetricsF &font, GraphBackend &out) {
    const QSizeF size(font.horizontalAdvance(text), font.height());
    // The turned text starts at its lower left corner. A text 60 long and 12 high around (100,
    // 100) starts at (94, 130) and runs up to y = 70.
    out.rotatedText({text, black, font, centre + QPointF(-size.height(), size.width()) / 2, -90});
}

void drawplot(PlotType type, const PanelData &data, const Frame &frame, const QFontMetricsF &font,
              GraphBackend &out) {
    Plotter plotter(data.levels, frame, out);
    for (const num::TarrayD &values : data.values) {
        if (type == PlotType::Line) plotter.drawpolyline(values);
        if (type == PlotType::Dots) plotter.drawdots(values);
        if (type == PlotType::LineDots) plotter.drawlinedots(values);
        if (type == PlotType::Silhouette) plotter.drawsilhouette(values);
        if (type == PlotType::Bars) plotter.drawbars(values);
    }
    // Outside the loop, because one column alone doesn't give the totals these two divide by.
    if (type == PlotType::Stacked) plotter.drawstack(data.values);
    if (type == PlotType::Spindle) plotter.drawspindle(data.values);
    if (type == PlotType::Zones)
        for (const auto &names : data.names) plotter.drawzones(names, font);
}

} // namespace stratigraphy
