#include "stratigraphy/unitary/constraintfile.h"

namespace stratigraphy::unitary {

Constraints readConstraints(const QString &text, int columns) {
    Constraints rows;
    for (const QString &line : QString(text).replace(u'\r', u'\n').split(u'\n')) {
        QStringList cells;
        for (const QString &token : line.split(line.contains(u'\t') ? u'\t' : u' '))
            if (const QString cell = token.trimmed(); !cell.isEmpty())
                cells.append(cell.startsWith(u'.') ? QString() : cell);
        if (cells.isEmpty()) continue;
        cells.resize(columns);
        rows.append(cells);
    }
    while (!rows.isEmpty() && rows.last()[0].isEmpty() && rows.last()[1].isEmpty()) rows.removeLast();
    return rows;
}

QByteArray writeConstraints(const Constraints &rows) {
    QString text;
    for (const QStringList &row : rows) {
        for (const QString &cell : row) text += (cell.isEmpty() ? "." : cell) + u'\t';
        text += "\r\n";
    }
    return text.toUtf8();
}

} // namespace stratigraphy::unitary
