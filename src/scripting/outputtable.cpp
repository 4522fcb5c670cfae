/*
 * Holds the texts that scripts write to a table and hands them to the grid when flushed. `write`
 * goes through `setCounts`, which alone changes the size and checks the cell limit. Cells not
 * written to take no entry in the map, and `characters` keeps the sum of the stored lengths.
 */
#include "scripting/outputtable.h"

#include "scripting/engine/error.h"

namespace scripting {

namespace {

constexpr qint64 mostCells = 1'000'000, mostCharacters = 50'000'000;

} // namespace

OutputTable::OutputTable() { hideHeaders(); }

void OutputTable::setCounts(qint64 rowCount, qint64 columnCount) {
    if (rowCount < 0 || columnCount < 0) fail("The size of the table cannot be negative");
    // Both counts are checked before their product, which therefore stays at 10^12 at most and
    // can't overflow.
    if (rowCount > mostCells || columnCount > mostCells || rowCount * columnCount > mostCells)
        fail("The table holds at most a million cells");
    if (rowCount < rows || columnCount < columns)
        std::erase_if(texts, [&](const auto &cell) {
            const auto &[place, text] = cell;
            const bool isOutside = place.first >= rowCount || place.second >= columnCount;
            if (isOutside) characters -= text.size();
            return isOutside;
        });
    rows = static_cast<int>(rowCount);
    columns = static_cast<int>(columnCount);
    changed = true;
}

void OutputTable::write(qint64 row, qint64 column, const QString &text) {
    if (row < 0 || column < 0) fail("The table's rows and columns are counted from 0");
    // The clamp lets the table grow but not shrink: in one of 3 rows, row 0 keeps 3 and row 5
    // makes 6. A huge row stops at `mostCells`, and the 1 added then takes it over the limit.
    setCounts(std::clamp<qint64>(row, rows - 1, mostCells) + 1,
              std::clamp<qint64>(column, columns - 1, mostCells) + 1);
    QString &cell = texts[{row, column}];
    const qsizetype total = characters - cell.size() + text.size();
    if (total > mostCharacters) fail("The table holds at most 50 million characters");
    characters = total;
    cell = text;
}

void OutputTable::flush() {
    if (!std::exchange(changed, false)) return;
    setTable(rows, columns, [this](int row, int column) {
        const auto found = texts.find({row, column});
        return found == texts.end() ? QString() : found->second;
    });
}

} // namespace scripting
