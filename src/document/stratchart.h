// The settings of the stratigraphic chart as the document keeps them, and the native file with it.
#pragma once

#include "document/sheet.h"

#include <memory>

struct Tcolumns;

struct StratPanel {
    QString width = "100", title; // as typed
    int depth = 0;                // positions in the chart's columns
    int data = 0, data2 = 0;
    int type = 0;
    bool levels = false, levelsr = false; // "Levels left", "Levels right"

    bool operator==(const StratPanel &) const = default;
};

struct StratChart {
    int chartheight = 375;
    double bottomlevel = 0, toplevel = 0;
    bool depthaxis = false;
    QString fontname = "Segoe UI";
    double fontsize = 9;
    int leveltick = 11;
    QList<StratPanel> panels;                     // empty: no chart has been made
    std::shared_ptr<const Tcolumns> columns = {}; // what it shows; none yet in a chart just read from a file
    QList<Sheet::Key> keys = {};                  // of these in the sheet
    QList<int> shown = {};                        // in a file: the positions of these, unless it shows all

    bool operator==(const StratChart &) const = default;
};

// The chart on columns that were read anew. Its panels go with theirs; one that isn't among them comes after
// the others, without data, so that it is found again with a later selection.
StratChart withColumns(StratChart chart, Tcolumns columns, const Sheet &sheet);

// The same chart after a command has changed the sheet. A name that has moved to another column, as when
// columns are pasted in another order, takes the panels along.
StratChart followed(StratChart chart, const Sheet &before, const Sheet &sheet);

// The chart as a file holds it: its positions count among all columns of the sheet that have data and are no
// groups.
StratChart storedChart(StratChart chart, const Sheet &sheet);

// The chart of a file that was opened, on its columns of the sheet, which are still to be read. A column that
// can't be read is left out unless a panel needs it.
StratChart reopenedChart(StratChart chart, const Sheet &sheet);
