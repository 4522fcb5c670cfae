// The grid of the main window: shows the document's sheet and turns clicks and keys into the document's
// selection and edits.
#pragma once

#include "document/shownsheet.h"

#include <QTableView>

class CellDelegate;
class SheetHeader;
class SheetModel;

class SheetView : public QTableView {
    Q_OBJECT

public:
    explicit SheetView(Document &document, QWidget *parent = nullptr);

    void showRowAttributes(bool shown);
    void showColumnAttributes(bool shown);
    void setDragging(bool on); // headers: drag rows and columns instead of selecting them
    void setBinary(bool on);

    ShownSheet shownSheet() const;
    Selection shownSelection() const { return shownSheet().shownPart(document.selection()); }

    void endEdit();                       // keeps what was typed
    void empty(const Selection &part);    // of what is selected
    void showChange(const Sheet &before); // what is new in the sheet, and what is selected
    void bringInSight(CellPosition cell); // from out of sight into the first row or column
    void selectAll() override;
    void selectWritten(Selection block); // "Enter" and "Tab" then go on behind it

protected:
    void setSelection(const QRect &rect, QItemSelectionModel::SelectionFlags command) override;
    QItemSelectionModel::SelectionFlags selectionCommand(const QModelIndex &index,
                                                         const QEvent *event) const override;
    void selectionChanged(const QItemSelection &selected, const QItemSelection &deselected) override;
    QModelIndex moveCursor(CursorAction action, Qt::KeyboardModifiers modifiers) override;
    using QTableView::edit;
    bool edit(const QModelIndex &index, EditTrigger trigger, QEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void keyboardSearch(const QString &) override {} // a key in a cell without meaning leads nowhere
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;

private:
    void connectHeaders();
    void showAttributes(bool shown, QHeaderView *header, int count, QScrollBar *bar);
    void refresh();
    void restoreWidths();
    void rememberScrolling();
    void scrollTo(CellPosition first);
    using QTableView::scrollTo;

    void forgetWritten(); // "Enter" and "Tab" then stay in the selection
    void leaveHidden();
    CellPosition firstCell(const Selection &selection) const;
    void showSelection(bool scrolls = true);
    QItemSelection indexes(const Selection &selection) const;
    bool isInSight(const Selection &selection) const; // some of it
    void markSelection();
    void selectTo(CellPosition to, Selection::Mode mode);
    void setCurrent(CellPosition cell, bool scrolls = true);
    void moveTo(CellPosition cell);

    void pressBehind(int row, int column);
    void pressRow(int section);
    void enterRow(int section);
    void pressColumn(int section);
    void enterColumn(int section);

    bool move(const QKeyEvent &key);
    void extend(CursorAction action, Qt::KeyboardModifiers modifiers);
    void selectWhole(Qt::KeyboardModifiers modifiers);
    bool moveInSelection(Qt::Orientation along, bool back);
    void nextCell(bool back);
    void nextLine(bool back);

    void keepKeyboardIn(QWidget *editor);
    void leaveEdit(QKeyEvent *key);

    Document &document;
    SheetModel *cells;
    CellDelegate *delegate;
    SheetHeader *rowHeader, *columnHeader;
    QHash<Sheet::Key, int> widths; // of the columns that the user has resized
    CellPosition anchor, reach;    // where the selection began, and how far it was extended
    QList<int> selectedBefore;     // columns that stay selected while it is extended
    int lineStart = 0;             // the column where "Tab" began to fill a line; 0 without one
    bool isCellPressed = false;    // by the mouse
    bool dragging = false;
    bool synchronizing = false; // the selection is on its way between the view and the document
};
