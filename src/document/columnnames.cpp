#include "document/columnnames.h"

#include <QRegularExpression>

namespace {

// 28 for "28" and for "AB"; -1 for other names.
int ordinal(const Sheet &sheet, int column) {
    static const QRegularExpression counted("^([A-Z]{1,4}|[1-9][0-9]{0,7})$");
    if (column < firstDataColumn || column >= sheet.columnCount()) return -1;
    const QString &name = sheet.columnName(column);
    if (!counted.match(name).hasMatch()) return -1;
    if (name.front().isDigit()) return name.toInt();
    int number = 0;
    for (const QChar letter : name) number = 26 * number + letter.unicode() - u'A' + 1;
    return number;
}

// X, Y, Z in the place of A, B, C, with data after them: ours still follow, or the sheet is too narrow for
// them.
bool isBorrowedLetter(const Sheet &sheet, int column) {
    const QString &name = sheet.columnName(column);
    if (name.size() != 1 || name == defaultColumnName(column)) return false;
    bool borrowed = ordinal(sheet, column) > 2 * (sheet.columnCount() - firstDataColumn);
    for (int later = column + 1; later < sheet.columnCount() && !borrowed; ++later)
        borrowed = sheet.columnName(later) == name;
    return borrowed && column < sheet.used().column;
}

} // namespace

bool hasDefaultName(const Sheet &sheet, int column) {
    static const QRegularExpression anywhere("^([A-Z]?|[cr][0-9]+)$"); // "r7" is a transposed row
    if (anywhere.match(sheet.columnName(column)).hasMatch()) return !isBorrowedLetter(sheet, column);

    // "SD", a depth or a year is the user's. Ours count the grid's columns or the data's; after columns have
    // been inserted or removed they still count on from their neighbours.
    const int number = ordinal(sheet, column);
    if (number < 0 || number > 2 * sheet.columnCount()) return false;
    return number == column || number == column - firstDataColumn + 1
        || ordinal(sheet, column - 1) == number - 1 || ordinal(sheet, column + 1) == number + 1;
}
