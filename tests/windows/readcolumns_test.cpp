// Which data a window shows, and whether they are still in the sheet.
#include "document/edit.h"
#include "harness/darv.h"
#include "windows/columnroles.h"

#include <gtest/gtest.h>

namespace {

class ReadData : public testing::Test {
protected:
    ReadData() {
        darv.type("wid\tsite:Group\tlen\tage\tsex\n1\tN\t10\t5\t1\n2\tN\t20\t6\t2\n3\tS\t30\t7\t2\n");
    }

    void write(int row, const QString &column, const QString &text) {
        const Sheet &sheet = darv.document().sheet();
        int place = firstDataColumn;
        while (sheet.columnName(place) != column) ++place;
        darv.document().editCell(firstDataRow + row - 1, place, text);
    }
    template <class Change> void changeSheet(Change change) {
        Sheet sheet = darv.document().sheet();
        change(sheet);
        darv.document().commit(sheet);
    }

    Darv darv;
};

TEST_F(ReadData, AreUnchangedWhereverTheirColumnsAndRowsAre) {
    darv.selectColumns({"wid", "len"});
    const ReadColumns columns = ReadColumns::selected();
    const int first = firstDataRow, last = firstDataRow + 2;
    darv.selectCells(first, firstDataColumn, first + 1, firstDataColumn + 2);
    const ReadColumns block = ReadColumns::selected();
    darv.selectAll();
    const ReadColumns all = ReadColumns::selected();
    const auto areUnchanged = [&] {
        return std::vector{columns.areUnchanged(), block.areUnchanged(), all.areUnchanged()};
    };

    changeSheet([](Sheet &sheet) {
        sheet.insertColumns(firstDataColumn, 1, defaultColumnName);
        sheet.insertRows(firstDataRow, 2, defaultRowName);
        sheet.growRows(sheet.rowCount() + 1, defaultRowName);
    });
    EXPECT_FALSE(columns.areInPlace());
    write(1, "A", "7");
    EXPECT_EQ(areUnchanged(), (std::vector{true, true, true}));
    write(4, "age", "66");
    EXPECT_EQ(areUnchanged(), (std::vector{true, true, false}));
    darv.document().undo();
    write(5, "len", "33");
    EXPECT_EQ(areUnchanged(), (std::vector{false, true, false}));
    darv.document().undo();
    EXPECT_EQ(areUnchanged(), (std::vector{true, true, true}));
    for (const auto &[row, text] : {std::pair{6, "4"}, {nameRow - firstDataRow + 1, "length"}}) {
        write(row, "len", text);
        EXPECT_FALSE(columns.areUnchanged()) << text;
        darv.document().undo();
    }
    changeSheet([&](Sheet &sheet) { sheet.arrangeRows({last + 2, first + 3, first + 2}); });
    EXPECT_FALSE(columns.areUnchanged());
}

TEST_F(ReadData, StayInPlaceAboveRowsToGoOnIn) {
    const ReadColumns all = ReadColumns::selected();
    const int end = darv.document().sheet().rowCount();
    darv.document().makeRoom(end, 0);
    EXPECT_TRUE(all.areInPlace());
    const ReadColumns longer = ReadColumns::selected();
    changeSheet([end](Sheet &sheet) { sheet.removeRows(end, 1); });
    EXPECT_TRUE(longer.areInPlace());
    darv.document().makeRoom(end, 0);
    write(4, "len", "40");
    EXPECT_FALSE(all.areInPlace());
}

TEST_F(ReadData, DontChangeWithTextsThatTheAnalysisLeavesOut) {
    darv.type("wid\tsite:Group\tnote:String\n1\tN\t\n2\tS\tbroken\n\t\tseen in May\n");
    const ReadColumns all = ReadColumns::selected(), numbers = ReadColumns::used(0),
                      grouped = ReadColumns::used(1), noted = ReadColumns::used(0, {"note"});
    const auto areUnchanged = [&] {
        return std::vector{all.areUnchanged(), numbers.areUnchanged(), grouped.areUnchanged(),
                           noted.areUnchanged()};
    };
    write(3, "note", "");
    EXPECT_EQ(areUnchanged(), (std::vector{false, true, true, false}));
    darv.document().undo();
    write(1, "site", "S");
    EXPECT_EQ(areUnchanged(), (std::vector{false, true, false, true}));

    darv.selectCells(firstDataRow, firstDataColumn, firstDataRow + 1, firstDataColumn + 2);
    EXPECT_EQ(rolesLine({}, {}, ReadColumns::used(0)), "data: wid");
}

TEST_F(ReadData, AreNamedAsTheyStandInTheSheet) {
    const auto line = [](int groups = 0) { return rolesLine({}, {}, ReadColumns::used(groups)); };
    darv.selectAll();
    EXPECT_EQ(line(), "data: wid to sex");
    EXPECT_EQ(line(1), "data: wid to sex, groups: site");
    EXPECT_EQ(rolesLine({{"y", {"wid"}}, {"x", {"len", "age", "sex"}}}, "by rows", ReadColumns::used(1)),
              "y: wid, x: len to sex, groups: site; by rows");
    darv.selectColumns({"wid", "len", "sex"});
    EXPECT_EQ(line(), "data: wid, len and sex");
    darv.selectColumns({"wid", "len", "age"});
    EXPECT_EQ(line(), "data: wid to age");
    darv.selectCells(firstDataRow + 1, firstDataColumn, firstDataRow + 2, firstDataColumn);
    EXPECT_EQ(line(), "data: wid; only 2 rows, 2 to 3");
    darv.selectCells(firstDataRow + 1, firstDataColumn, firstDataRow + 1, firstDataColumn);
    EXPECT_EQ(line(), "data: wid; only row 2");

    darv.type("Genus:Group\tFamily:Group\tn\tOrder:Group\tClass:Group\na\tb\t1\tc\td\n");
    const QStringList levels{"Genus", "Order", "Class"};
    darv.selectColumns(levels + QStringList{"n"});
    EXPECT_EQ(rolesLine({{"levels", levels}}, {}, ReadColumns::used(3)), "levels: Genus, Order and Class");
}

} // namespace
