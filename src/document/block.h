// Blocks of cells as text: cells separated by TAB, rows by line breaks, as spreadsheets put them on the
// clipboard.
#pragma once

#include "document/selection.h"

#include <memory>
#include <optional>

class QMimeData;

QString blockText(const Sheet &sheet, const Selection &selection);

// The sheet with the selected cells empty.
Sheet emptied(Sheet sheet, const Selection &selection);

// Of a whole table, not the empty rows and columns behind it, whose names "Copy" leaves out.
Selection withinTable(const Sheet &sheet, Selection selection);

struct Pasted {
    Sheet sheet;
    Selection block;               // the cells written
    bool becameAttributes = false; // some of what wasn't copied as such
    bool hasNamesAsData = false;   // as it seems: texts above numbers
};

// The sheet with the block written from this cell on, grown where it is too small and with default
// attributes where they were missing. Nothing when it would become too large.
std::optional<Pasted> pasted(Sheet sheet, const QString &block, int row, int column);

// For the clipboard: the block as text, and beside it the cells for Darv, which `pasted` gives back whatever
// they hold. A whole table replaces another one that is selected whole.
std::unique_ptr<QMimeData> copied(const Sheet &sheet, const Selection &selection);
std::optional<Pasted> pasted(Sheet sheet, const QMimeData &content, const Selection &at);
