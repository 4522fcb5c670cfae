/*
 * Follows a collection of graphs through the basket: first the bytes of single values, then whole
 * graphs written and read back, then the window in which a user collects them. `everything` builds
 * one graph with an item of each kind, and the round-trip, cut-off and changed-byte tests all
 * start from it. These work in memory with writebasket and readbasket. The last test alone goes
 * through windows and a file on disk, and its steps build on one another, so their order matters.
 */
#include "harness/darv.h"

#include "graphics/graphprefform.h"
#include "graphics/render/drawgraph.h"
#include "graphics/render/pdfbackend.h"
#include "plots/basketfile.h"
#include "plots/basketmergeform.h"
#include "plots/typedvalues.h"

#include <QListWidget>
#include <QTemporaryDir>
#include <QTest>

#include <gtest/gtest.h>

#include <cmath>

using namespace plots;

namespace {

// Takes ints so that bytes can be listed as 0 to 255; where char is signed, a braced list of char
// would reject 255 as narrowing.
QByteArray bytes(std::initializer_list<int> values) {
    QByteArray result;
    for (const int value : values) result.append(static_cast<char>(value));
    return result;
}

template <class Write> QByteArray written(Write write) {
    TypedWriter file;
    write(file);
    return file.bytes();
}

// One item of every kind, with all that the file keeps of it.
grcontext everything() {
    grcontext g;
    g.name = "Wachstum größer";
    g.thumbnail = QImage(80, 80, QImage::Format_RGB32);
    g.thumbnail.fill(0xFF123456);
    // Relies on the kinds running without gaps up to TxtCenter; one added after it would go
    // untested. Kind 0 also covers the empty case: its text is repeated zero times and both point
    // lists have length 0.
    for (int kind = 0; kind <= static_cast<int>(otype::TxtCenter); ++kind) {
        grobject item;
        item.otyp = static_cast<otype>(kind);
        item.x1 = kind + 0.1;
        // Far beyond the range of a 4-byte float, so the exact comparison after reading needs the
        // file to keep doubles.
        item.y2 = -1e300;
        item.Color = 0x80FF0001 + static_cast<Argb>(kind);
        // The remainder keeps the cast within 0 to 5: kind 7 gets style 1.
        item.style = static_cast<TStrokeDash>(kind % 6);
        item.layer = static_cast<Layer>(1000 * kind);
        item.visible = kind % 2;
        item.colormapped = kind % 3;
        grdetail d;
        d.z1 = 1 / 3.0;
        d.fillValue = 7;
        d.fillColor = 0xFFFFFFFF;
        // δ lies outside Latin-1, and each repeat adds five characters, so kind 2 carries ten.
        d.text = QString("δ18O ").repeated(kind);
        d.symbol = item.otyp == otype::Matrix ? 2 : 8;
        d.pointlistx.assign(static_cast<std::size_t>(kind), 0.5);
        d.pointlisty.assign(static_cast<std::size_t>(kind), num::missing);
        // Two rows of three here and seven by five pixels below: with unequal sides, a swap of
        // width and height shows.
        if (item.otyp == otype::Matrix) d.matrix = {{1, 2, 3}, {4, 5, 6}};
        if (item.otyp == otype::Bbitmap) d.bitmap = g.thumbnail.copy(0, 0, 7, 5);
        item.setDetail(d);
        // push_back stores a copy, so the detail has to be set before this.
        g.grobjects.push_back(item);
    }
    g.colorscheme = 3;
    g.colorscalemax = 12.5;
    g.fontsize = 13;
    g.grid = true;
    g.xlabeltext = "Länge";
    return g;
}

} // namespace

// The first byte of a value is its tag, and numbers follow with the lowest byte first. An integer
// takes the smallest signed form that holds it: -128 fits one byte after tag 2, 255 needs two
// after tag 3, 32768 four after tag 4 and 2147483648 eight after tag 19. A boolean is a tag alone.
// "abc" has a one-byte length, 256 letters a four-byte one. After tag 18 the length counts UTF-16
// units, one for δ; after tag 20 it counts UTF-8 bytes, three for "né".
TEST(BasketFile, WritesEachKindOfValueAsTheFormatSays) {
    const struct {
        QByteArray expected, actual;
    } cases[] = {
        {bytes({2, 0}), writebasket({})},
        {bytes({2, 255}), written([](auto &file) { file.integer(-1); })},
        {bytes({2, 128}), written([](auto &file) { file.integer(-128); })},
        {bytes({3, 255, 0}), written([](auto &file) { file.integer(255); })},
        {bytes({4, 0, 128, 0, 0}), written([](auto &file) { file.integer(32768); })},
        {bytes({19, 0, 0, 0, 128, 0, 0, 0, 0}), written([](auto &file) { file.integer(2147483648); })},
        {bytes({21, 0, 0, 0, 0, 0, 0, 248, 63}), written([](auto &file) { file.number(1.5); })},
        {bytes({15, 0, 0, 48, 65}), written([](auto &file) { file.single(11); })},
        {bytes({9, 8}), written([](auto &file) { file.boolean(true), file.boolean(false); })},
        {bytes({6, 3, 97, 98, 99}), written([](auto &file) { file.text("abc"); })},
        {bytes({12, 0, 1, 0, 0}) + QByteArray(256, 'a'),
         written([](auto &file) { file.text(QString(256, u'a')); })},
        {bytes({18, 0, 0, 0, 0}), written([](auto &file) { file.text({}); })},
        {bytes({18, 1, 0, 0, 0, 0xB4, 3}), written([](auto &file) { file.text(QString(QChar(0x3B4))); })},
        {bytes({20, 3, 0, 0, 0, 'n', 0xC3, 0xA9}) + "",
         written([](auto &file) { file.text(QStringLiteral("né")); })},
    };
    // Compared as spaced hex so that a failure prints readable bytes.
    for (const auto &[expected, actual] : cases) EXPECT_EQ(actual.toHex(' '), expected.toHex(' '));
}

TEST(BasketFile, KeepsEveryKindOfItem) {
    const grcontext g = everything();
    // The empty graph in the middle must take up exactly its own part of the file, or the third,
    // the one checked below, would be read from the wrong place.
    const BasketContent content = readbasket(writebasket({g, grcontext(), g}));
    ASSERT_TRUE(content.complete);
    ASSERT_EQ(content.graphs.size(), 3u);
    const grcontext &read = content.graphs[2];
    EXPECT_EQ(read.name, g.name);
    EXPECT_EQ(read.thumbnail, g.thumbnail);
    EXPECT_EQ(read.colorscheme, 3);
    EXPECT_EQ(read.colorscalemax, 12.5);
    EXPECT_EQ(read.fontsize, 13);
    EXPECT_TRUE(read.grid);
    EXPECT_EQ(read.xlabeltext, "Länge");
    ASSERT_EQ(read.grobjects.size(), g.grobjects.size());
    for (std::size_t k = 0; k < g.grobjects.size(); ++k) {
        const grobject &a = g.grobjects[k], &b = read.grobjects[k];
        // Items were added in the order of their kinds, so the printed k is also the otype number
        // of the item that failed.
        EXPECT_TRUE(a.detail() == b.detail()) << k;
        EXPECT_EQ(
            std::tie(a.x1, a.y1, a.x2, a.y2, a.Color, a.layer, a.otyp, a.style, a.visible, a.colormapped),
            std::tie(b.x1, b.y1, b.x2, b.y2, b.Color, b.layer, b.otyp, b.style, b.visible, b.colormapped));
    }
}

TEST(BasketFile, RefusesWhatIsCutOffOrTamperedWith) {
    const grcontext g = everything();
    const QByteArray one = writebasket({g}), two = writebasket({g, g});
    // Tries every length up to 50, then takes steps that grow with the size to keep the test
    // quick: 100 is followed by 103.
    for (qsizetype size = 0; size < one.size(); size += 1 + size / 50)
        EXPECT_FALSE(readbasket(one.first(size)).complete) << size;
    // Only the last byte is gone, so the damage lies in the second graph.
    const BasketContent content = readbasket(two.chopped(1));
    EXPECT_FALSE(content.complete);
    EXPECT_EQ(content.graphs.size(), 1u); // what came before stays usable

    // Whatever a changed byte makes of the file, reading and drawing it goes well.
    for (qsizetype k = 0; k < one.size(); k += 1 + k / 60) {
        QByteArray changed = one;
        // Flips the lower seven bits, so the byte is sure to differ: 2 becomes 125 and 255 becomes
        // 128.
        changed[k] = static_cast<char>(changed[k] ^ 0x7F);
        for (grcontext &graph : readbasket(changed).graphs) {
            graph.bitmapsize = {200, 200};
            autoscale(graph);
            drawpicture(graph, 1,
                        [](int number) { return QImage(number >= 1 && number <= 8 ? 1 : -1, 1, {}); });
        }
    }
}

TEST(BasketFile, RefusesNumbersThatCannotBeDrawn) {
    grcontext symbols, sample, labels, turns;
    symbols.symbolsize = 1e5; // a picture of gigabytes for each
    addellipse(sample, Layer::Ground, black, 0, 0, 1, 1, 0);
    sample.grobjects[0].setDetail({.x1r = 1, .y1r = 1, .a1 = 1e12});
    addtoplabel(labels, black, 1, -1, "above");
    // An untouched graph reads back as complete in KeepsEveryKindOfItem, so each refusal comes
    // from what was set or added above.
    for (const grcontext &g : {symbols, sample, labels}) EXPECT_FALSE(readbasket(writebasket({g})).complete);

    // This graph skips the file and is drawn directly. An angle of 1e12 must not add a piece of
    // path for every turn, which the limit on the PDF's size would reveal.
    addsector(turns, red, 0, 1e12, 1);
    setscale(turns);
    PdfBackend pdf;
    EXPECT_TRUE(drawgraph(turns, pdf));
    EXPECT_LT(pdf.finished().size(), 10000);
}

TEST(BasketFile, KeepsALogarithmicGraphAsALinearOne) {
    grcontext g;
    g.logy = true;
    // With logy set the limits are exponents of ten: -1 means 0.1 and 3 means 1000, the limits
    // expected of the linear graph.
    g.yscalestart = -1;
    g.yscaleend = 3;
    const BasketContent content = readbasket(writebasket({g}));
    ASSERT_TRUE(content.complete);
    EXPECT_FALSE(content.graphs[0].logy);
    EXPECT_DOUBLE_EQ(content.graphs[0].yscalestart, 0.1);
    EXPECT_DOUBLE_EQ(content.graphs[0].yscaleend, 1000);
}

TEST(Basket, CollectsShowsSavesAndLoadsGraphs) {
    const QTemporaryDir folder;
    Darv darv;
    darv.type("Length\tWidth\n1\t10\n2\t100\n3\t1000\n");
    auto plot = darv.choose("Plot", "XY graph");
    auto *view = plot->findChild<GraphView *>();
    plot.press("Graph settings");
    // The name is supplied before the click, because the click asks for it. The settings must
    // already be open, as findChild returns null when there is no such form.
    const auto put = [&](const QString &name) {
        darv.answer(name);
        for (auto *button : view->findChild<TgraphprefForm *>()->findChildren<QPushButton *>())
            if (button->text() == "Put in basket") button->click();
    };
    put("Linear");
    view->graph().logy = true;
    // Has to follow the switch to logy, since the limits are exponents from then on.
    autoscale(view->graph(), Rounded::X);
    view->draw();
    put("Logarithmic");
    // A copy, because the window that holds the graph is closed next.
    const grcontext source = view->graph();
    plot.close();

    auto basket = darv.choose("Plot", "Graphics basket");
    auto *pictures = basket->findChild<QListWidget *>();
    ASSERT_EQ(pictures->count(), 2);
    EXPECT_EQ(pictures->item(1)->text(), "Logarithmic");
    EXPECT_TRUE(pictures->item(0)->isSelected());

    pictures->setCurrentRow(1);
    basket.press("Show");
    auto *merged = dynamic_cast<TbasketmergeForm *>(Window::all().last());
    ASSERT_NE(merged, nullptr);
    // A reference, so it also sees what "Show merged" does to the same window below.
    const grcontext &shown = merged->findChild<GraphView *>()->graph();
    EXPECT_TRUE(shown.logy);
    EXPECT_EQ(shown.yscaleend, source.yscaleend);
    EXPECT_EQ(shown.grobjects.size(), source.grobjects.size());
    basket.press("Show merged");
    EXPECT_EQ(Window::all().last(), merged);
    // Both graphs come from the same three rows and have equally many items, so merging doubles
    // the count.
    EXPECT_EQ(shown.grobjects.size(), 2 * source.grobjects.size());
    EXPECT_FALSE(shown.logy);

    // Clears the table's own unsaved state, so that the basket alone holds up closing.
    darv.document().setChanged(false);
    EXPECT_FALSE(darv.mainForm().close());
    EXPECT_EQ(darv.messages(),
              QStringList{"There are unsaved changes in the window \"Graphic basket\". Do you "
                          "really want to quit?"});
    darv.answer(folder.filePath("basket"));
    basket.press("Save");
    EXPECT_FALSE(basket->isWindowModified());
    basket.press("Delete");
    EXPECT_EQ(pictures->count(), 1);
    darv.answer(folder.filePath("basket"));
    basket.press("Load");
    // Loading adds to the list instead of replacing it: one graph left plus two from the file.
    EXPECT_EQ(pictures->count(), 3);
    // A push button takes a double click as two clicks, yet only one graph may go. The event is
    // sent to the window, so the button's centre is mapped to window coordinates.
    for (auto *button : basket->findChildren<QPushButton *>())
        if (button->text() == "Delete")
            QTest::mouseDClick(basket->windowHandle(), Qt::LeftButton, {},
                               button->mapTo(basket.operator->(), button->rect().center()));
    EXPECT_EQ(pictures->count(), 2);
    EXPECT_EQ(darv.messages(), QStringList());
}
