/*
 * Types small tables into the program, opens charts from the Plot menu and compares the items,
 * titles and scales of the graph with values that can be worked out by hand. A box is x1, y1, x2,
 * y2 in units of the axes. Window settings change the graph in place, so a reference taken once
 * shows each later state, while new data or another choice of columns takes effect when the chart
 * is chosen again.
 */
#include "graphics/graphview.h"
#include "harness/darv.h"
#include "plots/items.h"

#include <gtest/gtest.h>

namespace {

TEST(Graph, DrawsSeriesAtTheirRows) {
    Darv darv;
    darv.type("Age\tDepth\n7\t\n\t3\n\t\n\t5\n");
    OpenWindow window = darv.choose("Plot", "Graph");
    const grcontext &g = window.graph();
    // Depth has 3 in row 2 and 5 in row 4, and the line spans the empty row between them. Age has
    // a single point and so no line.
    EXPECT_EQ(boxesOf(g, otype::Line), (Boxes{{2, 3, 4, 5}}));

    window.set("Plot style", "Steps");
    window.set("Flip axes", true);
    // A step holds its value from its row to the next, here with the axes swapped: 7 runs from 1
    // to 2. The empty row 3 gets none.
    EXPECT_EQ(boxesOf(g, otype::Line), (Boxes{{7, 1, 7, 2}, {3, 2, 3, 3}, {5, 4, 5, 5}}));

    darv.selectColumns({"Depth"});
    EXPECT_EQ(darv.choose("Plot", "Graph").graph().title, "Depth");
}

TEST(Graph, BarsOfARowStandSideBySide) {
    Darv darv;
    darv.type("a\tb\n1\t2\n3\t4\n");
    OpenWindow window = darv.choose("Plot", "Graph");
    window.set("Plot style", "Barchart");
    window.set("Row labels", true);
    const grcontext &g = window.graph();
    // The bars of a row share a width of 0.5 centred on the row number, so two columns get 0.25
    // each: row 1 has a from 0.75 to 1 and b from 1 to 1.25. All bars of a come before those of b.
    EXPECT_EQ(boxesOf(g, otype::Rec),
              (Boxes{{0.75, 0, 1, 1}, {1.75, 0, 2, 3}, {1, 0, 1.25, 2}, {2, 0, 2.25, 4}}));
    EXPECT_EQ(g.legendstringlist, (QStringList{"a", "b"}));
    EXPECT_EQ(g.xlabelstringlist, (QStringList{"1", "2"}));
    EXPECT_EQ(g.xscalestart, 0);
    EXPECT_EQ(g.xscaleend, 3);
}

TEST(XYErrorGraph, ErrorsExtendBothWays) {
    Darv darv;
    darv.type("x\ty\tex\tey\n2\t5\t0.5\t0\n3\t6\t?\t1\n");
    OpenWindow window = darv.choose("Plot", "XY with error bars");
    const grcontext &g = window.graph();
    // 2 ± 0.5 gives 1.5 to 2.5. The error of 0 in the first row and the missing one in the second
    // draw no bar.
    EXPECT_EQ(boxesOf(g, otype::Horibarline), (Boxes{{1.5, 5, 2.5, 5}}));
    EXPECT_EQ(boxesOf(g, otype::Vertbarline), (Boxes{{3, 5, 3, 7}}));

    window.set("Flip axes", true);
    // Flipping swaps the kind of item along with the coordinates.
    EXPECT_EQ(boxesOf(g, otype::Vertbarline), (Boxes{{5, 1.5, 5, 2.5}}));

    darv.type("x\ty\tex\n1\t2\t3\n");
    EXPECT_FALSE(darv.choose("Plot", "XY with error bars").isShown());
    EXPECT_EQ(darv.messages(),
              QStringList{
                  "Multiple of four columns required (x, y, x err, y err); selected: 3 columns of numbers"});
}

TEST(Histogram, CountsWithinTheTypedRange) {
    Darv darv;
    darv.type("a\n1\n2\n2\n3\n10\n");
    OpenWindow window = darv.choose("Plot", "Histogram");
    window.set("Bins:", "3");
    const grcontext &g = window.graph();
    // Three bins from 1 to 10 are 3 wide. The top value 10 counts in the last bin, and the empty
    // middle bin keeps a bar of height 0.
    EXPECT_EQ(boxesOf(g, otype::Rec), (Boxes{{1, 0, 4, 4}, {4, 0, 7, 0}, {7, 0, 10, 1}}));

    window.set("End:", "4");
    window.set("Start:", "none"); // keeps the former start
    // The bins are now 1 wide and 10 falls outside. A value on an inner edge belongs to the bin
    // above it, so both 2s count from 2 to 3.
    EXPECT_EQ(boxesOf(g, otype::Rec), (Boxes{{1, 0, 2, 1}, {2, 0, 3, 2}, {3, 0, 4, 1}}));

    darv.type("a\n1\n");
    EXPECT_FALSE(darv.choose("Plot", "Histogram").isShown());
    EXPECT_EQ(darv.messages(), QStringList{"Need more than one value for histogram"});
}

TEST(Histogram, NamesItsColumns) {
    Darv darv;
    darv.type("a\tb\n1\t2\n2\t9\n3\t4\n");
    OpenWindow window = darv.choose("Plot", "Histogram");
    EXPECT_TRUE(window.graph().legend);
    EXPECT_EQ(window.graph().legendstringlist, (QStringList{"a", "b"}));
    EXPECT_EQ(window.graph().xlabeltext, "");

    darv.selectColumns({"b"});
    window = darv.choose("Plot", "Histogram");
    EXPECT_FALSE(window.graph().legend);
    EXPECT_EQ(window.graph().xlabeltext, "b");
}

// Each bar lets half of what is under it through: after ten it is less than a screen can show.
TEST(Histogram, DrawsOfVeryManyColumnsWhatCanBeSeen) {
    Darv darv;
    QStringList names, low, high;
    for (int i = 1; i <= 300; ++i) {
        names << "c" + QString::number(i);
        low << "1";
        high << (i == 1 ? "1" : "2");
    }
    darv.type(names.join(u'\t') + "\n" + low.join(u'\t') + "\n" + high.join(u'\t') + "\n");
    for (const bool flip : {false, true}) {
        OpenWindow window = darv.choose("Plot", "Histogram");
        window.set("Flip axes", flip);
        window.set("Bins:", "2");
        Boxes bars = boxesOf(window.graph(), otype::Rec);
        // Ten bars in each of the two bins make 20. The first column's bar, 2 high, rises above
        // the others, which are 1 high, and makes the 21st.
        EXPECT_EQ(bars.size(), 21); // the first column's has two values
        EXPECT_EQ(bars.at(0),
                  flip ? (std::array<double, 4>{0, 1, 2, 1.5}) : (std::array<double, 4>{1, 0, 1.5, 2}));
    }
}

TEST(Charts, KeepTheirSettingsForNewData) {
    Darv darv;
    darv.type("a\tb\n1\t2\n3\t4\n");
    for (const char *command : {"Pie chart", "Stacked chart"}) {
        darv.selectColumns({"a"});
        OpenWindow window = darv.choose("Plot", command);
        auto *view = window->findChild<GraphView *>();
        view->graph().fontsize = 15;
        // Toggled rather than set, so that a chart falling back to its default cannot pass.
        view->graph().frame = !view->graph().frame;
        const bool frame = view->graph().frame;
        darv.selectColumns({"b"});
        window = darv.choose("Plot", command);
        const grcontext &g = window.graph();
        EXPECT_EQ(g.title, "b");
        EXPECT_EQ(g.fontsize, 15);
        EXPECT_EQ(g.frame, frame);
    }
}

TEST(StackedChart, TypedTitlesGoWithTheirColumns) {
    Darv darv;
    darv.type("Asia\tEurope\tDeaths\n1\t2\t3\n4\t5\t6\n");
    darv.selectColumns({"Asia", "Europe"});
    OpenWindow window = darv.choose("Plot", "Stacked chart");
    grcontext &g = window->findChild<GraphView *>()->graph();
    g.ylabeltext = "Telephones (1000)";
    window.set("Percentages", true);
    // The result is dropped on purpose: g still refers to the first window's graph, and choosing
    // the command again has to update that one.
    darv.choose("Plot", "Stacked chart");
    EXPECT_EQ(g.ylabeltext, "Telephones (1000)");
    darv.selectColumns({"Deaths"});
    darv.choose("Plot", "Stacked chart");
    // Other columns make the typed title wrong, so it is cleared.
    EXPECT_EQ(g.ylabeltext, "");
}

} // namespace
