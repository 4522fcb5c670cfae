#include "formats/native.h"
#include "formats/reading.h"

#include <gtest/gtest.h>

static DocumentState read(const QByteArray &bytes, Notices &notices) {
    return readNative(bytes, DocumentState(), notices);
}

static DocumentState read(const QByteArray &bytes) {
    Notices notices;
    return read(bytes, notices);
}

TEST(NativeFile, HoldsTheWholeDocument) {
    DocumentState state;
    const char *texts[] = {".", "\"", "\"a\"", "\"a\" b", "<x>", " 1,5 ", "Ærø", "漢字", "a\"\"b"};
    for (int i = 0; i < static_cast<int>(std::size(texts)); ++i)
        state.sheet.setCell(firstDataRow + i, firstDataColumn + i, texts[i]);
    state.sheet.setCell(typeRow, 5, "Group");
    state.sheet.setCell(nameRow, 5, "");
    state.sheet.setCell(30, colorColumn, "#80FF0000"); // below and beside the data
    state.sheet.setCell(31, rowNameColumn, "<last>");
    state.sheet.setCell(nameRow, 28, "heading");
    state.decimals = 3;
    state.chart = {500, 12.5, 0, true, "Noto \"Sans\"", 9.5, 10, {}};
    state.chart.panels = {{"100", "A > B", 1, 2, 3, 0, true, false}, {"5 cm", "", 0, 0, 0, 1, false, true}};
    state.chart.shown = {0, 3, 2, 1};

    Notices notices;
    const DocumentState back = read(writeNative(state), notices);
    EXPECT_TRUE(notices.isEmpty());
    for (int row = typeRow; row < back.sheet.rowCount(); ++row)
        for (int column = colorColumn; column < state.sheet.columnCount(); ++column)
            EXPECT_EQ(back.sheet.cell(row, column), state.sheet.cell(row, column)) << row << ' ' << column;
    EXPECT_EQ(back.decimals, 3);
    EXPECT_EQ(back.chart, state.chart);
}

TEST(NativeFile, SheetOfHeadingsOrNothingIsRecognisedAgain) {
    EXPECT_TRUE(writeNative(DocumentState()).startsWith(":"));
}

TEST(NativeFile, ReadsWhatEarlierVersionsWrote) {
    // Windows-1252, a chart saved with decimal commas, quotes that were never meant as such.
    const DocumentState state = read(":\t\t\t-\tGroup\t\r\n\t\t\tLength\tSite\t\r\n"
                                     "Red\tPlus\tr1\t1,5\t\xC6r\xF8\t\r\n\tNone\t\t.\t\"a\" b\t7\r\n"
                                     "<decimals>2\r\n<image 9>x.png\r\n<unknown>\r\n"
                                     "<stratchart 400 12,5 0 -1 \"Arial\" 9 5 >\r\n"
                                     "<stratpanel 100 \"Title\" 0 1 2 0 0 -1  >\r\n");
    EXPECT_EQ(state.sheet.rowCount(), 40);
    EXPECT_EQ(state.sheet.cell(3, 5), QString("Ærø"));
    EXPECT_EQ(state.sheet.cell(4, 4), "");
    EXPECT_EQ(state.sheet.cell(4, 5), "\"a\" b");
    EXPECT_EQ(state.sheet.cell(4, 6), "7");
    EXPECT_EQ(state.sheet.rowName(39), "37");
    EXPECT_EQ(state.decimals, 3);
    EXPECT_EQ(state.chart.bottomlevel, 12.5);
    ASSERT_EQ(state.chart.panels.size(), 1);
    EXPECT_TRUE(state.chart.panels[0].levelsr);
}

TEST(NativeFile, WarnsWhenItsEndIsCutOff) {
    DocumentState state;
    for (int i = 0; i < 3; ++i)
        state.sheet.setCell(firstDataRow + i, firstDataColumn, QString::number(10.5 + i));
    const QByteArray file = writeNative(state);
    for (const int lost : {0, 2, 3, 6}) {
        Notices notices;
        read(file.chopped(lost), notices);
        EXPECT_EQ(notices.size(), lost > 2 ? 1 : 0) << lost; // a line end alone may be left out
    }
}

TEST(NativeFile, GrowsToTheLongestLine) {
    const DocumentState state = read(":\t\r\n" + QByteArray(40, '\t') + "last\r\n" + QByteArray(50, '\n'));
    EXPECT_EQ(state.sheet.columnCount(), 42);
    EXPECT_EQ(state.sheet.cell(nameRow, 41), "last");
    EXPECT_EQ(state.sheet.rowCount(), 53);
}

TEST(NativeFile, MayBeVeryLong) {
    const DocumentState state =
        read(":\t\t\t-\t\r\n\t\t\tx\t\r\n" + QByteArray("\t\t\t7\t\r\n").repeated(700'000));
    EXPECT_EQ(state.sheet.cell(700'002, firstDataColumn), "7");
}

TEST(NativeFile, KeepsLinesItCannotRead) {
    const QByteArray lines = "<image x>a.png\r\n<decimals>two\r\n<stratchart 400 deep 0 0 \"Arial\" 9 5 >\r\n"
                             "<stratpanel 100 \"Title\" 0 1 2 0 0 -1  >\r\n";
    Notices notices;
    const DocumentState state = read(":\t\r\n" + lines, notices);
    EXPECT_EQ(notices.size(), 4);
    EXPECT_TRUE(writeNative(state).endsWith(lines));

    // A picture may be out of reach for a while, until another takes its place.
    DocumentState moved = read(":\t\r\n<image 1>gone.png\r\n", notices);
    EXPECT_EQ(notices.size(), 5);
    EXPECT_TRUE(writeNative(moved).endsWith("<image 1>gone.png\r\n"));
    moved.images[0].path = "new.png";
    EXPECT_TRUE(writeNative(moved).endsWith("\t\r\n<image 1>new.png\r\n"));
}
