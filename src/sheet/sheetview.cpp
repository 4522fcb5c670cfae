#include "sheet/sheetview.h"

#include "document/block.h"
#include "sheet/celldelegate.h"
#include "sheet/dragscroller.h"
#include "sheet/sheetheader.h"
#include "sheet/sheetmodel.h"

#include <QGuiApplication>
#include <QKeyEvent>
#include <QLineEdit>
#include <QProxyStyle>
#include <QScopedValueRollback>
#include <QScrollBar>

// Rows are so high with fonts of the usual size; larger ones get more room.
static constexpr int defaultHeight = 20;
static constexpr int defaultWidth = 80;
static constexpr int attributeWidth = 100;

namespace {

CellPosition positionOf(const QModelIndex &index) { return {index.row() + 1, index.column() + 1}; }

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
    connect(&document, &Document::selectionChanged, this, [this] { showSelection(); });
    connect(verticalScrollBar(), &QScrollBar::valueChanged, this, &SheetView::rememberScrolling);
    connect(horizontalScrollBar(), &QScrollBar::valueChanged, this, &SheetView::rememberScrolling);
    connect(delegate, &CellDelegate::left, this, &SheetView::leaveEdit);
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
    connect(rowHeader, &QHeaderView::sectionPressed, this,
            [this](int section) { !dragging || section < 0 ? pressRow(section) : endEdit(); });
    connect(rowHeader, &SheetHeader::menuOpens, this, &SheetView::pressRow);
    connect(rowHeader, &QHeaderView::sectionEntered, this, &SheetView::enterRow);
    connect(columnHeader, &QHeaderView::sectionPressed, this,
            [this](int section) { !dragging || section < 0 ? pressColumn(section) : endEdit(); });
    connect(columnHeader, &SheetHeader::menuOpens, this, &SheetView::pressColumn);
    connect(columnHeader, &QHeaderView::sectionEntered, this, &SheetView::enterColumn);
    connect(columnHeader, &QHeaderView::sectionResized, this, [this](int section, int, int width) {
        if (synchronizing || section + 1 < firstDataColumn) return;
        document.makeRoom(0, section + 1);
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
    showAttributes(shown, columnHeader, firstDataColumn - 1, horizontalScrollBar());
}

void SheetView::showColumnAttributes(bool shown) {
    showAttributes(shown, rowHeader, firstDataRow - 1, verticalScrollBar());
}

void SheetView::showAttributes(bool shown, QHeaderView *header, int count, QScrollBar *bar) {
    endEdit();
    const CellPosition first = document.state().firstVisible;
    for (int section = 0; section < count; ++section) header->setSectionHidden(section, !shown);
    if (shown) {
        bar->setValue(0);
        rememberScrolling();
    } else {
        scrollTo(first);
        leaveHidden();
    }
}

ShownSheet SheetView::shownSheet() const {
    return {document.sheet(),
            {isRowHidden(typeRow - 1) ? firstDataRow : typeRow,
             isColumnHidden(colorColumn - 1) ? firstDataColumn : colorColumn}};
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

void SheetView::refresh() {
    const CellPosition first = document.state().firstVisible;
    {
        const QScopedValueRollback guard(synchronizing, true);
        cells->refresh();
        restoreWidths();
        updateGeometries(); // or the scroll bars would still end where the old sheet did
    }
    leaveHidden();
    scrollTo(first);
    showSelection(false);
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

void SheetView::bringInSight(CellPosition cell) {
    const QRect place = visualRect(cells->cell(cell)), seen = viewport()->rect();
    if (place.bottom() < 0 || place.top() > seen.bottom())
        verticalScrollBar()->setValue(rowHeader->sectionPosition(cell.row - 1));
    if (place.right() < 0 || place.left() > seen.right())
        horizontalScrollBar()->setValue(columnHeader->sectionPosition(cell.column - 1));
}

// ---- The selection ----

void SheetView::selectAll() {
    endEdit();
    horizontalScrollBar()->setValue(0);
    verticalScrollBar()->setValue(0);
    document.select(Selection::all(document.sheet()));
}

void SheetView::selectWritten(Selection block) {
    block.isWritten = true;
    document.selectChanged(block);
}

void SheetView::forgetWritten() {
    Selection selection = document.selection();
    selection.isWritten = false;
    document.select(selection);
}

void SheetView::leaveHidden() {
    const Selection selection = document.selection(), shown = shownSelection();
    const CellPosition first = shownSheet().first;
    anchor = {std::max(anchor.row, first.row), std::max(anchor.column, first.column)};
    if (selection.bottom < first.row || selection.right < first.column)
        document.select(Selection::cells(shown.top, shown.left, shown.top, shown.left));
    else if (currentIndex().row() + 1 < first.row || currentIndex().column() + 1 < first.column)
        showSelection();
}

// Whole rows and columns begin where one looks at them: selecting them must not scroll.
CellPosition SheetView::firstCell(const Selection &selection) const {
    using enum Selection::Mode;
    CellPosition first = shownSheet().startOf(selection);
    if (selection.mode == Columns || selection.mode == All) first.row = std::max(first.row, rowAt(0) + 1);
    if (selection.mode == Rows || selection.mode == All)
        first.column = std::max(first.column, columnAt(0) + 1);
    while (first.column < selection.right && !selection.hasColumn(first.column)) ++first.column;
    return first;
}

// The document's selection, wherever it comes from, as the view shows it.
void SheetView::showSelection(bool scrolls) {
    if (synchronizing) return;
    const Selection &selection = document.selection();
    anchor = firstCell(selection);
    reach = {selection.bottom, anchor.column};
    while (selection.hasColumn(reach.column + 1)) ++reach.column;
    selectedBefore = selection.columns;
    selectedBefore.removeIf([this](int column) { return column <= reach.column; });
    markSelection();
    setCurrent(anchor, scrolls && selection.mode == Selection::Mode::Cells);
}

// After a command, "Undo" and "Redo" one sees where they have changed the sheet, and goes on there, as in
// every spreadsheet. Other cells stay selected, for the next analysis, while they are in sight, too: else the
// keys would work on them unseen. An empty cell always does, for the next value.
void SheetView::showChange(const Sheet &before) {
    const auto [changed, isCell, isBack] = document.changedPlace();
    const CellPosition shown = shownSheet().first;
    if (changed.bottom < shown.row || changed.right < shown.column) return;
    const Selection &selection = document.selection();
    const Selection values =
        isBack ? Selection::ofChange(before, document.sheet()).value_or(changed) : changed;
    const CellPosition first = firstCell(values);
    if (!isInSight(values)) {
        scrollTo(cells->cell(values.bottom, values.right)); // all of them, if there is room
        scrollTo(cells->cell(first));
    }
    const bool isFree = selection.isOneCell() && currentIndex().data(Qt::EditRole).toString().isEmpty();
    if (isCell ? !selection.contains(first.row, first.column) : !isFree && !isInSight(selection))
        document.select(isInSight(changed) ? changed : values);
    if (isCell) setCurrent(first);
}

QItemSelection SheetView::indexes(const Selection &selection) const {
    QItemSelection result;
    for (int left = selection.left; left <= selection.right; ++left) {
        if (!selection.hasColumn(left)) continue;
        int right = left;
        while (right < selection.right && selection.hasColumn(right + 1)) ++right;
        result.select(cells->cell(selection.top, left), cells->cell(selection.bottom, right));
        left = right;
    }
    return result;
}

bool SheetView::isInSight(const Selection &selection) const {
    return !visualRegionForSelection(indexes(selection)).isEmpty();
}

void SheetView::markSelection() {
    const QScopedValueRollback guard(synchronizing, true);
    selectionModel()->select(indexes(document.selection()), QItemSelectionModel::ClearAndSelect);
    rowHeader->viewport()->update();
    columnHeader->viewport()->update();
}

// Selects what lies between the anchor and this cell, or the whole rows or columns.
void SheetView::selectTo(CellPosition to, Selection::Mode mode) {
    const CellPosition last = shownSheet().last();
    to = {std::min(to.row, last.row), std::min(to.column, last.column)};
    Selection selection = Selection::cells(anchor.row, anchor.column, to.row, to.column);
    if (mode == Selection::Mode::Rows)
        selection = Selection::ofRows(document.sheet(), selection.top, selection.bottom);
    if (mode == Selection::Mode::Columns) {
        QList<int> columns;
        if (document.selection().mode == mode) columns = selectedBefore;
        for (int column = selection.left; column <= selection.right; ++column)
            if (!columns.contains(column)) columns.append(column);
        selection = Selection::ofColumns(document.sheet(), columns);
    }
    {
        const QScopedValueRollback guard(synchronizing, true);
        document.select(selection);
    }
    reach = to;
    markSelection();
    setCurrent(anchor, false);
}

void SheetView::selectionChanged(const QItemSelection &selected, const QItemSelection &deselected) {
    QTableView::selectionChanged(selected, deselected);
    lineStart = 0;
    const QItemSelection selection = selectionModel()->selection();
    if (synchronizing || selection.isEmpty()) return;
    const QScopedValueRollback guard(synchronizing, true);
    const QItemSelectionRange &range = selection.first();
    const CellPosition from = positionOf(range.topLeft()), to = positionOf(range.bottomRight());
    document.makeRoom(to.row, to.column);
    document.select(Selection::cells(from.row, from.column, to.row, to.column));
    if (from == to) anchor = reach = from;
    rowHeader->viewport()->update();
    columnHeader->viewport()->update();
}

void SheetView::setCurrent(CellPosition cell, bool scrolls) {
    setAutoScroll(false);
    selectionModel()->setCurrentIndex(cells->cell(cell), QItemSelectionModel::NoUpdate);
    setAutoScroll(true);
    if (scrolls) scrollTo(currentIndex()); // also where it was the current one already
}

void SheetView::moveTo(CellPosition cell) {
    const QModelIndex index = cells->cell(cell); // none behind a full sheet
    if (!index.isValid()) return;
    selectionModel()->select(index, QItemSelectionModel::ClearAndSelect); // also the current one
    setCurrent(cell);
}

// ---- The mouse ----

void SheetView::setSelection(const QRect &rect, QItemSelectionModel::SelectionFlags command) {
    const QModelIndex to = indexAt(rect.bottomRight());
    if (!to.isValid()) return;
    const CellPosition cell = positionOf(to);
    lineStart = 0; // also by a click on the current cell
    forgetWritten();
    if (!(command & QItemSelectionModel::Current)) anchor = cell;
    if (command == QItemSelectionModel::NoUpdate) return;
    reach = cell;
    const Selection block = Selection::cells(anchor.row, anchor.column, cell.row, cell.column);
    selectionModel()->select(
        QItemSelection(cells->cell(block.top, block.left), cells->cell(block.bottom, block.right)),
        QItemSelectionModel::ClearAndSelect);
}

QItemSelectionModel::SelectionFlags SheetView::selectionCommand(const QModelIndex &index,
                                                                const QEvent *event) const {
    if (event && event->type() == QEvent::KeyPress) return QItemSelectionModel::ClearAndSelect;
    if (event && event->type() == QEvent::MouseButtonPress) {
        const auto *press = static_cast<const QMouseEvent *>(event);
        // The table would add the cells between, or keep the block in which the cell lies.
        if (press->button() == Qt::LeftButton && !(press->modifiers() & Qt::ShiftModifier))
            return QItemSelectionModel::ClearAndSelect;
    }
    return QTableView::selectionCommand(index, event);
}

void SheetView::mousePressEvent(QMouseEvent *event) {
    const QPoint place = event->position().toPoint();
    isCellPressed = indexAt(place).isValid();
    if (isCellPressed) return QTableView::mousePressEvent(event);
    endEdit();
    pressBehind(rowAt(place.y()) + 1, columnAt(place.x()) + 1);
}

// A drag that leaves the cells selects up to the nearest one. An unsteady click selects no second cell.
void SheetView::mouseMoveEvent(QMouseEvent *event) {
    if (!isCellPressed) return QTableView::mouseMoveEvent(event);
    const QRect pressed = visualRect(cells->cell(reach)).marginsAdded({3, 3, 4, 4}); // and its grid lines
    if (state() != DragSelectingState && pressed.contains(event->position().toPoint())) return;
    const ShownSheet sheet = shownSheet();
    const QRect all = visualRect(cells->cell(sheet.first)) | visualRect(cells->cell(sheet.last()));
    const QPoint place = event->position().toPoint();
    QMouseEvent onCells(event->type(),
                        QPoint(std::clamp(place.x(), all.left(), all.right()),
                               std::clamp(place.y(), all.top(), all.bottom())),
                        event->globalPosition(), event->button(), event->buttons(), event->modifiers());
    QTableView::mouseMoveEvent(&onCells);
}

void SheetView::mouseReleaseEvent(QMouseEvent *event) {
    const bool isOnCells = state() == DragSelectingState || indexAt(event->position().toPoint()).isValid();
    QTableView::mouseReleaseEvent(event);
    if (!isOnCells) return;
    setCurrent(anchor, false); // it has followed the mouse
    update(currentIndex());    // Qt leaves this out while a drag scrolls
}

// Below and beside the cells there is no row or column (0).
void SheetView::pressBehind(int row, int column) {
    if (QGuiApplication::keyboardModifiers() != Qt::NoModifier) return;
    const CellPosition end = shownSheet().farthest();
    moveTo({row > 0 ? row : end.row, column > 0 ? column : end.column});
    lineStart = 0;
}

void SheetView::pressRow(int section) {
    endEdit();
    if (section < 0) return pressBehind(0, std::max(firstDataColumn, columnAt(0) + 1));
    document.makeRoom(section + 1, 0);
    const bool extends = QGuiApplication::keyboardModifiers() & Qt::ShiftModifier
                      && document.selection().mode == Selection::Mode::Rows;
    if (!extends) anchor = firstCell(Selection::ofRows(document.sheet(), section + 1, section + 1));
    selectTo({section + 1, anchor.column}, Selection::Mode::Rows);
}

void SheetView::enterRow(int section) {
    scrollTo(cells->cell(section + 1, columnAt(0) + 1));
    if (!dragging) selectTo({section + 1, anchor.column}, Selection::Mode::Rows);
}

void SheetView::pressColumn(int section) {
    endEdit();
    if (section < 0) return pressBehind(std::max(firstDataRow, rowAt(0) + 1), 0);
    document.makeRoom(0, section + 1);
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
    if (!inColumns || !(modifiers & Qt::ShiftModifier))
        anchor = firstCell(Selection::ofColumns(document.sheet(), {column}));
    selectTo({anchor.row, column}, Selection::Mode::Columns);
}

void SheetView::enterColumn(int section) {
    scrollTo(cells->cell(rowAt(0) + 1, section + 1));
    if (!dragging) selectTo({anchor.row, section + 1}, Selection::Mode::Columns);
}

// ---- Keys ----

QModelIndex SheetView::moveCursor(CursorAction action, Qt::KeyboardModifiers modifiers) {
    const ShownSheet sheet = shownSheet();
    const CellPosition from = positionOf(currentIndex());
    const bool isFar = modifiers & Qt::ControlModifier;
    const int rows = (action == MoveDown) - (action == MoveUp);
    const int columns = (action == MoveRight) - (action == MoveLeft);
    if (action == MoveEnd) return cells->cell(sheet.endOfData(from, isFar));
    if (isFar && action == MoveHome) return cells->cell(sheet.startOf(Selection::all(document.sheet())));
    if (isFar && (rows != 0 || columns != 0)) return cells->cell(sheet.edgeOfData(from, rows, columns));
    return QTableView::moveCursor(action, modifiers);
}

bool SheetView::move(const QKeyEvent &key) {
    static const QHash<int, CursorAction> moves{
        {Qt::Key_Up, MoveUp},     {Qt::Key_Down, MoveDown},   {Qt::Key_PageUp, MovePageUp},
        {Qt::Key_Left, MoveLeft}, {Qt::Key_Right, MoveRight}, {Qt::Key_PageDown, MovePageDown},
        {Qt::Key_Home, MoveHome}, {Qt::Key_End, MoveEnd}};
    if (!moves.contains(key.key())) return false;
    const CursorAction action = moves[key.key()];
    const bool isStep =
        action <= MoveRight && !(key.modifiers() & Qt::ControlModifier) && !key.isAutoRepeat();
    if (key.modifiers() & Qt::ShiftModifier) {
        extend(action, key.modifiers());
        return true;
    }
    const QModelIndex to = moveCursor(action, key.modifiers());
    if (action == MoveHome) horizontalScrollBar()->setValue(0); // else names could stay out of sight
    if (!to.isValid()) return true;
    moveTo(isStep ? positionOf(to) : shownSheet().landing(positionOf(currentIndex()), positionOf(to)));
    return true;
}

// The selection reaches further, as cells or as whole rows or columns.
void SheetView::extend(CursorAction action, Qt::KeyboardModifiers modifiers) {
    const Selection::Mode mode = document.selection().mode;
    if (mode == Selection::Mode::All) return;
    const bool rows = mode == Selection::Mode::Rows, columns = mode == Selection::Mode::Columns;
    setCurrent({columns ? anchor.row : reach.row, rows ? anchor.column : reach.column}, false);
    const QModelIndex to = moveCursor(action, modifiers);
    selectTo(to.isValid() ? positionOf(to) : reach, mode);
    scrollTo(cells->cell(columns ? rowAt(0) + 1 : reach.row, rows ? columnAt(0) + 1 : reach.column));
}

// With the space bar, as in spreadsheets.
void SheetView::selectWhole(Qt::KeyboardModifiers modifiers) {
    const bool rows = modifiers & Qt::ShiftModifier, columns = modifiers & Qt::ControlModifier;
    if (rows && columns) return selectAll();
    selectTo(reach, rows ? Selection::Mode::Rows : Selection::Mode::Columns);
}

// "Enter" and "Tab" stay within what is selected, unless that is one cell, was pasted or is the whole table
// that a command has written. Whole columns have no end, and one whole row has none.
bool SheetView::moveInSelection(Qt::Orientation along, bool back) {
    using enum Selection::Mode;
    const CellPosition from = positionOf(currentIndex());
    const Selection block = shownSelection();
    if (block.isOneCell() || !block.contains(from.row, from.column)) return false;
    if (block.isWritten) {
        if (const auto next = shownSheet().nextBehind(block, along, back)) moveTo(*next);
        return true;
    }
    const bool isDown = block.mode == Columns || block.mode == All;
    const bool isAcross = block.mode == Rows && block.top == block.bottom;
    if (!back && ((isDown && from.row == block.bottom) || (isAcross && from.column == block.right))) {
        document.makeRoom(from.row + isDown, from.column + isAcross);
        markSelection();
    }
    setCurrent(shownSheet().nextWithin(shownSelection(), from, along, back));
    return true;
}

void SheetView::nextCell(bool back) {
    if (moveInSelection(Qt::Horizontal, back)) return;
    const CellPosition from = positionOf(currentIndex());
    const int start = lineStart == 0 ? from.column : lineStart;
    const int column = std::max(from.column + (back ? -1 : 1), shownSheet().first.column);
    moveTo({from.row, column});
    lineStart = std::min(start, column);
}

// "Enter" behind cells that "Tab" has filled goes to the start of the next line.
void SheetView::nextLine(bool back) {
    if (moveInSelection(Qt::Vertical, back)) return;
    const CellPosition from = positionOf(currentIndex()), first = shownSheet().first;
    const int row = from.row + (back ? -1 : 1);
    if (row >= first.row)
        moveTo({row, lineStart == 0 || back ? from.column : std::max(lineStart, first.column)});
}

void SheetView::keyPressEvent(QKeyEvent *event) {
    const bool shift = event->modifiers() & Qt::ShiftModifier;
    switch (event->key()) {
    case Qt::Key_Return:
    case Qt::Key_Enter:
        return nextLine(shift);
    case Qt::Key_Tab:
    case Qt::Key_Backtab:
        if (event->modifiers() & Qt::ControlModifier) {
            keepKeyboardIn(nullptr); // else Qt stops at the bars
            QAbstractScrollArea::focusNextPrevChild(event->key() == Qt::Key_Tab);
            return;
        }
        return nextCell(event->key() == Qt::Key_Backtab);
    case Qt::Key_Backspace:
        if (event->modifiers() != Qt::NoModifier) return scrollTo(currentIndex());
        [[fallthrough]];
    case Qt::Key_Delete:
        return empty(shownSelection());
    case Qt::Key_Space:
        if (shift || event->modifiers() & Qt::ControlModifier) return selectWhole(event->modifiers());
        break;
    default:
        if (move(*event)) return;
    }
    QTableView::keyPressEvent(event);
}

// ---- Editing ----

// While one scrolls with the mouse.
void SheetView::keepKeyboardIn(QWidget *editor) {
    for (QScrollBar *bar : {verticalScrollBar(), horizontalScrollBar()}) bar->setFocusProxy(editor);
}

bool SheetView::edit(const QModelIndex &index, EditTrigger trigger, QEvent *event) {
    if (state() == EditingState) return QTableView::edit(index, trigger, event);
    const bool typing = trigger == AnyKeyPressed;
    delegate->setTyping(typing);
    if (typing || trigger == EditKeyPressed) scrollTo(index); // a long block may begin out of sight
    if (!QTableView::edit(index, trigger, event)) return false;
    forgetWritten();
    auto *text = qobject_cast<QLineEdit *>(indexWidget(index));
    if (text && !typing) text->end(false); // else the next key would replace it all
    keepKeyboardIn(text);
    // A letter made with a dead key opens the editor, but the table doesn't hand it on.
    if (text && event && event->type() == QEvent::InputMethod
        && !static_cast<QInputMethodEvent *>(event)->commitString().isEmpty())
        QCoreApplication::sendEvent(text, event);
    return true;
}

void SheetView::endEdit() {
    if (state() != EditingState) return;
    if (QWidget *editor = indexWidget(currentIndex())) {
        const bool hasKeyboard = window()->focusWidget() == editor; // once this window is active again
        commitData(editor);
        QTableView::closeEditor(editor, QAbstractItemDelegate::NoHint);
        if (hasKeyboard) setFocus();
    }
}

// The key that ends an edit does what it does elsewhere, and "Tab" begins a line there.
void SheetView::leaveEdit(QKeyEvent *key) {
    if (key->key() == Qt::Key_Tab && lineStart == 0) lineStart = currentIndex().column() + 1;
    keyPressEvent(key);
}

void SheetView::empty(const Selection &part) {
    Sheet sheet = emptied(document.sheet(), part);
    if (sheet != document.sheet()) document.commitBlock(std::move(sheet), shownSelection());
    forgetWritten();
    if (!isInSight(document.selection())) scrollTo(currentIndex());
}
