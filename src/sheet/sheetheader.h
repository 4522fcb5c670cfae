// The sheet's row and column headers. They show the names, column types and row symbols, and let rows
// and columns be dragged to another place.
#pragma once

#include "document/document.h"

#include <QHeaderView>

class SheetHeader : public QHeaderView {
    Q_OBJECT

public:
    SheetHeader(Qt::Orientation orientation, const Document &document, QWidget *parent);

    void setDragging(bool on) { dragging = on; }
    // Row headers: from now on as wide as the names, within these limits, until the user drags their border.
    void followNames(int least, int most);

signals:
    void dropped(int from, int to); // grid rows or columns, never attributes
    void menuOpens(int section);    // one that isn't selected

protected:
    void paintSection(QPainter *painter, const QRect &rect, int section) const override;
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;

private:
    void fitNames();
    bool isSelected(int at) const;
    void selectForMenu(int section);
    int firstData() const { return orientation() == Qt::Vertical ? firstDataRow : firstDataColumn; }
    int edgeNear(int position) const;
    bool isOnBorder(const QMouseEvent &event) const;

    const Document &document;
    bool dragging = false;
    int dragged = 0;       // the grid row or column being dragged, 0 without one
    int edge = 0;          // it would be put before this one
    bool widening = false; // the column of row headers is being resized
    bool userWidth = false;
    int narrowest = 0, widest = 0;
};
