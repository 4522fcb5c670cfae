// Tables in text files, whose layout the user tells.
#pragma once

#include "document/sheet.h"
#include "formats/outcome.h"

enum class Delimiter { Tab, Whitespace, Comma };

// Where in the grid a table's first cell goes.
struct TableStart {
    int row = nameRow, column = rowNameColumn;
};

Delimiter delimiterOf(QStringView text); // as it looks
bool hasDelimiter(QStringView text, Delimiter delimiter);

Sheet readDelimited(QStringView text, Delimiter delimiter, TableStart start, Notices &notices);
