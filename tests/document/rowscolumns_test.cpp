/*
 * Checks inserting, removing and sorting rows and columns, dropping those without information,
 * finding and replacing text, and the colors and symbols of groups. Each command takes a sheet
 * with a Selection and returns a changed copy or a message, so one sheet can serve several checks
 * in a row. Most cases compare short table texts, in which "_" is an empty cell and "/" ends a
 * row. They pin down how far a selection reaches, and what counts as empty, unknown or equal.
 */
#include "document/groupstyles.h"
#include "document/rowscolumns.h"
#include "document/search.h"
#include "document/tables.h"

#include <gtest/gtest.h>

namespace {

// The texts of one column from the first data row on. The list starts with row 1, so a row lies at
// its number less one.
QString column(const Sheet &sheet, int column) {
    return sheet.column(column).sliced(firstDataRow - 1).join(u' ');
}

TEST(RowsColumns, ANewRowCopiesNoOthers) {
    Sheet sheet(1000, 1);
    // Adds one row and returns where the cells of a data column are stored. The same address twice
    // means that they have not been moved to make room.
    const auto grown = [&] {
        sheet.growRows(sheet.rowCount() + 1, defaultRowName);
        return sheet.column(firstDataColumn).constData();
    };
    // Taken after a first growth, which may itself move the cells. The pointer is only compared,
    // never read through.
    const QString *const cells = grown();
    EXPECT_EQ(grown(), cells);
}

TEST(RowsColumns, Insert) {
    Sheet sheet = table("1 2 / 3 4");
    sheet.setCell(firstDataRow, colorColumn, "Red");
    sheet.setCell(firstDataRow, symbolColumn, "Star");
    // The selection is in row 4, the second data row. The new rows go above it and take color and
    // symbol from the row before them, while the old row keeps its name 2.
    const Sheet rows = *insertRows(sheet, Selection::cells(4, 4, 4, 5), 2).sheet;
    EXPECT_EQ(tableText(rows), "1 2 / _ _ / _ _ / 3 4");
    EXPECT_EQ(column(rows, rowNameColumn), "1 r2 r3 2");
    EXPECT_EQ(column(rows, colorColumn), "Red Red Red Black");
    EXPECT_EQ(column(rows, symbolColumn), "Star Star Star Dot");

    // The selection lies in the type row, yet the new row goes to the top of the data. No data row
    // precedes it there, so it gets the default color.
    const Sheet atTop = *insertRows(sheet, Selection::cells(1, 4, 1, 4), 1).sheet;
    EXPECT_EQ(column(atTop, colorColumn), "Black Red Black");

    const Sheet columns = *insertColumns(sheet, Selection::cells(3, 5, 3, 5), 1).sheet;
    EXPECT_EQ(tableText(columns), "1 _ 2 / 3 _ 4");
    EXPECT_EQ(columns.columnName(5), "c2");

    // With nothing selected and a count of zero there is nothing to insert, and no sheet comes
    // back.
    EXPECT_FALSE(insertRows(sheet, {}, 0).sheet);
    // The count fits into an int, so it is the limit on the sheet's size that has to refuse it.
    EXPECT_EQ(tableText(insertColumns(sheet, {}, 2'000'000'000)), Sheet::tooLarge);
}

TEST(RowsColumns, RemoveExactlyTheSelected) {
    const Sheet sheet = table("1 2 3 / 4 5 6 / 7 8 9");
    EXPECT_EQ(tableText(removeSelected(sheet, Selection::ofColumns(sheet, {4, 6}))), "2 / 5 / 8");
    EXPECT_EQ(tableText(removeSelected(sheet, Selection::ofRows(sheet, 3, 4))), "7 8 9");
    // A block of cells is no whole row or column, and column 3 holds the symbols. The second
    // selection is refused altogether, though column 4 alone could be removed.
    for (const Selection &others : {Selection::cells(3, 4, 4, 5), Selection::ofColumns(sheet, {3, 4})})
        EXPECT_EQ(tableText(removeSelected(sheet, others)),
                  "Select the data rows or columns to remove by their headers");
}

// Empty cells come last in both directions. Equal values keep their order in both, as 9 c and 9 e
// do, so descending is not simply ascending reversed. Texts follow the numbers when ascending, and
// "1,5" is read as a number.
TEST(RowsColumns, SortWholeRows) {
    const struct {
        const char *before, *ascending, *descending;
    } cases[] = {
        {"10 a / _ b / 9 c / -1 d / 9 e", "-1 d / 9 c / 9 e / 10 a / _ b", "10 a / 9 c / 9 e / -1 d / _ b"},
        {"x 1 / 1,5 2 / X 3 / 1.25 4", "1.25 4 / 1,5 2 / X 3 / x 1", "x 1 / X 3 / 1,5 2 / 1.25 4"},
    };
    for (const auto &c : cases) {
        const Sheet sheet = table(c.before);
        const Selection selection = Selection::ofColumns(sheet, {4});
        EXPECT_EQ(tableText(sortAscending(sheet, selection)), c.ascending);
        EXPECT_EQ(tableText(sortDescending(sheet, selection)), c.descending);
    }
    const Sheet sheet = table("3 / 1 / 2");
    const Sheet sorted = *sortDescending(sheet, everything(sheet)).sheet;
    // The values end up as 3 2 1, and each row brings its name along.
    EXPECT_EQ(column(sorted, rowNameColumn), "1 3 2");
    EXPECT_EQ(sorted.columnName(firstDataColumn), "A");
    // The row in place 4 holds the 1 and moves to place 5; its key still finds it there.
    EXPECT_EQ(sorted.findRow(sheet.rowKey(4)), 5);
    EXPECT_EQ(tableText(sortAscending(Sheet(), {})), "No data columns selected");
}

// Labels are ordered by number if all of them are numbers, apart from unknown and empty ones. A
// single "9a" makes it an order of texts, with 10 before 2. Labels of equal value but different
// spelling, such as 2 and 2.0, are kept apart, so that the rows of one group are not interleaved
// with those of another.
TEST(RowsColumns, SortLabels) {
    const struct {
        const char *before, *ascending, *descending;
    } cases[] = {
        {"U a / T b / C c / U d", "C c / T b / U a / U d", "U a / U d / T b / C c"}, // no nucleotides
        {"10 a / _ b / 2 c / ? d / 1,5 e / 1e1 f / -3 g", "-3 g / 1,5 e / 2 c / 10 a / 1e1 f / ? d / _ b",
         "? d / 1e1 f / 10 a / 2 c / 1,5 e / -3 g / _ b"},
        {"10 a / 2.0 b / 2 c / 2.0 d / 2 e", "2 c / 2 e / 2.0 b / 2.0 d / 10 a",
         "10 a / 2.0 b / 2.0 d / 2 c / 2 e"}, // groups stay together
        {"10 a / 2 b / 9a c", "10 a / 2 b / 9a c", "9a c / 2 b / 10 a"},
    };
    for (const auto &c : cases)
        for (const char *type : {"Group", "String"}) {
            Sheet labels = table(c.before);
            labels.setCell(typeRow, firstDataColumn, type);
            EXPECT_EQ(tableText(sortAscending(labels, everything(labels))), c.ascending);
            EXPECT_EQ(tableText(sortDescending(labels, everything(labels))), c.descending);
        }
    Sheet padded = table("10 a / 2 b / 9 c / 1 d");
    padded.setCell(typeRow, firstDataColumn, "Group");
    padded.setCell(firstDataRow + 1, firstDataColumn, " 2");
    padded.setCell(firstDataRow + 3, firstDataColumn, " ");
    // The blank before the 2 does not make it a text, since 9 still comes before 10. A cell
    // holding just a blank comes first here, unlike an empty one, which goes last.
    EXPECT_EQ(column(*sortAscending(padded, everything(padded)).sheet, firstDataColumn + 1), "d b c a");
}

// Unknown cells do not save a column: "0 ? 0" counts as all zero, and so does one of question
// marks only. A singleton has one cell that is not zero, be it 7 or a text. For constants, 2 and
// 2.0 are the same value.
TEST(RowsColumns, RemoveUninformative) {
    const Uninformative zero{.allZero = true}, missing{.allMissing = true}, singleton{.singleton = true},
        constant{.constant = true};
    const struct {
        const char *before;
        // In this order: what to drop among the rows, then among the columns.
        Uninformative rows, columns;
        const char *after;
    } cases[] = {
        {"0 ? 1 _ / ? ? 2 _ / 0 ? 3 5", {}, zero, "1 _ / 2 _ / 3 5"},
        {"0 ? 1 / ? ? 2", {}, missing, "0 1 / ? 2"},
        {"1 _ 2 / _ _ ? / 3 _ _", missing, missing, "1 2 / 3 _"}, // empty cells are unknown too
        {"0 0 4 / 7 a 4 / 0 0 5", {}, singleton, "4 / 4 / 5"},
        {"2 a a ? / 2.0 a b ? / _ a b ?", {}, constant, "a / b / b"},
        {"0 0 / 0 5 / 1 5", zero, {}, "0 5 / 1 5"},
        {"5 0 / 5 1 / 5 2", zero, constant, "1 / 2"}, // rows are judged without the column that has gone
        {"0 0 / 0 0", {}, {}, "0 0 / 0 0"},
    };
    for (const auto &c : cases)
        EXPECT_EQ(tableText(removeUninformative(table(c.before), c.rows, c.columns)), c.after) << c.before;
}

TEST(RowsColumns, LabelsAreNoValues) {
    Sheet sheet = table("0 0 0 _ / 0 0 3 note / 1 2 4 _ / 1 0 0 _");
    sheet.setCell(typeRow, 4, "Group");
    sheet.setCell(typeRow, 7, "String");
    // The last row has a 1 as its group, but its numbers are all zero, so it goes. The note does
    // not count either; the second row stays because of its 3.
    EXPECT_EQ(tableText(removeUninformative(sheet, {.allZero = true}, {})), "0 0 3 note / 1 2 4 _");
    // Now the second row goes, as 3 is its only value besides zeros. The note went with it, so its
    // column is out of use and no longer printed.
    EXPECT_EQ(tableText(removeUninformative(sheet, {.singleton = true}, {})), "0 0 0 / 1 2 4 / 1 0 0");
    Sheet labels = table("a / b");
    labels.setCell(typeRow, 4, "Group");
    // A sheet of labels alone has no values that could be missing, so no row may be dropped.
    EXPECT_EQ(tableText(removeUninformative(labels, {.allMissing = true}, {})), "a / b");
    EXPECT_EQ(tableText(removeUninformative(sheet, {}, {.singleton = true})),
              "0 0 _ / 0 3 note / 1 4 _ / 1 0 _");
}

TEST(Search, GoesOnFromTheLastCellFound) {
    const Sheet sheet = table("10 1 / 21 A / 1 _");
    // The first cell to be searched; what lies above or to the left of it is not found.
    const CellPosition data{firstDataRow, firstDataColumn};
    const auto found = [&](Search &search, const SearchText &text, Search::Direction direction) {
        const auto cell = search.find(sheet, text, data, direction);
        return cell ? sheet.cell(cell->row, cell->column) + '@' + QString::number(cell->column) : "none";
    };
    using enum Search::Direction;
    Search search;
    // The search goes down one column and then on to the next, and starts over after the last
    // match.
    for (const char *next : {"10@4", "21@4", "1@4", "1@5", "10@4"})
        EXPECT_EQ(found(search, {"1"}, Forward), next);
    EXPECT_EQ(found(search, {"1", false, true}, Forward), "1@4");
    EXPECT_EQ(found(search, {"1", false, true}, Forward), "1@5");
    // Turning round gives the cell found last once more, and only then the one before it.
    EXPECT_EQ(found(search, {"1", false, true}, Backward), "1@5");
    EXPECT_EQ(found(search, {"1", false, true}, Backward), "1@4");
    EXPECT_EQ(found(search, {"a", true}, Forward), "none");
    EXPECT_EQ(found(search, {"a"}, Forward), "A@5");
    // "Empty" is a word for empty cells, in capitals or not.
    EXPECT_EQ(found(search, {"Empty"}, Forward), "@5");
    EXPECT_EQ(found(search, {"Black"}, Forward), "none");
    // Starting from the attributes, the same search finds the default color.
    EXPECT_TRUE(search.find(sheet, {"Black"}, {typeRow, colorColumn}, Forward));
}

TEST(Search, ReplacesInSelectedCells) {
    const Sheet sheet = table("10 11 / _ a / A 1");
    const Selection first = Selection::ofColumns(sheet, {4}), all = everything(sheet);
    const Selection cells = Selection::cells(3, 4, 5, 5);
    const EditResult part = replaceSelected(sheet, first, {"1"}, "7");
    EXPECT_EQ(tableText(part.sheet.value()), "70 11 / _ a / A 1");
    // The message gives one example of a number that has become another one.
    EXPECT_TRUE(part.message.startsWith("10 has become 70. ")) << part.message.toStdString();
    const struct {
        const char *cells, *wanted, *by, *result, *told;
    } separators[] = {
        {"1.234 5", ".", "", "1234 5", ""}, // as advised
        {"0.5 7,1", ",", ".", "0.5 7.1", ""},
        {"0.5 .", ".", "0", "005 0", "0.5 has become 005. "}, // absent, in tables of vegetation
        {"0.5 .", ".", "", "05", "0.5 has become 05. "},
        {"0.5 n.d.", ".", "-", "0-5 n-d-", "0.5 has become 0-5. "},
    };
    for (const auto &[before, wanted, by, result, told] : separators) {
        const EditResult replaced =
            replaceSelected(table(before), Selection::cells(3, 4, 3, 5), {wanted}, by);
        EXPECT_EQ(tableText(replaced.sheet.value()), result);
        // Where `told` is empty there must be no message at all; otherwise just its beginning is
        // compared.
        EXPECT_TRUE(*told ? replaced.message.startsWith(told) : replaced.message.isEmpty())
            << replaced.message.toStdString();
    }
    const Selection cell = Selection::cells(3, 4, 3, 4);
    EXPECT_EQ(tableText(replaceSelected(sheet, cell, {"zz"}, "0")), "Not found in the selected cell");
    // Only the cell that is exactly 1 changes; 10 and 11 merely contain it.
    EXPECT_EQ(tableText(replaceSelected(sheet, cells, {"1", false, true}, "7")), "10 11 / _ a / A 7");
    EXPECT_EQ(tableText(replaceSelected(sheet, cells, {"a"}, "b")), "10 11 / _ b / b 1");
    EXPECT_EQ(tableText(replaceSelected(sheet, cells, {"empty"}, "0")), "10 11 / 0 a / A 1");
    EXPECT_EQ(tableText(replaceSelected(sheet, all, {"zz"}, "0")), "Not found");

    const Selection attributes = Selection::ofRows(sheet, typeRow, nameRow);
    // Types are replaced only if the selection keeps to the attribute rows. One that reaches into
    // the data, even a whole column, leaves them alone, or replacing "-" there would change the
    // type unnoticed.
    const std::pair<Selection, const char *> types[] = {{first, "Not found"},
                                                        {Selection::cells(1, 4, 3, 4), "Not found"},
                                                        {attributes, "Group"},
                                                        {Selection::cells(1, 4, 1, 4), "Group"}};
    for (const auto &[selection, type] : types) {
        const EditResult result = replaceSelected(sheet, selection, {"-"}, "Group");
        EXPECT_EQ(result.sheet ? result.sheet->type(4) : result.message, type);
    }
}

TEST(Search, WholeCellsMayHaveBlanksAroundTheText) { // as in "7.1, -999"
    const SearchText code{"-999", false, true};
    EXPECT_TRUE(code.matches(" -999"));
    EXPECT_FALSE(code.matches("-999 m"));
    // Ignoring blanks must not go so far that a search for a blank finds empty cells.
    EXPECT_FALSE((SearchText{" ", false, true}.matches("")));
}

TEST(Search, FillsWholeRowsAndColumnsAsFarAsTheData) {
    const Sheet sheet = table("1 _ _ _ / _ 2 _ _ / _ _ _ _");
    // The data take up two rows and two columns of a larger sheet. Whole rows and columns are
    // filled only that far, unless all the selected ones lie outside: column 6 alone is filled
    // beside both data rows. A block of cells is filled exactly as selected, even beyond the data.
    const std::pair<Selection, const char *> cases[] = {
        {Selection::all(sheet), "1 0 / 0 2"},
        {Selection::ofColumns(sheet, {5, 6}), "1 0 / _ 2"},
        {Selection::ofRows(sheet, 4, 5), "1 _ / 0 2"},
        {Selection::ofColumns(sheet, {6}), "1 _ 0 / _ 2 0"}, // a new column is begun this way
        {Selection::cells(4, 5, 5, 6), "1 _ _ / _ 2 0 / _ 0 0"},
    };
    for (const auto &[selection, filled] : cases)
        EXPECT_EQ(tableText(replaceSelected(sheet, selection, {"empty"}, "0")), filled);
}

TEST(Search, CellsOfBlanksAreEmpty) {
    Sheet sheet = table("5 / _ / 7 / _ / _");
    // These look empty but are not, so row 6 is still printed as a blank below the data. It stays
    // as it is both times: first it is not selected, then a selected column ends with the data in
    // row 5.
    for (const int row : {4, 6}) sheet.setCell(row, firstDataColumn, " ");
    EXPECT_TRUE(SearchText{"empty"}.matches(" "));
    EXPECT_EQ(tableText(replaceSelected(sheet, Selection::cells(3, 4, 5, 4), {"empty"}, "0")),
              "5 / 0 / 7 /  ");
    // The last one lies below the data.
    EXPECT_EQ(tableText(replaceSelected(sheet, Selection::ofColumns(sheet, {4}), {"empty"}, "0")),
              "5 / 0 / 7 /  ");
}

TEST(GroupStyles, ColorAndMarkRows) {
    Sheet sheet = table("1 a / 2 b / 3 a / 4 ?");
    sheet.setCell(typeRow, 5, "Group");
    sheet.setCell(4, colorColumn, "Red");
    sheet.setCell(5, symbolColumn, "Star");
    sheet.setCell(6, colorColumn, "Blue");
    QString message;
    const auto selected = getarray(sheet, everything(sheet), true, message);
    const QList<GroupStyle> styles = groupStyles(sheet, *selected);
    // The row with "?" belongs to no group. The lines below index into the list, so a wrong size
    // has to end the test here.
    ASSERT_EQ(styles.size(), 2);
    EXPECT_EQ(styles[1].color, "Red");
    EXPECT_EQ(styles[0].symbol, "Dot"); // the rows of group a differ
    // Groups count from 1 here, while `styles` counts from 0: this colors group a, the one at
    // styles[0]. Its rows 3 and 5 turn green, and the others keep their colors.
    const Sheet result = withGroupStyle(sheet, *selected, 1, colorColumn, "Green");
    EXPECT_EQ(column(result, colorColumn), "Green Red Green Blue");
    EXPECT_EQ(column(result, symbolColumn), "Dot Dot Star Dot");
}

} // namespace
