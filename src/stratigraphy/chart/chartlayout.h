// The size of the stratigraphic chart, the range of its levels, and the columns its panels refer to.
#pragma once

#include "document/handover.h"
#include "document/stratchart.h"

#include <QSize>

namespace stratchart {

inline constexpr int leftmargin = 50, rightmargin = 10, topmargin = 40, botmargin = 40;
inline constexpr int panelGap = 20; // of its width, right of the plot area
inline constexpr int largestSide = 20000, largestFont = 200, mostTicks = 25;

enum class PlotType { Line, Dots, LineDots, Silhouette, Bars, Stacked, Spindle, Zones };

std::optional<int> readSide(const QString &text); // a height or a panel's width
int graphwidth(const StratPanel &panel);

// Nothing when a picture of it would be too large.
std::optional<QSize> chartsize(const StratChart &chart);

// With the default in place of each setting from a file that can't be used.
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

} // namespace stratchart
