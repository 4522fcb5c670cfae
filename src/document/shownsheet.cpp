#include "document/shownsheet.h"

#include <algorithm>

// Not in the lists before the names, which would swallow what is typed, unless one doesn't get farther.
static int behindLists(int at, int limit, int names) { return std::max(at, std::min(limit, names)); }

Selection ShownSheet::shownPart(Selection selection) const {
    selection.top = std::max(selection.top, first.row);
    selection.left = std::max(selection.left, first.column);
    while (selection.left < selection.right && !selection.hasColumn(selection.left)) ++selection.left;
    selection.bottom = std::min(selection.bottom, last().row);
    selection.right = std::min(selection.right, last().column);
    return selection;
}

CellPosition ShownSheet::startOf(const Selection &selection) const {
    const int top = std::max(selection.top, first.row), left = std::max(selection.left, first.column);
    const int column =
        behindLists(left, selection.right, top < firstDataRow ? firstDataColumn : rowNameColumn);
    return {behindLists(top, selection.bottom, column < firstDataColumn ? firstDataRow : nameRow), column};
}

CellPosition ShownSheet::endOfData(CellPosition from, bool isFar) const {
    const Sheet::Extent used = sheet.used();
    return {std::max(isFar ? used.row : from.row, first.row), std::max(used.column, first.column)};
}

CellPosition ShownSheet::edgeOfData(CellPosition from, int rows, int columns) const {
    const Selection all = shownPart(Selection::all(sheet));
    const auto isInside = [&](CellPosition at) { return all.contains(at.row, at.column); };
    const auto isFilled = [&](CellPosition at) {
        return isInside(at) && !sheet.cell(at.row, at.column).isEmpty();
    };
    const auto next = [&] { return CellPosition{from.row + rows, from.column + columns}; };
    const bool alongData = isFilled(from) && isFilled(next());
    while (isInside(next()) && isFilled(next()) == alongData) from = next();
    return isFilled(next()) ? next() : from;
}

CellPosition ShownSheet::farthest() const {
    const Sheet::Extent used = sheet.used();
    return {std::max({last().row, used.row + 1, firstDataRow}),
            std::max({last().column, used.column + 1, firstDataColumn})};
}

CellPosition ShownSheet::landing(CellPosition from, CellPosition to) const {
    const CellPosition end = farthest();
    const int row = std::min(behindLists(to.row, from.row, nameRow), end.row);
    const int column = std::min(behindLists(to.column, from.column, rowNameColumn), end.column);
    if (row >= firstDataRow || column >= firstDataColumn) return {row, column};
    // Nothing can be typed into the corner.
    if (to.column == from.column) return {firstDataRow, column};
    return {row, firstDataColumn};
}

CellPosition ShownSheet::nextWithin(const Selection &block, CellPosition from, Qt::Orientation along,
                                    bool back) const {
    const auto step = [back](int &place, int low, int high) { // false: it begins anew
        const bool inside = back ? place > low : place < high;
        place = inside ? place + (back ? -1 : 1) : back ? high : low;
        return inside;
    };
    const CellPosition start = startOf(block);
    const auto stepRow = [&] { return step(from.row, start.row, block.bottom); };
    const auto stepColumn = [&] {
        bool inside = true;
        do inside &= step(from.column, start.column, block.right);
        while (!block.hasColumn(from.column));
        return inside;
    };
    along == Qt::Horizontal ? stepColumn() || stepRow() : stepRow() || stepColumn();
    return from;
}

std::optional<CellPosition> ShownSheet::nextBehind(Selection block, Qt::Orientation along, bool back) const {
    if (block.mode == Selection::Mode::All) {
        const Sheet::Extent used = sheet.used();
        block = Selection::cells(firstDataRow, firstDataColumn, used.row, used.column);
    }
    CellPosition next{behindLists(block.top, block.bottom, nameRow),
                      behindLists(block.left, block.right, rowNameColumn)};
    if (along == Qt::Vertical)
        next.row = back ? block.top - 1 : block.bottom + 1;
    else
        next.column = back ? block.left - 1 : block.right + 1;
    if (next.row < first.row || next.column < first.column) return std::nullopt;
    return next;
}
