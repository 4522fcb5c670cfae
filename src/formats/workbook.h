// Excel workbooks (".xls", Excel 5 to 2003): the first sheet is read, one sheet is written.
#pragma once

#include "document/sheet.h"
#include "formats/delimited.h"

struct Workbook {
    struct Cell {
        int row, column; // from 0
        QString text;
    };
    QList<Cell> cells;
    bool isWhole = true; // the sheet has its end record

    bool startsWithTypes() const; // the first row holds column types, as in Darv's own workbooks
};

Workbook openWorkbook(const QByteArray &bytes);
Sheet readWorkbook(const Workbook &workbook, TableStart start);
QByteArray writeWorkbook(const Sheet &sheet);
