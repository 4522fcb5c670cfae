#include "formats/writing.h"

#include "document/columnnames.h"
#include "document/numbertext.h"

#include <QRegularExpression>

Sheet::Extent dataExtent(const Sheet &sheet) {
    const Sheet::Extent extent = sheet.used();
    if (extent.row == 0) throw Unwritable{"The sheet holds no data"};
    return extent;
}

// "7", "r7", "G" or "c7", as new, inserted and transposed rows are called, wherever they have moved since.
static bool isAutomatic(const QString &name) {
    static const QRegularExpression automatic("^([rc]?\\d*|[A-Z]{1,2})$");
    return automatic.match(name).hasMatch();
}

Sheet::Extent tableExtent(const Sheet &sheet) {
    const Sheet::Extent data = sheet.used();
    int row = sheet.rowCount() - 1, column = sheet.columnCount() - 1;
    while (row > std::max(data.row, nameRow) && isAutomatic(sheet.rowName(row))) --row;
    while (column > std::max(data.column, rowNameColumn) && hasDefaultName(sheet, column)) --column;
    return {row, column};
}

QString writtenNumber(double value) { return generalNumber(value, 15, 1, Separator::Point); }

QByteArray joinLines(const QStringList &lines) {
    QByteArray bytes;
    for (const QString &line : lines) bytes += line.toUtf8() + "\r\n";
    return bytes;
}

QString fieldName(const QString &name, const char *splitting, int number) {
    if (name.isEmpty()) return QString::number(number);
    QString field = name;
    for (const char *c = splitting; *c; ++c) field.replace(QLatin1Char(*c), u'_');
    return field;
}
