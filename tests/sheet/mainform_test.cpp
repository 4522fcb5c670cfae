// The sheet under a user's keys and clicks.
#include "harness/darv.h"

#include "document/block.h"
#include "sheet/celldelegate.h"
#include "sheet/sheetview.h"

#include <QCheckBox>
#include <QClipboard>
#include <QComboBox>
#include <QHeaderView>
#include <QMenuBar>
#include <QRadioButton>
#include <QRegularExpression>
#include <QScrollBar>
#include <QtTest/QtTest>

#include <gtest/gtest.h>

inline void PrintTo(const Selection &selection, std::ostream *out) {
    *out << "mode " << static_cast<int>(selection.mode) << ", rows " << selection.top << " to "
         << selection.bottom << ", columns " << selection.left << " to " << selection.right;
}

namespace {

class MainForm : public testing::Test {
protected:
    MainForm() {
        darv.mainForm().activateWindow();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&darv.mainForm()));
    }

    void type(const QString &keys) {
        for (const QChar key : keys) QTest::keyClick(QApplication::focusWidget(), key.toLatin1());
    }
    void press(Qt::Key key, Qt::KeyboardModifiers modifiers = {}) {
        QTest::keyClick(QApplication::focusWidget(), key, modifiers);
    }

    // Characters, and names of keys in braces: "5{Return}{Ctrl+Z}".
    void play(const QString &keys) {
        static const QRegularExpression part("\\{(.+?)\\}|.");
        for (auto parts = part.globalMatch(keys); parts.hasNext();) {
            const QRegularExpressionMatch match = parts.next();
            if (match.captured(1).isEmpty()) {
                type(match.captured());
                continue;
            }
            const QKeyCombination key = QKeySequence(match.captured(1))[0];
            press(key.key(), key.keyboardModifiers());
        }
    }

    // All in grid rows and columns.
    void click(int row, int column, Qt::KeyboardModifiers modifiers = {}) {
        const QRect cell = grid.visualRect(grid.model()->index(row - 1, column - 1));
        QTest::mouseClick(grid.viewport(), Qt::LeftButton, modifiers, cell.center());
    }
    static QPoint centre(const QHeaderView *header, int at) {
        const int along = header->sectionViewportPosition(at - 1) + header->sectionSize(at - 1) / 2;
        return header->orientation() == Qt::Horizontal ? QPoint(along, 5) : QPoint(5, along);
    }
    void clickHeader(QHeaderView *header, int at, Qt::KeyboardModifiers modifiers = {}) {
        QTest::mouseClick(header->viewport(), Qt::LeftButton, modifiers, centre(header, at));
    }
    void drag(
        QHeaderView *header, int from, int to, const std::function<void()> &meanwhile = [] {}) {
        QTest::mousePress(header->viewport(), Qt::LeftButton, {}, centre(header, from));
        const QPoint end = centre(header, to) + (to > from ? QPoint(3, 3) : QPoint(-3, -3));
        QMouseEvent move(QEvent::MouseMove, end, header->viewport()->mapToGlobal(end), Qt::NoButton,
                         Qt::LeftButton, {});
        QApplication::sendEvent(header->viewport(), &move);
        meanwhile();
        QTest::mouseRelease(header->viewport(), Qt::LeftButton, {}, end);
    }

    template <class Control> Control *control(const QString &caption) {
        for (auto *found : darv.mainForm().findChildren<Control *>())
            if (found->text() == caption) return found;
        ADD_FAILURE() << caption.toStdString();
        return nullptr;
    }
    QString shown(int row, int column) { return grid.model()->index(row - 1, column - 1).data().toString(); }
    QString filledCells() { // "1|2 / 3|4"
        const Sheet &sheet = darv.document().sheet();
        const Sheet::Extent used = sheet.used();
        const Selection all = Selection::cells(firstDataRow, firstDataColumn, used.row, used.column);
        const QString text = used.row == 0 ? QString() : blockText(sheet, all);
        return text.chopped(text.endsWith(u'\n')).replace(u'\t', u'|').replace("\n", " / ");
    }
    QStringList names() {
        QStringList result;
        for (int column = firstDataColumn; column < darv.document().sheet().columnCount(); ++column)
            result.append(darv.document().sheet().columnName(column));
        return result;
    }
    Selection selection() { return darv.document().selection(); }

    Darv darv;
    SheetView &grid = *darv.mainForm().MainGrid;
};

TEST_F(MainForm, TypingFillsCellsAndMovesOn) {
    type("5.1");
    press(Qt::Key_Tab);
    type("3.5");
    press(Qt::Key_Return);
    type("7");
    press(Qt::Key_Up);
    EXPECT_EQ(darv.cell(3, 4), "5.1");
    EXPECT_EQ(darv.cell(3, 5), "3.5");
    EXPECT_EQ(darv.cell(4, 4), "7");
    EXPECT_EQ(selection(), Selection::cells(3, 4, 3, 4));

    darv.choose("Edit", "Undo");
    EXPECT_EQ(darv.cell(4, 4), "");
    type("8"); // still being typed when the command comes
    darv.choose("Edit", "Select all");
    EXPECT_EQ(darv.cell(4, 4), "8");
    EXPECT_EQ(darv.messages(), QStringList());
}

TEST_F(MainForm, KeysAndWhatTheSheetThenHolds) {
    const struct {
        const char *keys, *cells, *clipboard = "";
    } cases[] = {
        {"1{Tab}2{Tab}3{Return}4{Tab}5{Return}6{Return}", "1|2|3 / 4|5| / 6||"},
        {"1{Tab}2{Tab}3{Tab}4{Tab}5{Return}6{Return}", "1|2|3|4|5 / 6||||"},
        {"{Right}1{Tab}{Shift+Tab}2{Return}3", "|2 / |3"},
        {"1{Tab}2{Down}3{Return}4{Shift+Return}5", "1|2 / |5 / |4"},
        {"5.2{Return}{Ctrl+Z}5.3{Return}7{Return}", "5.3 / 7"},
        {"12{Return}{Up}{F2}3{Return}", "123"},
        {"1{Tab}2{Return}3{Tab}4{Shift+Space}{Return}{Up}{Shift+Space}{Delete}", "1|2"},
        {"1{Tab}2{Return}3{Tab}4{Return}{Ctrl+Space}{Delete}", "|2 / |4"},
        {"1{Tab}2{Return}3{Tab}4{Return}{Ctrl+Shift+Space}{Delete}", ""},
        // A block of two rows and columns, which is filled from where it began.
        {"{Shift+Down}{Shift+Right}1{Return}2{Return}3{Return}4{Return}5{Return}", "5|3 / 2|4"},
        {"{Shift+Down}{Shift+Right}1{Tab}2{Tab}3{Tab}4{Tab}5{Tab}", "5|2 / 3|4"},
        {"{Shift+Down}{Shift+Right}1{Return}2{Return}{Shift+Return}{Shift+Tab}5{Return}", "1|5 / 2|"},
        {"{Down}{Right}{Shift+Up}{Shift+Left}1{Return}2{Return}", "2| / |1"},
        {"{Shift+Down}1{Right}2{Return}3{Return}", "1|2 / |3"}, // an arrow leaves it
        {"{Shift+Down}{Ctrl+Space}{Shift+Right}1{Tab}2{Tab}3{Tab}", "1|2 / 3|"},
        {"{Shift+Space}{Shift+Down}1{Return}2{Return}3{Return}", "1|3 / 2|"},
        // What was pasted is left, and never overwritten by the next.
        {"{Ctrl+V}{Return}{Ctrl+V}{Shift+Return}{Shift+Return}3", "3|b / a|b", "a\tb"},
        {"{Ctrl+V}{Tab}{Ctrl+V}{Tab}{Ctrl+V}{Tab}{Ctrl+V}", "a|a|a|a / b|b|b|b", "a\nb"},
        {"{Ctrl+V}{Return}{Ctrl+V}{Tab}1{Return}2", "a|b| / c|d| / a|b|1 / c|d|2", "a\tb\nc\td"},
        {"{Shift+Down}{Ctrl+V}{Ctrl+Z}1{Return}2", "1 / 2", "a\nb"},
        // Typing corrects it, and leaves what stands below.
        {"{Down}{Down}8{Up}{Up}{Ctrl+V}1{Return}2{Return}3", "1|3 / 2|d / 8|", "a\tb\nc\td"},
        {"{Down}{Down}8{Up}{Up}{Ctrl+V}a{Return}2", "a|b / 2|d / 8|", "a\tb\nc\td"},
        {"{Ctrl+V}{Delete}1{Return}2", "1 / 2", "a\tb\nc\td"},
        {"{Ctrl+V}{Ctrl+V}{Delete}{Ctrl+Z}{Return}3", "a|b / c|d / 3|", "a\tb\nc\td"},
        {"1{Tab}2{Return}{Ctrl+A}{Delete}{Tab}5{Return}", "|5"},
        {"1{Tab}2{Tab}3{Return}{Up}{Shift+Right}{Ctrl+V}{Ctrl+Z}{Tab}4{Return}", "1|4|3", "a\tb"},
        {"1{Tab}{Ctrl+V}{Tab}2{Return}3", "1|a|2 / 3||", "a"}, // one cell belongs to the line
        {"1{Return}{Up}{Shift+Del}{Right}{Shift+Ins}{Ctrl+Ins}{Down}{Shift+Ins}{Ctrl+Z}{Ctrl+Y}", "|1 / |1"},
    };
    for (const auto &[keys, cells, clipboard] : cases) {
        QGuiApplication::clipboard()->setText(clipboard);
        darv.document().commit(DocumentState());
        darv.document().commit(Sheet(20'000, 3));
        play(keys);
        darv.document().endEdits();
        EXPECT_EQ(filledCells(), cells) << keys;
    }
    EXPECT_EQ(darv.messages(), QStringList());
}

TEST_F(MainForm, TheToolbarCanBeReachedWithoutAMouse) {
    auto *attributes = control<QCheckBox>("Column attributes");
    play("5{Ctrl+Tab}");
    EXPECT_EQ(darv.cell(3, 4), "5");
    for (int tabs = 0; tabs < 3 && !attributes->hasFocus(); ++tabs) press(Qt::Key_Tab);
    press(Qt::Key_Space);
    EXPECT_TRUE(attributes->isChecked());
}

TEST_F(MainForm, AClickBeginsANewLine) {
    play("1{Tab}");
    click(3, 5);
    play("22{Return}55{Return}");
    EXPECT_EQ(blockText(darv.document().sheet(), Selection::cells(3, 4, 4, 5)), "1\t22\n\t55\n");
}

TEST_F(MainForm, TheSheetGrowsBehindWhatWasPasted) {
    QGuiApplication::clipboard()->setText("a\tb");
    darv.document().commit(Sheet(1, 1));
    play("{Ctrl+V}{Return}{Ctrl+V}{Tab}{Ctrl+V}");
    EXPECT_EQ(filledCells(), "a|b|| / a|b|a|b");
}

TEST_F(MainForm, WhatWasPastedIsLeftAlsoAfterACommand) {
    QGuiApplication::clipboard()->setText("2\n1");
    play("{Ctrl+V}");
    darv.choose("Edit", "Undo");
    darv.choose("Edit", "Redo");
    play("{Return}{Ctrl+V}");
    darv.choose("Edit", "Rearrange", "Sort ascending");
    play("{Return}{Ctrl+V}");
    EXPECT_EQ(filledCells(), "1 / 1 / 2 / 2 / 2 / 1");
    darv.choose("Edit", "Rearrange", "Transpose");
    play("{Ctrl+Z}{Return}{Ctrl+V}");
    EXPECT_EQ(filledCells(), "1 / 1 / 2 / 2 / 2 / 1 / 2 / 1");
    darv.choose("Edit", "Rearrange", "Transpose");
    play("{Return}{Ctrl+V}");
    EXPECT_EQ(filledCells(), "1|1|2|2|2|1|2|1 / 2||||||| / 1|||||||");

    darv.document().commit(DocumentState());
    QGuiApplication::clipboard()->setText(QString("3\n").repeated(30)); // longer than the window
    play("{Ctrl+V}{Return}{Ctrl+Z}{Ctrl+Y}");
    EXPECT_EQ(selection(), Selection::cells(33, 4, 33, 4));
    QGuiApplication::clipboard()->setText("a\nb");
    play("{Ctrl+V}{Ctrl+Home}{Ctrl+Z}{Ctrl+Y}{Return}");
    EXPECT_EQ(selection(), Selection::cells(35, 4, 35, 4));
}

TEST_F(MainForm, WholeColumnsGrowWhileTheyAreFilled) {
    darv.document().commit(Sheet(2, 3));
    clickHeader(grid.horizontalHeader(), 6);
    clickHeader(grid.horizontalHeader(), 4, Qt::ControlModifier);
    play("1{Tab}2{Tab}3{Tab}4{Tab}5{Return}6{Return}");
    const Sheet &sheet = darv.document().sheet();
    EXPECT_EQ(blockText(sheet, Selection::cells(3, 4, 6, 6)), "1\t\t2\n3\t\t4\n5\t\t\n6\t\t\n");
    EXPECT_EQ(selection(), Selection::ofColumns(sheet, {4, 6}));
}

TEST_F(MainForm, ALetterMadeWithADeadKeyBeginsACell) {
    QInputMethodEvent letter;
    letter.setCommitString("\u00C9");
    QApplication::sendEvent(&grid, &letter);
    play("tude{Return}");
    EXPECT_EQ(darv.cell(3, 4), "\u00C9tude");
}

TEST_F(MainForm, RedoLeavesACellThatIsTyped) { // or it would store the value, and nothing were left to redo
    play("7");
    QKeyEvent redo(QEvent::ShortcutOverride, Qt::Key_Y, Qt::ControlModifier);
    redo.ignore();
    QApplication::sendEvent(QApplication::focusWidget(), &redo);
    EXPECT_TRUE(redo.isAccepted());
    play("{Return}");
}

TEST_F(MainForm, TypingInTheLastRowAddsOne) {
    darv.document().commit(Sheet(1, 1));
    for (int i = 0; i < 12; ++i) {
        type(QString::number(i));
        press(i % 2 ? Qt::Key_Down : Qt::Key_Return);
    }
    const Sheet &sheet = darv.document().sheet();
    ASSERT_EQ(sheet.column(4).sliced(2).join(u' '), "0 1 2 3 4 5 6 7 8 9 10 11 ");
    for (int i = 0; i < 12; ++i) darv.choose("Edit", "Undo"); // a step for each cell
    EXPECT_EQ(sheet.used().row, 0);
    EXPECT_EQ(darv.messages(), QStringList());
}

TEST_F(MainForm, OneGoesOnBehindTheEnd) { // and replaces nothing
    Sheet sheet(2, 2);
    for (int i = 0; i < 4; ++i) sheet.setCell(3 + i / 2, 4 + i % 2, QString::number(i + 1));
    const QPoint below(10, grid.viewport()->height() - 10), beside(grid.viewport()->width() - 10, 10);
    const auto clickAt = [this](const QPoint &place) {
        return [=, this] { QTest::mouseClick(grid.viewport(), Qt::LeftButton, {}, place); };
    };
    const auto remove = [this](Selection part) {
        return [=, this] {
            darv.document().select(part);
            darv.choose("Edit", "Remove");
        };
    };
    const struct {
        std::function<void()> before;
        const char *keys, *cells;
    } cases[] = {
        {{}, "{Ctrl+Down}{Down}5{Return}6", "1|2 / 3|4 / 5| / 6|"},
        {{}, "{Ctrl+Right}{Right}5{Return}6", "1|2|5 / 3|4|6"},
        {{}, "{Right}{Right}5{Tab}6{Return}7", "1|2|5|6 / 3|4|7|"},
        {{}, "{Ctrl+Down}{Return}5{Tab}6{Tab}7{Return}8", "1|2| / 3|4| / 5|6|7 / 8||"},
        {{}, "{End}{Tab}5{Return}", "1|2|5 / 3|4|"},
        {{}, "{Tab}{Tab}5{Tab}6{Return}", "1|2|5|6 / 3|4||"},
        {{}, "{Shift+Tab}5{Return}", "5|2 / 3|4"},
        {{}, "{Down}{Down}5{Right}6{Home}7{Return}", "1|2 / 3|4 / 7|6"},
        {{}, "{Right}{Right}{Right}{End}5{Return}", "1|5 / 3|4"},
        {{}, "{Down}{Down}{Down}{Ctrl+End}5{Return}", "1|2 / 3|5"},
        {{}, "{Ctrl+A}{Ctrl+Home}{Delete}", "|2 / 3|4"},
        {clickAt(below), "5{Return}6", "1|2 / 3|4 / 5| / 6|"},
        {[=, this] { play("7"), clickAt(below)(); }, "5{Return}", "7|2 / 3|4 / 5|"},
        {clickAt(beside), "5{Return}6", "1|2|5 / 3|4|6"},
        {[=, this] { QTest::mouseClick(grid.verticalHeader()->viewport(), Qt::LeftButton, {}, below); },
         "5{Return}", "1|2 / 3|4 / 5|"},
        {[=, this] { QTest::mouseClick(grid.horizontalHeader()->viewport(), Qt::LeftButton, {}, beside); },
         "5{Return}", "1|2|5 / 3|4|"},
        {[=, this] { darv.selectAll(), clickAt(below)(); }, "5{Return}", "1|2 / 3|4 / 5|"},
        {remove(Selection::ofRows(sheet, 4, 4)), "5{Return}", "1|2 / 5|"},
        {[=, this] { darv.document().makeRoom(6, 0), remove(Selection::ofRows(sheet, 4, 4))(); },
         "5{Tab}6{Return}7", "1|2 / 5|6 / 7|"},
        {remove(Selection::ofColumns(sheet, {5})), "5{Return}", "1|5 / 3|"},
    };
    for (const auto &[before, keys, cells] : cases) {
        darv.document().commit(DocumentState());
        darv.document().commit(sheet);
        grid.setFocus();
        if (before) before();
        play(keys);
        darv.document().endEdits();
        EXPECT_EQ(filledCells(), cells) << keys;
        EXPECT_TRUE(grid.selectionModel()->isSelected(grid.currentIndex())) << keys;
    }
}

TEST_F(MainForm, LongWaysEndBehindTheDataAndAtTheNames) {
    QString table = "A\n";
    for (int i = 0; i < 40; ++i) table += "1\n";
    const auto hold = [this](Qt::Key key) {
        for (int i = 0; i < 60; ++i) {
            QKeyEvent press(QEvent::KeyPress, key, {}, {}, i > 0);
            QApplication::sendEvent(&grid, &press);
        }
    };
    const struct {
        bool areAttributesShown;
        const char *before;
        Qt::Key held;
        const char *typed;
        int row, column; // where it stands
    } cases[] = {
        {false, "{PgDown}{PgDown}{PgDown}{PgDown}", {}, "7", 43, 4},
        {false, "", Qt::Key_Down, "7", 43, 4},
        {false, "", Qt::Key_Right, "7", 3, 5},
        {false, "{Ctrl+Down}{Down}7{PgDown}", {}, "8", 44, 4}, // the value ends, too
        {true, "{Down}", Qt::Key_Up, "L", nameRow, 4},
        {true, "{Ctrl+Up}{Ctrl+Up}", {}, "L", nameRow, 4},
        {true, "{Home}", {}, "a", 3, rowNameColumn},
        {true, "{Home}a{Return}{Ctrl+Home}", {}, "L", nameRow, 4},
        {true, "{Home}{Left}{Left}{Ctrl+Home}", {}, "L", nameRow, 4},
        {true, "{Home}{Down}", Qt::Key_Up, "a", 3, rowNameColumn},
        {true, "", Qt::Key_Left, "a", 3, rowNameColumn},
    };
    for (const auto &[areAttributesShown, before, held, typed, row, column] : cases) {
        darv.type(table);
        for (const char *attributes : {"Row attributes", "Column attributes"})
            control<QCheckBox>(attributes)->setChecked(areAttributesShown);
        darv.document().select(Selection());
        grid.setFocus();
        play(before);
        if (held != Qt::Key()) hold(held);
        play(typed + QString("{Return}"));
        EXPECT_EQ(darv.cell(row, column), typed) << before << typed;
    }
}

TEST_F(MainForm, AHalfTypedValueWaits) { // for who looks something up
    const std::function<void()> looks[] = {
        [this] { QTest::mouseClick(grid.verticalScrollBar(), Qt::LeftButton); },
        [this] {
            QMenuBar *bar = darv.mainForm().menuBar();
            QTest::mouseClick(bar, Qt::LeftButton, {}, bar->actionGeometry(bar->actions().at(1)).center());
            for (const Qt::Key key : {Qt::Key_Down, Qt::Key_Escape})
                QTest::keyClick(QApplication::activePopupWidget(), key);
        },
        [this] {
            auto *decimals = darv.mainForm().findChild<QComboBox *>();
            QTest::mouseClick(decimals, Qt::LeftButton);
            for (const Qt::Key key : {Qt::Key_Down, Qt::Key_Return}) QTest::keyClick(decimals->view(), key);
            EXPECT_EQ(darv.document().state().decimals, 1);
        },
        [this] {
            QApplication::setActiveWindow(nullptr); // another program's is
            QApplication::setActiveWindow(&darv.mainForm());
        },
    };
    for (const auto &look : looks) {
        play("77");
        look();
        play("8{Return}");
    }
    EXPECT_EQ(filledCells(), "778 / 778 / 778 / 778");
}

TEST_F(MainForm, AnUnsteadyClickSelectsOneCell) {
    for (const Selection &before : {Selection(), Selection::cells(3, 4, 9, 5)}) {
        for (const int moved : {3, 8}) {
            darv.document().select(before);
            const QPoint from = grid.visualRect(grid.model()->index(4 - 1, 4 - 1)).bottomRight();
            const QPoint to = from + QPoint(0, moved);
            QTest::mousePress(grid.viewport(), Qt::LeftButton, {}, from);
            QMouseEvent move(QEvent::MouseMove, to, grid.viewport()->mapToGlobal(to), Qt::NoButton,
                             Qt::LeftButton, {});
            QApplication::sendEvent(grid.viewport(), &move);
            QTest::mouseRelease(grid.viewport(), Qt::LeftButton, {}, to);
            EXPECT_EQ(selection(), Selection::cells(4, 4, moved > 3 ? 5 : 4, 4));
        }
    }
}

TEST_F(MainForm, EnterLeavesTheValueInTheLastRow) {
    darv.document().commit(Sheet(1, 1));
    play("7{Up}{Return}8{Return}");
    EXPECT_EQ(darv.cell(3, 4) + darv.cell(4, 4), "78");
    clickHeader(grid.horizontalHeader(), 4);
    play("{Return}{Return}{Return}9{Return}");
    EXPECT_EQ(darv.cell(3, 4) + darv.cell(4, 4) + darv.cell(6, 4), "789");
}

TEST_F(MainForm, HiddenAttributesAreNotTypedInto) {
    control<QCheckBox>("Column attributes")->click();
    clickHeader(grid.horizontalHeader(), 5);
    control<QCheckBox>("Column attributes")->click();
    grid.setFocus();
    play("7{Return}");
    EXPECT_EQ(darv.cell(3, 5), "7");

    control<QCheckBox>("Row attributes")->click();
    darv.document().select(Selection::cells(3, 3, 4, 5));
    grid.setFocus();
    play("{Tab}");
    control<QCheckBox>("Row attributes")->click();
    click(5, 5, Qt::ShiftModifier);
    play("8{Return}");
    EXPECT_EQ(darv.cell(3, 3) + darv.cell(3, 4), "18");
}

TEST_F(MainForm, WholeRowsAndColumnsAreFilledFromTheirNamesOn) { // not in the lists before them
    darv.document().commit(Sheet(2, 2));
    for (const char *attributes : {"Row attributes", "Column attributes"})
        control<QCheckBox>(attributes)->click();
    const Sheet &sheet = darv.document().sheet();
    clickHeader(grid.horizontalHeader(), 4);
    play("L{Return}1{Return}2{Return}");
    EXPECT_EQ(names().first() + filledCells(), "L1 / 2");
    clickHeader(grid.verticalHeader(), 3);
    clickHeader(grid.verticalHeader(), 4, Qt::ShiftModifier);
    play("a{Tab}3{Tab}4{Tab}b{Tab}5{Tab}6{Tab}");
    EXPECT_EQ(sheet.rowName(3) + sheet.rowName(4) + filledCells(), "ab3|4 / 5|6");
    clickHeader(grid.horizontalHeader(), rowNameColumn);
    play("c{Return}d{Return}");
    EXPECT_EQ(sheet.rowName(3) + sheet.rowName(4), "cd");
    play("{Ctrl+A}H{Tab}W{Tab}7{Tab}");
    EXPECT_EQ(names().join("") + filledCells(), "HW7|4 / 5|6");
}

TEST_F(MainForm, RowHeadersAreAsWideAsTheNames) {
    const QHeaderView *header = grid.verticalHeader();
    const int usual = header->width();
    const QString name = "Iris versicolor 150";
    darv.document().editCell(50, rowNameColumn, name);
    EXPECT_GT(header->width(), header->fontMetrics().horizontalAdvance(name) + 17);
    EXPECT_GE(grid.viewport()->x(), header->width());
    darv.type("@\tA\n" + name.repeated(20) + "\t1\n");
    EXPECT_LT(header->width(), grid.width() / 2);
    darv.type("A\n1\n");
    EXPECT_EQ(header->width(), usual);
}

TEST_F(MainForm, AllStaysAll) {
    const Sheet &sheet = darv.document().sheet();
    darv.selectAll();
    QGuiApplication::clipboard()->setText(QString("1\t2\n").repeated(150));
    darv.choose("Edit", "Paste");
    EXPECT_EQ(selection(), Selection::cells(3, 4, 152, 5)); // the block, for the next analysis
    darv.selectAll();
    darv.answer("3");
    darv.choose("Edit", "Insert more columns ...");
    EXPECT_EQ(selection(), Selection::all(sheet));
    darv.choose("Edit", "Rearrange", "Transpose");
    EXPECT_EQ(selection(), Selection::all(sheet));
    darv.choose("Edit", "Undo");
    EXPECT_EQ(selection(), Selection::all(sheet));
}

TEST_F(MainForm, TheSelectionFollowsItsColumns) {
    const Sheet before = darv.document().sheet();
    Sheet wider = before;
    wider.insertColumns(firstDataColumn, 1, defaultColumnName);
    const std::pair<Selection, Selection> cases[] = {
        {Selection::cells(3, 4, 9, 7), Selection::cells(3, 5, 9, 8)},
        {Selection::ofColumns(before, {4, 6}), Selection::ofColumns(wider, {5, 7})},
        {Selection::ofRows(before, 3, 4), Selection::ofRows(wider, 3, 4)},
    };
    for (const auto &[from, to] : cases) {
        darv.document().select(from);
        darv.document().commit(wider);
        EXPECT_EQ(selection(), to);
        darv.choose("Edit", "Undo");
        EXPECT_EQ(selection(), from);
    }
    darv.selectColumns({"B"});
    darv.answer("1");
    darv.choose("Edit", "Insert more columns ..."); // "Paste" shall fill the new column, not B
    EXPECT_EQ(selection().columns, QList{5});
    for (const bool byHeader : {true, false}) {
        grid.horizontalScrollBar()->setValue(byHeader ? 500 : 0);
        byHeader ? clickHeader(grid.verticalHeader(), 4)
                 : darv.document().select(Selection::cells(4, 4, 6, 5));
        darv.answer("2");
        darv.choose("Edit", "Insert more rows ...");
        play("1{Return}2{Return}");
        EXPECT_EQ(darv.cell(4, 4) + darv.cell(5, 4), "12");
    }
}

TEST_F(MainForm, UndoAndRedoBringBackWhatWasSelected) {
    darv.type("A\tB\n1\t2\n3\t4\n5\t6\n7\t8\n");
    const Selection rows = Selection::cells(3, 4, 6, 5), first = Selection::cells(3, 4, 3, 4);
    darv.document().select(rows);
    darv.choose("Edit", "Rearrange", "Transpose");
    darv.document().select(first);
    darv.choose("Edit", "Undo");
    EXPECT_EQ(selection(), rows);
    darv.choose("Edit", "Redo");
    EXPECT_EQ(selection(), first);

    click(5, 4);
    play("1{Return}");
    darv.choose("Edit", "Undo");
    click(9, 4);
    darv.choose("Edit", "Redo");
    EXPECT_EQ(selection(), Selection::cells(5, 4, 5, 4));
}

TEST_F(MainForm, UndoAndRedoKeepWhatWasSelectedSince) {
    const QStringList remove{"Edit", "Remove"}, sort{"Edit", "Rearrange", "Sort descending"},
        transpose{"Edit", "Rearrange", "Transpose"};
    darv.type("A\tB\tC\n1\t2\t3\n10\t11\t12\n4\t5\t6\n7\t8\t9\n");
    const Sheet sheet = darv.document().sheet();
    const Selection row = Selection::ofRows(sheet, 4, 4), b = Selection::ofColumns(sheet, {5});
    const auto two = [](const Sheet &now) { return Selection::ofColumns(now, {4, 5}); };
    const struct {
        QStringList command;
        Selection before;
        std::function<Selection(const Sheet &)> since;
        Selection after;
    } cases[] = {
        {remove, row, two, two(sheet)},
        {remove, row, [](const Sheet &) { return Selection::cells(3, 4, 5, 5); },
         Selection::cells(3, 4, 6, 5)},
        {remove, Selection::ofRows(sheet, 6, 6), [](const Sheet &) { return Selection::cells(3, 4, 5, 5); },
         Selection::cells(3, 4, 6, 5)},
        {{"Edit", "Cut"},
         Selection::ofRows(sheet, 5, 6),
         [](const Sheet &) { return Selection::cells(3, 4, 4, 5); },
         Selection::cells(3, 4, 4, 5)},
        {remove, row, [](const Sheet &now) { return Selection::ofRows(now, 4, 5); },
         Selection::ofRows(sheet, 5, 6)},
        {remove, row, [](const Sheet &) { return Selection::cells(5, 5, 5, 5); }, row}, // merely clicked
        {remove, b, two, Selection::ofColumns(sheet, {4, 6})},
        {remove, b, [](const Sheet &) { return Selection::cells(3, 4, 6, 5); },
         Selection::ofColumns(sheet, {4, 6})},
        {sort, b, [](const Sheet &) { return Selection::cells(3, 4, 6, 5); }, Selection::cells(3, 4, 6, 5)},
        // Rows that lie apart again, and columns that are gone, can't be selected.
        {sort, b, [](const Sheet &) { return Selection::cells(3, 4, 4, 5); }, b},
        {transpose, b, two, b},
        {transpose, b, [](const Sheet &now) { return Selection::ofRows(now, 3, 4); }, b},
    };
    for (const auto &[command, before, since, after] : cases) {
        SCOPED_TRACE(command.last().toStdString());
        darv.document().select(before);
        darv.choose(command);
        const Selection selected = since(darv.document().sheet());
        darv.document().select(selected);
        darv.choose("Edit", "Undo");
        EXPECT_EQ(selection(), after);
        darv.choose("Edit", "Redo");
        EXPECT_EQ(selection(), selected);
        darv.choose("Edit", "Undo");
        EXPECT_EQ(selection(), after);
    }

    darv.type("A\tB\n9\t1\n\t\n5\t2\n"); // the whole table, which has an empty row
    darv.choose(sort);
    darv.document().select(Selection::cells(3, 4, 4, 5));
    darv.choose("Edit", "Undo");
    EXPECT_EQ(selection(), Selection::cells(3, 4, 5, 5));
}

TEST_F(MainForm, UndoAndRedoLeadToATypedCell) {
    darv.document().commit(Sheet(100, 40));
    darv.document().editCell(90, 30, "999");
    for (const char *command : {"Undo", "Redo"}) {
        clickHeader(grid.horizontalHeader(), 4);
        darv.choose("Edit", command);
        EXPECT_EQ(selection(), Selection::cells(90, 30, 90, 30)) << command;
        darv.document().select({});
    }
    const Selection block = Selection::cells(3, 4, 95, 30); // it is being filled
    darv.document().select(block);
    darv.choose("Edit", "Undo");
    EXPECT_EQ(selection(), block);
    play("1{Return}2{Return}");
    EXPECT_EQ(darv.cell(90, 30) + darv.cell(91, 30), "12");
}

TEST_F(MainForm, ChangesAreInSight) { // or the next one would be undone, emptied or overwritten unseen
    const auto isInSight = [this](int row, int column) {
        return grid.viewport()->rect().contains(
            grid.visualRect(grid.model()->index(row - 1, column - 1)).center());
    };
    Sheet sheet(200, 40);
    for (int row = firstDataRow; row < sheet.rowCount(); ++row)
        for (const int column : {4, 30}) sheet.setCell(row, column, "999");
    darv.document().commit(sheet);
    const Selection far = Selection::cells(90, 30, 91, 30), top = Selection::cells(3, 4, 9, 4),
                    near = Selection::cells(92, 30, 99, 31);
    for (const auto &[since, after] : {std::pair{top, far}, {near, near}}) { // selected for the next analysis
        darv.document().select(far);
        play("{Delete}");
        darv.document().select(since);
        const int first = grid.rowAt(0);
        for (const char *keys : {"{Ctrl+Z}", "{Ctrl+Y}", "{Ctrl+Z}"}) {
            play(keys);
            EXPECT_TRUE(isInSight(90, 30)) << keys;
            EXPECT_EQ(selection(), after) << keys;
        }
        EXPECT_EQ(grid.rowAt(0) == first, since == near); // nothing moves that needn't
    }
    clickHeader(grid.horizontalHeader(), 30);
    grid.verticalScrollBar()->setValue(grid.verticalScrollBar()->maximum());
    play("{Ctrl+Y}{Ctrl+Z}5{Return}"); // a whole column begins where one looks at it
    EXPECT_TRUE(isInSight(90, 30));
    EXPECT_EQ(darv.cell(3, 30), "999");
    darv.document().editCell(3, 5, "999");
    darv.document().select(top);
    clickHeader(grid.horizontalHeader(), 5);
    play("{Delete}");
    grid.verticalScrollBar()->setValue(grid.verticalScrollBar()->maximum());
    play("{Ctrl+Z}"); // the column is in sight, but not its value
    EXPECT_TRUE(isInSight(3, 5));
    clickHeader(grid.verticalHeader(), 4);
    play("{Delete}");
    grid.horizontalScrollBar()->setValue(100);
    clickHeader(grid.horizontalHeader(), 6);
    play("{Ctrl+Z}");
    EXPECT_EQ(selection().columns, QList{6});

    darv.document().select(top);
    play("{Delete}");
    darv.document().select(far);
    play("{Delete}{Ctrl+Z}{Ctrl+Z}");
    EXPECT_EQ(selection(), top);
    EXPECT_TRUE(isInSight(3, 4));

    darv.document().select(Selection::cells(90, 30, 90, 30));
    play("{Delete}");
    QGuiApplication::clipboard()->setText("5");
    play("{Down}{Ctrl+V}");
    for (const int row : {91, 90}) {
        clickHeader(grid.horizontalHeader(), grid.columnAt(0) + 1);
        play("{Ctrl+Z}");
        EXPECT_EQ(selection(), Selection::cells(row, 30, row, 30));
    }

    darv.document().select(Selection::ofRows(sheet, 202, 202)); // the last one
    darv.choose("Edit", "Remove");
    EXPECT_TRUE(isInSight(selection().top, selection().left));
    darv.document().select(Selection::cells(5, 4, 150, 4));
    grid.verticalScrollBar()->setValue(grid.verticalScrollBar()->maximum());
    darv.choose("Edit", "Paste");
    EXPECT_TRUE(isInSight(5, 4));
    grid.verticalScrollBar()->setValue(grid.verticalScrollBar()->maximum());
    play("{Delete}");
    EXPECT_TRUE(isInSight(5, 4));

    darv.document().editCell(3, 4, "1000");
    const Selection last = Selection::cells(190, 4, 199, 4), free = Selection::cells(150, 8, 150, 8);
    darv.document().select(last);
    darv.choose("Edit", "Rearrange", "Sort ascending");
    EXPECT_EQ(selection(), last); // although other rows have changed, too
    darv.document().select(free);
    sheet = darv.document().sheet();
    sheet.setCell(3, 4, "5");
    darv.document().commit(sheet);
    play("{Ctrl+Z}");
    EXPECT_TRUE(isInSight(3, 4));
    EXPECT_EQ(selection(), free); // for the next value
}

TEST_F(MainForm, TheViewStaysWhereTheUserScrolls) { // else a click would hit another cell
    darv.document().commit(Sheet(200, 40));
    click(3, 4);
    type("7");
    grid.verticalScrollBar()->setValue(grid.verticalScrollBar()->maximum());
    const int first = grid.rowAt(0) + 1;
    click(first + 5, 4);
    EXPECT_EQ(selection(), Selection::cells(first + 5, 4, first + 5, 4));
    EXPECT_EQ(darv.cell(3, 4), "7");

    darv.document().select({});
    grid.verticalScrollBar()->setValue(grid.verticalScrollBar()->maximum());
    darv.document().commit(Sheet(200, 40)); // as the counter does
    EXPECT_EQ(grid.rowAt(0) + 1, first);
}

TEST_F(MainForm, ARearrangedTableIsSelected) {
    for (const char *command :
         {"Transpose", "Grouped columns to multivar ...", "Grouped rows to multivar ...",
          "Observations to contingency table", "Stack grouped rows into columns", "Value pairs to matrix"}) {
        darv.type("A\tB\n1\t2\n3\t4\n5\t6\n7\t8\n");
        darv.selectColumns({"A", "B"});
        const Selection columns = selection();
        darv.answer("2");
        darv.choose("Edit", "Rearrange", command);
        EXPECT_EQ(selection(), Selection::all(darv.document().sheet())) << command;
        darv.choose("Edit", "Undo");
        EXPECT_EQ(selection(), columns) << command;
        darv.dialogs.answers.clear();
    }
}

TEST_F(MainForm, ArrowsLeaveACellThatIsTypedButNotOneThatIsEdited) {
    for (const char *number : {"7", "8"}) {
        type(number);
        press(Qt::Key_Right);
    }
    press(Qt::Key_Left);
    press(Qt::Key_F2);
    press(Qt::Key_End);
    press(Qt::Key_Left);
    type("1");
    press(Qt::Key_Return);
    EXPECT_EQ(darv.cell(3, 4) + ' ' + darv.cell(3, 5), "7 18");
}

TEST_F(MainForm, NumbersThatDoNotFitKeepTheirSize) {
    const QFontMetrics metrics = grid.fontMetrics();
    const std::pair<const char *, const char *> cases[] = {
        {"1.23456789E-07", "1.23E-7"}, {"12345.678901", "12345.7"}, {"1234567890123", "###"}};
    for (const auto &[text, fitted] : cases)
        EXPECT_EQ(fittedText(text, metrics, metrics.horizontalAdvance(fitted) + 1), fitted);
}

TEST_F(MainForm, PastingNamesLeavesTheAttributesInSight) {
    control<QCheckBox>("Row attributes")->click();
    control<QCheckBox>("Column attributes")->click();
    click(nameRow, rowNameColumn);
    QApplication::clipboard()->setText("\tLength\nshell\t5\n");
    darv.choose("Edit", "Paste");
    EXPECT_EQ(grid.rowAt(0) + 1, typeRow);
    EXPECT_EQ(grid.columnAt(0) + 1, colorColumn);
}

TEST_F(MainForm, LinesAndSymbolsShowUnderADarkPalette) {
    const QPalette usual = QApplication::palette();
    QApplication::setPalette(QPalette(QColor(40, 40, 40), QColor(40, 40, 40)));
    QApplication::processEvents();
    const QImage cells = grid.viewport()->grab().toImage(), header = grid.verticalHeader()->grab().toImage();
    QApplication::setPalette(usual);
    const QRect cell = grid.visualRect(grid.model()->index(5, 5));
    const auto contrast = [](const QImage &image, QPoint a, QPoint b) {
        return std::abs(qGray(image.pixel(a)) - qGray(image.pixel(b)));
    };
    EXPECT_GT(contrast(cells, cell.center(), {cell.right() + 1, cell.center().y()}), 50);
    EXPECT_GT(contrast(header, {header.width() - 8, cell.center().y()}, {header.width() - 8, cell.top() + 1}),
              100);
}

TEST_F(MainForm, ClicksSelectCellsRowsOrColumns) {
    const Sheet &sheet = darv.document().sheet();
    QHeaderView *rows = grid.verticalHeader(), *columns = grid.horizontalHeader();
    clickHeader(columns, 6);
    EXPECT_EQ(selection(), Selection::ofColumns(sheet, {6}));
    clickHeader(columns, 4, Qt::ControlModifier);
    EXPECT_EQ(selection(), Selection::ofColumns(sheet, {4, 6}));
    clickHeader(columns, 6, Qt::ControlModifier);
    EXPECT_EQ(selection(), Selection::ofColumns(sheet, {4}));
    clickHeader(columns, 7, Qt::ShiftModifier);
    EXPECT_EQ(selection(), Selection::ofColumns(sheet, {4, 5, 6, 7}));

    clickHeader(rows, 8);
    EXPECT_EQ(selection(), Selection::ofRows(sheet, 8, 8));
    clickHeader(rows, 5, Qt::ShiftModifier);
    EXPECT_EQ(selection(), Selection::ofRows(sheet, 5, 8));
    EXPECT_TRUE(grid.selectionModel()->isSelected(grid.model()->index(6 - 1, 4 - 1)));
    press(Qt::Key_Up, Qt::ShiftModifier);
    EXPECT_EQ(selection(), Selection::ofRows(sheet, 4, 8));
    clickHeader(rows, 6, Qt::ControlModifier); // only columns can be selected apart
    EXPECT_EQ(selection(), Selection::ofRows(sheet, 6, 6));
    clickHeader(columns, 5);
    press(Qt::Key_Right, Qt::ShiftModifier);
    press(Qt::Key_Down, Qt::ShiftModifier);
    EXPECT_EQ(selection(), Selection::ofColumns(sheet, {5, 6}));

    click(9, 7);
    click(4, 5, Qt::ControlModifier);
    EXPECT_EQ(selection(), Selection::cells(4, 5, 4, 5));
    click(7, 4, Qt::ShiftModifier);
    EXPECT_EQ(selection(), Selection::cells(4, 4, 7, 5));
    press(Qt::Key_Right, Qt::ShiftModifier);
    press(Qt::Key_Right, Qt::ShiftModifier);
    EXPECT_EQ(selection(), Selection::cells(4, 5, 7, 6));

    darv.document().select(Selection::cells(6, 6, 6, 6)); // as "Find" does
    press(Qt::Key_Down, Qt::ShiftModifier);
    EXPECT_EQ(selection(), Selection::cells(6, 6, 7, 6));
    press(Qt::Key_Down, Qt::ControlModifier);
    EXPECT_EQ(selection(), Selection::cells(101, 6, 101, 6));
}

TEST_F(MainForm, SelectingGoesOnBeyondTheEdge) {
    const auto rest = [](QWidget *area, const QPoint &place) {
        QTest::mousePress(area, Qt::LeftButton, {}, {10, 10});
        QMouseEvent move(QEvent::MouseMove, place, area->mapToGlobal(place), Qt::NoButton, Qt::LeftButton,
                         {});
        QApplication::sendEvent(area, &move);
    };
    rest(grid.viewport(), {10, grid.viewport()->height() + 5});
    const int bottom = selection().bottom;
    EXPECT_TRUE(QTest::qWaitFor([&] { return selection().bottom > bottom; }));
    QTest::mouseRelease(grid.viewport(), Qt::LeftButton);
    darv.document().commit(Sheet(3, 2));
    const QPoint corner(grid.viewport()->width() - 5, grid.viewport()->height() - 5);
    rest(grid.viewport(), corner);
    QTest::mouseRelease(grid.viewport(), Qt::LeftButton, {}, corner);
    EXPECT_EQ(selection(), Selection::cells(3, 4, 5, 5));
    rest(grid.viewport(), {10, -3}); // a click that slips onto the header
    QTest::mouseRelease(grid.viewport(), Qt::LeftButton, {}, {10, -3});
    EXPECT_EQ(selection(), Selection::cells(3, 4, 3, 4));
    darv.document().commit(Sheet());

    QWidget *header = grid.horizontalHeader()->viewport();
    rest(header, {header->width() + 5, 10});
    const int right = selection().right;
    EXPECT_TRUE(QTest::qWaitFor([&] { return selection().right > right; }));
    EXPECT_GT(grid.columnAt(0) + 1, firstDataColumn);
    QTest::mouseRelease(header, Qt::LeftButton);
}

TEST_F(MainForm, RowsAndColumnsAreDraggedButNotIntoTheAttributes) {
    darv.type("A\tB\tC\tD\n1\t2\t3\t4\n5\t6\t7\t8\n9\t10\t11\t12\n");
    control<QCheckBox>("Row attributes")->click();
    control<QCheckBox>("Column attributes")->click();
    control<QRadioButton>("Drag rows/columns")->click();
    grid.setColumnWidth(4 - 1, 50);
    drag(grid.horizontalHeader(), 4, 6);
    EXPECT_EQ(names(), QStringList({"B", "C", "A", "D"}));
    EXPECT_EQ(grid.columnWidth(6 - 1), 50);
    drag(grid.horizontalHeader(), 7, 4);
    EXPECT_EQ(names(), QStringList({"D", "B", "C", "A"}));
    drag(grid.horizontalHeader(), 6, 2);
    drag(grid.horizontalHeader(), 2, 6);
    drag(grid.verticalHeader(), 5, 1);
    EXPECT_EQ(names(), QStringList({"D", "B", "C", "A"}));
    drag(grid.verticalHeader(), 5, 3);
    QTest::mouseClick(grid.horizontalHeader()->viewport(), Qt::RightButton, {},
                      centre(grid.horizontalHeader(), 6)); // its menu works on it
    EXPECT_EQ(selection().columns, QList{6});
    EXPECT_EQ(darv.cell(3, 4), "12");
    EXPECT_EQ(darv.cell(3, 3), "3");
    for (int i = 0; i < 3; ++i) darv.choose("Edit", "Undo");
    EXPECT_EQ(names(), QStringList({"A", "B", "C", "D"}));
}

TEST_F(MainForm, UndoEndsADrag) {
    control<QRadioButton>("Drag rows/columns")->click();
    for (QHeaderView *header : {grid.horizontalHeader(), grid.verticalHeader()}) {
        darv.document().commit(Sheet(2, 2));
        darv.document().commit(Sheet(5, 5));
        const int last = header->count(), first = header == grid.horizontalHeader() ? 4 : 3;
        drag(header, last, first, [this] { darv.choose("Edit", "Undo"); });
        EXPECT_EQ(darv.document().sheet(), Sheet(2, 2));
    }
}

TEST_F(MainForm, PasteGrowsTheSheetInOneStep) {
    darv.type("A\tB\n1\t2\n3\t4\n");
    click(4, 5);
    QGuiApplication::clipboard()->setText("\"\ty\r\n\t\"5\"\"\r\ndeep\"\r\n"); // a quoted cell of two lines
    darv.choose("Edit", "Paste");
    const Sheet &sheet = darv.document().sheet();
    ASSERT_EQ(std::pair(sheet.rowCount(), sheet.columnCount()), std::pair(6, 7));
    EXPECT_EQ(blockText(sheet, Selection::cells(1, 1, 5, 6)), "\t\t\t-\t-\t-\n"
                                                              "\t\t\tA\tB\t6\n"
                                                              "Black\tDot\t1\t1\t2\t\n"
                                                              "Black\tDot\t2\t3\t\"\ty\n"
                                                              "Black\tDot\t3\t\t\t5\" deep\n");
    darv.choose("Edit", "Undo");
    EXPECT_EQ(sheet.rowCount(), 5);
    EXPECT_EQ(darv.cell(4, 5), "4");
}

TEST_F(MainForm, PastesTheCellsItCopiedUntilOtherTextIsCopied) {
    darv.type("A\tB\n\"a\t\nb\"\t\n");
    darv.document().select(Selection::cells(3, 4, 4, 4));
    darv.choose("Edit", "Copy");
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "\"a\nb\"\n");
    click(3, 5);
    darv.choose("Edit", "Paste");
    EXPECT_EQ(darv.cell(3, 5) + darv.cell(4, 5), "\"ab\"");
    QGuiApplication::clipboard()->setText("\"a\nb\"\n");
    darv.choose("Edit", "Paste");
    EXPECT_EQ(darv.cell(3, 5), "a b");

    darv.type("A\tB\tC\n1\t2\t3\n");
    darv.selectColumns({"A", "C"});
    darv.choose("Edit", "Copy");
    darv.choose("Edit", "Paste");
    EXPECT_EQ(filledCells(), "1|2|3");
    EXPECT_TRUE(darv.messages().value(0).startsWith("The selected columns lie apart"));
}

TEST_F(MainForm, PasteWarnsOfCommasThatMaySeparateThousands) {
    const struct {
        const char *cells;
        bool warns;
    } blocks[] = {{"987\n1,234\n12,345", true}, {"5\n1,234\n12,345", false}, // known already
                  {"1,234\n0,125", false},      {"1,234\n12,34", false},
                  {"1,234\n1234,567", false},   {"-1,234\nabout 5, or 6", true}};
    for (const auto &[cells, warns] : blocks) {
        click(3, 4);
        QGuiApplication::clipboard()->setText(cells);
        darv.choose("Edit", "Paste");
        EXPECT_EQ(darv.messages().size(), warns) << cells;
    }
    QLocale::setDefault(QLocale::German);
    click(3, 4);
    QGuiApplication::clipboard()->setText("987\n1.234\n0,5");
    darv.choose("Edit", "Paste");
    QLocale::setDefault(QLocale::c());
    EXPECT_EQ(
        darv.messages().value(0),
        "The point in a number is read as a decimal point: 1.234 is 1,234. If it separates thousands in A, "
        "select those cells and replace \".\" by nothing.");
}

TEST_F(MainForm, PasteTellsOfNamesAmongTheData) {
    QGuiApplication::clipboard()->setText("a\tb\tc\td\n1\t2\t3\t4");
    darv.choose("Edit", "Paste");
    EXPECT_TRUE(darv.messages().value(0).startsWith("The first row that was pasted has texts above numbers"));
    control<QCheckBox>("Row attributes")->click();
    darv.selectAll();
    darv.choose("Edit", "Paste");
    EXPECT_EQ(darv.messages().size(), 1); // "undo this" is said once
}

TEST_F(MainForm, PasteTellsWhenValuesBecomeAttributes) {
    for (const char *attributes : {"Column attributes", "Row attributes"}) {
        const bool ofColumns = attributes[0] == 'C';
        const char *values = ofColumns ? "Group\nA\nB" : "5.1\t3.5\t1.4\t0.2";
        QHeaderView *header = ofColumns ? grid.horizontalHeader() : grid.verticalHeader();
        clickHeader(header, 4);
        const auto pasteTells = [&] {
            darv.choose("Edit", "Paste");
            return darv.messages().join("").startsWith("The first cells became attributes");
        };
        QGuiApplication::clipboard()->setText(values);
        EXPECT_FALSE(pasteTells());
        darv.choose("Edit", "Copy"); // values alone
        control<QCheckBox>(attributes)->click();
        clickHeader(header, 5);
        EXPECT_TRUE(pasteTells());
        clickHeader(header, 4);
        darv.choose("Edit", "Copy");
        clickHeader(header, 5);
        EXPECT_FALSE(pasteTells());
        QGuiApplication::clipboard()->setText(values);
        EXPECT_TRUE(pasteTells());
        for (const auto &[text, areValues] :
             {std::pair("1\t2\n3\t4", true), std::pair("a\tb\n3\t4", false)}) {
            const int row = ofColumns ? nameRow : 4, column = ofColumns ? 4 : rowNameColumn;
            darv.document().select(Selection::cells(row, column, row, column));
            QGuiApplication::clipboard()->setText(text);
            EXPECT_EQ(pasteTells(), areValues) << text;
        }
        control<QCheckBox>(attributes)->click();
    }
}

TEST_F(MainForm, LivesWithoutRowsOrColumns) {
    const Sheet sheets[] = {Sheet(0, 3), Sheet(3, 0), Sheet(0, 0)};
    for (const Sheet &sheet : sheets) {
        darv.document().commit(sheet);
        play("1{Return}");
        EXPECT_EQ(darv.cell(3, 4), "1");
    }
    for (const Sheet &sheet : sheets) {
        darv.document().commit(sheet);
        for (const char *command : {"Select all", "Copy", "Cut"}) darv.choose("Edit", command);
        darv.choose("Transform", "Evaluate expression");
        play("{Delete}{Ctrl+Down}{Shift+Down}{Shift+Space}{Ctrl+Space}{Tab}{Return}1{Return}");
        QApplication::processEvents();
        QTest::mouseClick(grid.horizontalHeader()->viewport(), Qt::LeftButton, {}, {500, 5});
        QTest::mouseClick(grid.verticalHeader()->viewport(), Qt::LeftButton, {}, {5, 300});
        darv.selectAll();
        QGuiApplication::clipboard()->setText("1\t2");
        darv.choose("Edit", "Paste");
        EXPECT_EQ(darv.cell(3, 4) + darv.cell(3, 5), "12");
    }
}

TEST_F(MainForm, UndoLeadsBackToWhereTheUserWas) {
    darv.document().commit(Sheet(1000, 100));
    darv.document().select(Selection::cells(900, 80, 900, 80)); // as "Find" does
    const CellPosition first = darv.document().state().firstVisible;
    EXPECT_GT(first.row, 800);
    EXPECT_GT(first.column, 60);
    darv.document().commit(Sheet(5, 5));
    EXPECT_EQ(grid.rowAt(0) + 1, firstDataRow);
    darv.choose("Edit", "Undo");
    EXPECT_EQ(grid.rowAt(0) + 1, first.row);
    EXPECT_EQ(grid.columnAt(0) + 1, first.column);

    darv.document().editCell(900, 80, "1");
    darv.choose("Edit", "Rearrange", "Transpose");
    darv.choose("Edit", "Undo");
    EXPECT_TRUE(grid.viewport()->rect().intersects(grid.visualRect(grid.model()->index(899, 79))));
}

TEST_F(MainForm, AnotherDocumentStartsAtItsFirstCell) {
    control<QCheckBox>("Row attributes")->click();
    control<QCheckBox>("Column attributes")->click();
    clickHeader(grid.horizontalHeader(), 5);
    darv.choose("File", "New");
    EXPECT_EQ(selection(), Selection());
    EXPECT_EQ(grid.shownSheet().first, CellPosition());
    EXPECT_EQ(grid.columnAt(0) + 1, firstDataColumn);
}

TEST_F(MainForm, HiddenAttributesStayOutOfTheClipboard) {
    darv.type("A\tB\n1\t2\n3\t4\n");
    darv.choose("Edit", "Cut"); // everything is selected
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "1\t2\n3\t4\n");
    EXPECT_EQ(darv.cell(2, 4), "A");
    EXPECT_EQ(darv.cell(3, 4), "");
    clickHeader(grid.horizontalHeader(), 5);
    darv.choose("Edit", "Paste"); // from the first cell that is shown
    EXPECT_EQ(darv.cell(2, 5), "B");
    EXPECT_EQ(darv.cell(4, 6), "4");

    control<QCheckBox>("Column attributes")->click();
    darv.selectAll();
    darv.choose("Edit", "Copy"); // without the empty columns behind the table
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "-\t-\t-\nA\tB\t6\n\t1\t2\n\t3\t4\n");
    clickHeader(grid.horizontalHeader(), 6);
    darv.choose("Edit", "Copy");
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "-\n6\n2\n4\n");
    press(Qt::Key_Delete);
    EXPECT_EQ(darv.cell(2, 6) + darv.cell(3, 6), "");
    darv.choose("Edit", "Undo");
    EXPECT_EQ(darv.cell(2, 6) + darv.cell(3, 6), "62");
}

TEST_F(MainForm, CopiedRowsKeepTheirNamesAndValuesApart) {
    const QString table = "A\tB\n1\t2\n3\t4\n";
    const struct {
        const char *attributes, *copied, *goes, *then, *rows;
    } cases[] = {
        {"Row attributes", "{Down}{Shift+Space}", "{Ctrl+Down}{Down}{Home}", "", "1|1|2 / 2|3|4 / 2|3|4"},
        {"Row attributes", "{Down}{Shift+Space}", "{Ctrl+Down}{Down}{Shift+Space}", "c{Tab}5{Tab}6{Return}",
         "1|1|2 / 2|3|4 / c|5|6"},
        {"Row attributes", "{Shift+Space}", "{Down}{Shift+Space}", "{Return}c{Tab}5{Tab}6{Return}",
         "1|1|2 / 1|1|2 / c|5|6"},
        {"Column attributes", "{Ctrl+Space}", "{Ctrl+Home}{Right}{Right}", "", "1|1|2|1 / 2|3|4|3"},
    };
    for (const auto &[attributes, copied, goes, then, rows] : cases) {
        darv.type(table);
        control<QCheckBox>(attributes)->setChecked(true);
        darv.document().select(Selection());
        grid.setFocus();
        play(QString(copied) + "{Ctrl+C}{Home}{Ctrl+Home}" + goes + "{Ctrl+V}" + then);
        const Sheet &sheet = darv.document().sheet();
        const Sheet::Extent used = sheet.used();
        QString text = blockText(sheet, Selection::cells(3, rowNameColumn, used.row, used.column)).trimmed();
        EXPECT_EQ(text.replace(u'\t', u'|').replace("\n", " / "), rows) << goes << then;
        control<QCheckBox>(attributes)->setChecked(false);
    }
}

TEST_F(MainForm, AttributesAreChosenFromLists) {
    control<QCheckBox>("Row attributes")->click();
    control<QCheckBox>("Column attributes")->click();
    const struct {
        int row, column;
        const char *text;
    } choices[] = {{3, 1, "Red"}, {4, 2, "Fill diamond"}, {1, 4, "Group"}};
    for (const auto &choice : choices) {
        click(choice.row, choice.column);
        auto *list = grid.findChild<QComboBox *>();
        ASSERT_TRUE(list) << choice.text;
        list->setCurrentText(choice.text);
        emit list->activated(list->currentIndex());
        QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        EXPECT_EQ(darv.cell(choice.row, choice.column), choice.text);
    }
}

TEST_F(MainForm, NamesOfAttributesCanBeTyped) {
    control<QCheckBox>("Row attributes")->click();
    control<QCheckBox>("Column attributes")->click();
    const struct {
        int row, column;
        const char *keys, *first, *second;
    } cases[] = {{1, 4, "Nominal{Tab}group{Tab}", "Nominal", "Group"},
                 {3, 1, "Blue{Return}Red{Return}", "Blue", "Red"},
                 {3, 1, "Dot{Return}red{Return}", "Black", "Red"},
                 {3, 2, "Fill diamond{Return}x{Return}", "Fill diamond", "X"}};
    for (const bool withList : {false, true})
        for (const auto &[row, column, keys, first, second] : cases) {
            if (withList) {
                click(row, column);
                QApplication::processEvents();
            } else {
                darv.document().select(Selection::cells(row, column, row, column));
            }
            play(keys);
            EXPECT_EQ(darv.cell(row, column), first) << withList;
            EXPECT_EQ(darv.cell(row + (row != typeRow), column + (row == typeRow)), second) << withList;
            darv.document().commit(DocumentState());
            control<QCheckBox>("Row attributes")->setChecked(true);
            control<QCheckBox>("Column attributes")->setChecked(true);
        }
    darv.document().select(Selection::cells(2, 3, 2, 3)); // where the names of rows and columns meet
    play("7");
    EXPECT_EQ(selection(), Selection::cells(2, 3, 2, 3)); // and not the row of that name
}

TEST_F(MainForm, DecimalsChangeOnlyWhatIsShown) {
    darv.type("A\tB:Group\tC:String\n3.14159\t1.5\t1.5\n2\t?\t\n1,5\tx\t2\nabc\t\t\n?\t\t\n\t\t\n");
    for (auto *list : darv.mainForm().findChildren<QComboBox *>()) {
        list->setCurrentText("2");
        emit list->activated(list->currentIndex());
    }
    QStringList texts;
    for (int row = 3; row <= 8; ++row) texts.append(shown(row, 4));
    EXPECT_EQ(texts, QStringList({"3.14", "2.00", "1.50", "abc", "?", ""}));
    EXPECT_EQ(shown(3, 5) + shown(3, 6), "1.51.5");
    EXPECT_EQ(darv.cell(3, 4), "3.14159");
}

TEST_F(MainForm, RecoverWindowsRaisesEachOnce) {
    darv.type("A\tB\n1\t2\n3\t4\n");
    for (const char *command : {"Find ...", "Replace ..."}) darv.choose("Edit", command);
    darv.choose("Transform", "Evaluate expression");
    const QList<Window *> windows = Window::all();
    darv.mainForm().recoverWindows();
    EXPECT_EQ(Window::all(), windows);
}

TEST_F(MainForm, AsksBeforeChangesAreLost) {
    darv.choose("Edit", "Undo");
    darv.choose("Edit", "Redo");
    EXPECT_EQ(darv.messages(), QStringList({"Cannot undo", "Cannot redo"}));

    int ended = 0;
    QObject::connect(&darv.mainForm(), &TmainForm::closed, [&ended] { ++ended; });
    type("1"); // typed, but not entered yet
    darv.choose("File", "Exit");
    EXPECT_EQ(darv.messages(), QStringList("There are unsaved changes. Do you really want to quit?"));
    EXPECT_EQ(ended, 0);
    EXPECT_TRUE(darv.mainForm().isVisible());
    darv.answer("OK");
    darv.choose("File", "Exit");
    EXPECT_EQ(ended, 1);
}

TEST_F(MainForm, TheSessionEndsOnlyWhenChangesMayBeLost) {
    int ended = 0;
    QObject::connect(&darv.mainForm(), &TmainForm::closed, [&ended] { ++ended; });
    const auto mayEnd = [this](bool mayAsk) {
        return darv.mainForm().mayEndSession([mayAsk] { return mayAsk; });
    };
    EXPECT_TRUE(mayEnd(true));
    type("1"); // typed, but not entered yet
    EXPECT_TRUE(mayEnd(false));
    EXPECT_EQ(darv.messages(), QStringList());
    EXPECT_FALSE(mayEnd(true));
    EXPECT_EQ(darv.messages(), QStringList("There are unsaved changes. Do you really want to quit?"));
    EXPECT_EQ(ended, 0);
    EXPECT_TRUE(darv.mainForm().isVisible());
    darv.answer("OK");
    EXPECT_TRUE(mayEnd(true));
    EXPECT_EQ(ended, 1);
}

} // namespace
