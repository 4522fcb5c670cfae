// The sheet as the grid shows it, and where one goes in it with keys.
#pragma once

#include "document/document.h"

struct ShownSheet {
    const Sheet &sheet;
    CellPosition first; // hidden attributes lie before it

    CellPosition last() const { return {sheet.rowCount() - 1, sheet.columnCount() - 1}; }
    Selection shownPart(Selection selection) const;
    // The first selected cell that is typed into. What has names is filled from these on.
    CellPosition startOf(const Selection &selection) const;

    // "End": the last column with data, and with "Ctrl" the last row, too.
    CellPosition endOfData(CellPosition from, bool isFar) const;
    // "Ctrl" and an arrow: to the end of the filled cells, or over the gap to the next one.
    CellPosition edgeOfData(CellPosition from, int rows, int columns) const;
    // How far one gets at once: to the sheet's end, or behind it where its last row or column isn't free.
    CellPosition farthest() const;
    // Where a way that is longer than a step ends: not behind `farthest`, and on the way back at the names.
    CellPosition landing(CellPosition from, CellPosition to) const;

    // "Enter" goes down (Qt::Vertical) and "Tab" across, through the cells of a block again and again ...
    CellPosition nextWithin(const Selection &block, CellPosition from, Qt::Orientation along,
                            bool back) const;
    // ... or to where the next row or column begins behind it. A whole table ends with its data. Nothing
    // before the first row or column.
    std::optional<CellPosition> nextBehind(Selection block, Qt::Orientation along, bool back) const;
};
