// A table of results. Row 0 and column 0 are its headers.
#pragma once

#include "document/argb.h"
#include "numerics/arrays.h"

#include <QTableView>

class QLabel;
class ResultGridModel;

class ResultGrid : public QTableView {
    Q_OBJECT

public:
    explicit ResultGrid(QWidget *parent = nullptr);

    void hideHeaders(); // then row 0 and column 0 are as the others

    // Both counts include the headers. All cells are empty then.
    void setSize(int rows, int columns);
    int rowCount() const;
    int columnCount() const;

    void setCell(int row, int column, const QString &text);
    void setCell(int row, int column, double value, int digits = 5); // general format
    // Everything at once.
    void setTable(const QStringList &rownames, const QStringList &colnames, const num::TarrayDD &values,
                  int digits = 5);
    QString cell(int row, int column) const;
    void setCellColor(int row, int column, Argb color);

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    void showChange(int row, int column);

    ResultGridModel *cells;
    QLabel *corner; // the text of cell 0, 0
};

// Cells separated by TAB, rows ended by CR LF, headers included.
QString gridtotext(const ResultGrid &grid);
