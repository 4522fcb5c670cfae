#include "harness/darv.h"
#include "windows/resulttext.h"
#include "windows/shared/anovatable.h"
#include "windows/shared/pairwisetable.h"
#include "windows/textview.h"

#include <QPainter>
#include <gtest/gtest.h>

namespace {

TEST(ResultGrid, ShowsWholeNumbersInFullAndAWordForWhatIsUndefined) {
    ResultGrid grid;
    grid.setSize(2, 5);
    grid.setRow(1, {"first", 123456, 123456.0, num::missing, INFINITY});
    grid.setCell(1, 0, "second");
    grid.setCell(0, 1, 0.123456, 2);
    EXPECT_EQ(gridtotext(grid), "\t0.12\t\t\t\r\nsecond\t123456\t1.2346E5\tNA\tNA\r\n");
    grid.setUndefined({});
    EXPECT_EQ(grid.cell(1, 3), "");
    EXPECT_THROW(grid.setCell(0, 5, 1), std::out_of_range);

    EXPECT_EQ(QString(ResultText(100, 2, "N/A") << 0.123 << " " << 5'000'000'000 << " " << NAN),
              "0.12 5000000000 N/A");
}

TEST(ResultGrid, WorksOutOnlyTheCellsThatAreLookedAt) {
    ResultGrid grid;
    int calls = 0;
    grid.setTable(100'000, 100'000, [&](int row, int column) {
        ++calls;
        return row - column;
    });
    grid.setCell(0, 0, "Corner");
    grid.grab();
    EXPECT_EQ(grid.cell(99'999, 9), "99990");
    EXPECT_EQ(grid.cell(0, 0), "Corner");
    EXPECT_EQ(grid.cell(0, 1), "-1");
    EXPECT_LT(calls, 100'000);
}

TEST(ResultGrid, WithoutAHeaderColumnTheViewBeginsAtColumnZero) {
    ResultGrid grid;
    grid.hideHeaderColumn();
    grid.setSize(3, 2);
    grid.setRow(0, {"x", "y"});
    grid.setTitleRow(1, "Title");
    grid.setRow(2, {1, 2});
    EXPECT_EQ(grid.model()->headerData(0, Qt::Horizontal).toString(), "x");
    EXPECT_EQ(grid.model()->index(1, 0).data().toString(), "1");
    EXPECT_EQ(grid.columnSpan(0, 0), 2);
    grid.setSize(3, 2);
    EXPECT_EQ(grid.columnSpan(0, 0), 1);
}

TEST(ResultGrid, PaintsCellsUnderTurnedHeadings) {
    ResultGrid grid;
    grid.turnHeadings(20);
    grid.setPainter([](QPainter &painter, const QRect &rect, int row, int column) {
        painter.fillRect(rect, row == 1 && column == 2 ? Qt::red : Qt::blue);
    });
    grid.setTable({"Site"}, {"Asaphus expansus", "Illaenus"}, {{1, 2}});
    grid.show();
    EXPECT_EQ(grid.columnWidth(0), 20);
    EXPECT_GT(grid.viewport()->y(), 80);
    const QImage cells = grid.viewport()->grab().toImage();
    EXPECT_EQ(cells.pixelColor(10, 10), Qt::blue);
    EXPECT_EQ(cells.pixelColor(30, 10), Qt::red);
}

// R: p.adjust(c(0.009, 0.02, 0.04, 0.3, 0.011), "holm") is 0.045, 0.06, 0.08, 0.3, 0.045.
TEST(PairwiseTable, MarksWhatEachDisplayFindsSignificant) {
    num::PairwiseTests tests(4); // 3 and 4 stay untested
    tests.set(1, 2, 7, 0.009);
    tests.set(3, 1, 6, 0.02);
    tests.set(1, 4, 5, 0.04);
    tests.set(2, 3, 4, 0.3);
    tests.set(2, 4, 3, 0.011);
    PairwiseTable table;
    table.setTests({"A", "B", "C", "D"}, tests);
    const auto shown = [&](PairwiseDisplay display) {
        table.setDisplay(display);
        QStringList cells;
        for (int i = 1; i <= 4; ++i)
            for (int j = i + 1; j <= 4; ++j) {
                EXPECT_EQ(table.cell(i, j), table.cell(j, i));
                cells << table.cell(i, j) + (table.cellColor(j, i) == significantColor ? "*" : "");
            }
        return cells.join(' ');
    };
    EXPECT_EQ(shown(PairwiseDisplay::Uncorrected), "0.009* 0.02* 0.04* 0.3 0.011* ");
    EXPECT_EQ(shown(PairwiseDisplay::Holm), "0.009* 0.02 0.04 0.3 0.011* ");
    EXPECT_EQ(shown(PairwiseDisplay::Bonferroni), "0.054 0.12 0.24 1 0.066 ");
    EXPECT_EQ(shown(PairwiseDisplay::Statistic), "7 6 5 4 3 ");
    EXPECT_EQ(table.cell(0, 2) + table.cell(3, 0) + table.cell(2, 2), "BC");
}

TEST(AnovaTable, EscapesLabelsAndHasNoPWithoutF) {
    const QString text = htmltotext(
        AnovaTable().effect("a<b>:", 10, 4, INFINITY, 0).error("Error:", 0, 0).total("Total:", 10, 4));
    EXPECT_EQ(text.simplified(),
              "Sum of sqrs df Mean square F p (same) a<b>: 10 4 2.5 N/A N/A Error: 0 0 N/A Total: 10 4");
}

} // namespace
