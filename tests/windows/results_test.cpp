#include "harness/darv.h"
#include "windows/resulttext.h"
#include "windows/shared/anovatable.h"
#include "windows/shared/pairwisetable.h"
#include "windows/shared/presencetable.h"
#include "windows/textview.h"

#include <QClipboard>
#include <QHeaderView>
#include <QMimeData>
#include <QPainter>
#include <QProxyStyle>
#include <QRegularExpression>
#include <QScreen>
#include <QScrollBar>
#include <QTest>
#include <QVBoxLayout>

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

TEST(ResultNumber, AnEstimateReachesTheSecondDigitOfItsError) {
    const struct {
        double estimate, error;
        const char *text;
    } cases[] = {
        {251.90312, 0.0014, "251.9031"},
        {-0.70812347, 2e-6, "-0.7081235"},
        {6643210.54, 3, "6643210.5"},
        {5.843333, 0.068, "5.8433"},
        {0.00123456, 7, "0.0012346"},
        {1 / 3.0, 1e-16, "0.33333"},
        {1 / 3.0, 0, "0.33333"},
        {1 / 3.0, NAN, "0.33333"},
        {0, 1, "0"},
        {INFINITY, 1, "NA"},
        {num::missing, 1, "NA"},
    };
    for (const auto &[estimate, error, text] : cases)
        EXPECT_EQ(estimateNumber(estimate, error).toStdString(), text);
    EXPECT_EQ(criterionNumber(26571.43, 4).toStdString(), "26571.4");
    EXPECT_EQ(interval({251.90123, 251.90456}).toStdString(), "(251.9012 251.9046)");
}

// Eight species against each other, `width` pixels wide.
static void showSpeciesTable(ResultGrid &grid, int width) {
    grid.setTable(9, 9, [](int row, int column) -> ResultCell {
        if (row == 0 || column == 0) return row == column ? "" : "Globigerinoides ruber alba";
        return row == 8 ? -7.695e-7 : 0.5;
    });
    grid.resize(width, 400);
    grid.show();
    QTest::qWait(20);
}

TEST(ResultGrid, ShortensNamesToKeepEveryNumberWhole) {
    ResultGrid wide, narrow;
    const int number = narrow.fontMetrics().horizontalAdvance("-7.695E-7") + 6;
    showSpeciesTable(wide, 2000);
    showSpeciesTable(narrow, 8 * number + 180);
    EXPECT_LE(narrow.horizontalHeader()->length(), narrow.viewport()->width());
    for (int column = 0; column < 8; ++column) EXPECT_GE(narrow.columnWidth(column), number);
    EXPECT_GT(narrow.horizontalHeader()->height(), wide.horizontalHeader()->height()); // wrapped
    EXPECT_GT(wide.columnWidth(0), wide.fontMetrics().horizontalAdvance(wide.cell(0, 1)));
}

TEST(ResultGrid, ShortenedNamesOfRowsKeepTheirEndsInEveryStyle) {
    class Style : public QProxyStyle {
        int pixelMetric(PixelMetric metric, const QStyleOption *option,
                        const QWidget *widget) const override {
            return metric == PM_HeaderMargin ? 20 : QProxyStyle::pixelMetric(metric, option, widget);
        }
    } wideMargins;
    const auto picture = [](QStyle *style, const QString &number) {
        ResultGrid grid;
        grid.verticalHeader()->setStyle(style);
        grid.verticalHeader()->setDefaultSectionSize(60);
        grid.setTable({"Kangerlussuaq fjord, outer station, sample " + number}, {"A"}, num::TarrayDD(1, 1));
        grid.show();
        QTest::qWait(20);
        return grid.verticalHeader()->grab().toImage();
    };
    for (QStyle *style : std::initializer_list<QStyle *>{QApplication::style(), &wideMargins})
        EXPECT_NE(picture(style, "1"), picture(style, "8"));
}

TEST(ResultGrid, TheEdgeOfADraggedColumnStaysWithTheMouse) {
    ResultGrid grid;
    showSpeciesTable(grid, 900);
    const auto edge = [&] { return grid.viewport()->x() + grid.columnViewportPosition(3); };
    const int start = edge(), width = grid.columnWidth(2);
    for (const int dragged : {40, 300, -20}) {
        grid.setColumnWidth(2, width + dragged);
        QTest::qWait(20);
        EXPECT_EQ(edge(), start + dragged);
    }
}

TEST(ResultGrid, WithoutHeadingsToDragALongTextGetsItsRoom) {
    const QString text = "Globigerinoides ruber alba against Neogloboquadrina";
    ResultGrid grid;
    grid.hideHeaders();
    grid.setTable(1, 1, [&](int, int) { return text; });
    grid.resize(700, 100);
    grid.show();
    QTest::qWait(20);
    EXPECT_GT(grid.columnWidth(0), grid.fontMetrics().horizontalAdvance(text));
}

TEST(ResultGrid, AStepOfScrollingAsksForLittleMoreThanWhatComesIntoView) {
    int asked = 0;
    ResultGrid grid;
    grid.setTable(3000, 3000, [&](int, int) { return ++asked; });
    grid.resize(400, 200);
    grid.show();
    QTest::qWait(20);
    asked = 0;
    grid.verticalScrollBar()->setValue(1);
    QTest::qWait(20);
    EXPECT_LT(asked, 500);
}

TEST(ResultGrid, WidensAColumnForANumberFarDown) {
    ResultGrid grid;
    grid.setTable(100'000, 2,
                  [](int row, int) { return ResultCell(row < 99'999 ? 1 : -1e-7 / 3, allDigits); });
    grid.show();
    grid.scrollToBottom();
    QTest::qWait(20);
    EXPECT_GT(grid.columnWidth(0), grid.fontMetrics().horizontalAdvance(grid.cell(99'999, 1)));
}

TEST(ResultGrid, MarksANumberThatItsEdgeCuts) {
    const auto picture = [](double value) {
        ResultGrid grid;
        grid.hideHeaders();
        grid.setTable(1, 1, [=](int, int) { return value; });
        grid.setFixedSize(grid.fontMetrics().horizontalAdvance("7.695") + 4, 100);
        grid.setFocusPolicy(Qt::NoFocus);
        grid.setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        return grid.grab().toImage();
    };
    EXPECT_NE(picture(7.695e-7), picture(7.6));
    EXPECT_EQ(picture(7.695e-7), picture(7.611e-7)); // both end in the mark before they differ
}

TEST(Window, OpensNoLargerThanTheScreen) {
    Window window("Large");
    window.resize(20'000, 300);
    window.show();
    EXPECT_LT(window.width(), window.screen()->availableSize().width());
    EXPECT_EQ(window.height(), 300);
}

TEST(Window, MovesUpOnceWhereTheScreenHasNoRoomToGrow) {
    class Counted : public Window {
    public:
        using Window::Window;
        int moves = 0;

    private:
        void moveEvent(QMoveEvent *) override { ++moves; }
    };
    const int end = QGuiApplication::primaryScreen()->availableGeometry().bottom();
    const struct {
        int bottom, grown, moves;
    } cases[] = {{end - 10, end, 1}, {end - 400, end - 100, 0}, {end + 100, end + 100, 1}};
    for (const auto &[bottom, grown, moves] : cases) {
        Counted window("Growing");
        auto *options = new QWidget;
        auto *layout = new QVBoxLayout(&window);
        layout->setContentsMargins({});
        layout->addWidget(options);
        window.resize(300, 200);
        window.show();
        window.move(50, window.y() + bottom - window.frameGeometry().bottom());
        window.moves = 0;
        options->setMinimumHeight(500);
        QTest::qWait(20);
        EXPECT_EQ(window.height(), 500);
        EXPECT_EQ(window.frameGeometry().bottom(), grown);
        EXPECT_EQ(window.moves, moves);
    }
}

// In Arial of size 12 the name is 146 units long.
TEST(PresenceDrawing, HasRoomForTheLongestName) {
    const QString name = "Neogloboquadrina dutertrei";
    const PresenceTable table{{name + name}, {name}, num::Matrix<Presence>(1, 1)};
    const auto number = [](const QString &svg, const char *before) {
        return QRegularExpression(before + QString(R"((-?\d+))")).match(svg).captured(1).toInt();
    };
    const QString ending = presenceDrawing(table);
    EXPECT_LE(number(ending, R"(viewBox=")"), 200 - 2 * 146);
    EXPECT_LE(number(ending, R"(viewBox="\S+ )"), 96 - 146);
    const QString beginning = presenceDrawing(table, {.nameX = 85, .namesEndThere = false});
    EXPECT_GE(number(beginning, R"(<line x1=")") - presenceWidth / 2, 85 + 2 * 146);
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

TEST(TextView, CopiesTablesAsTheyStand) {
    const QString html =
        "<b>Name<ind x=100>Value<ind x=200>df<ind x=300>p</b><br>"
        "A long name<ind x=100>1<ind x=200>2<ind x=300>3<br>B<ind x=100>4<ind x=300>5<br><br>"
        "p: <ind x=300>6<hr>a&lt;b<p align=\"center\">centred</p>";
    const QString text = "Name\tValue\tdf\tp\nA long name\t1\t2\t3\nB\t4\t\t5\n\np: \t6\na<b\ncentred\n";
    EXPECT_EQ(htmltotext(html), QString(text).replace('\n', "\r\n"));

    TextView view;
    view.setText(html);
    view.selectAll();
    QTest::keyClick(&view, Qt::Key_C, Qt::ControlModifier);
    const QMimeData &copied = *QGuiApplication::clipboard()->mimeData();
    EXPECT_EQ(copied.text(), text);
    EXPECT_FALSE(copied.hasHtml());
}

TEST(TextView, CopiesNamesOverTheirOwnValues) {
    const QString samples = "<i><b>A</b></i><ind x=200><i><b>B</b></i><br>N:<ind x=100>5<br>"
                            "Mean:<ind x=100>1<ind x=200>Mean:<ind x=310>2<br><br>t:<ind x=200>3";
    EXPECT_EQ(htmltotext(samples), "A\t\tB\r\nN:\t5\r\nMean:\t1\tMean:\t2\r\n\r\nt:\t3");
    const QString estimates = "<b>Data:<ind x=200>Deviation:</b><br><br>S:<ind x=100>5<ind x=200>1";
    EXPECT_EQ(htmltotext(estimates), "Data:\t\tDeviation:\r\n\r\nS:\t5\t1");
}

} // namespace
