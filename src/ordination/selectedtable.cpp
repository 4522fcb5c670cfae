#include "ordination/selectedtable.h"

#include "windows/notices.h"
#include "windows/question.h"
#include "windows/shared/fillgaps.h"
#include "windows/shared/firstvariables.h"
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

std::optional<SplitTable> getsplittable(const QString &title, const QString &question, const QString &kind,
                                        CellsOf cells) {
    auto table = getfilledtable(1, 1, cells, byPlaceWithGroups);
    const auto first = table ? askInteger(title, question) : std::nullopt;
    if (!first) return std::nullopt;
    notice(variablesTaken(kind, std::max(*first, 0), *table, uncountedColumns(*table)));
    return SplitTable{std::move(*table), std::max(*first, 0)};
}

} // namespace ordination
