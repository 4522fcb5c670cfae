#include "windows/shared/fillgaps.h"

#include "numerics/statistics/descriptive.h"
#include "windows/notices.h"
#include "windows/selecteddata.h"

bool checkrows(const Tmyarray &array, const QString &advice) {
    const QString rows = emptyRows(array, advice);
    if (!rows.isEmpty()) refuse(rows);
    return rows.isEmpty();
}

bool checkvariables(const Tmyarray &array) {
    for (int j = 1; j <= array.numcolumns; ++j)
        if (std::ranges::all_of(array.arr.column(j), num::isMissing)) {
            refuse("No values for variable " + array.colnames[j - 1]);
            return false;
        }
    return checkrows(array);
}

bool fillgaps(Tmyarray &array, CellsOf cells) {
    if (!checkvariables(array)) return false;
    notice(replacedByMeans(unknownsOf(array), cells));
    return num::fillmissing(array.arr) == 0;
}
