#include "windows/shared/firstvariables.h"

#include "windows/workspace.h"

QList<int> uncountedColumns(const Tmyarray &array) {
    const Sheet &sheet = workspace().document.sheet();
    QList<int> uncounted;
    QStringList aboutRows;
    for (const int column : workspace().document.selection().bounds(sheet).columns) {
        const QString type = sheet.type(column);
        if (sheet.isNumeric(column)) continue;
        if (column < array.datacolnums[1] && !aboutRows.contains(type))
            aboutRows.append(type);
        else
            uncounted.append(column);
    }
    return uncounted;
}

QString variablesTaken(const QString &kind, int count, const Tmyarray &array, const QList<int> &uncounted) {
    const QStringList names = array.colnames.mid(0, count);
    if (names.isEmpty() || uncounted.isEmpty()) return {};
    if (uncounted.first() > array.datacolnums[static_cast<int>(names.size())]) return {};
    return "Only columns of numbers count as " + kind + ": "
         + (names.size() > 5 ? names.first() + " to " + names.last() : names.join(", "));
}
