// Every window that the menu opens, used the way an impatient user does, and given what no user should
// select. A window that accepts none of the sheets below has its own, tests/data/windows/NAME.txt by its name
// in the menu table. NAME.file there is what it gets when it asks for a file.
#include "harness/darv.h"

#include "sheet/menu.h"
#include "windows/analysiswindow.h"

#include <QFile>
#include <QLabel>
#include <QRegularExpression>
#include <QScreen>
#include <QScrollArea>
#include <QScrollBar>
#include <QSlider>
#include <QtTest/QtTest>

#include <gtest/gtest.h>

namespace {

// Typical selections; a window is tried on the first that it accepts.
const char *const typicalSheets[] = {
    // two samples of measurements
    "Length\tWidth\n5.1\t3.5\n4.9\t3\n4.7\t3.2\n4.6\t3.1\n5\t3.6\n5.4\t3.9\n4.6\t3.4\n5\t3.4\n",
    // counts of species in grouped samples
    "Site:Group\tAbra\tBalanus\tCardium\tDonax\n"
    "N\t5\t0\t3\t11\nN\t4\t1\t2\t9\nN\t6\t0\t5\t12\n"
    "S\t0\t7\t1\t2\nS\t1\t9\t0\t3\nS\t0\t8\t2\t1\n",
    // one grouped column
    "Species:Group\tLength\na\t5.1\na\t4.9\na\t4.7\na\t4.6\nb\t6.2\nb\t6.4\nb\t5.9\nb\t6.1\n",
    // three landmarks
    "x1\ty1\tx2\ty2\tx3\ty3\n0\t0\t1\t0\t0.5\t0.9\n0\t0.1\t1.1\t0\t0.4\t1\n"
    "0.1\t0\t1\t0.1\t0.5\t1.1\n0\t0\t1.2\t0.1\t0.6\t1\n",
    // places with a value
    "x\ty\tz\n1\t2\t3\n2\t5\t1\n4\t4\t2\n3\t1\t5\n",
    // two rows of counts
    "a\tb\n12\t7\n5\t9\n",
};

// ---- Hostile selections, made from one that the window accepts ----

using Table = QList<QStringList>; // row 0 holds the names

// What a cell becomes; rows and columns count from 1, columns without those of groups.
const struct {
    // Names the failing case in the trace of SurvivesHostileSheets, since one test runs through
    // the whole list.
    const char *name;
    // Also called for row 0, the column names, where spoiled() drops the answer unless it ends in
    // ":String". Null leaves the numbers as they are.
    QString (*number)(int row, int column, const QString &cell);
    // Its answer for row 0 is used as it comes, so a function here must hand the column name back
    // unchanged.
    QString (*group)(int row, const QString &cell) = nullptr;
    // The number of the last row that is kept, the names being row 0: with 1, the names and one
    // row of data remain.
    int rows = INT_MAX;
} hostilities[] = {
    {"one row", nullptr, nullptr, 1},
    {"two rows", nullptr, nullptr, 2},
    {"constant columns", [](int, int column, const QString &) { return QString::number(column); }},
    {"a constant column", [](int, int column, const QString &cell) { return column == 1 ? "3" : cell; }},
    {"a column missing", [](int, int column, const QString &cell) { return column == 2 ? "?" : cell; }},
    {"a row missing", [](int row, int, const QString &cell) { return row == 2 ? "?" : cell; }},
    {"an empty row", [](int row, int, const QString &cell) { return row == 2 ? "" : cell; },
     [](int row, const QString &cell) { return row == 2 ? "" : cell; }},
    {"an empty named column", [](int, int column, const QString &cell) { return column == 2 ? "" : cell; }},
    {"everything missing", [](int, int, const QString &) { return QString("?"); }},
    {"gaps",
     [](int row, int column, const QString &cell) { return (row + 2 * column) % 5 == 0 ? "" : cell; }},
    {"a text column",
     [](int row, int column, const QString &cell) { return column > 1 ? cell
                                                         : row        ? "x<y"
                                                                      : "t:String"; }},
    {"a group \"?\" and a group of one", nullptr,
     [](int row, const QString &cell) { return row == 1 ? "?"
                                             : row == 2 ? "alone"
                                                        : cell; }},
    {"negative values",
     [](int row, int, const QString &cell) { return row % 2 ? QString::number(-cell.toDouble()) : cell; }},
    {"zeros", [](int, int, const QString &) { return QString("0"); }},
    {"1e308", [](int row, int, const QString &cell) { return row == 3 ? "1e308" : cell; }},
    {"1e-300", [](int, int, const QString &cell) { return QString::number(cell.toDouble() * 1e-300); }},
};

// Rewrites a sheet cell by cell and keeps its column types, except where a hostility gives a new
// one. "a text column" turns the first column without groups into one named t of type String with
// "x<y" in each row. Rows may not have more cells than the first line, as the names are looked up
// by the same index.
QString spoiled(const QString &sheet, const auto &hostility) {
    const QStringList lines = sheet.split(u'\n', Qt::SkipEmptyParts);
    const QStringList names = lines.first().split(u'\t');
    QString result;
    for (int row = 0; row < lines.size() && row <= hostility.rows; ++row) {
        QStringList cells = lines[row].split(u'\t');
        for (int c = 0, column = 0; c < cells.size(); ++c) {
            // Row names stay whole and don't count as a column, so column 1 is the first with
            // data.
            if (names[c] == "@") continue;
            if (names[c].endsWith(":Group")) {
                if (hostility.group) cells[c] = hostility.group(row, cells[c]);
            } else if (hostility.number) {
                const QString cell = hostility.number(row, ++column, cells[c]);
                // Without this test "zeros" would name the columns 0 as well. Only a name that
                // brings the type String with it replaces the old one.
                if (row > 0 || cell.endsWith(":String")) cells[c] = cell;
            }
        }
        result += cells.join(u'\t') + u'\n';
    }
    return result;
}

// ---- What a window may do with an unknown value ----

// Whoever fills a gap, closes it or leaves out known values beside it says so.

Table tableOf(const QString &sheet) {
    // The sheet needs at least one line, since the first cell is looked at below. Afterwards
    // column 0 holds the row names and row 0 the column names, so data start at row 1, column 1.
    Table table;
    for (const QString &line : sheet.split(u'\n', Qt::SkipEmptyParts)) table.append(line.split(u'\t'));
    if (table.first().first() != "@")
        for (int row = 0; row < table.size(); ++row)
            table[row].prepend(row ? "r" + QString::number(row) : "@"); // a row left out changes no names
    return table;
}

// Turns a table back into what Darv::type takes, the reverse of tableOf().
QString sheetOf(const Table &table) {
    QString sheet;
    for (const QStringList &cells : table) sheet += cells.join(u'\t') + u'\n';
    return sheet;
}

// Takes the table by value, so the caller's stays complete and can be changed anew for the next
// trial.
Table withCell(Table table, int row, int column, const QString &cell) {
    table[row][column] = cell;
    return table;
}

// The value that a program would put into the gap if it filled it with the column mean. The size
// less 2 leaves out the names and the row of the gap: with 8 rows of data the table has 9, and the
// sum is divided by 7. There must be a second row of data. The 17 digits bring back the same
// double when the text is read.
QString meanOfOthers(const Table &table, int row, int column) {
    double sum = 0;
    for (int other = 1; other < table.size(); ++other)
        if (other != row) sum += table[other][column].toDouble();
    return QString::number(sum / static_cast<double>(table.size() - 2), 'g', 17);
}

// ---- What no result may hold ----

void expectProbability(const QString &label, const QString &value) {
    // Takes "p", "p:", "p (same):", "p value" and "Monte Carlo p:", but not "Temp:", because a p
    // inside a word has no space before it.
    static const QRegularExpression namesP(R"(^(.* )?p( ?\(.*\)| value)? ?:?$)");
    if (!namesP.match(label.trimmed()).hasMatch()) return;
    bool isNumber = false;
    const double p = value.toDouble(&isNumber);
    // Text that is no number passes, for a result may be put in words. A NaN that is read as a
    // number fails, since both comparisons with it are false.
    EXPECT_TRUE(!isNumber || (p >= 0 && p <= 1)) << label.toStdString() << " " << value.toStdString();
}

void expectSound(const QString &text, bool isTable) {
    // Finds the number in full and also rounded in E notation, as 2.147E9, 2.1475E9 or
    // 2.147483647E09. The word boundary keeps 2.147E90 out.
    static const QRegularExpression missingCode(R"(214748364[67]|2\.147(5|48\d*)?E0*9\b)");
    EXPECT_FALSE(text.contains(missingCode)) << text.left(1500).toStdString();

    Table table;
    for (const QString &line : text.split(u'\n'))
        table.append(line.chopped(line.endsWith(u'\r')).split(u'\t'));
    for (const QStringList &cells : table)
        for (int c = 1; c < cells.size(); ++c) {
            // In a table the label of a value is the first cell of its row; in plain text it is
            // the cell just before it, so "p:", TAB, "0.03" is checked as a pair.
            expectProbability(cells[isTable ? 0 : c - 1], cells[c]);
            // A p may also stand at the head of a column. For a row longer than the header,
            // value() gives an empty label, which matches nothing.
            if (isTable) expectProbability(table.first().value(c), cells[c]);
        }
}

// Null counts as not huge, so a tab without a table is still copied. The product is taken in 64
// bits, as rows times columns can exceed an int.
bool isHuge(const ResultGrid *grid) {
    return grid && qint64(grid->rowCount()) * grid->columnCount() > 100'000;
}

// Of a huge table only every 50th row.
QString sampleOf(const ResultGrid &grid) {
    // A table of 200,000 rows and one column gives 4,000 lines this way. Row 0 is among them, so
    // expectSound() still has a first line to read.
    if (!isHuge(&grid)) return gridtotext(grid);
    QString text;
    for (int row = 0; row < grid.rowCount(); row += 50)
        for (int column = 0; column < grid.columnCount(); ++column)
            text += grid.cell(row, column) + (column + 1 < grid.columnCount() ? u'\t' : u'\n');
    return text;
}

// ---- The user ----

class EveryWindow : public testing::TestWithParam<MenuCommand> {
protected:
    // Fixed seed and ready answers make a run repeatable and keep it from waiting for a person at
    // a dialog.
    EveryWindow() {
        darv.seedClock(1);
        darv.dialogs.everyNumber = "2";
        darv.dialogs.everyYesOrNo = "Yes";
        if (QFile::exists(TEST_DATA "/" + own + ".file"))
            darv.dialogs.everyFile = TEST_DATA "/" + own + ".file";
    }

    // Gives the sheet that the window accepted; nothing for a command without a window.
    QString open() {
        // Tries the sheets in order and stops at the first that opens a window, so the order of
        // typicalSheets decides what a window is tested with. A file of its own replaces them all.
        QStringList sheets(std::begin(typicalSheets), std::end(typicalSheets));
        if (QFile::exists(TEST_DATA "/" + own + ".txt")) sheets = {testFile(own + ".txt")};
        for (const QString &sheet : sheets) {
            darv.type(sheet);
            choose();
            if (window.isShown()) return sheet;
        }
        // The last sheet is still typed in; a command that refused the whole of it may want a
        // single cell.
        selectCell();
        choose();
        if (window.isShown()) return sheets.last();
        // An analysis of the folder has to open on something. When the folder has none, the
        // sheet's own commands are tried, and these may rightly open no window; callers take the
        // empty text as a sign to stop.
        EXPECT_TRUE(commandsUnderTest().isEmpty())
            << "refused every selection: " << darv.messages().join(" | ").toStdString();
        return {};
    }

    void choose() {
        const MenuCommand &command = GetParam();
        QStringList path{command.menu, command.submenu, command.caption};
        // A command directly in its menu has an empty submenu, which must not become a step of the
        // path.
        path.removeAll("");
        window = darv.choose(path);
        for (auto *field : all<QLineEdit>()) // few repetitions from now on
            if (dynamic_cast<CountField *>(field) && field->text().toInt() >= 99) field->setText("49");
    }
    void selectCell() { darv.selectCells(firstDataRow, firstDataColumn, firstDataRow, firstDataColumn); }

    // Empty when no window is shown, so the helpers built on it do nothing after a refusal and
    // need no check of their own.
    template <class Widget> QList<Widget *> all() const {
        return window.isShown() ? window->findChildren<Widget *>() : QList<Widget *>();
    }
    // Works on a list taken beforehand: widgets that appear meanwhile are not visited, and those
    // deleted turn null and are skipped.
    template <class Widget> void forEach(auto use) {
        QList<QPointer<Widget>> widgets; // an option may remove others, or close the window
        for (Widget *widget : all<Widget>()) widgets.append(widget);
        for (const auto &widget : widgets) {
            // isHidden() is true only for a widget that was itself hidden, so controls on a tab at
            // the back are used too. The null test must come first.
            if (!widget || !widget->isEnabled() || widget->isHidden() || !window.isShown()) continue;
            use(*widget);
            // Lets background work end before the next control is touched.
            window.wait();
        }
    }

    void pressCompute() {
        forEach<QPushButton>([](QPushButton &button) {
            if (button.text().contains(QRegularExpression("^(Compute|Recompute|Optimize)"))) button.click();
        });
    }
    // Uses click() so that the signals of a real click are sent. Of radio buttons that exclude
    // each other, the last one clicked stays chosen.
    void toggle() {
        forEach<QCheckBox>([](QCheckBox &box) { box.click(); });
        forEach<QRadioButton>([](QRadioButton &box) { box.click(); });
    }
    // setCurrentIndex() doesn't send activated, which Qt keeps for a choice by the user, so it is
    // sent by hand; it goes out even if the item was already current.
    static void pick(QComboBox &list, int item) {
        list.setCurrentIndex(item);
        emit list.activated(item);
    }
    // The order matters: setText() clears the modified mark and sends no editingFinished, so both
    // have to follow it to look like typing.
    static void enter(QLineEdit &field, const QString &text) {
        field.setText(text);
        field.setModified(true);
        emit field.editingFinished();
    }

    void tryEveryOption() {
        toggle();
        pressCompute();
        forEach<QAbstractSpinBox>([](QAbstractSpinBox &spin) { spin.stepUp(); });
        forEach<QComboBox>([this](QComboBox &list) {
            // Goes backwards so that the list ends on its first item. Of 40 items, those from 29
            // down to 0 are tried.
            for (int item = std::min(list.count(), 30) - 1; item >= 0; --item) {
                // A choice may shorten the list itself: if 3 items are left when item 9 is due,
                // item 2 is picked instead.
                pick(list, std::min(item, list.count() - 1));
                window.wait();
                pressCompute();
            }
        });
        forEach<QSlider>([this](QSlider &slider) {
            // The three places are read before the loop moves anything, so the last one puts the
            // slider back where it was.
            for (const int place : {slider.minimum(), slider.maximum(), slider.value()}) {
                slider.setValue(place);
                window.wait();
            }
        });
    }

    void typeNonsense() {
        forEach<QLineEdit>([this](QLineEdit &typedInto) {
            // The field inside a spin box belongs to it, and stepUp() has already tried that; a
            // read-only field can't be typed into.
            if (qobject_cast<QAbstractSpinBox *>(typedInto.parentWidget()) || typedInto.isReadOnly()) return;
            const QPointer field(&typedInto);
            const QString before = field->text();
            // Covers text, nothing, zero, a negative number, a count that just fits an int of 32
            // bits, and a number that overflows a double when multiplied by 10.
            for (const char *text : {"abc", "", "0", "-1", "2000000000", "1e308"}) {
                SCOPED_TRACE("typed \"" + std::string(text) + "\" for " + before.toStdString());
                if (field) enter(*field, text);
                window.wait();
                pressCompute();
            }
            // Puts the old text back, so the nonsense in one field doesn't spoil the trial of the
            // next.
            if (field) enter(*field, before);
        });
    }

    void lookAtEveryTab() {
        if (!window.isShown() || !qobject_cast<AnalysisWindow *>(window.operator->())) return;
        // Without tabs the loop below has nothing to visit, so the one page is copied here.
        if (window.tabs().isEmpty()) window.press("Copy");
        forEach<QTabWidget>([this](QTabWidget &tabs) {
            for (int i = 0; i < tabs.count(); ++i) {
                if (!tabs.isTabEnabled(i) || !tabs.isTabVisible(i)) continue;
                tabs.setCurrentIndex(i);
                // Copying a huge table would take long; its cells are still sampled below.
                if (!isHuge(tabs.currentWidget()->findChild<ResultGrid *>())) window.press("Copy");
            }
        });
        for (const auto *text : all<TextView>()) expectSound(htmltotext(text->html()), false);
        for (const auto *grid : all<ResultGrid>()) expectSound(sampleOf(*grid), true);
        // A value label is the buddy of its caption. Joined by a TAB, the two form the pair of
        // label and value that expectSound() looks for.
        for (const auto *label : all<QLabel>())
            if (const auto *value = qobject_cast<QLabel *>(label->buddy()))
                expectSound(label->text() + u'\t' + value->text(), false);
    }

    // The results that have to be scrolled across, and the controls that aren't seen whole, nor scrolled to.
    QStringList cutOff() const {
        QStringList names;
        for (const auto *text : all<TextView>())
            if (text->isVisible() && text->horizontalScrollBar()->maximum() > 0)
                names.append(htmltotext(text->html()));
        for (const auto *part : all<QWidget>()) {
            // Labels inside a button are left out, since they are part of the button and not
            // controls of their own.
            const bool isControl =
                qobject_cast<const QPushButton *>(part) || qobject_cast<const QAbstractSpinBox *>(part)
                || dynamic_cast<const CountField *>(part) || dynamic_cast<const NumberField *>(part)
                || (qobject_cast<const QLabel *>(part) && !part->parentWidget()->inherits("QAbstractButton"));
            if (!isControl || !part->isVisible()) continue;
            const QWidget *ground = part->parentWidget(); // the window, or what scrolls in it
            // Stops at the window or at the content of a scroll area, whose parent is the viewport
            // and whose grandparent is the area. A control further down in such content can be
            // scrolled to, so it doesn't count as cut off.
            while (!ground->isWindow()
                   && !qobject_cast<const QScrollArea *>(ground->parentWidget()->parentWidget()))
                ground = ground->parentWidget();
            const QRect place(part->mapTo(ground, QPoint()), part->size());
            // Expanding changes the size if either side is below the minimum: 40 x 20 with a
            // minimum of 50 x 15 becomes 50 x 20, so the control is squeezed.
            if (!ground->rect().contains(place)
                || place.size() != place.size().expandedTo(part->minimumSizeHint()))
                names.append(part->metaObject()->className() + (u' ' + part->property("text").toString()));
        }
        return names;
    }

    void expectWhole() {
        // Leaves room for the border and title around the window: of 1280 x 650 pixels it may take
        // 1272 x 610.
        const QSize frame(8, 40), room = window->screen()->availableSize() - frame;
        EXPECT_LE(window->width(), room.width());
        EXPECT_LE(window->height(), room.height());
        EXPECT_TRUE(
            QTest::qWaitFor([this] { return cutOff().isEmpty(); }, 2000)) // a tab is laid out in steps
            << cutOff().join(" | ").toStdString();
    }

    // Looks at the sheet because a command may write its results there. ASSERT leaves this
    // function at the first bad cell, but the test goes on.
    void expectNumbersInSheet() {
        const Sheet &sheet = darv.document().sheet();
        for (int row = firstDataRow; row < sheet.rowCount(); ++row)
            for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
                ASSERT_FALSE(
                    sheet.cell(row, column).contains(QRegularExpression("NAN|INF|2147483647|2.147484E")))
                    << sheet.cell(row, column).toStdString();
    }

    // What a new window shows of a sheet, and its notes; nothing when it has anything against it.
    std::pair<QString, QStringList> resultsOf(const Table &table) { return resultsOf(table, generators); }
    std::pair<QString, QStringList> resultsOf(const Table &table, const num::Generators &draws) {
        // The generators are set anew before the command runs, so two calls with the same draws
        // can differ only through their tables.
        Workspace::Loan loan = workspace().borrowGenerators();
        loan.generators = draws;
        workspace().giveBack(loan);
        darv.type(sheetOf(table));
        // Empties the list, so that the messages read at the end come from this command alone.
        darv.messages();
        choose();
        if (!window.isShown()) return {};
        pressCompute();
        QString results;
        for (const auto *text : all<TextView>()) results += htmltotext(text->html());
        for (const auto *grid : all<ResultGrid>()) results += sampleOf(*grid);
        for (const auto *label : all<QLabel>())
            if (const auto *value = qobject_cast<QLabel *>(label->buddy())) results += value->text() + u'\n';
        // Has to be read before the window closes.
        const QStringList notes = window.notes();
        window.close();
        return {darv.messages().isEmpty() ? results : QString(), notes};
    }

    // In lines that other random draws don't change.
    bool dependsOnOrder(const Table &table, const Table &turned) {
        // A line counts if it stays the same under other seeds but changes when two rows are
        // exchanged. Lines that random draws alter prove nothing and are passed over.
        const QStringList lines = resultsOf(table).first.split(u'\n');
        const QStringList redrawn =
            resultsOf(table, {num::Random(1), num::ClockRandom(1)}).first.split(u'\n');
        const QStringList exchanged = resultsOf(turned).first.split(u'\n');
        for (qsizetype i = 0; i < lines.size(); ++i)
            if (lines[i] == redrawn.value(i) && lines[i] != exchanged.value(i)) return true;
        return false;
    }

    // Whether it says nothing, although the gap costs known values or is filled.
    bool hidesGap(const Table &table, int row, int column) {
        const auto [complete, usualNotes] = resultsOf(table);
        const auto [results, notes] = resultsOf(withCell(table, row, column, "?"));
        // Nothing is hidden if the window refused or gave a message, if the gap made no
        // difference, or if the notes differ from the usual ones.
        if (results.isEmpty() || results == complete || notes != usualNotes) return false;
        const auto resultsWith = [&](const QString &cell) {
            return resultsOf(withCell(table, row, column, cell)).first;
        };
        // Equal results with the mean or 0 in place of the gap mean that it was filled, provided
        // that 1000 gives something else; otherwise the cell doesn't matter at all.
        for (const QString &filling : {meanOfOthers(table, row, column), QString("0")})
            if (results == resultsWith(filling) && results != resultsWith("1000")) return true;
        Table shorter = table, turned = table;
        shorter.removeAt(row);
        // Needs a row after the one with the gap, which the caller ensures by asking for three
        // rows of data.
        turned.swapItemsAt(row, row + 1);
        const auto isNumber = [](const QString &name) { return name != "@" && !name.contains(u':'); };
        const bool costsOthers = std::ranges::count_if(table.first(), isNumber) > 1;
        // Dropping the row hides something in two cases: it held known values of other columns, or
        // the order counts and the rows on both sides became neighbours. The slow comparison by
        // order runs only for a single column of numbers.
        return results == resultsOf(shorter).first && (costsOthers || dependsOnOrder(table, turned));
    }

    const num::Generators generators{num::Random(2), num::ClockRandom(2)}; // the same draws for all results
    const QString own = QString("windows/") + GetParam().name;
    Darv darv;
    OpenWindow window{nullptr};
};

TEST_P(EveryWindow, SurvivesItsUser) {
    if (open().isEmpty()) return;
    for (const auto *control : all<QWidget>()) {
        const bool needsName =
            qobject_cast<const QComboBox *>(control) || dynamic_cast<const CountField *>(control)
            || dynamic_cast<const NumberField *>(control) || qobject_cast<const QAbstractSpinBox *>(control);
        if (!needsName || qobject_cast<QGroupBox *>(control->parentWidget())) continue;
        // Exactly one label must have the control as its buddy, as the words beside it are how a
        // user, and OpenWindow, finds it. A control directly in a group box is named by the group.
        EXPECT_EQ(std::ranges::count(all<QLabel>(), control, &QLabel::buddy), 1)
            << "an option without label or group";
    }
    pressCompute();
    lookAtEveryTab();
    tryEveryOption();
    typeNonsense();
    lookAtEveryTab();

    selectCell();
    choose(); // one cell: most windows refuse it and stay as they were
    toggle();
    lookAtEveryTab();
    window.close();
    EXPECT_FALSE(window.isShown());
}

// With the largest usual font, on 1280 x 650 pixels.
TEST_P(EveryWindow, FitsALowScreen) {
    const QFont usual = QApplication::font();
    // Puts the font back on every way out, since it belongs to the application and would reach the
    // tests that follow.
    const auto restore = qScopeGuard([&] { QApplication::setFont(usual); });
    QApplication::setFont(QFont(usual.family(), 14));
    if (open().isEmpty()) return;
    window->hide();
    window->setScreen(QGuiApplication::screens().last());
    window->show();
    pressCompute();
    // Options can bring up more controls, which must fit as well, or close the window.
    toggle();
    if (!window.isShown()) return;
    expectWhole();
    for (const QString &tab : window.tabs()) {
        window.tab(tab);
        expectWhole();
    }
}

TEST_P(EveryWindow, SurvivesHostileSheets) {
    QString sheet = open();
    // A command that opened nothing still has to survive the spoiled sheets, here made from the
    // landmarks.
    if (sheet.isEmpty()) sheet = typicalSheets[3];
    for (const auto &hostility : hostilities) {
        SCOPED_TRACE(hostility.name);
        darv.type(spoiled(sheet, hostility));
        // Drops earlier messages, so that the test below sees just those of this command.
        darv.messages();
        choose();
        if (!window.isShown() || darv.messages().isEmpty()) { // else it has the former data still
            pressCompute();
            lookAtEveryTab();
            toggle();
            // Moves each list on by one and from the last item to the first; with no current item,
            // -1 becomes 0.
            forEach<QComboBox>([](QComboBox &list) {
                if (list.count() > 0) pick(list, (list.currentIndex() + 1) % list.count());
            });
            pressCompute();
        }
        lookAtEveryTab();
        expectNumbersInSheet();
    }
}

TEST_P(EveryWindow, SaysWhatBecomesOfGaps) {
    // A gap costs these nothing but the value itself, though the order of the others shows in their results.
    if (QStringList{"MenuItemMannKendall", "MenuItemMixture"}.contains(GetParam().name)) return;
    // In their tables of levels a gap, like a 0, says that an event was not observed.
    if (QStringList{"MenuItemRASC", "MenuItemCONOP"}.contains(GetParam().name)) return;
    const QString sheet = open();
    if (sheet.isEmpty() || !qobject_cast<AnalysisWindow *>(window.operator->())) return;
    window.close();
    const Table table = tableOf(sheet);
    bool hides = false;
    // Column 0 holds the row names and a colon marks a typed column, so neither gets a gap. More
    // than 3 lines means at least three rows of data, so row 2 has a row after it to be exchanged
    // with.
    for (int column = 1; column < table.first().size() && table.size() > 3 && !hides; ++column)
        hides = !table.first()[column].contains(u':') && hidesGap(table, 2, column)
             && hidesGap(table, 1, column); // where only ranks count, one may make no difference by chance
    EXPECT_FALSE(hides)
        << "a gap is filled, closed or left out with known values, and no notice says so (see "
           "document/wording.h); if it is not, name the command above";
}

TEST_P(EveryWindow, NamesItsDataAndSaysWhenTheyHaveChanged) {
    // A sheet with a name but no data: a command that opens even on this has no data to name.
    darv.type("x\n");
    choose();
    if (window.isShown()) return; // it reads nothing
    darv.messages();
    if (open().isEmpty() || !qobject_cast<AnalysisWindow *>(window.operator->())) return;
    pressCompute();
    EXPECT_NE(window.roles(), "");

    Document &document = darv.document();
    const auto saysChanged = [&] { return !window.notes().filter("The sheet has changed").isEmpty(); };
    EXPECT_FALSE(saysChanged());
    document.editCell(firstDataRow, document.sheet().used().column, "77");
    EXPECT_TRUE(saysChanged());
    // Undoing must take the notice away again, so it has to follow the contents of the sheet and
    // not the mere fact of an edit.
    document.undo();
    EXPECT_FALSE(saysChanged());
    // A copy, so the edits and undos in the loop don't disturb it; it is changed and committed at
    // the end.
    Sheet sheet = document.sheet();
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column) {
        if (sheet.type(column) != "Group") continue;
        document.editCell(firstDataRow, column, "other");
        // A changed group may be reported only by a window that says it uses that column.
        EXPECT_EQ(saysChanged(), window.roles().contains(sheet.columnName(column)));
        document.undo();
    }
    // A new column in front moves the data but changes none of them, so the window must keep
    // quiet.
    sheet.insertColumns(firstDataColumn, 1, defaultColumnName);
    document.commit(sheet);
    EXPECT_FALSE(saysChanged());
}

// The folder's analyses; without any, the commands of the sheet itself.
QList<MenuCommand> commandsToTry() {
    QList<MenuCommand> commands = menuCommands({});
    const WindowCommands analyses = commandsUnderTest();
    commands.removeIf([&](const MenuCommand &command) {
        // Leaves out the entries without an action, which the sheet itself can't carry out.
        if (analyses.isEmpty()) return !command.action;
        return std::ranges::count(analyses, command.name, &WindowCommand::name) == 0;
    });
    return commands;
}

INSTANTIATE_TEST_SUITE_P(Menu, EveryWindow, testing::ValuesIn(commandsToTry()),
                         [](const auto &info) { return std::string(info.param.name); });

// ---- Constant columns change nothing that a method can ignore ----

QList<MenuCommand> testsOfAllColumns() {
    const QStringList names{"MenuItemMANOVA", "MenuItemMultivarReg", "MenuItemLm2dLinreg",
                            "MenuItemLandlinreg3D"};
    QList<MenuCommand> commands = commandsToTry();
    commands.removeIf([&](const MenuCommand &command) { return !names.contains(command.name); });
    return commands;
}

class TestOfAllColumns : public EveryWindow {
protected:
    QStringList resultOn(const QString &sheet) {
        darv.type(sheet);
        choose();
        QStringList lines;
        for (const auto *text : all<TextView>()) lines += htmltotext(text->html()).split(u'\n');
        // Keeps the lines of the test statistic, its degrees of freedom and its p, which constant
        // columns must not alter.
        return lines.filter(QRegularExpression("^(Wilks|F:|df|p ?\\()"));
    }
};

TEST_P(TestOfAllColumns, IgnoresConstantOnes) {
    const QString sheet = testFile("iris.txt").replace("Species", "Species:Group");
    const auto withConstants = [&](int count) {
        // Adds the cells at each line end, the names included, so the new columns are called 0.1
        // too. A count of 2 appends two such cells.
        return QString(sheet).replace("\n", QString("\t0.1").repeated(count) + "\n");
    };
    const int first =
        GetParam().name == QString("MenuItemLm2dLinreg") ? 1 : 0; // for whole landmarks, as are six more
    const QStringList result = resultOn(withConstants(first)), said = darv.messages();
    // Without this, two empty results would count as equal and the test would pass on a window
    // that never opened.
    EXPECT_EQ(result.size(), 5);
    // Six columns make three landmarks in the plane or two in space, so the coordinates stay
    // complete in both cases.
    EXPECT_EQ(resultOn(withConstants(first + 6)), result);
    EXPECT_EQ(darv.messages(), said);
}

INSTANTIATE_TEST_SUITE_P(Menu, TestOfAllColumns, testing::ValuesIn(testsOfAllColumns()),
                         [](const auto &info) { return std::string(info.param.name); });
GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(TestOfAllColumns); // most folders have none of them

} // namespace
