// What keys, clicks and the wheel do in every window, tried with the events that a desktop sends.
#include "harness/darv.h"
#include "windows/analysiswindow.h"

#include <QApplication>
#include <QMessageBox>
#include <QSlider>
#include <QWheelEvent>
#include <QtTest/QtTest>

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

namespace {

class Fields : public AnalysisWindow {
public:
    Fields() : AnalysisWindow("Fields") {
        grid = addGrid();
        grid->setTable({"1", "2"}, {"A"}, num::TarrayDD(2, 1));
        first = number("First:", 1, recomputes());
        second = number("Second:", 1);
        exact = check("Exact", recomputes());
        list = choice<int>("List:", {{"a", 1}, {"b", 2}, {"c", 3}}, recomputes()).initially(2);
        whole = spin("Whole:", 1, 9).initially(5);
        decimals = decimalSpin("Decimals:", {0, 100, 5, 0.1}, 2);
        track = slider("Track", {0, 10, 5});
        button("Compute", recomputes());
    }
    void execute() override { present(); }

    std::atomic<bool> mayEnd = true, fails = false;
    int computations = 0;
    ResultGrid *grid;
    NumberField *first, *second;
    QCheckBox *exact;
    Choice<int> *list;
    QSpinBox *whole;
    QDoubleSpinBox *decimals;
    ValueSlider *track;

private:
    void compute() override {
        start(
            [this](num::Task &task) {
                while (!mayEnd && !task.stopAsked()) std::this_thread::yield();
                if (fails) task.fail("No convergence");
                return 0;
            },
            [this](int) { ++computations; });
    }
};

class Controls : public testing::Test {
protected:
    Controls() {
        form.execute();
        form.activateWindow();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&form));
    }

    void click(QWidget *control) {
        const QPoint place(8, control->height() / 2);
        QTest::mouseClick(form.windowHandle(), Qt::LeftButton, {}, control->mapTo(&form, place));
    }
    void type(const char *text) {
        for (; *text; ++text) QTest::keyClick(form.windowHandle(), *text);
    }
    void press(Qt::Key key) { QTest::keyClick(form.windowHandle(), key); }
    void typeAndStart(const char *text) {
        form.first->setFocus();
        form.first->selectAll();
        type(text);
        form.mayEnd = false;
    }
    void end() {
        EXPECT_TRUE(form.isProcessing());
        form.mayEnd = true;
        window.wait();
        QApplication::processEvents();
        window.wait();
    }

    Darv darv;
    Fields &form = getform<Fields>(darv.mainForm());
    OpenWindow window{&form};
};

TEST_F(Controls, AComputationTakesTheKeyboardFromNoOtherField) {
    typeAndStart("2");
    press(Qt::Key_Return);
    type("3");
    end();
    EXPECT_EQ(form.focusWidget(), form.first);
    EXPECT_EQ(form.second->text(), "1"); // didn't get what was typed on

    typeAndStart("2");
    press(Qt::Key_Return);
    click(form.second);
    form.second->selectAll();
    type("99");
    end();
    type("99");
    EXPECT_EQ(form.second->text(), "9999");
}

TEST_F(Controls, AClickThatEndsAnEditCounts) {
    typeAndStart("2");
    click(form.exact);
    EXPECT_FALSE(form.exact->isChecked());
    end();
    EXPECT_TRUE(form.exact->isChecked());
    EXPECT_EQ(form.computations, 2);

    form.fails = true;
    typeAndStart("3");
    click(form.exact);
    end();
    EXPECT_TRUE(form.exact->isChecked()); // after a message the user decides anew
    EXPECT_EQ(darv.messages(), QStringList("No convergence"));
    form.fails = false;

    typeAndStart("4");
    click(form.list);
    end();
    EXPECT_TRUE(form.list->view()->isVisible());
    form.list->hidePopup();

    typeAndStart("5");
    for (auto *button : form.findChildren<QPushButton *>())
        if (button->text() == "Close") click(button);
    end();
    EXPECT_FALSE(window.isShown());
}

TEST_F(Controls, TheWheelChangesOnlyFieldsThatHaveTheKeyboard) {
    const auto turn = [](QWidget *control) {
        const QPoint place = control->rect().center();
        QWheelEvent event(place, control->mapToGlobal(place), {}, {0, 120}, Qt::NoButton, Qt::NoModifier,
                          Qt::NoScrollPhase, false);
        QSpontaneKeyEvent::setSpontaneous(&event);
        QApplication::instance()->notify(control, &event);
    };
    auto *slider = form.track->findChild<QSlider *>();
    const auto values = [&] {
        return std::array{double(form.list->value()), double(form.whole->value()), form.decimals->value(),
                          form.track->value()};
    };
    form.second->setFocus();
    for (QWidget *control : std::initializer_list<QWidget *>{form.list, form.whole, form.decimals, slider})
        turn(control);
    EXPECT_EQ(values(), (std::array{2.0, 5.0, 5.0, 5.0}));
    EXPECT_EQ(form.focusWidget(), form.second);
    for (QWidget *control : std::initializer_list<QWidget *>{form.list, form.whole, form.decimals}) {
        control->setFocus();
        turn(control);
    }
    EXPECT_EQ(values(), (std::array{2.0, 6.0, 5.1, 5.0}));
}

TEST_F(Controls, EnterPressesTheButtonThatHasTheKeyboardAndTabLeavesATable) {
    form.grid->setFocus();
    press(Qt::Key_Tab);
    EXPECT_NE(form.focusWidget(), form.grid);
    const auto enterOn = [this](const char *caption) {
        for (auto *button : form.findChildren<QPushButton *>())
            if (button->text() == caption) button->setFocus();
        press(Qt::Key_Return);
    };
    enterOn("Compute");
    EXPECT_EQ(form.computations, 1);
    enterOn("Close");
    EXPECT_FALSE(window.isShown());
}

TEST_F(Controls, NumberFieldsWithArrowsReadBothDecimalSigns) {
    for (const auto language : {QLocale::C, QLocale::German})
        for (const char *number : {"9.5", "9,5"}) {
            form.decimals->setLocale(QLocale(language));
            form.decimals->setFocus();
            form.decimals->selectAll();
            type(number);
            press(Qt::Key_Return);
            EXPECT_EQ(form.decimals->value(), 9.5) << number;
            form.decimals->setValue(1);
        }
}

TEST_F(Controls, AMessageBelongsToTheWindowThatItIsAbout) {
    form.fails = true;
    typeAndStart("2");
    press(Qt::Key_Return);
    darv.mainForm().activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&darv.mainForm()));
    replaceDialogs(nullptr);
    const QWidget *owner = nullptr;
    QTimer closes;
    QObject::connect(&closes, &QTimer::timeout, [&] {
        auto *message = qobject_cast<QMessageBox *>(QApplication::activeModalWidget());
        if (!message) return;
        owner = message->parentWidget();
        message->accept();
    });
    closes.start(10);
    end();
    replaceDialogs(&darv.dialogs);
    EXPECT_EQ(owner, &form);
}

} // namespace
