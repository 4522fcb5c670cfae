/*
 * Helpers that turn a sheet's extent, numbers, lines and names into what the writers put out, with
 * UTF-8 text and CR LF line ends.
 */
#include "formats/writing.h"

#include "document/numbertext.h"

Sheet::Extent dataExtent(const Sheet &sheet) {
    const Sheet::Extent extent = sheet.used();
    if (extent.row == 0) throw Unwritable{"The sheet holds no data"};
    return extent;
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
    // With `splitting` " ," the name "a b,c" becomes "a_b_c". The loop stops at the string's
    // closing zero.
    for (const char *c = splitting; *c; ++c) field.replace(QLatin1Char(*c), u'_');
    return field;
}
