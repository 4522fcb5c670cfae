// The settings of the stratigraphic chart, the range of its levels, and the columns its panels refer to.
#pragma once

#include "document/handover.h"
#include "document/stratchart.h"

namespace stratigraphy {

inline constexpr int panelGap = 20; // of its width, right of the plot area
inline constexpr int largestSide = 20000, largestFont = 200, mostTicks = 25;

enum class PlotType { Line, Dots, LineDots, Silhouette, Bars, Stacked, Spindle, Zones };

std::optional<int> readSide(const QString &text); // a height or a panel's width
int graphwidth(const StratPanel &panel);

// The chart with the default in place of each setting from a file that can't be used.
StratChart usable(StratChart chart);

const Tcolumn *columnAt(const StratChart &chart, int position); // null when it isn't selected
bool hasColumns(const StratChart &chart, const StratPanel &panel);

struct LevelRange {
    double least, greatest;
};
inline LevelRange levelRange(const StratChart &chart) {
    return chart.depthaxis ? LevelRange{chart.toplevel, chart.bottomlevel}
                           : LevelRange{chart.bottomlevel, chart.toplevel};
}
// A range that ends with the data has room for the last samples of spindle diagrams.
LevelRange drawnLevels(const StratChart &chart);

// The end of a last sample that is as thick as the one before.
inline double lastSampleEnd(num::Values sortedLevels) {
    const int n = sortedLevels.size();
    return n > 1 ? 2 * sortedLevels[n] - sortedLevels[n - 1] : sortedLevels[n];
}

// Sets the range of levels to that of all panels, or only widens it so far. Without any levels it stays.
void bracketlevels(StratChart &chart);
void extendlevels(StratChart &chart);

// The rows that have a level, by ascending level, and what the panel's columns hold in them.
struct PanelData {
    num::TarrayD levels;
    std::vector<num::TarrayD> values;                       // missing where a column has none
    std::vector<num::Vector<std::optional<QString>>> names; // of the text columns
};
PanelData panelData(const StratChart &chart, const StratPanel &panel);

} // namespace stratigraphy
