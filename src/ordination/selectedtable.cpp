/*
 * Reads the selection for the ordination windows, each function adding a step to the one before:
 * size and row checks, filling of empty cells, and a split into two kinds of columns. A failure at
 * one step skips the later ones and returns nothing.
 */
#include "ordination/selectedtable.h"

#include "windows/columnroles.h"
#include "windows/question.h"
#include "windows/shared/fillgaps.h"
#include "windows/unfitselection.h"

namespace ordination {

QString tooSmall(int rows, int columns) {
    return QString("At least %1 rows and %2 columns required").arg(rows).arg(columns);
}

std::optional<Tmyarray> gettable(int leastRows, int leastColumns, ColumnUse use) {
    auto table = getarray(use);
    if (table && (table->numrows < leastRows || table->numcolumns < leastColumns))
        return refuse(unfitColumns(tooSmall(leastRows, leastColumns)));
    return table && checkrows(*table) ? table : std::nullopt;
}

std::optional<Tmyarray> getfilledtable(int leastRows, int leastColumns, CellsOf cells, ColumnUse use) {
    auto table = gettable(leastRows, leastColumns, use);
    if (table && !fillgaps(*table, cells)) return std::nullopt;
    return table;
}

std::optional<SplitTable> getsplittable(const QString &title, const QString &question,
                                        const std::array<QString, 2> &kinds, CellsOf cells) {
    // Asks for no more than one cell, as the size needed depends on the split; callers check it
    // afterwards.
    auto table = getfilledtable(1, 1, cells, byPlaceWithGroups);
    const auto answer = table ? askInteger(title, question) : std::nullopt;
    if (!answer) return std::nullopt;
    // A negative answer counts as 0. One above the number of columns is kept and makes second()
    // negative, which the caller must refuse.
    const int first = std::max(*answer, 0);
    // Has to come before the return, which moves the table away.
    showRoles({{kinds[0], table->colnames.mid(0, first)}, {kinds[1], table->colnames.mid(first)}});
    return SplitTable{std::move(*table), first};
}

} // namespace ordination
