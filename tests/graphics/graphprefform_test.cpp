#include "graphics/graphprefform.h"

#include "graphics/copygraph.h"
#include "harness/testdialogs.h"

#include <QAbstractButton>
#include <QComboBox>
#include <QDir>
#include <QDoubleSpinBox>
#include <QFile>
#include <QLabel>
#include <QLineEdit>
#include <QTemporaryDir>
#include <QTest>

#include <gtest/gtest.h>

namespace {

class Preferences : public testing::Test {
protected:
    Preferences() {
        services.putInBasket = [this](const grcontext &graph) { basket.append(graph.name); };
        view = std::make_unique<GraphView>(services);
        view->resize(520, 440); // a plot area of 400 x 300
        view->show();
        grcontext &g = view->begin();
        addline(g, Layer::Data, black, 0, 0, 4, 1);
        autoscale(g, Rounded::None);
        view->draw();
        view->showSettings();
        window = view->findChild<TgraphprefForm *>();
    }

    grcontext &g() { return view->graph(); }

    template <class Control> Control *beside(const QString &label) {
        for (auto *text : window->findChildren<QLabel *>())
            if (text->text() == label) return qobject_cast<Control *>(text->buddy());
        return nullptr;
    }
    void press(const QString &caption) {
        for (auto *button : window->findChildren<QAbstractButton *>())
            if (button->text() == caption) return button->click();
        FAIL() << caption.toStdString();
    }
    void type(const QString &label, const QString &text) {
        auto *edit = beside<QLineEdit>(label);
        edit->selectAll();
        QTest::keyClicks(edit, text);
        QTest::keyClick(edit, Qt::Key_Return);
    }

    void chooseFormat(const QString &name) {
        auto *list = window->findChildren<QComboBox *>().last();
        list->setCurrentText(name);
        emit list->activated(list->currentIndex()); // as when the user picks one, also the same again
    }

    GraphServices services;
    QStringList basket;
    TestDialogs dialogs;
    std::unique_ptr<GraphView> view;
    TgraphprefForm *window = nullptr;
};

} // namespace

TEST_F(Preferences, FollowTheGraphWhileOpen) {
    view->resize(600, 500);
    EXPECT_EQ(beside<QDoubleSpinBox>("Width:")->value(), 600);
    EXPECT_EQ(beside<QDoubleSpinBox>("Height:")->value(), 500);
}

TEST_F(Preferences, ShowAndChangeTheGraphsSettings) {
    auto *size = beside<QDoubleSpinBox>("Symbol size:");
    EXPECT_EQ(size->value(), 3);
    size->setValue(5);
    EXPECT_EQ(g().symbolsize, 2.5);
    press("Thick lines");
    EXPECT_EQ(g().penwidth, 2);
    press("Grid");
    EXPECT_TRUE(g().grid);
    EXPECT_EQ(g().font, "Segoe UI"); // also where it is not installed

    g().grid = false;
    g().penwidth = 1;
    view->showSettings();
    press("Grid");
    EXPECT_TRUE(g().grid);
}

TEST_F(Preferences, TakeOnlyCompleteNumbersForTheViewport) {
    EXPECT_EQ(beside<QLineEdit>("X end:")->text(), "4");
    for (const char *text : {"1.", ",5", "", "abc"}) {
        type("X start:", text);
        EXPECT_EQ(g().xscalestart, 0) << text;
    }
    type("X start:", "1.5");
    EXPECT_EQ(g().xscalestart, 1.5);
    EXPECT_EQ(g().scalex, 400 / 2.5);

    g().logx = true;
    type("X end:", "10000");
    EXPECT_EQ(g().xscaleend, 4);
    EXPECT_EQ(dialogs.messages.size(), 1);
}

TEST_F(Preferences, ALogarithmicRangeHoldsSomeOfTheData) {
    grcontext &graph = view->begin();
    for (const double x : {1., 10., 1e4}) addpoint(graph, Layer::Data, black, x, 1);
    press("Log x");
    const struct {
        const char *label, *text;
        bool accepted;
    } cases[] = {{"X start:", "10", false}, {"X end:", "-1", false}, {"X end:", "50", true},
                 {"X start:", "10", false}, {"X start:", "2", true}, {"X end:", "3", false},
                 {"X end:", "1", true}, // the start follows
                 {"X start:", "0", true}};
    for (const auto &c : cases) {
        dialogs.messages.clear();
        type(c.label, c.text);
        EXPECT_EQ(beside<QLineEdit>(c.label)->text() == c.text, c.accepted) << c.label << c.text;
        EXPECT_EQ(dialogs.messages.isEmpty(), c.accepted) << c.label << c.text;
    }
    graph.grobjects.clear(); // as before the first computation
    type("X start:", "-2");
    EXPECT_EQ(dialogs.messages, QStringList());
}

TEST_F(Preferences, EqualAxesWidenTheShorterRange) {
    press("Equal axes");
    EXPECT_EQ(g().xscaleend, 4);
    EXPECT_EQ(g().yscalestart, -1);
    EXPECT_EQ(g().yscaleend, 2);
    EXPECT_EQ(beside<QLineEdit>("Y start:")->text(), "-1");
}

TEST_F(Preferences, ResizeTheWindowAroundThePicture) {
    beside<QDoubleSpinBox>("Width:")->setValue(700);
    EXPECT_EQ(view->bitmap().size(), QSize(700, 440));
}

TEST_F(Preferences, SaveUnderTheFormatsExtensionAndAskBeforeReplacing) {
    const QTemporaryDir folder;
    chooseFormat("PDF");
    dialogs.answers = {folder.filePath("a.svg")};
    press("Save as...");
    QFile file(folder.filePath("a.pdf"));
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    EXPECT_TRUE(file.readAll().startsWith("%PDF"));
    EXPECT_EQ(dialogs.messages.size(), 0);

    const QDateTime written = QFileInfo(file).lastModified();
    dialogs.answers = {folder.filePath("a")};
    press("Save as...");
    EXPECT_EQ(dialogs.messages.size(), 1);
    EXPECT_EQ(QFileInfo(file).lastModified(), written);

    dialogs.answers = {folder.filePath("missing/a.pdf")};
    press("Save as...");
    EXPECT_EQ(dialogs.messages.size(), 2);
}

TEST_F(Preferences, ATypedEndingDecidesWhileNoFormatIsChosen) {
    const QTemporaryDir folder;
    for (const auto &[name, start] :
         {std::pair{"pollen.pdf", "%PDF"}, {"pollen.PNG", "\x89PNG"}, {"Fig. 2", "<svg"}}) {
        dialogs.answers = {folder.filePath(name)};
        press("Save as...");
        QFile file(folder.filePath(name == QString("Fig. 2") ? "Fig. 2.svg" : name));
        ASSERT_TRUE(file.open(QIODevice::ReadOnly)) << name;
        EXPECT_TRUE(file.readAll().startsWith(start)) << name;
    }
    chooseFormat("SVG");
    dialogs.answers = {folder.filePath("chosen.pdf")};
    press("Save as...");
    EXPECT_TRUE(QFile::exists(folder.filePath("chosen.svg")));
    EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files).size(), 4);
}

TEST_F(Preferences, PutANamedCopyInTheBasketUnlessCancelled) {
    press("Put in basket");
    EXPECT_EQ(basket, QStringList());
    dialogs.answers = {"Growth"};
    press("Put in basket");
    EXPECT_EQ(basket, QStringList{"Growth"});
    EXPECT_EQ(g().name, "Growth");
}

TEST_F(Preferences, SayNothingMoreWhenTheyGoWithATypedNumber) {
    for (const char *label : {"Symbol size:", "Width:"}) {
        view->showSettings();
        window = view->findChild<TgraphprefForm *>();
        auto *size = beside<QDoubleSpinBox>(label);
        size->setFocus();
        size->selectAll();
        QTest::keyClicks(size, "7");
        view->newgraph();
        EXPECT_EQ(g().symbolsize, 1.5);
        EXPECT_EQ(g().bitmapsize, QSize(520, 440));
    }
    view->showSettings();
    window = view->findChild<TgraphprefForm *>();
    auto *size = beside<QDoubleSpinBox>("Symbol size:");
    size->setFocus();
    size->selectAll();
    QTest::keyClicks(size, "7");
    view.reset();
}

TEST_F(Preferences, GoOnlyWhenTheirDialogHasClosed) {
    struct : TestDialogs {
        std::optional<QString> input(const QString &, const QString &, const QString &) override {
            view->newgraph(); // as when results come while the user types
            QCoreApplication::sendPostedEvents();
            EXPECT_TRUE(window);
            return "Growth";
        }
        GraphView *view = nullptr;
        QPointer<TgraphprefForm> window;
    } asking;
    asking.view = view.get();
    asking.window = window;
    press("Put in basket");
    EXPECT_EQ(basket, QStringList{"Growth"});
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_FALSE(asking.window);
}

TEST(CopyGraph, KeepsWhatShowsTheDataAndDropsTheLabelLists) {
    grcontext g;
    addpolygon(g, Layer::Data, black, {0, 1, 1}, {0, 0, 1});
    addbubble(g, black, 1, 2, 3, {.fillColor = white, .colormapped = true, .fillValue = 4});
    g.colorscalemax = 7;
    g.colorscheme = 2;
    g.logy = g.ternary = true;
    g.framecol = black;
    g.xlabelstringlist = {"a"};
    g.ternarylabel1 = "Sand";

    const grcontext copy = copygraph(g);
    cleargraph(g);
    EXPECT_EQ(copy.colorscalemax, 7);
    EXPECT_EQ(copy.colorscheme, 2);
    EXPECT_TRUE(copy.logy && copy.ternary);
    EXPECT_EQ(copy.framecol, 0xFFADD8E6);
    EXPECT_TRUE(copy.xlabelstringlist.isEmpty() && copy.ternarylabel1.isEmpty());

    grcontext merged;
    appendobjects(merged, copy.grobjects);
    appendobjects(merged, copy.grobjects);
    ASSERT_EQ(merged.grobjects.size(), 4u);
    EXPECT_EQ(merged.grobjects[2].detail().pointlistx, std::vector<double>({0, 1, 1}));
}
