// The commands of the Edit and Transform menus, as a user meets them.
#include "harness/darv.h"
#include "sheet/sheetview.h"
#include "windows/columnroles.h"

#include <QApplication>
#include <QComboBox>
#include <QDir>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QRegularExpression>
#include <QTableWidget>
#include <QTest>
#include <QTextBrowser>

#include <gtest/gtest.h>

namespace {

QString column(Darv &darv, int column) {
    const Sheet &sheet = darv.document().sheet();
    return sheet.column(column).sliced(firstDataRow - 1).join(u' ').trimmed();
}

TEST(Commands, ChangeTheSheetInOneStep) {
    Darv darv;
    darv.type("A\tB\n1\t10\n10\t1\n100\t1000\n");
    darv.selectColumns({"A"});
    darv.choose("Transform", "Log");
    EXPECT_EQ(column(darv, 4), "0 1 2");
    darv.choose("Edit", "Undo");
    EXPECT_EQ(column(darv, 4), "1 10 100");

    darv.selectColumns({"B"});
    darv.choose("Edit", "Rearrange", "Sort ascending");
    EXPECT_EQ(column(darv, 4), "10 1 100");

    darv.answer("2");
    darv.choose("Edit", "Insert more rows ...");
    EXPECT_EQ(darv.document().sheet().rowCount(), 8);
    darv.choose("Edit", "Insert more rows ..."); // cancelled
    EXPECT_EQ(darv.document().sheet().rowCount(), 8);
    darv.answer("two");
    darv.choose("Edit", "Insert more rows ...");
    EXPECT_EQ(darv.messages().last(), "Invalid numerical value");

    darv.document().select(Selection::ofRows(darv.document().sheet(), 3, 7));
    darv.choose("Edit", "Remove");
    EXPECT_EQ(darv.document().sheet().rowCount(), firstDataRow + 1); // an empty one to go on in
    darv.answer("1");
    darv.choose("Edit", "Insert more rows ...");
    EXPECT_EQ(darv.document().sheet().rowCount(), firstDataRow + 2);
}

TEST(Commands, FindAndReplace) {
    Darv darv;
    darv.type("A\tB\n1\t10\n\t21\n5\t\n");
    OpenWindow find = darv.choose("Edit", "Find ...");
    find.set("Close when found", false);
    find.set("Find:", "1");
    find.press("Match whole cells only");
    QTest::keyClick(find->focusWidget(), Qt::Key_Return);
    EXPECT_EQ(darv.document().selection(), Selection::cells(3, 4, 3, 4));
    find.press("Match whole cells only");
    find.press("Find next");
    EXPECT_EQ(darv.document().selection(), Selection::cells(3, 5, 3, 5));
    find.set("Find:", "Black"); // the attributes are hidden
    find.press("Find next");
    EXPECT_EQ(darv.messages(), QStringList("Not found"));

    darv.selectAll();
    OpenWindow replace = darv.choose("Edit", "Replace ...");
    QTest::keyClicks(replace->findChild<QComboBox *>(), "e");
    EXPECT_EQ(replace.value("Find:"), "e"); // and not the "empty" of the list
    replace.set("Find:", "empty");
    replace.set("Replace by:", "0");
    replace.press("Replace");
    EXPECT_FALSE(replace.isShown());
    EXPECT_EQ(column(darv, 4) + " " + column(darv, 5), "1 0 5 10 21 0");
}

TEST(Commands, FindShowsWhatFollows) {
    Darv darv;
    Sheet sheet(1000, 100);
    sheet.setCell(900, 80, "here");
    darv.document().commit(sheet);
    OpenWindow find = darv.choose("Edit", "Find ...");
    find.set("Find:", "here");
    find.press("Find next");
    EXPECT_EQ(darv.document().state().firstVisible, (CellPosition{900, 80}));

    darv.mainForm().MainGrid->scrollToTop();
    find = darv.choose("Edit", "Find ...");
    find.set("Close when found", false);
    find.press("Find next"); // the same cell
    EXPECT_EQ(darv.document().state().firstVisible, (CellPosition{900, 80}));
}

TEST(Commands, WindowsRefuseToWriteOverNewData) {
    Darv darv;
    darv.type("Age\tValue\tNote\n0\t1\ta\n1\t3\tb\n4\t6\tc\n");
    darv.selectColumns({"Age", "Value"});
    OpenWindow window = darv.choose("Transform", "Regular interpolation");
    window.set("Linear", true);
    window.set("New spacing:", "2");
    darv.document().editCell(3, 6, "changed"); // not what the window works on
    darv.document().editCell(3, 5, "2");
    window.press("Apply");
    EXPECT_EQ(darv.messages().size(), 1);
    EXPECT_EQ(column(darv, 4), "0 1 4");

    window = darv.choose("Transform", "Regular interpolation");
    window.set("New spacing:", "2");
    window.press("Apply");
    EXPECT_EQ(column(darv, 4) + " : " + column(darv, 5), "0 2 4 : 2 4 6");
    EXPECT_FALSE(window.isShown());
}

TEST(Commands, ALongerSeriesStaysSelected) {
    for (const bool isSelected : {true, false}) {
        Darv darv;
        darv.type("Age\tValue\n0\t1\n1\t3\n4\t6\n");
        darv.selectCells(3, 4, 5, 5);
        OpenWindow window = darv.choose("Transform", "Regular interpolation");
        if (!isSelected) darv.selectCells(4, 5, 4, 5);
        window.set("New N:", "5");
        window.press("New N:/Apply");
        EXPECT_EQ(darv.document().selection(),
                  isSelected ? Selection::cells(3, 4, 7, 5) : Selection::cells(4, 5, 4, 5));
    }
}

TEST(Commands, AskBeforeTheyOverwriteOtherData) {
    Darv darv;
    darv.type("Age\tValue\tNote:String\n0\t1\ta\n1\t3\tb\n7\t7\tc\n");
    const Sheet before = darv.document().sheet();
    const auto isAsked = [&](const std::vector<QStringList> &steps) {
        for (const char *answer : {"Cancel", "OK"}) {
            darv.selectCells(3, 4, 4, 5);
            darv.answer(answer);
            OpenWindow window = darv.choose(steps[0]);
            if (steps.size() > 1) {
                window.set(steps[1][0], steps[1][1]);
                window.press(steps[1][2]);
            }
            EXPECT_EQ(darv.document().sheet() == before, QString(answer) == "Cancel") << answer;
        }
        darv.choose("Edit", "Undo");
        return darv.messages().filter("This overwrites other data").size();
    };
    EXPECT_EQ(isAsked({{"Transform", "Regular interpolation"}, {"New N:", "3", "New N:/Apply"}}), 2);
    EXPECT_EQ(isAsked({{"Edit", "Rearrange", "Observations to contingency table"}}), 2);
    EXPECT_EQ(isAsked({{"Edit", "Rearrange", "Stack grouped rows into columns"}}), 2);
    EXPECT_EQ(isAsked({{"Edit", "Rearrange", "Value pairs to matrix"}}), 2);
}

TEST(Commands, EnterPressesTheDefaultButton) {
    Darv darv;
    darv.type("A\n1\n2\n4\n8\n");
    OpenWindow window = darv.choose("Transform", "Box-Cox");
    const auto type = [&](const char *text) {
        QTest::keyClicks(window->focusWidget(), text);
        QTest::keyClick(window->focusWidget(), Qt::Key_Return);
    };
    type("5"); // in the place of the old number
    EXPECT_EQ(darv.messages(), QStringList{"Lambda must be between -4 and 4"});
    EXPECT_EQ(column(darv, 4), "1 2 4 8");
    static_cast<QLineEdit *>(window->focusWidget())->selectAll();
    type("2.0");
    EXPECT_EQ(column(darv, 4), "0 1.5 7.5 31.5");

    window = darv.choose("Transform", "Box-Cox");
    for (auto *button : window->findChildren<QPushButton *>())
        if (button->text() == "Close") button->setFocus();
    QTest::keyClick(window->focusWidget(), Qt::Key_Return);
    EXPECT_FALSE(window.isShown());
    EXPECT_EQ(column(darv, 4), "0 1.5 7.5 31.5");

    darv.type("A\tB\n0\t1\n1\t3\n4\t9\n");
    window = darv.choose("Transform", "Regular interpolation");
    type("5");
    EXPECT_EQ(column(darv, 4), "0 1 2 3 4");
}

TEST(Commands, WindowsNameTheColumnsThatTheyChange) {
    Darv darv;
    darv.type("Site:Group\tA\tB\tC\nn\t1\t2\t3\ns\t2\t3\t7\ns\t4\t5\t6\n");
    EXPECT_EQ(darv.choose("Transform", "Box-Cox").roles(), "data: A to C");
    EXPECT_EQ(darv.choose("Transform", "Regular interpolation").roles(), "positions: A, values: B and C");
    EXPECT_EQ(darv.choose("Edit", "Row colors/symbols ...").roles(), "groups: Site");
    OpenWindow window = darv.choose("Transform", "Remove size from distances");
    EXPECT_EQ(window.roles(), "distances: A to C");
    window.set("Allometric vs. standard", true);
    EXPECT_EQ(window.roles(), "size: A, distances: B and C");
}

TEST(Commands, WindowsOpenInTheirFinalSize) {
    Darv darv;
    darv.type("A\tB\n1\t2\n2\t3\n4\t5\n");
    for (const QStringList &path : {QStringList{"Transform", "Remove size from distances"},
                                    QStringList{"Edit", "Remove uninformative rows/columns ..."}}) {
        const OpenWindow window = darv.choose(path);
        const QSize placed = window->size();
        QTest::qWait(50);
        EXPECT_EQ(window->size(), placed) << path.last().toStdString();
    }
}

TEST(Commands, BoxCoxFollowsTheTypedLambda) {
    Darv darv;
    darv.type("A\n1\n2\n4\n8\n");
    darv.selectColumns({"A"});
    OpenWindow window = darv.choose("Transform", "Box-Cox");
    window.set("Lambda:", "5");
    window.set("Lambda:", "abc");
    EXPECT_EQ(darv.messages(), (QStringList{"Lambda must be between -4 and 4", "Invalid numerical value"}));
    window.set("Lambda:", "2");
    window.press("Transform");
    EXPECT_EQ(column(darv, 4), "0 1.5 7.5 31.5");
}

TEST(Commands, ExpressionsStayInTheHistory) {
    Darv darv;
    darv.type("A\tLength\n1\t10\n2\t20\n");
    darv.selectColumns({"A"});
    OpenWindow window = darv.choose("Transform", "Evaluate expression");
    auto *edit = window->findChild<QLineEdit *>();
    edit->setText("x+%Length");
    window.press("Compute");
    EXPECT_EQ(column(darv, 4), "11 22");
    edit->setText("ln(0)");
    window.press("Compute");
    EXPECT_EQ(column(darv, 4), "11 22");
    EXPECT_EQ(darv.messages(), QStringList("The expression has no result in row 1 column A"));
    edit->setText("x/11");
    window.press("Compute");
    EXPECT_EQ(column(darv, 4), "1 2");
    QTest::keyClick(edit, Qt::Key_Up);
    EXPECT_EQ(edit->text(), "x+%Length");
    darv.choose("Transform", "Evaluate expression");
    EXPECT_EQ(edit->selectedText(), "x+%Length");
    QTest::keyClick(edit, Qt::Key_Down);
    QTest::keyClick(edit, Qt::Key_Down);
    EXPECT_EQ(edit->text(), "");

    darv.selectCells(firstDataRow, 6, firstDataRow + 1, 6);
    window.press("Compute");
    EXPECT_EQ(darv.messages(),
              QStringList("No data columns selected. Only cells that have a value are replaced"));
}

TEST(Commands, ExpressionsTellWhatTheyReplaced) {
    Darv darv;
    darv.type("A\tB\n1\t10\n?\t20\n4\t40\n");
    darv.selectColumns({"A"});
    OpenWindow window = darv.choose("Transform", "Evaluate expression");
    const auto *told = window->findChildren<OneLineLabel *>().last();
    EXPECT_EQ(told->line(), "");
    QTest::keyClicks(window->focusWidget(), "1/x");
    QTest::keyClick(window->focusWidget(), Qt::Key_Return);
    EXPECT_EQ(told->line(), "2 values replaced by 1/x");
    window.press("Compute");
    EXPECT_EQ(told->line(), "2 values replaced by 1/x, again");
    darv.choose("Edit", "Undo");
    EXPECT_EQ(told->line(), "");
    EXPECT_EQ(column(darv, 4), "1 ? 0.25");
    window.press("Compute");
    darv.selectColumns({"B"});
    window.press("Compute");
    EXPECT_EQ(told->line(), "3 values replaced by 1/x");
}

TEST(Commands, ADoubleClickComputesAnExpressionOnce) {
    Darv darv;
    darv.type("A\n1\n3\n");
    OpenWindow window = darv.choose("Transform", "Evaluate expression");
    window->findChild<QLineEdit *>()->setText("x*2");
    for (auto *button : window->findChildren<QPushButton *>())
        if (button->text() == "Compute")
            QTest::mouseDClick(window->windowHandle(), Qt::LeftButton, {},
                               button->mapTo(window.operator->(), button->rect().center()));
    EXPECT_EQ(column(darv, 4), "2 6");
}

TEST(Commands, GroupsGetColorsAndSymbols) {
    Darv darv;
    darv.type("Species:Group\tA\na\t1\nb\t2\na\t3\n");
    darv.selectAll();
    OpenWindow window = darv.choose("Edit", "Row colors/symbols ...");
    auto *grid = window->findChild<QTableWidget *>();
    grid->item(0, 1)->setText("Red");
    EXPECT_EQ(column(darv, colorColumn), "Red Black Red");
    grid->item(1, 2)->setText("Star");
    EXPECT_EQ(column(darv, symbolColumn), "Dot Star Dot");
    darv.choose("Edit", "Undo");
    EXPECT_EQ(grid->item(1, 2)->text(), "Dot");

    darv.document().editCell(3, colorColumn, "Blue");
    ASSERT_EQ(grid->item(0, 1)->text(), "Black"); // for two colours
    emit grid->cellClicked(0, 1);
    auto *list = grid->findChild<QComboBox *>();
    emit list->activated(list->currentIndex());
    EXPECT_EQ(column(darv, colorColumn), "Black Black Black");

    grid->setCurrentCell(1, 1);
    QTest::keyClick(grid, 'B'); // the keys after it go to the list
    list = grid->findChildren<QComboBox *>().last();
    QTest::keyClicks(list, "lue");
    QTest::keyClick(list, Qt::Key_Return);
    EXPECT_EQ(column(darv, colorColumn), "Black Blue Black");
    QTest::keyClick(grid, Qt::Key_Tab);
    EXPECT_FALSE(grid->hasFocus());
}

// ---- The counter ----

class Counter : public testing::Test {
protected:
    Counter() {
        darv.type("Abra\tBalanus\tCardium\n1\t2.9\t\n4\t5\t6\n9\t9\t9\n");
        darv.selectCells(4, 4, 4, 6);
        window = std::make_unique<OpenWindow>(darv.choose("Edit", "Counter ..."));
    }
    void type(const char *text) {
        for (; *text; ++text) QTest::keyClick(window->operator->(), *text);
    }
    QString row(int row) { return darv.cell(row, 4) + " " + darv.cell(row, 5) + " " + darv.cell(row, 6); }

    Darv darv;
    std::unique_ptr<OpenWindow> window;
};

TEST_F(Counter, CountsIntoItsRow) {
    type("112A4");
    window->press("+ 3");
    EXPECT_EQ(row(4), "4 5 6");
    window->close();
    EXPECT_EQ(row(4), "6 6 7");
    darv.choose("Edit", "Undo");
    EXPECT_EQ(row(4), "4 5 6");
}

TEST_F(Counter, CountsLettersOfEitherCase) {
    darv.type("a\tb\tc\td\te\tf\tg\th\ti\tj\tk\n1\t1\t1\t1\t1\t1\t1\t1\t1\t1\t1\n");
    darv.selectCells(3, 4, 3, 14);
    *window = darv.choose("Edit", "Counter ...");
    type("aA"); // as with "Caps Lock"
    window->close();
    EXPECT_EQ(darv.cell(3, 14), "3");
}

TEST_F(Counter, WritesOnlyWhatWasCounted) {
    darv.type("Species:Group\tLength\tAbra\tNote:String\tBalanus\nsetosa\t5.1\t3\tworn\t\n");
    darv.document().select(Selection::ofRows(darv.document().sheet(), 3, 3));
    *window = darv.choose("Edit", "Counter ...");
    type("24");
    window->close();
    EXPECT_EQ(row(3) + ' ' + darv.cell(3, 7) + darv.cell(3, 8), "setosa 5.1 4 worn");
}

TEST_F(Counter, AsksBeforeItCountsOverAText) {
    window->close();
    darv.document().editCell(4, 5, "cf. 3");
    *window = darv.choose("Edit", "Counter ...");
    EXPECT_FALSE(window->isShown());
    EXPECT_EQ(darv.messages().size(), 1);
}

TEST_F(Counter, ShowsWholeNames) {
    const QStringList names{"Globigerinoides sacculifer", "Neogloboquadrina_pachyderma"};
    darv.type(names.join(u'\t') + "\n1\t2\n");
    darv.selectCells(3, 4, 3, 5);
    *window = darv.choose("Edit", "Counter ...");
    QApplication::processEvents();
    for (const QLabel *label : (*window)->findChildren<QLabel *>())
        if (names.contains(label->text())) {
            EXPECT_GE(label->width(), label->minimumSizeHint().width());
        }
}

TEST_F(Counter, LosesNothingWhenTheSheetChanges) {
    type("1");
    darv.selectCells(3, 4, 3, 4);
    darv.answer("1");
    darv.choose("Edit", "Insert more rows ...");
    EXPECT_EQ(row(5), "5 5 6");
    darv.selectColumns({"Abra"});
    darv.choose("Edit", "Rearrange", "Sort descending");
    type("2");
    window->close();
    EXPECT_EQ(row(4), "5 6 6");
}

TEST_F(Counter, GoesOnFromWhatIsTypedOrUndone) {
    type("1");
    darv.choose("Edit", "Undo");
    darv.document().editCell(4, 5, "12");
    type("12");
    window->close();
    EXPECT_EQ(row(4), "5 13 6");
}

TEST_F(Counter, GoesOnFromAValueThatIsStillOpen) {
    QApplication::setActiveWindow(&darv.mainForm());
    darv.selectCells(4, 4, 4, 4);
    darv.mainForm().MainGrid->setFocus();
    for (const char key : {'7', '7'}) QTest::keyClick(QApplication::focusWidget(), key);
    QApplication::setActiveWindow(nullptr); // another program's is
    QApplication::setActiveWindow(window->operator->());
    type("1");
    window->close();
    EXPECT_EQ(row(4), "78 5 6");
}

TEST_F(Counter, GoesWithItsRowAndLeavesTheCountsToUndo) {
    type("3");
    darv.document().select(Selection::ofRows(darv.document().sheet(), 4, 4));
    darv.choose("Edit", "Remove");
    EXPECT_FALSE(window->isShown());
    EXPECT_EQ(row(4), "9 9 9");
    darv.choose("Edit", "Undo");
    EXPECT_EQ(row(4), "4 5 7");
}

TEST_F(Counter, WritesBeforeTheProgramEnds) {
    darv.document().setChanged(false);
    type("1");
    darv.mainForm().close(); // cancelled
    EXPECT_EQ(darv.messages().size(), 1);
    EXPECT_EQ(row(4), "5 5 6");
}

TEST_F(Counter, NeedsOneRow) {
    darv.selectCells(3, 4, 4, 4);
    darv.choose("Edit", "Counter ...");
    darv.selectCells(2, 4, 2, 4);
    darv.choose("Edit", "Counter ...");
    darv.selectCells(3, 1, 3, 3);
    darv.choose("Edit", "Counter ...");
    darv.document().commit(Sheet(0, 3));
    darv.choose("Edit", "Counter ...");
    EXPECT_EQ(darv.messages(),
              (QStringList{"Must select one row only", "Must select one data row",
                           "Must select one row and at least one data column", "Must select one data row"}));
}

// ---- The manual ----

TEST(Help, EveryPageAndLinkOpens) {
    Darv darv;
    OpenWindow first = darv.choose("Help", "Open Help"), second = darv.choose("Help", "Open Help");
    EXPECT_NE(first.operator->(), second.operator->());
    auto *browser = first->findChild<QTextBrowser *>();
    static const QRegularExpression link("href=\"([^\"]+)\"");
    QStringList pages{"index.html"};
    for (qsizetype i = 0; i < pages.size(); ++i) {
        browser->setSource(QUrl("qrc:/help/" + pages[i]));
        EXPECT_GT(browser->toPlainText().size(), 200) << pages[i].toStdString();
        QFile file(":/help/" + pages[i]);
        ASSERT_TRUE(file.open(QIODevice::ReadOnly));
        for (const auto &match : link.globalMatch(QString::fromUtf8(file.readAll())))
            if (!pages.contains(match.captured(1))) pages.append(match.captured(1));
    }
    EXPECT_EQ(pages.size(), QDir(":/help").entryList().size());
}

} // namespace
