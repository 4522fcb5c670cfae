// Small sheets written as texts: cells are separated by blanks and rows by " / ", "_" is an empty cell.
#pragma once

#include "document/edit.h"
#include "printtext.h"
#include "testdata.h"

inline Sheet table(const QString &text) {
    const QStringList rows = text.split(" / ");
    Sheet sheet(static_cast<int>(rows.size()), static_cast<int>(rows.first().count(u' ')) + 1);
    for (int i = 0; i < rows.size(); ++i) {
        const QStringList cells = rows[i].split(u' ');
        for (int j = 0; j < cells.size(); ++j)
            if (cells[j] != "_") sheet.setCell(firstDataRow + i, firstDataColumn + j, cells[j]);
    }
    return sheet;
}

// As far as there are data.
inline QString tableText(const Sheet &sheet) {
    const Sheet::Extent used = sheet.used();
    QStringList rows;
    for (int row = firstDataRow; row <= used.row; ++row) {
        QStringList cells;
        for (int column = firstDataColumn; column <= used.column; ++column)
            cells.append(sheet.cell(row, column).isEmpty() ? "_" : sheet.cell(row, column));
        rows.append(cells.join(u' '));
    }
    return rows.join(" / ");
}

// The result of a command, or its message.
inline QString tableText(const EditResult &result) {
    return result.message + (result.sheet ? tableText(*result.sheet) : QString());
}

inline Selection everything(const Sheet &sheet) {
    return Selection::cells(typeRow, colorColumn, sheet.rowCount() - 1, sheet.columnCount() - 1);
}

// A file of tests/data: columns separated by TAB below a line of names.
inline Sheet dataset(const QString &name) {
    QStringList lines = QString::fromStdString(testText(name.toStdString())).trimmed().split(u'\n');
    const QStringList names = lines.takeFirst().split(u'\t');
    Sheet sheet = table(lines.join(" / ").replace(u'\t', u' '));
    for (int i = 0; i < names.size(); ++i) sheet.setCell(nameRow, firstDataColumn + i, names[i]);
    return sheet;
}
