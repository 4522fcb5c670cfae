#include "document/document.h"

#include <QFileInfo>
#include <QImageReader>
#include <QSet>

#include <algorithm>

// With the state before the first of these changes, the history holds ten whole documents.
static constexpr int maximumWholeChanges = 9;
static constexpr double maximumBytes = 1e9;

SymbolImage loadSymbolImage(const QString &path) {
    if (!QFileInfo(path).isFile()) return {}; // a device or pipe would never end
    const QImage image = QImageReader(path).read();
    return image.isNull() ? SymbolImage() : SymbolImage{image, path};
}

DocumentState blankAfter(const DocumentState &open) {
    DocumentState state;
    state.images = open.images;
    state.decimals = open.decimals;
    state.dictionary = open.dictionary;
    return state;
}

void Document::commit(DocumentState next) {
    const bool isOther = next.identity != current.identity;
    next.selection = isOther ? Selection() : selection().following(sheet(), next.sheet);
    next.selection.isWritten = !isOther && selection().isWritten;
    place = {next.selection};
    remember(WholeChange{{current, selection()}, {next, next.selection}});
    show(next);
    if (isOther) emit opened();
}

void Document::commit(Sheet next) {
    DocumentState state = current;
    state.sheet = std::move(next);
    commit(std::move(state));
}

void Document::editCell(int row, int column, const QString &text) {
    const QString before = sheet().cell(row, column);
    writeCell(row, column, text);
    remember(CellChange{row, column, before, sheet().cell(row, column)});
}

void Document::commitBlock(Sheet next, const Selection &block) {
    Sheet typed = sheet();
    if (block.isOneCell() && block.top < typed.rowCount() && block.left < typed.columnCount()) {
        const QString text = next.cell(block.top, block.left);
        typed.setCell(block.top, block.left, text);
        if (typed == next) return editCell(block.top, block.left, text);
    }
    commit(std::move(next));
}

void Document::makeRoom(int row, int column) {
    if (row < sheet().rowCount() && column < sheet().columnCount()) return;
    if (!Sheet::fits(std::max(sheet().rowCount(), row + 1), std::max(sheet().columnCount(), column + 1)))
        return;
    current.sheet.growRows(row + 1, defaultRowName);
    current.sheet.growColumns(column + 1, defaultColumnName);
    current.selection = selection().fitted(sheet());
    emit grown();
}

void Document::setChart(const StratChart &chart) {
    const StratChart before = storedChart(current.chart, sheet()), after = storedChart(chart, sheet());
    current.chart = chart;
    if (before != after && !(before.panels.isEmpty() && after.panels.isEmpty())) setChanged(true);
}

void Document::remember(Change change) {
    history.erase(history.begin() + position, history.end());
    history.append(std::move(change));
    const auto isWhole = [](const Change &c) { return std::holds_alternative<WholeChange>(c); };
    auto whole = std::count_if(history.begin(), history.end(), isWhole);
    for (; whole > maximumWholeChanges || (whole > 1 && rememberedBytes() > maximumBytes); --whole)
        history.erase(history.begin(), std::find_if(history.begin(), history.end(), isWhole) + 1);
    position = history.size();
}

// Texts that cells share count once. Of a long column a sample will do.
static double bytesOf(const QList<QString> &cells) {
    constexpr double header = 32; // of a text, with what the allocation takes
    const qsizetype step = cells.size() / 100 + 1;
    QSet<const QChar *> counted;
    double bytes = 0;
    for (qsizetype i = 0; i < cells.size(); i += step) {
        bytes += sizeof(QString);
        if (cells[i].capacity() == 0 || counted.contains(cells[i].constData())) continue;
        counted.insert(cells[i].constData());
        bytes += header + static_cast<double>(sizeof(QChar)) * cells[i].capacity();
    }
    return bytes * step;
}

// What the sheets of the history take together. Columns that they share count once.
double Document::rememberedBytes() const {
    double bytes = 0;
    QSet<const QString *> counted;
    for (const Change &change : history) {
        const auto *whole = std::get_if<WholeChange>(&change);
        if (!whole) continue;
        for (const Sheet *sheet : {&whole->before.state.sheet, &whole->after.state.sheet})
            for (int column = colorColumn; column < sheet->columnCount(); ++column) {
                const QList<QString> &cells = sheet->column(column);
                if (counted.contains(cells.constData())) continue;
                counted.insert(cells.constData());
                bytes += bytesOf(cells);
            }
    }
    return bytes;
}

bool Document::undo() {
    if (position == 0) return false;
    Change &change = history[--position];
    if (const auto *cell = std::get_if<CellChange>(&change)) {
        writeCell(cell->row, cell->column, cell->before);
    } else {
        auto &whole = std::get<WholeChange>(change);
        restore(whole.before, whole.after);
    }
    return true;
}

bool Document::redo() {
    if (position == history.size()) return false;
    Change &change = history[position++];
    if (const auto *cell = std::get_if<CellChange>(&change)) {
        writeCell(cell->row, cell->column, cell->after);
    } else {
        auto &whole = std::get<WholeChange>(change);
        restore(whole.after, whole.before);
    }
    return true;
}

// What was selected since the last change, for the next analysis, is so in the next state, too. A single cell
// was merely clicked, but stays selected where the sheet does not change.
void Document::restore(Step &next, Step &last) {
    if (next.state.identity == current.identity) {
        next.state.firstVisible = current.firstVisible;
        if (selection() != last.state.selection && (!selection().isOneCell() || next.state.sheet == sheet()))
            next.state.selection =
                selection().found(sheet(), next.state.sheet).value_or(next.state.selection);
    }
    last.state = current; // the way back leads to here, however the sheet was looked at since
    last.state.selection.isWritten = last.selected.isWritten && last.selected == selection();
    place = {.selected = next.selected, .isBack = true};
    show(next.state);
}

void Document::show(const DocumentState &state) {
    const StratChart chart =
        state.identity == current.identity ? followed(current.chart, sheet(), state.sheet) : state.chart;
    current = state;
    current.chart = chart;
    changed = true;
    emit replaced();
    emit identityChanged();
}

void Document::writeCell(int row, int column, const QString &text) {
    place = {Selection::cells(row, column, row, column), true};
    current.sheet.setCell(row, column, text);
    emit cellEdited(row, column);
    setChanged(true);
}

void Document::setChanged(bool unsaved) {
    if (changed == unsaved) return;
    changed = unsaved;
    emit identityChanged();
}

void Document::setIdentity(const DocumentIdentity &identity) {
    *current.identity = identity;
    emit identityChanged();
}

void Document::selectChanged(const Selection &selection) {
    place.selected = selection;
    if (auto *change = std::get_if<WholeChange>(&history.last()))
        change->after.state.selection = change->after.selected = selection;
    select(selection);
}

void Document::select(const Selection &selection) {
    const bool isOther = current.selection != selection;
    current.selection = selection;
    if (isOther) emit selectionChanged();
}
