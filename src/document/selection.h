// What the user has selected in the grid. The document keeps it, the view shows it, the hand-over reads it.
#pragma once

#include "document/sheet.h"

#include <optional>

struct Selection {
    enum class Mode { Cells, Rows, Columns, All };

    Mode mode = Mode::Cells;
    int top = firstDataRow, left = firstDataColumn; // grid rows and columns, both ends included
    int bottom = firstDataRow, right = firstDataColumn;
    QList<int> columns;     // Mode::Columns: those selected, ascending; left and right span them
    bool isWritten = false; // by "Paste" or a command, and not touched since: one goes on behind it

    static Selection cells(int top, int left, int bottom, int right);
    static Selection all(const Sheet &sheet);
    static Selection ofRows(const Sheet &sheet, int first, int last);
    static Selection ofColumns(const Sheet &sheet, QList<int> columns);
    // From the first to the last data cell that differs from `before`. Nothing where only attributes do.
    static std::optional<Selection> ofChange(const Sheet &before, const Sheet &sheet);

    // What is left of the selection in a sheet that has changed; what was whole stays whole.
    Selection fitted(const Sheet &sheet) const;
    // The same, on the columns that it had in `before` wherever they are now. Where none is left, or a block
    // of cells is torn apart, it stays in its place.
    Selection following(const Sheet &before, const Sheet &sheet) const;
    // On its rows, too, and those that are new among them. Nothing where it can't be selected any more.
    std::optional<Selection> found(const Sheet &before, const Sheet &sheet) const;

    bool isOneCell() const { return top == bottom && left == right; }
    bool hasColumn(int column) const;
    bool contains(int row, int column) const;

    // The selected data columns, and the bounds of the data cells in them that are not empty.
    QList<int> dataColumns(const Sheet &sheet) const;
    struct Bounds {
        int top = 0, bottom = 0, left = 0, right = 0;
        QList<int> columns; // those with such a cell
    };
    Bounds bounds(const Sheet &sheet) const;
    // Whole rows and columns end where the data do. Those that all lie beyond the data were chosen to be
    // filled.
    Selection withinData(const Sheet &sheet) const;

    bool operator==(const Selection &other) const { // of the same cells
        return mode == other.mode && top == other.top && left == other.left && bottom == other.bottom
            && right == other.right && columns == other.columns;
    }

private:
    std::optional<Selection> onItsColumns(const Sheet &before, const Sheet &sheet) const;
};
