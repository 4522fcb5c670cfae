// The document's sheet for Qt's views, and an empty row and column behind it, which become a part of it when
// one goes there: as if it had no end, until it is full. The grid's header row and column are the view's
// headers, so model row 0 is grid row 1.
#pragma once

#include "document/document.h"

#include <QAbstractTableModel>

class SheetModel : public QAbstractTableModel {
    Q_OBJECT

public:
    explicit SheetModel(Document &document, QObject *parent);

    QModelIndex cell(int row, int column) const { return index(row - 1, column - 1); }
    QModelIndex cell(CellPosition at) const { return cell(at.row, at.column); }
    void refresh(); // after the document was replaced or has grown

    int rowCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : rows; }
    int columnCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : columns; }
    QVariant data(const QModelIndex &index, int role) const override;
    bool setData(const QModelIndex &index, const QVariant &value, int role) override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;
    Qt::ItemFlags flags(const QModelIndex &index) const override;

private:
    QString shownText(int row, int column) const;
    void cellEdited(int row, int column);

    Document &document;
    int rows = 0, columns = 0;
};
