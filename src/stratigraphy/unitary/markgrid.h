// A table of black, grey and white cells, after some columns of texts.
#pragma once

#include "windows/resultgrid.h"
#include "windows/shared/presencetable.h"

namespace stratigraphy::unitary {

struct MarkTable {
    QString corner;
    PresenceTable marks;
    bool graded = false; // copied as 2 for black and 1 for grey; else as 1 for black or crossed

    struct Column {
        QString name;
        int width;
        QStringList texts;
    };
    QList<Column> leading = {};
};

class MarkGrid : public ResultGrid {
public:
    MarkGrid();

    void setMarks(MarkTable next, bool swapped = false); // rows and columns
    const PresenceTable &marks() const { return table.marks; }

private:
    QString textAt(int row, int column) const; // both as in the table
    void paintCell(QPainter &painter, const QRect &rect, int row, int column) const;

    MarkTable table;
    bool transposed = false;
};

} // namespace stratigraphy::unitary
