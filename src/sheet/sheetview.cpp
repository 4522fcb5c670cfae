#include "sheet/sheetview.h"

#include "document/block.h"
#include "sheet/celldelegate.h"
#include "sheet/dragscroller.h"
#include "sheet/sheetheader.h"
#include "sheet/sheetmodel.h"

#include <QGuiApplication>
#include <QKeyEvent>
#include <QProxyStyle>
#include <QScopedValueRollback>
#include <QScrollBar>

// Rows are so high with fonts of the usual size; larger ones get more room.
static constexpr int defaultHeight = 20;
static constexpr int defaultWidth = 80;
static constexpr int attributeWidth = 100;

namespace {

// The usual grid lines are darker than the window, which can't be seen on dark cells.
class GridStyle : public QProxyStyle {
    int styleHint(StyleHint hint, const QStyleOption *option, const QWidget *widget,
                  QStyleHintReturn *data) const override {
        if (hint == SH_Table_GridLineColor && option
            && option->palette.color(QPalette::Base).lightness() < 128)
            return static_cast<int>(qRgb(110, 110, 110));
        return QProxyStyle::styleHint(hint, option, widget, data);
    }
};

} // namespace

SheetView::SheetView(Document &document, QWidget *parent)
    : QTableView(parent),
      document(document),
      cells(new SheetModel(document, this)),
      delegate(new CellDelegate(document, this)),
      rowHeader(new SheetHeader(Qt::Vertical, document, this)),
      columnHeader(new SheetHeader(Qt::Horizontal, document, this)) {
    setVerticalHeader(rowHeader);
    setHorizontalHeader(columnHeader);
    setModel(cells);
    setItemDelegate(delegate);
    setSelectionMode(ContiguousSelection);
    setEditTriggers(DoubleClicked | EditKeyPressed | AnyKeyPressed);
    setHorizontalScrollMode(ScrollPerPixel);
    setVerticalScrollMode(ScrollPerPixel);
    setWordWrap(false);
    auto *style = new GridStyle;
    style->setParent(this);
    setStyle(style);

    const double scale = std::max(1.0, (fontMetrics().height() + 4.0) / defaultHeight);
    const int height = qRound(scale * defaultHeight), width = qRound(scale * defaultWidth);
    rowHeader->setMinimumSectionSize(4);
    rowHeader->setDefaultSectionSize(height);
    rowHeader->followNames(width, 3 * width);
    columnHeader->setMinimumSectionSize(4);
    columnHeader->setDefaultSectionSize(width);
    columnHeader->setFixedHeight(height);
    for (int column = colorColumn; column < firstDataColumn; ++column)
        setColumnWidth(column - 1, qRound(scale * attributeWidth));
    showRowAttributes(false);
    showColumnAttributes(false);
    connectHeaders();
    for (QWidget *area : {viewport(), rowHeader->viewport(), columnHeader->viewport()})
        new DragScroller(area);

    connect(&document, &Document::editsEnding, this, &SheetView::endEdit);
    connect(&document, &Document::replaced, this, &SheetView::refresh);
    connect(&document, &Document::cellEdited, this, // "Undo" may change one out of sight
            [this](int row, int column) { scrollTo(cells->cell(row, column)); });
    connect(&document, &Document::selectionChanged, this, &SheetView::showSelection);
    connect(verticalScrollBar(), &QScrollBar::valueChanged, this, &SheetView::rememberScrolling);
    connect(horizontalScrollBar(), &QScrollBar::valueChanged, this, &SheetView::rememberScrolling);
    connect(delegate, &CellDelegate::left, this, [this](CellDelegate::Direction direction) {
        if (direction == CellDelegate::Direction::Down) addRowAfterLast();
        constexpr CursorAction moves[] = {MoveUp, MoveDown, MoveLeft, MoveRight};
        moveTo(QTableView::moveCursor(moves[static_cast<int>(direction)], {}));
    });
    connect(this, &QTableView::clicked, this, [this](const QModelIndex &index) {
        const Selection cell =
            Selection::cells(index.row() + 1, index.column() + 1, index.row() + 1, index.column() + 1);
        if (CellDelegate::offersList(index) && this->document.selection() == cell) edit(index);
    });
    showSelection();
}

void SheetView::connectHeaders() {
    // Undoes the table's own answers to clicks on headers: other selections, and sizes measured from the
    // contents.
    for (QHeaderView *header : {verticalHeader(), horizontalHeader()}) {
        disconnect(header, &QHeaderView::sectionPressed, this, nullptr);
        disconnect(header, &QHeaderView::sectionEntered, this, nullptr);
        disconnect(header, &QHeaderView::sectionHandleDoubleClicked, this, nullptr);
        connect(header, &QHeaderView::sectionHandleDoubleClicked, this,
                [header](int section) { header->resizeSection(section, header->defaultSectionSize()); });
    }
    connect(rowHeader, &QHeaderView::sectionPressed, this, &SheetView::pressRow);
    connect(rowHeader, &QHeaderView::sectionEntered, this, &SheetView::enterRow);
    connect(columnHeader, &QHeaderView::sectionPressed, this, &SheetView::pressColumn);
    connect(columnHeader, &QHeaderView::sectionEntered, this, &SheetView::enterColumn);
    connect(columnHeader, &QHeaderView::sectionResized, this, [this](int section, int, int width) {
        if (!synchronizing && section + 1 >= firstDataColumn)
            widths[document.sheet().columnKey(section + 1)] = width;
    });
    connect(rowHeader, &SheetHeader::dropped, this, [this](int from, int to) {
        Sheet sheet = document.sheet();
        sheet.moveRow(from, to);
        document.commit(std::move(sheet));
    });
    connect(columnHeader, &SheetHeader::dropped, this, [this](int from, int to) {
        Sheet sheet = document.sheet();
        sheet.moveColumn(from, to);
        document.commit(std::move(sheet));
    });
}

void SheetView::showRowAttributes(bool shown) {
    endEdit();
    const CellPosition first = document.state().firstVisible;
    for (int column = colorColumn; column < firstDataColumn; ++column) setColumnHidden(column - 1, !shown);
    if (shown) {
        horizontalScrollBar()->setValue(0);
        rememberScrolling();
    } else {
        scrollTo(first);
        leaveHidden();
    }
}

void SheetView::showColumnAttributes(bool shown) {
    endEdit();
    const CellPosition first = document.state().firstVisible;
    for (int row = typeRow; row < firstDataRow; ++row) setRowHidden(row - 1, !shown);
    if (shown) {
        verticalScrollBar()->setValue(0);
        rememberScrolling();
    } else {
        scrollTo(first);
        leaveHidden();
    }
}

void SheetView::setDragging(bool on) {
    dragging = on;
    rowHeader->setDragging(on);
    columnHeader->setDragging(on);
}

void SheetView::setBinary(bool on) {
    delegate->setBinary(on);
    viewport()->update();
}

CellPosition SheetView::firstShown() const {
    return {isRowHidden(typeRow - 1) ? firstDataRow : typeRow,
            isColumnHidden(colorColumn - 1) ? firstDataColumn : colorColumn};
}

Selection SheetView::shownSelection() const {
    Selection selection = document.selection();
    const CellPosition first = firstShown();
    selection.top = std::max(selection.top, first.row);
    selection.left = std::max(selection.left, first.column);
    selection.bottom = std::min(selection.bottom, document.sheet().rowCount() - 1);
    selection.right = std::min(selection.right, document.sheet().columnCount() - 1);
    return selection;
}

void SheetView::endEdit() {
    if (state() != EditingState) return;
    if (QWidget *editor = indexWidget(currentIndex())) {
        commitData(editor);
        QTableView::closeEditor(editor, QAbstractItemDelegate::NoHint);
    }
}

void SheetView::emptySelection() {
    Sheet sheet = emptied(document.sheet(), shownSelection());
    if (sheet != document.sheet()) document.commit(std::move(sheet));
}

void SheetView::selectAll() {
    endEdit();
    document.select(Selection::all(document.sheet()));
    horizontalScrollBar()->setValue(0);
    verticalScrollBar()->setValue(0);
}

void SheetView::refresh() {
    const CellPosition first = document.state().firstVisible;
    {
        const QScopedValueRollback guard(synchronizing, true);
        cells->refresh();
        restoreWidths();
        updateGeometries(); // or the scroll bars would still end where the old sheet did
    }
    showSelection();
    scrollTo(first);
}

// A column keeps its width wherever it moves.
void SheetView::restoreWidths() {
    const int width = columnHeader->defaultSectionSize();
    for (int column = firstDataColumn; column < document.sheet().columnCount(); ++column)
        setColumnWidth(column - 1, widths.value(document.sheet().columnKey(column), width));
}

void SheetView::rememberScrolling() { document.setFirstVisible({rowAt(0) + 1, columnAt(0) + 1}); }

void SheetView::scrollTo(CellPosition first) {
    if (first == CellPosition{rowAt(0) + 1, columnAt(0) + 1}) return;
    verticalScrollBar()->setValue(rowHeader->sectionPosition(first.row - 1));
    horizontalScrollBar()->setValue(columnHeader->sectionPosition(first.column - 1));
}

void SheetView::leaveHidden() {
    const Selection selection = document.selection();
    const CellPosition first = firstShown();
    if (selection.bottom < first.row || selection.right < first.column)
        document.select(Selection::cells(first.row, first.column, first.row, first.column));
}

// The document's selection, wherever it comes from, as the view shows it.
void SheetView::showSelection() {
    if (synchronizing) return;
    const QScopedValueRollback guard(synchronizing, true);
    const Selection &selection = document.selection();
    const Sheet &sheet = document.sheet();
    const int bottom = std::min(selection.bottom, sheet.rowCount() - 1);
    QItemSelection shown;
    for (int left = selection.left; left <= selection.right; ++left) {
        if (!selection.hasColumn(left)) continue;
        int right = left;
        while (right < selection.right && selection.hasColumn(right + 1)) ++right;
        shown.select(cells->cell(selection.top, left), cells->cell(bottom, right));
        left = right;
    }
    selectionModel()->select(shown, QItemSelectionModel::ClearAndSelect);

    // Selecting whole rows or columns must not scroll.
    CellPosition current{std::max(selection.top, firstShown().row),
                         std::max(selection.left, firstShown().column)};
    if (selection.mode == Selection::Mode::Columns) current.row = std::max(current.row, rowAt(0) + 1);
    if (selection.mode == Selection::Mode::Rows) current.column = std::max(current.column, columnAt(0) + 1);
    setAutoScroll(selection.mode == Selection::Mode::Cells);
    selectionModel()->setCurrentIndex(cells->cell(current.row, current.column),
                                      QItemSelectionModel::NoUpdate);
    setAutoScroll(true);
    anchor = current;
    rowHeader->viewport()->update();
    columnHeader->viewport()->update();
}

void SheetView::selectionChanged(const QItemSelection &selected, const QItemSelection &deselected) {
    QTableView::selectionChanged(selected, deselected);
    const QItemSelection selection = selectionModel()->selection();
    if (synchronizing || selection.isEmpty()) return;
    const QScopedValueRollback guard(synchronizing, true);
    const QItemSelectionRange &range = selection.first();
    document.select(
        Selection::cells(range.top() + 1, range.left() + 1, range.bottom() + 1, range.right() + 1));
    if (range.width() == 1 && range.height() == 1) anchor = {range.top() + 1, range.left() + 1};
    rowHeader->viewport()->update();
    columnHeader->viewport()->update();
}

void SheetView::setSelection(const QRect &rect, QItemSelectionModel::SelectionFlags command) {
    const QModelIndex to = indexAt(rect.bottomRight());
    if (!to.isValid()) return;
    if (!(command & QItemSelectionModel::Current)) anchor = {to.row() + 1, to.column() + 1};
    if (command == QItemSelectionModel::NoUpdate) return;
    const Selection block = Selection::cells(anchor.row, anchor.column, to.row() + 1, to.column() + 1);
    selectionModel()->select(
        QItemSelection(cells->cell(block.top, block.left), cells->cell(block.bottom, block.right)),
        QItemSelectionModel::ClearAndSelect);
}

QItemSelectionModel::SelectionFlags SheetView::selectionCommand(const QModelIndex &index,
                                                                const QEvent *event) const {
    if (!event || event->type() != QEvent::KeyPress) return QTableView::selectionCommand(index, event);
    const auto *key = static_cast<const QKeyEvent *>(event);
    const bool extends = key->modifiers() & Qt::ShiftModifier && key->key() != Qt::Key_Backtab;
    return extends ? QItemSelectionModel::SelectCurrent : QItemSelectionModel::ClearAndSelect;
}

void SheetView::pressRow(int section) {
    endEdit();
    if (dragging || section < 0) return; // beside the last one
    const bool extends = QGuiApplication::keyboardModifiers() & (Qt::ShiftModifier | Qt::ControlModifier)
                      && document.selection().mode == Selection::Mode::Rows;
    const int from = extends ? anchor.row : section + 1;
    document.select(Selection::ofRows(document.sheet(), from, section + 1));
    anchor.row = from;
}

void SheetView::enterRow(int section) {
    scrollTo(cells->cell(section + 1, columnAt(0) + 1));
    if (dragging) return;
    const int from = anchor.row;
    document.select(Selection::ofRows(document.sheet(), from, section + 1));
    anchor.row = from;
}

void SheetView::pressColumn(int section) {
    endEdit();
    if (dragging || section < 0) return; // beside the last one
    const int column = section + 1;
    const auto modifiers = QGuiApplication::keyboardModifiers();
    const Selection &selection = document.selection();
    const bool inColumns = selection.mode == Selection::Mode::Columns;
    selectedBefore.clear();
    if (inColumns && modifiers & Qt::ControlModifier) {
        selectedBefore = selection.columns;
        if (selectedBefore.size() > 1 && selectedBefore.removeOne(column)) {
            document.select(Selection::ofColumns(document.sheet(), selectedBefore));
            return;
        }
    }
    if (!inColumns || !(modifiers & Qt::ShiftModifier)) anchor.column = column;
    selectColumnsTo(column);
}

void SheetView::enterColumn(int section) {
    scrollTo(cells->cell(rowAt(0) + 1, section + 1));
    if (!dragging) selectColumnsTo(section + 1);
}

void SheetView::selectColumnsTo(int to) {
    const int from = anchor.column;
    QList<int> columns = selectedBefore;
    for (int column = std::min(from, to); column <= std::max(from, to); ++column)
        if (!columns.contains(column)) columns.append(column);
    document.select(Selection::ofColumns(document.sheet(), columns));
    anchor.column = from;
}

void SheetView::moveTo(const QModelIndex &index) {
    if (index.isValid()) selectionModel()->setCurrentIndex(index, QItemSelectionModel::ClearAndSelect);
}

// Typing goes on in the new row; else the next value would replace this one.
void SheetView::addRowAfterLast() {
    const QModelIndex current = currentIndex();
    if (current.row() + 1 < cells->rowCount()) return;
    document.addRow();
    moveTo(current);
}

// "Ctrl" and an arrow: to the end of the filled cells, or over the gap to the next one.
QModelIndex SheetView::edgeOfData(int rows, int columns) const {
    const Sheet &sheet = document.sheet();
    const CellPosition first = firstShown();
    int row = currentIndex().row() + 1, column = currentIndex().column() + 1;
    const auto isInside = [&](int r, int c) {
        return r >= first.row && r < sheet.rowCount() && c >= first.column && c < sheet.columnCount();
    };
    const auto isFilled = [&](int r, int c) { return isInside(r, c) && !sheet.cell(r, c).isEmpty(); };
    if (!isInside(row, column)) return {};
    const bool alongData = isFilled(row, column) && isFilled(row + rows, column + columns);
    while (isInside(row + rows, column + columns)) {
        if (alongData && !isFilled(row + rows, column + columns)) break;
        row += rows;
        column += columns;
        if (!alongData && isFilled(row, column)) break;
    }
    return cells->cell(row, column);
}

QModelIndex SheetView::moveCursor(CursorAction action, Qt::KeyboardModifiers modifiers) {
    if (modifiers & Qt::ControlModifier) {
        switch (action) {
        case MoveUp:
            return edgeOfData(-1, 0);
        case MoveDown:
            return edgeOfData(1, 0);
        case MoveLeft:
            return edgeOfData(0, -1);
        case MoveRight:
            return edgeOfData(0, 1);
        default:
            break;
        }
    }
    return QTableView::moveCursor(action, modifiers);
}

bool SheetView::edit(const QModelIndex &index, EditTrigger trigger, QEvent *event) {
    const bool editing = state() == EditingState;
    const bool begun = QTableView::edit(index, trigger, event);
    if (begun && !editing) delegate->setTyping(trigger == AnyKeyPressed);
    return begun;
}

void SheetView::closeEditor(QWidget *editor, QAbstractItemDelegate::EndEditHint hint) {
    QTableView::closeEditor(editor, QAbstractItemDelegate::NoHint);
    if (hint == QAbstractItemDelegate::EditNextItem) {
        if (currentIndex().column() + 1 == cells->columnCount()) addRowAfterLast();
        moveTo(QTableView::moveCursor(MoveNext, {}));
    }
    if (hint == QAbstractItemDelegate::EditPreviousItem) moveTo(QTableView::moveCursor(MovePrevious, {}));
}

void SheetView::keyPressEvent(QKeyEvent *event) {
    switch (event->key()) {
    case Qt::Key_Return:
    case Qt::Key_Enter:
        moveTo(QTableView::moveCursor(event->modifiers() & Qt::ShiftModifier ? MoveUp : MoveDown, {}));
        return;
    case Qt::Key_Delete:
    case Qt::Key_Backspace:
        emptySelection();
        return;
    default:
        QTableView::keyPressEvent(event);
    }
}
