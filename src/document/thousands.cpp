#include "document/thousands.h"

#include "document/numbertext.h"
#include "document/wording.h"

#include <QRegularExpression>

// Which sign may separate thousands: a comma, or a point where the comma is the user's decimal separator.
static QChar thousandsSeparator() { return decimalSeparator() == u',' ? u'.' : u','; }

// The column's first number with such a sign, if all of them may be thousands.
static QString thousandsIn(const Sheet &sheet, int column) {
    static const QRegularExpression thousands("^[+\\x{2212}-]?[1-9]\\d{0,2}[.,]\\d{3}$");
    const QChar separator = thousandsSeparator();
    QString first;
    for (int row = firstDataRow; row < sheet.rowCount(); ++row) {
        if (!sheet.cell(row, column).contains(separator)) continue;
        const QString cell = sheet.cell(row, column).trimmed();
        if (!readNumber(cell)) continue;
        if (!thousands.match(cell).hasMatch()) return {};
        if (first.isEmpty()) first = cell;
    }
    return first;
}

QString thousandsWarning(const Sheet &sheet, const Sheet &before) {
    QString example;
    QStringList names;
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column) {
        const bool isOld = column < before.columnCount();
        if (!sheet.isNumeric(column) || (isOld && sheet.column(column) == before.column(column))) continue;
        const QString number = thousandsIn(sheet, column);
        if (number.isEmpty() || (isOld && !thousandsIn(before, column).isEmpty())) continue;
        if (example.isEmpty()) example = number;
        names.append(sheet.columnName(column));
    }
    if (names.isEmpty()) return {};
    const QChar separator = thousandsSeparator();
    const QString sign = separator == u',' ? "comma" : "point";
    return "The " + sign + " in a number is read as a decimal " + sign + ": " + example + " is "
         + QString(example).replace(separator, decimalSeparator()) + ". If it separates thousands in "
         + listed(names) + ", select those cells and replace \"" + separator + "\" by nothing.";
}
