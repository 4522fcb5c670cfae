// What every analysis window can do, shown by a small one.
#include "harness/darv.h"
#include "windows/plotwindow.h"

#include <QClipboard>
#include <QFileInfo>
#include <QLabel>
#include <QProcess>
#include <QTabWidget>
#include <QTemporaryDir>
#include <QTextDocumentFragment>
#include <QtTest/QtTest>

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

namespace {

class Trial : public AnalysisWindow {
public:
    Trial() : AnalysisWindow("Trial") {
        addPage("Text", Detach::Yes);
        text = addText();
        edit = field("Result:", "1", recomputes());
        addPage("Table", Detach::Yes);
        grid = addGrid();
        check("Exact").onlyFor({grid});
    }

    void execute() override { compute(); }
    using AnalysisWindow::noticeOn;
    using AnalysisWindow::showMeanwhile;

    std::function<void(num::Task &)> work = [](num::Task &) {};
    int computations = 0;
    TextView *text;
    ResultGrid *grid;
    QLineEdit *edit;

private:
    void compute() override {
        start(
            [work = work, result = edit->text()](num::Task &task) {
                work(task);
                return result;
            },
            [this](const QString &result) {
                ++computations;
                text->setText("<b>" + result + "</b>");
                grid->setTable({"1", "2"}, {"A", "B"}, num::TarrayDD(2, 2));
            });
    }
};

class AnalysisWindowTest : public testing::Test {
protected:
    void compute() {
        form.execute();
        window.wait();
    }

    Darv darv;
    Trial &form = getform<Trial>(darv.mainForm());
    OpenWindow window{&form};
};

TEST_F(AnalysisWindowTest, FailureLeavesTheResultsAsTheyWere) {
    form.work = [](num::Task &task) { task.fail("No convergence"); };
    compute();
    EXPECT_FALSE(window.isShown()); // there is nothing to show yet
    form.work = [](num::Task &) {};
    compute();
    EXPECT_TRUE(window.isShown());

    const struct {
        std::function<void(num::Task &)> work;
        const char *message;
    } failures[] = {{[](num::Task &task) { task.fail("Singular matrix"); }, "Singular matrix"},
                    {[](num::Task &) { throw std::bad_alloc(); }, "Not enough memory"},
                    {[](num::Task &) { throw std::length_error("vector"); }, "Not enough memory"}};
    darv.messages();
    for (const auto &failure : failures) {
        form.work = failure.work;
        window.set("Result:", "2");
        EXPECT_EQ(darv.messages(), QStringList(failure.message));
        EXPECT_EQ(window.text(), "1");
        EXPECT_EQ(window.value("Result:"), "1");
        EXPECT_TRUE(window.isEnabled("Close"));
    }
}

TEST_F(AnalysisWindowTest, NoticesStandBesideTheResultsAsLongAsThose) {
    const auto computeWith = [this](std::function<void(num::Task &)> work) {
        form.work = std::move(work);
        compute();
    };
    computeWith([](num::Task &task) {
        for (const char *notice : {"Ties in <b>x</b>", "Few values", "Ties in <b>x</b>"}) task.notice(notice);
    });
    const QStringList notes{"Ties in <b>x</b>", "Few values"};
    EXPECT_EQ(window.notes(), notes);
    EXPECT_EQ(form.findChild<NoticesView *>()->toPlainText(), notes.join(u'\n'));
    EXPECT_EQ(darv.messages(), QStringList());

    computeWith([](num::Task &task) {
        task.notice("Row 2");
        task.fail("Singular matrix");
    });
    EXPECT_EQ(darv.messages(), QStringList({"Row 2", "Singular matrix"}));
    EXPECT_EQ(window.notes(), notes);

    const int views = form.text->height();
    computeWith([](num::Task &task) {
        for (int i = 0; i < 100; ++i) task.notice("Row " + std::to_string(i));
    });
    EXPECT_EQ(window.notes().size(), 100);
    EXPECT_GT(form.text->height(), views - 100);
    computeWith([](num::Task &) {});
    EXPECT_EQ(window.notes(), QStringList());
}

TEST_F(AnalysisWindowTest, StaysOpenWhileItComputes) {
    std::atomic<bool> mayEnd = false;
    form.work = [&mayEnd](num::Task &task) {
        while (!mayEnd && !task.stopAsked()) std::this_thread::yield();
    };
    form.show();
    form.execute();
    EXPECT_TRUE(form.isProcessing());
    EXPECT_FALSE(window.isEnabled("Close"));
    EXPECT_FALSE(window.isEnabled("Result:"));
    form.close();
    EXPECT_TRUE(form.isVisible());
    EXPECT_THROW(form.execute(), std::logic_error); // one computation at a time
    mayEnd = true;
    window.wait();
    EXPECT_EQ(form.computations, 1);
    EXPECT_EQ(window.text(), "1");
    EXPECT_EQ(form.focusWidget(), form.edit);

    form.work = [](num::Task &task) {
        while (!task.stopAsked()) std::this_thread::yield();
    };
    form.execute(); // and the program ends now
}

TEST_F(AnalysisWindowTest, APassingStatusEndsWithTheWorkEvenIfThatFails) {
    std::atomic<bool> mayEnd = false;
    form.work = [&mayEnd](num::Task &task) {
        while (!mayEnd && !task.stopAsked()) std::this_thread::yield();
        task.fail("No convergence");
    };
    QLabel *status = form.remark("Done");
    form.execute();
    form.showMeanwhile(status, "Reading");
    form.showMeanwhile(status, "Computing");
    EXPECT_EQ(status->text(), "Computing");
    mayEnd = true;
    window.wait();
    form.showMeanwhile(status, "Too late");
    EXPECT_EQ(status->text(), "Done");
    EXPECT_EQ(darv.messages(), QStringList("No convergence"));
}

TEST_F(AnalysisWindowTest, FieldsActOnEnterAndOnLeaving) {
    compute();
    form.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&form));
    EXPECT_EQ(form.focusWidget(), form.edit);
    QTest::keyClicks(form.edit, "2");
    EXPECT_EQ(window.text(), "1");
    QTest::keyClick(form.edit, Qt::Key_Return);
    EXPECT_EQ(window.text(), "2"); // in the place of what the field opened with
    QTest::keyClicks(form.edit, "3");
    QTest::keyClick(form.edit, Qt::Key_Tab);
    EXPECT_EQ(window.text(), "23");
    EXPECT_EQ(form.computations, 3);
}

TEST_F(AnalysisWindowTest, TabsCanBeDetached) {
    compute();
    window.tab("Text");
    window.press("Detach tab");
    EXPECT_EQ(window.tabs(), QStringList("Table"));
    const QWidget *detached = form.text->window();
    EXPECT_EQ(detached->windowTitle(), "Detached tab");
    EXPECT_EQ(detached->size(), form.size() - QSize(0, 48));
    EXPECT_EQ(window.copy(), "\tA\tB\r\n1\t0\t0\r\n2\t0\t0\r\n");
    window.press("Detach tab");
    EXPECT_EQ(window.tabs(), QStringList());
    window.press("Reattach tab");
    EXPECT_TRUE(form.grid->window()->close()); // as by Alt+F4
    EXPECT_EQ(window.tabs(), QStringList({"Text", "Table"}));
    window.tab("Text");
    EXPECT_EQ(window.copy(), "1");
    window.press("Detach tab");
    EXPECT_EQ(window.tabs(), QStringList("Table"));
}

TEST_F(AnalysisWindowTest, LinesOnOneViewStandOnItsTabWhereItShowsSomething) {
    form.work = [](num::Task &task) { task.notice("All"); };
    compute();
    form.noticeOn(form.grid, "Table");
    window.set("Exact", true);
    EXPECT_EQ(window.notes(), QStringList({"Table", "These results were made with Exact off", "All"}));
    window.tab("Text");
    EXPECT_EQ(window.notes(), QStringList("All"));
    form.grid->setSize(0, 0);
    window.set("Exact", false);
    window.set("Exact", true);
    EXPECT_EQ(window.notes(), QStringList({"Table", "All"}));
    window.press("Detach tab");
    EXPECT_EQ(form.grid->window()->findChild<NoticesView *>()->lines(), QStringList("Table"));
}

TEST_F(AnalysisWindowTest, NamesInToolTipsKeepTheirTags) {
    const QString name = "a <b>b</b> <img src=\"c.png\">";
    form.grid->setTable({"1"}, {name}, num::TarrayDD(1, 1));
    const QString tip = form.grid->model()->headerData(0, Qt::Horizontal, Qt::ToolTipRole).toString();
    EXPECT_TRUE(Qt::mightBeRichText(tip));
    EXPECT_EQ(QTextDocumentFragment::fromHtml(tip).toPlainText(), name);
}

TEST_F(AnalysisWindowTest, Prints) {
    compute();
    const QTemporaryDir folder;
    darv.answer(folder.filePath("window.pdf"));
    window.press("Print");
    EXPECT_GT(QFileInfo(folder.filePath("window.pdf")).size(), 0);
    EXPECT_EQ(darv.messages(), QStringList());
    darv.answer(folder.filePath("missing/window.pdf"));
    window.press("Print");
    EXPECT_EQ(darv.messages(), QStringList("Could not print"));
}

TEST_F(AnalysisWindowTest, PrintsHighWindowsWholeAndDarkOnesLight) {
    const QPalette usual = QApplication::palette();
    QApplication::setPalette(QPalette(QColor(0x31, 0x36, 0x3B)));
    compute();
    form.resize(500, 1500);
    const QTemporaryDir folder;
    const QString path = folder.filePath("window");
    darv.answer(path + ".pdf");
    window.press("Print");
    QApplication::setPalette(usual);

    ASSERT_EQ(QProcess::execute("pdftoppm", {"-r", "40", "-png", "-singlefile", path + ".pdf", path}), 0);
    const QImage page(path + ".png");
    QRect printed;
    for (int y = 0; y < page.height(); ++y)
        for (int x = 0; x < page.width(); ++x)
            if (qGray(page.pixel(x, y)) < 250) printed |= QRect(x, y, 1, 1);
    EXPECT_NEAR(printed.height(), 3.0 * printed.width(), 5);
    EXPECT_GT(qGray(page.pixel(printed.center())), 200);
}

TEST_F(AnalysisWindowTest, SelectedCellsOfATableAreCopiedByTheirKey) {
    compute();
    window.tab("Table");
    form.grid->selectRow(1);
    QTest::keyClick(form.grid, Qt::Key_C, Qt::ControlModifier);
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "0\t0\r\n");
}

// Divides the selected number; there is no result when something is left over.
class TrialMethods : public Analysis<int> {
public:
    TrialMethods() : Analysis("Trial") {
        text = addText();
        first = choice<int>("First:", {{"1", 1}, {"2", 2}, {"5", 5}}, recomputes());
        second = radios<int>("Second", {{"One", 1}, {"Three", 3}, {"Zero", 0}});
        third = count("Third:", 1, recomputes());
        recomputeButton();
        check("Redraw", redraws([this] { text->setText(QString::number(quotient)); }));
        label = value("Quotient:");
        label->setText("-");
    }

    int selected = 4;
    std::function<int(int, num::Task &)> extra;

private:
    std::optional<int> read() override {
        if (selected < 0) return refuse("Negative");
        showRoles({{"number", {QString::number(selected)}}});
        return selected;
    }
    void compute() override {
        const int divisor = first->value() * second->value() * third->value();
        if (divisor == 0) throw Refusal{"Zero"};
        run(
            [divisor](int number, num::Task &task) {
                if (number % divisor) task.fail("Remainder");
                return number / divisor;
            },
            [this](int found) {
                label->setNum(quotient = found);
                text->setText(label->text());
                if (extra) afterwards([this] { run(extra, [this](int more) { label->setNum(more); }); });
            });
    }

    int quotient = 0;
    TextView *text;
    QLabel *label;
    Choice<int> *first;
    Radios<int> *second;
    CountField *third;
};

class Methods : public testing::Test {
protected:
    Methods() { select(4); }
    void select(int number) {
        form.selected = number;
        form.execute();
        window.wait();
    }
    QString results() { return window.text() + "|" + window.value("Quotient:"); }

    Darv darv;
    TrialMethods &form = getform<TrialMethods>(darv.mainForm());
    OpenWindow window{&form};
};

TEST_F(Methods, OneThatFailsStaysChosenWithoutResults) {
    window.set("First:", "5");
    EXPECT_EQ(darv.messages(), QStringList("Remainder"));
    EXPECT_EQ(window.value("First:"), "5");
    window.set("Redraw", true);
    EXPECT_EQ(results(), "|-");

    window.set("First:", "2");
    for (const char *waiting : {"Three", "Zero"}) {
        window.set("Third:", "7");
        EXPECT_EQ(window.value("Third:"), "1");
        EXPECT_EQ(results(), "2|2");
        window.set(waiting, true);
        window.press("Recompute");
        EXPECT_EQ(results(), "|-") << waiting;
        window.set("One", true);
        window.press("Recompute");
    }
}

TEST_F(Methods, NewDataThatFailAreTriedAgainByTheNextOption) {
    window.set("First:", "2");
    select(7);
    EXPECT_EQ(results(), "2|2");
    EXPECT_EQ(window.notes(), QStringList("These are still the results of the former selection"));
    window.set("Redraw", true);
    EXPECT_EQ(results(), "2|2");
    window.press("Recompute");
    EXPECT_EQ(results(), "2|2");
    EXPECT_EQ(window.notes(), QStringList("These are still the results of the former selection"));
    window.set("First:", "1");
    EXPECT_EQ(results(), "7|7");
    EXPECT_EQ(window.notes(), QStringList());

    window.set("First:", "5");
    select(6);
    EXPECT_EQ(results(), "|-");
    window.set("First:", "2");
    EXPECT_EQ(results(), "3|3");
}

TEST_F(Methods, ARefusedSelectionLeavesTheResultsWithALineThatSaysSo) {
    select(-1);
    EXPECT_EQ(darv.messages(), QStringList("Negative"));
    EXPECT_EQ(results(), "4|4");
    EXPECT_EQ(window.notes(), QStringList("These are still the results of the former selection"));
    EXPECT_EQ(window.roles(), "number: 4");
    select(6);
    EXPECT_EQ(window.notes(), QStringList());
    EXPECT_EQ(window.roles(), "number: 6");
}

TEST_F(Methods, ColumnRolesTakeOneLineHoweverLongTheNames) {
    const QString name = QString("<b>brain</b> weight ").repeated(30).trimmed();
    EXPECT_EQ(
        rolesLine({{"x", {name}}, {"y", {" "}}, {"taxa", {"a", "b", "c"}}, {"z", {}}}, "paired by rows"),
        "x: " + name + ", y: an unnamed column, taxa: a to c; paired by rows");
    auto &label = *form.findChild<OneLineLabel *>();
    const int height = label.height(), width = form.width();
    label.setLine("x: " + name);
    QCoreApplication::processEvents();
    EXPECT_EQ(label.height(), height);
    EXPECT_EQ(form.width(), width);
    EXPECT_LT(label.text().size(), name.size());
    EXPECT_TRUE(label.toolTip().contains("&lt;b&gt;brain"));
}

TEST_F(Methods, ACommandChosenAgainWhileItComputesIsRefusedWithAMessage) {
    std::atomic<bool> mayEnd = false;
    form.extra = [&mayEnd](int number, num::Task &task) {
        while (!mayEnd && !task.stopAsked()) std::this_thread::yield();
        return number;
    };
    form.selected = 8;
    form.execute();
    ASSERT_TRUE(form.isProcessing());
    form.selected = 9;
    form.execute();
    EXPECT_EQ(darv.messages().join(u' ').count("still computing with the former selection"), 1);
    mayEnd = true;
    window.wait();
    EXPECT_EQ(results(), "8|8");
}

TEST_F(Methods, ResultsSayWhatTheyWereMadeWithWhileAnotherSettingWaits) {
    select(6);
    window.set("Three", true);
    EXPECT_EQ(window.notes(), QStringList("These results were made with Second One"));
    window.set("First:", "2");
    EXPECT_EQ(results(), "1|1");
    EXPECT_EQ(window.notes(), QStringList());
    window.set("One", true);
    window.press("Recompute");
    EXPECT_EQ(results(), "3|3");
    EXPECT_EQ(window.notes(), QStringList());
}

TEST_F(Methods, AnExtraThatFailsLeavesTheResultsAndTheirOptions) {
    form.extra = [](int, num::Task &) -> int { throw std::bad_alloc(); };
    window.set("Third:", "2");
    EXPECT_EQ(darv.messages(), QStringList("Not enough memory"));
    EXPECT_EQ(window.value("Third:"), "2");
    EXPECT_EQ(results(), "2|2");
}

class TrialPlot : public PlotWindow<int> {
public:
    TrialPlot() : PlotWindow("Trial") {
        graph = addGraph();
        dots = count("Dots:", 2, rebuild);
        lineCheck = check("Line", rebuild);
    }

    int selected = 1;
    std::atomic<int> preparations = 0;
    std::atomic<bool> mayEnd = false;

private:
    std::optional<int> read() override { return selected; }
    void columnsplot(grcontext &g) override {
        for (int i = 1; i <= dots->value(); ++i) addpoint(g, Layer::Data, black, i, data());
        if (dots->value() > 3) notice("Many dots");
        if (!lineCheck->isChecked()) return;
        const auto slowly = [this](int value, num::Task &task) {
            ++preparations;
            while (!mayEnd && !task.stopAsked()) std::this_thread::yield();
            return value;
        };
        if (const int *y = prepared(height, slowly)) addline(g, Layer::Data, black, 0, *y, 1, *y);
    }

    CountField *dots;
    QCheckBox *lineCheck;
    Prepared<int> height;
};

TEST(PlotWindow, KeepsItsGraphAfterARefusalAndItsSlowStepUntilTheDataChange) {
    Darv darv;
    auto &form = getform<TrialPlot>(darv.mainForm());
    OpenWindow window(&form);
    form.execute();
    window.set("Dots:", "abc");
    EXPECT_EQ(darv.messages(), QStringList("Invalid numerical value"));
    EXPECT_EQ(window.value("Dots:"), "2");
    EXPECT_EQ(window.graph().grobjects.size(), 2u);

    form.findChild<QCheckBox *>()->click();
    EXPECT_TRUE(form.isProcessing());
    EXPECT_EQ(window.graph().grobjects.size(), 2u);
    form.mayEnd = true;
    window.wait();
    window.set("Dots:", "3");
    EXPECT_EQ(window.graph().grobjects.size(), 4u);
    EXPECT_EQ(form.preparations, 1);

    window.set("Dots:", "4");
    EXPECT_EQ(window.notes(), QStringList("Many dots"));
    window.set("Dots:", "3");
    EXPECT_EQ(window.notes(), QStringList());

    form.selected = 7;
    form.execute();
    window.wait();
    EXPECT_EQ(window.graph().grobjects.back().y1, 7);
    EXPECT_EQ(form.preparations, 2);
}

} // namespace
