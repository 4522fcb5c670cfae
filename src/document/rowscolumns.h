// The commands that insert, remove and sort whole rows and columns.
#pragma once

#include "document/edit.h"

// The new ones stand in front of the selection.
EditResult insertRows(const Sheet &sheet, const Selection &selection, int count);
EditResult insertColumns(const Sheet &sheet, const Selection &selection, int count);

// Removes the rows or columns whose headers are selected. Refused for attributes and mere cells.
EditResult removeSelected(const Sheet &sheet, const Selection &selection);

// Rows are sorted by the first selected column: numbers by value, texts by their characters, empty cells
// last. Labels are texts unless all are numbers.
EditResult sortAscending(const Sheet &sheet, const Selection &selection);
EditResult sortDescending(const Sheet &sheet, const Selection &selection);

// Which rows or columns tell nothing and shall go.
struct Uninformative {
    bool allZero = false;
    bool allMissing = false;
    bool singleton = false; // one value other than zero
    bool constant = false;  // all values or texts equal
};
// Removes columns first, then what is uninformative in the rows that are left. Empty cells are unknown; what
// lies beyond the data stays. Labels, of Group and String columns, are neither zero nor other than zero, and
// don't count for their rows, which all stay where there is nothing else.
Sheet removeUninformative(Sheet sheet, const Uninformative &rows, const Uninformative &columns);
