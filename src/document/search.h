// Finding and replacing texts in the sheet.
#pragma once

#include "document/document.h"
#include "document/edit.h"

struct SearchText {
    QString text; // "empty", in any letter case, stands for an empty cell
    bool matchCase = false;
    bool wholeCells = false;

    bool meansEmpty() const { return text.compare("empty", Qt::CaseInsensitive) == 0; }
    bool matches(const QString &cell) const;
};

// Remembers where it is in the sheet, so that each search goes on from the last one.
class Search {
public:
    enum class Direction { Forward, Backward };

    // Searches column by column. `first` is the first cell searched: attributes that are not shown lie before
    // it.
    std::optional<CellPosition> find(const Sheet &sheet, const SearchText &wanted, CellPosition first,
                                     Direction direction);

private:
    CellPosition next{typeRow, colorColumn};
};

EditResult replaceSelected(const Sheet &sheet, const Selection &selected, const SearchText &wanted,
                           const QString &replacement);
