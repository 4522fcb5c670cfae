/*
 * Checks the commands that reshape a whole sheet: transposing, turning groups of rows or columns
 * into single rows, counting pairs, and stacking groups side by side. Sheets are written as short
 * texts, with "/" between rows and "_" for an empty cell, and the results are compared in the same
 * form. A command returns an EditResult; its message is a refusal if there is no sheet, and
 * otherwise a remark on what the user may have overlooked. Much of the file is about when such a
 * remark is due and when it would be a false alarm.
 */
#include "document/rearrange.h"
#include "document/refusals.h"
#include "document/tables.h"

#include <gtest/gtest.h>

namespace {

// Row names, a colon, then column names, as far as the sheet is in use; spare rows and columns at
// the end are left out.
QString names(const Sheet &sheet) {
    const Sheet::Extent used = sheet.used();
    QStringList rows, columns;
    for (int row = firstDataRow; row <= used.row; ++row) rows.append(sheet.rowName(row));
    for (int column = firstDataColumn; column <= used.column; ++column)
        columns.append(sheet.columnName(column));
    return rows.join(u' ') + " : " + columns.join(u' ');
}

TEST(Rearrange, Transpose) {
    Sheet sheet = table("1 2 3 / 4 _ 6");
    sheet.setCell(firstDataRow, colorColumn, "Red");
    const Sheet transposed = *transpose(sheet).sheet;
    EXPECT_EQ(tableText(transposed), "1 4 / 2 _ / 3 6");
    EXPECT_EQ(names(transposed), "A B C : 1 2");
    EXPECT_EQ(transposed.rowCount(), 7); // one more than the data need, named by its number
    EXPECT_EQ(transposed.rowName(6), "4");
    // Transposing twice must restore both the texts and the default names, letters for columns and
    // numbers for rows.
    const Sheet back = *transpose(transposed).sheet;
    EXPECT_EQ(tableText(back), tableText(sheet));
    EXPECT_EQ(names(back), names(sheet));
    EXPECT_FALSE(transpose(Sheet()).sheet);
}

TEST(Rearrange, TransposeTellsWhichLabelsAreDataNow) {
    Sheet sheet = table("1 12 a 1990 _ / 2 ? b 1991 _ / 3 7 c 1992 _");
    EXPECT_EQ(transpose(sheet).message, "");
    // These are B, C and E. Only B is reported: its labels are numbers and a "?", whereas C holds
    // letters and E is empty.
    for (const int column : {5, 6, 8}) sheet.setCell(typeRow, column, "Group");
    EXPECT_EQ(transpose(sheet).message, "B, which held labels, is a row of data now");
    sheet.setCell(typeRow, 7, "String");
    EXPECT_EQ(transpose(sheet).message, "B and D, which held labels, are rows of data now");
}

TEST(Rearrange, GroupsBecomeRows) {
    // Each group of three columns becomes a row, in which the parts from the old rows follow one
    // another: columns 1 to 3 give "1 2 3" from the first row and then "a b c" from the second.
    EXPECT_EQ(tableText(groupColumns(table("1 2 3 4 5 6 / a b c d e f"), 3)), "1 2 3 a b c / 4 5 6 d e f");
    EXPECT_EQ(tableText(groupColumns(table("1 2 3 / a b c"), 2)),
              "The 3 columns in use are no multiple of 2. Mark unknown values in their place with \"?\".");
    // The empty fourth row is not in use. Were it counted, four rows would divide by 2 and the
    // last specimen would be half empty without a word.
    EXPECT_EQ(tableText(groupRows(table("1 2 / 3 4 / 5 6 / _ _"), 2)),
              "The 3 rows in use are no multiple of 2. Mark unknown values in their place with \"?\".");
    EXPECT_EQ(tableText(groupColumns(table("1 2 / a b"), 3)), "There are only 2 columns");
    EXPECT_EQ(tableText(groupRows(table("1 2 / 3 4 / 5 6 / 7 8"), 2)), "1 2 3 4 / 5 6 7 8");
    EXPECT_FALSE(groupRows(table("1 2 / 3 4"), 0).sheet);
}

// With two rows for each specimen, a label column should not change its value within a pair. "Ann
// Ann, Bob Cat, Cat ?" has Bob and Cat in one row, as a missing row has shifted the rest. No
// remark is made if the labels show no such repetition, as when all differ or each pair holds the
// same two years.
TEST(Rearrange, TellsWhenSpecimensShareARow) {
    const QString advice =
        " share a row now. Where values are missing, undo this and insert \"?\" in their place";
    const struct {
        // An empty `sharing` stands for no message at all.
        const char *type, *labels, *sharing; // of two rows for each specimen
    } cases[] = {
        {"Group", "Ann Ann Bob Bob Cat Cat", ""},
        {"Group", "Ann Ann Bob Cat Cat ?", "A Bob and Cat"},
        {"Group", "Ann Ann Bob ? Cat Cat", ""},
        {"Group", "f f f m m m", "A f and m"},
        {"Group", "1990 2000 1990 2000 1990 2000", ""}, // points of time
        {"Group", "a b c d e f", ""},
        {"-", "7 7 8 8 9 9", ""},
        {"-", "7 7 8 9 9 ?", "A 8 and 9"},
        {"-", "3 3 5 6 7 9", ""},     // measurements
        {"-", "2 1 1 0 0 0 0 0", ""}, // a rare species
    };
    for (const auto &[type, labels, sharing] : cases) {
        // Puts each label in a row of its own.
        Sheet sheet = table(QString(labels).replace(" ", " / "));
        sheet.setCell(typeRow, firstDataColumn, type);
        EXPECT_EQ(groupRows(sheet, 2).message, *sharing ? sharing + advice : "") << labels;
    }
    Sheet sides = table("1 2 3 4 / 5 6 7 8");
    const char *const names[] = {"Ann", "Bob", "Bob", "Cat"};
    for (int i = 0; i < 4; ++i) {
        sides.setCell(nameRow, firstDataColumn + i, names[i]);
        // Both rows get the name Ann, so grouping the rows mixes no names, while the column pairs
        // are Ann with Bob and Bob with Cat. Only the first of these is told.
        sides.setCell(firstDataRow + i % 2, rowNameColumn, "Ann");
    }
    EXPECT_EQ(groupColumns(sides, 2).message, "Columns Ann and Bob" + advice);
    EXPECT_EQ(groupRows(sides, 2).message, "");
}

TEST(Rearrange, SpecimensKeepTheirNames) {
    Sheet sheet = table("1 2 3 4 / 1 2 3 4 / 1 2 3 4 / 1 2 3 4");
    const char *const labels[] = {"A1", "A2", "B1", "B2"};
    for (int i = 0; i < 4; ++i) sheet.setCell(firstDataRow + i, rowNameColumn, labels[i]);
    sheet.setCell(firstDataRow + 2, colorColumn, "Red");
    sheet.setCell(typeRow, firstDataColumn, "Group");
    // Adds a name past the four columns in use. The new fifth column must be called E, not take
    // over this name.
    sheet.growColumns(firstDataColumn + 5, [](int) { return QString("notes"); });
    const Sheet ofRows = *groupRows(sheet, 2).sheet;
    // Each old row fills four columns, so the second row of a pair begins at offset 4, and its
    // first column keeps the type Group.
    EXPECT_FALSE(ofRows.isNumeric(firstDataColumn + 4)); // the second row's labels
    EXPECT_EQ(ofRows.columnName(firstDataColumn + 4), "E");
    // A specimen takes the name and color of the first of its rows: rows 1 and 3 here, of which
    // the third is red.
    EXPECT_EQ(names(ofRows).section(" : ", 0, 0), "A1 B1");
    EXPECT_EQ(ofRows.cell(firstDataRow + 1, colorColumn), "Red");
    EXPECT_EQ(ofRows.rowName(firstDataRow + 2), "3");

    sheet.setCell(nameRow, firstDataColumn, "Pan x");
    const Sheet ofColumns = *groupColumns(sheet, 2).sheet;
    // The first group is named after its first column. The second begins with a column that has
    // only its default name, so it gets a number instead.
    EXPECT_EQ(names(ofColumns), "Pan x 2 : 1 2 3 4 5 6 7 8");
    EXPECT_TRUE(ofColumns.isNumeric(firstDataColumn)); // now it holds those of all columns
}

TEST(Rearrange, CountPairs) {
    Sheet observations = table("1 5 / 1 6 / _ 5 / 2 5");
    observations.setCell(firstDataRow + 1, colorColumn, "Red");
    observations.setCell(firstDataRow + 2, rowNameColumn, "Ann");
    const Sheet counts = *contingencyTable(observations, everything(observations)).sheet;
    // The third row lacks a value and is not counted. The pairs left are 1 with 5, 1 with 6 and 2
    // with 5, so value 1 gives the row "1 1" and value 2 gives "1 0".
    EXPECT_EQ(tableText(counts), "1 1 / 1 0");
    EXPECT_EQ(names(counts), "r1 r2 : c5 c6");
    EXPECT_EQ(counts.cell(firstDataRow + 1, colorColumn), "Black"); // of another row
    // The rows now stand for values, so the name Ann must not stay on the third one.
    EXPECT_EQ(counts.rowName(firstDataRow + 2), "3");
    EXPECT_EQ(contingencyTable(observations, everything(observations)).message, "");
    const Sheet binary = table("0 1 / 1 1");
    // Both columns hold 0 and 1, so the names r0, r1, c0 and c1 would not tell which is which.
    EXPECT_EQ(contingencyTable(binary, everything(binary)).message,
              "The rows are the values of A, the columns those of B");
    Sheet sites = table("x 1 5 n / y 2 5 m");
    sites.setCell(typeRow, firstDataColumn, "Group");
    sites.setCell(typeRow, firstDataColumn + 3, "String");
    // The whole sheet is selected, but only the two columns of numbers are counted. The types
    // Group and String must not stay behind on columns that now hold counts.
    const Sheet counted = *contingencyTable(sites, everything(sites)).sheet;
    for (const int column : {0, 3}) EXPECT_TRUE(counted.isNumeric(firstDataColumn + column));
    const Sheet one = table("1 / 2");
    EXPECT_EQ(tableText(contingencyTable(one, everything(one))),
              "Must select two columns; selected: 1 column of numbers");
    Sheet answers = table("f yes 5 / m no 6");
    // Takes the sheet by reference, so each call sees the types as they are by then.
    const auto refusal = [&] { return contingencyTable(answers, everything(answers)).message; };
    EXPECT_TRUE(refusal().startsWith("Invalid value") && refusal().endsWith(countsTexts));
    for (const int column : {4, 5}) answers.setCell(typeRow, column, "Group");
    EXPECT_EQ(refusal(), "Must select two columns; selected: 1 column of numbers, 2 Group columns. "
                             + QString(countsTexts));
    EXPECT_TRUE(valuePairsToMatrix(answers).question.startsWith("This counts pairs in the first two columns, "
                                                                + answers.columnName(4)));

    const Sheet matrix = *valuePairsToMatrix(table("a x / b x / a x / a y")).sheet;
    // Here the first column of the pairs gives the columns and the second the rows, the other way
    // round than in contingencyTable: a with x occurs twice, b with x and a with y once.
    EXPECT_EQ(tableText(matrix), "2 1 / 1 0");
    EXPECT_EQ(names(matrix), "x y : a b");
    EXPECT_FALSE(valuePairsToMatrix(Sheet()).sheet);
    // A question mark within a longer text is an ordinary label.
    EXPECT_EQ(valuePairsToMatrix(table("a x / b what?")).message, "");
    // Pairs are counted, not cells: the last has two question marks and adds one.
    EXPECT_EQ(valuePairsToMatrix(table("a x / ? x / a ? / ? ?")).message,
              "3 pairs hold a \"?\", which counts as a category");
    EXPECT_EQ(valuePairsToMatrix(table("a x / b _ / a x")).message,
              "1 pair holds an empty cell, which counts as a category");
    EXPECT_EQ(valuePairsToMatrix(table("a x / NA x / a _ / NA ?")).message,
              "3 pairs hold an empty cell or a \"?\" or \"NA\", which counts as a category");
    Sheet alike = table("\u00C6r\u00F8 x / \u00C6r\u00F8 x / \u00E6r\u00F8 x");
    // A no-break space at the end makes no new category, but a small first letter does, hence 2
    // and 1.
    alike.setCell(firstDataRow + 1, firstDataColumn, "\u00C6r\u00F8\u00A0");
    EXPECT_EQ(tableText(valuePairsToMatrix(alike)), "2 1");
}

TEST(Rearrange, StackGroups) {
    Sheet sheet = table("1 a 10 / 2 b 20 / _ a 30 / 4 ? 40");
    sheet.setCell(typeRow, 5, "Group");
    sheet.setCell(firstDataRow + 1, rowNameColumn, "Bob");
    const EditResult result = stackGroups(sheet, everything(sheet));
    EXPECT_EQ(result.message, "1 row of the group \"?\" left out");
    const Sheet stacked = *result.sheet;
    // Group a has the rows "1 10" and "_ 30", group b only "2 20". The shorter group is filled up
    // with empty cells, and the row of the unknown group is dropped and reported.
    EXPECT_EQ(tableText(stacked), "1 10 2 20 / _ 30 _ _");
    EXPECT_EQ(names(stacked), "1 2 : A (a) C (a) A (b) C (b)");
    // Column 5 was the Group column and now holds C (a), so its type must be reset.
    EXPECT_EQ(stacked.type(5), "-");
    EXPECT_EQ(stacked.findRow(sheet.rowKey(firstDataRow)), 0); // row 1 no longer is what it was
}

// Stacking puts the first row of each group side by side, then the second, and so on. If C has the
// values 7 8 in a but 8 7 in b, the first row would pair 7 with 8, which is told although C is not
// selected. With 7 8 9 against 7 9, sorting alone does not help, as b has no 8; a row with "?"
// must fill the gap. Nothing is told if b merely ends earlier, or if another column, such as D,
// already matches.
TEST(Rearrange, TellsWhenStackedRowsAreMispaired) {
    const QString again = "sort by C and stack again";
    const struct {
        const char *type, *sheet;
        QString message;
    } cases[] = {
        {"-", "a 1 7 / a 2 8 / b 3 7 / b 4 8", ""},
        {"-", "a 1 7 / a 2 8 / b 3 8 / b 4 7",
         "C 7 and 8 share a row now. To pair by C, undo this, " + again},
        {"-", "a 1 7 / a 2 8 / a 3 9 / b 4 7 / b 5 9",
         "C 8 and 9 share a row now. To pair by C, undo this, add rows with \"?\" for 1 missing pair of C and A, "
             + again},
        {"-", "a 1 7 / a 2 8 / a 3 9 / b 4 7 / b ? 8 / b 5 9", ""},
        {"-", "a 1 7 / a 2 8 / a 3 9 / b 4 7 / b 5 8", ""}, // nothing has moved
        {"-", "a 1 7 / a 2 8 / a 3 9 / b 4 9 / b 5 6", ""}, // measurements
        {"-", "a 1 7 / a 2 7 / b 3 8 / b 4 7", ""},
        {"-", "a 1 7 1 / a 2 8 2 / b 3 8 1 / b 4 7 2", ""}, // paired by D
        {"-", "a 1 _ / a 2 _ / b 2 _ / b 1 _", ""},         // ranks, which are stacked themselves
        {"String", "a 1 good / a 2 _ / a 3 _ / b 4 _ / b 5 good / b 6 _", ""},
        {"-", "? 1 7 / ? 2 8", "2 rows of the group \"?\" left out"},
        {"String", "a 1 x / a 2 y / ? 3 x / b 4 y / b 5 x",
         "1 row of the group \"?\" left out\nC x and y share a row now. To pair by C, undo this, " + again},
    };
    for (const auto &[type, text, message] : cases) {
        Sheet sheet = table(text);
        sheet.setCell(typeRow, 4, "Group");
        sheet.setCell(typeRow, 6, type);
        // Only the group and one column of numbers are stacked; C and D serve just to judge the
        // pairing.
        EXPECT_EQ(stackGroups(sheet, Selection::ofColumns(sheet, {4, 5})).message, message) << text;
    }

    Sheet named = table("a 1 / a 2 / b 3 / b 4");
    named.setCell(typeRow, 4, "Group");
    // Without a third column the row names are all there is to pair by: Ann of group a meets Bob
    // of group b.
    const char *const names[] = {"Ann", "Bob", "Bob", "Ann"};
    for (int i = 0; i < 4; ++i) named.setCell(firstDataRow + i, rowNameColumn, names[i]);
    EXPECT_EQ(
        stackGroups(named, everything(named)).message,
        "Rows Ann and Bob share a row now. To pair by name, undo this, copy the names into a column, sort "
        "by that and stack again");
}

TEST(Rearrange, StackedColumnsStayEquallyLong) {
    Sheet sheet = table("1 10 a / ? 20 a / 3 30 b / ? 40 b");
    sheet.setCell(typeRow, 6, "Group");
    // The "?" at the end of each group has to stay, or column A would become shorter than B and
    // its rows no longer match.
    EXPECT_EQ(tableText(*stackGroups(sheet, everything(sheet)).sheet), "1 10 3 30 / ? 20 ? 40");
}

// Name, color and symbol belong to a row of the old sheet, so they may stay only where the same
// row is still in the same place. With rows 3 to 5 selected the first three keep theirs and the
// fourth is reset. With rows 4 to 6 each moves up by one, and with the Group column included rows
// are put side by side, so all are reset.
TEST(Rearrange, StackedRowsKeepWhatIsTheirsWhereTheyStay) {
    Sheet sheet = table("1 10 x / 2 20 y / 3 30 x / 4 40 y");
    sheet.setCell(typeRow, 6, "Group");
    for (int i = 0; i < 4; ++i) {
        sheet.setCell(firstDataRow + i, rowNameColumn, QString("abcd").mid(i, 1));
        sheet.setCell(firstDataRow + i, colorColumn, "Red");
        sheet.setCell(firstDataRow + i, symbolColumn, "Star");
    }
    const struct {
        Selection selection;
        const char *names, *colors, *symbols;
    } cases[] = {
        {Selection::ofColumns(sheet, {5}), "a b c d", "Red Red Red Red", "Star Star Star Star"},
        {Selection::cells(3, 4, 5, 5), "a b c 4", "Red Red Red Black", "Star Star Star Dot"},
        {Selection::cells(4, 4, 6, 5), "1 2 3 4", "Black Black Black Black", "Dot Dot Dot Dot"},
        {everything(sheet), "1 2 3 4", "Black Black Black Black", "Dot Dot Dot Dot"},
    };
    for (const auto &c : cases) {
        const Sheet stacked = *stackGroups(sheet, c.selection).sheet;
        // The list starts with row 1, hence the shift by one.
        const auto column = [&](int k) { return stacked.column(k).sliced(firstDataRow - 1).join(u' '); };
        EXPECT_EQ(column(rowNameColumn), c.names);
        EXPECT_EQ(column(colorColumn), c.colors);
        EXPECT_EQ(column(symbolColumn), c.symbols);
    }
}

} // namespace
