// A table of results. Row 0 and column 0 are its headers. A cell outside the table throws std::out_of_range.
#pragma once

#include "document/argb.h"
#include "numerics/arrays.h"
#include "windows/resultnumber.h"

#include <QTableView>

#include <concepts>
#include <functional>

class QLabel;
class ResultGridModel;

// A text, or a number that becomes text only when it is looked at. Integers are shown in full.
struct ResultCell {
    ResultCell() = default;
    ResultCell(QString text) : text(std::move(text)) {}
    ResultCell(const char *text) : text(text) {}
    ResultCell(double number, int digits = 5) : number(number), digits(digits) {}
    ResultCell(std::integral auto number) : ResultCell(static_cast<double>(number), allDigits) {}

    QString text;
    double number = 0;
    int digits = 0; // 0 for a text
};

inline ResultCell estimateCell(double estimate, double error, int digits = 5) {
    return {estimate, estimateDigits(estimate, error, digits)};
}

class ResultGrid : public QTableView {
    Q_OBJECT

public:
    explicit ResultGrid(QWidget *parent = nullptr);

    // ---- Its looks, which stay when it is filled anew ----

    void hideHeaders();                        // then row 0 and column 0 are as the others
    void hideHeaderColumn(bool hidden = true); // only column 0 is
    void turnHeadings(int columnWidth);        // upright, over narrow columns
    void setUndefined(const QString &word);    // for numbers that are missing or not finite; at first "NA"

    // Draws the cells that aren't headers, in place of their texts.
    using Painter = std::function<void(QPainter &, const QRect &, int row, int column)>;
    void setPainter(Painter painter);

    // The cells of this column are links, followed by a click or by Enter.
    void setLinks(int column, std::function<void(int row)> follow);

    // ---- Filling it. Counts include the headers. ----

    void setSize(int rows, int columns); // all cells are empty then

    // For tables that grow with the sheet: cells that are worked out when they are looked at, headers too,
    // and take no memory, where one that is set takes 48 bytes. setCell overrides them. The functions are
    // called until the next filling, by several threads when a large table is copied: they should own what
    // they read. Colour 0 is none.
    using Cells = std::function<ResultCell(int row, int column)>;
    using Colors = std::function<Argb(int row, int column)>;
    void setTable(int rows, int columns, Cells cellAt, Colors colorAt = {});
    void setTable(QStringList rownames, QStringList colnames, num::TarrayDD values, int digits = 5);
    // A square table with the names along both edges. `pairAt` counts them from 1, and gives the diagonal
    // too.
    void setPairs(const QStringList &names, Cells pairAt, Colors colorAt = {});

    void setCell(int row, int column, const ResultCell &content);
    void setCell(int row, int column, double value, int digits) { setCell(row, column, {value, digits}); }
    void setRow(int row, const QList<ResultCell> &contents, int firstColumn = 0);
    void setColumn(int column, const QString &heading, num::Values values, int digits = 5);
    void setTitleRow(int row, const QString &title); // bold, across all columns
    void setCellColor(int row, int column, Argb color);

    int rowCount() const;
    int columnCount() const;
    QString cell(int row, int column) const;
    Argb cellColor(int row, int column) const;

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    void showChange(int row, int column);

    ResultGridModel *cells;
    QLabel *corner; // the text of cell 0, 0
    bool turned = false;
    std::function<void(const QModelIndex &)> followLink;
};

// Cells separated by TAB, rows ended by CR LF, headers included.
QString gridtotext(const ResultGrid &grid);
