// The selection as the ordinations take it. Nothing after an error box when it can't be used.
#pragma once

#include "document/wording.h"
#include "windows/selecteddata.h"

namespace ordination {

QString tooSmall(int rows, int columns); // "At least 2 rows and 3 columns required"

std::optional<Tmyarray> gettable(int leastRows, int leastColumns, ColumnUse use = withGroups);

// Such a table with the means of their columns in the empty cells.
std::optional<Tmyarray> getfilledtable(int leastRows, int leastColumns, CellsOf cells,
                                       ColumnUse use = withGroups);

// A table whose first columns, as many as the user says, are of another kind than the rest.
struct SplitTable : Tmyarray {
    int first = 0;

    int second() const { return numcolumns - first; }
};
std::optional<SplitTable> getsplittable(const QString &title, const QString &question,
                                        const std::array<QString, 2> &kinds, CellsOf cells);

} // namespace ordination
