// The commands that give the data another shape.
#pragma once

#include "document/edit.h"

EditResult transpose(const Sheet &sheet);

// Every `size` columns (rows) become one row that holds all their values, row after row. It is named
// after the first of them. Refused when some would be left over.
EditResult groupColumns(const Sheet &sheet, int size);
EditResult groupRows(const Sheet &sheet, int size);

// Counts how often each pair of values occurs in the two selected columns.
EditResult contingencyTable(const Sheet &sheet, const Selection &selection);
// The same for the texts of the sheet's first two columns: the first gives the columns of the table.
EditResult valuePairsToMatrix(const Sheet &sheet);

// The selected columns once for each group, side by side.
EditResult stackGroups(const Sheet &sheet, const Selection &selection);
