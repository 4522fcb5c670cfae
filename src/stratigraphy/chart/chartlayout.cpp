/*
 * Turns the stored settings and columns of a chart into what drawing needs: settings within their
 * limits, a range of levels, and the rows of a panel sorted by level. bracketlevels and
 * extendlevels write the range into the chart, whereas drawnLevels only returns a wider one.
 * Columns may start in different rows of the sheet, so panelData matches them by sheet row and not
 * by index.
 */
#include "stratigraphy/chart/chartlayout.h"

#include "document/numbertext.h"
#include "numerics/sorting.h"

namespace stratigraphy {

namespace {

// A panel that lacks a column adds nothing, even if its level column is there.
num::TarrayD allLevels(const StratChart &chart) {
    num::TarrayD levels;
    for (const StratPanel &panel : chart.panels)
        if (hasColumns(chart, panel))
            for (const double level : knownvalues(columnAt(chart, panel.depth)->vec)) levels.push_back(level);
    return levels;
}

// The inverse of levelRange. Levels from 3 to 12 give a bottom of 12 on a depth axis and of 3
// otherwise.
void setLevels(StratChart &chart, double least, double greatest) {
    chart.bottomlevel = chart.depthaxis ? greatest : least;
    chart.toplevel = chart.depthaxis ? least : greatest;
}

// Takes the cells of a column that stand in these rows of the sheet, as far as it covers them.
void takeRows(const Tcolumn &column, const num::TarrayI &rows, auto &taken, const auto &cells) {
    // Sheet row 12 in a column that starts in row 10 has offset 2, the third cell. Rows the column
    // doesn't reach keep what taken was filled with.
    for (int i = 1; i <= rows.size(); ++i)
        if (const int offset = rows[i] - column.firstrow; offset >= 0 && offset < column.nall)
            taken[i] = cells.begin()[offset];
}

} // namespace

std::optional<int> readSide(const QString &text) {
    const std::optional<int> side = readInteger(text.trimmed());
    return side && *side >= 1 && *side <= largestSide ? side : std::nullopt;
}

int graphwidth(const StratPanel &panel) { return readSide(panel.width).value_or(100); }

StratChart usable(StratChart chart) {
    const StratChart standard;
    if (chart.chartheight < 1 || chart.chartheight > largestSide) chart.chartheight = standard.chartheight;
    // Negated so that a NaN gets the default too.
    if (!(chart.fontsize >= 1 && chart.fontsize <= largestFont)) chart.fontsize = standard.fontsize;
    chart.leveltick = std::clamp(chart.leveltick, 1, mostTicks);
    for (StratPanel &panel : chart.panels) {
        // Writes back the width that graphwidth falls back to, so the text is a valid number
        // afterwards.
        panel.width = QString::number(graphwidth(panel));
        if (panel.type < 0 || panel.type > static_cast<int>(PlotType::Zones)) panel.type = 0;
    }
    return chart;
}

// Positions count from 0. A column without cells is treated like one that isn't selected.
const Tcolumn *columnAt(const StratChart &chart, int position) {
    if (!chart.columns || position < 0 || position >= chart.columns->columnlist.size()) return nullptr;
    const Tcolumn &column = chart.columns->columnlist[position];
    return column.nall > 0 ? &column : nullptr;
}

bool hasColumns(const StratChart &chart, const StratPanel &panel) {
    return columnAt(chart, panel.depth) && columnAt(chart, panel.data) && columnAt(chart, panel.data2);
}

LevelRange drawnLevels(const StratChart &chart) {
    LevelRange range = levelRange(chart);
    const num::TarrayD all = allLevels(chart);
    // Only an exact match with the greatest level counts as ending with the data; another limit is
    // left as it is. With spindle levels 10 and 20 and a range up to 20, the end becomes 2 * 20 -
    // 10 = 30.
    if (all.empty() || range.greatest != std::ranges::max(all)) return range;
    for (const StratPanel &panel : chart.panels) {
        if (static_cast<PlotType>(panel.type) != PlotType::Spindle || !hasColumns(chart, panel)) continue;
        num::TarrayD levels = knownvalues(columnAt(chart, panel.depth)->vec);
        std::ranges::sort(levels);
        if (!levels.empty()) range.greatest = std::max(range.greatest, lastSampleEnd(levels));
    }
    return range;
}

void bracketlevels(StratChart &chart) {
    const num::TarrayD levels = allLevels(chart);
    if (!levels.empty()) setLevels(chart, std::ranges::min(levels), std::ranges::max(levels));
}

void extendlevels(StratChart &chart) {
    // Must be read before bracketlevels overwrites the range. Without any levels both ranges are
    // the same and nothing changes.
    const LevelRange before = levelRange(chart);
    bracketlevels(chart);
    const LevelRange data = levelRange(chart);
    setLevels(chart, std::min(before.least, data.least), std::max(before.greatest, data.greatest));
}

PanelData panelData(const StratChart &chart, const StratPanel &panel) {
    // Dereferenced without a test, so hasColumns must hold for the panel.
    const Tcolumn &depth = *columnAt(chart, panel.depth);
    PanelData data;
    num::TarrayI rows;
    for (int i = 1; i <= depth.vec.size(); ++i) {
        if (num::isMissing(depth.vec[i])) continue;
        data.levels.push_back(depth.vec[i]);
        // The index counts from 1, so the first cell stands in firstrow itself.
        rows.push_back(depth.firstrow + i - 1);
    }
    // Sorts the rows along with the levels, so that each cell taken below lands beside its own
    // level.
    num::sort2(data.levels, rows);
    for (int position = panel.data; position <= panel.data2; ++position) {
        const Tcolumn &column = *columnAt(chart, position);
        if (column.datatype == "String")
            takeRows(column, rows, data.names.emplace_back(rows.size()), column.strings);
        else
            takeRows(column, rows, data.values.emplace_back(rows.size(), num::missing), column.vec);
    }
    return data;
}

} // namespace stratigraphy
