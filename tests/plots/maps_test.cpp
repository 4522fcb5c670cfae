// The plots that show values as colours or sizes.
#include "graphics/viewport.h"
#include "harness/darv.h"
#include "plots/items.h"

#include <gtest/gtest.h>

namespace {

TEST(MatrixPlot, ColoursSpanTheKnownValues) {
    Darv darv;
    darv.type("a\tb\n2000000\t\n3000000\t4000000\n");
    OpenWindow window = darv.choose("Plot", "Matrix plot");
    window.set("Contours", true);
    const grcontext &g = window.graph();
    EXPECT_EQ(g.colorscalemin, 2e6);
    EXPECT_EQ(g.colorscalemax, 4e6);
    EXPECT_EQ(boxesOf(g, otype::Matrix), (Boxes{{0, -2, 2, 0}}));
}

std::vector<double> radiiOf(const grcontext &g) {
    std::vector<double> radii;
    for (const grobject &item : g.grobjects)
        if (item.otyp == otype::Bubble)
            radii.push_back(item.detail().r * (item.colormapped ? 1 : bubblescale(g)));
    return radii;
}

TEST(BubblePlot, StartsAtASizeThatCanBeReadInAnyUnit) {
    for (const QString rows :
         {"1\t2\t3e9\n2\t3\t1e9\n", "1e5\t2\t3e-9\n2e5\t3\t1e-9\n", "7\t2\t3\n7\t3\t1\n"})
        for (const char *option : {"Flip axes", "Subtract minimum", "Color map", "Row labels"}) {
            SCOPED_TRACE(rows.toStdString() + option);
            Darv darv;
            darv.type("x\ty\tz\n" + rows);
            OpenWindow window = darv.choose("Plot", "Bubble plot");
            window.set(option, true);
            const auto largest = [&] { return radiiOf(window.graph()).front(); };
            const double pixels = largest();
            EXPECT_TRUE(pixels > 5 && pixels < 40) << pixels;
            window.set("Bubble size", "0");
            EXPECT_LT(largest(), pixels / 3);
            window.set("Bubble size", "100");
            EXPECT_GT(largest(), pixels * 3);
        }
}

TEST(BubblePlot, LogarithmicAxesLeaveTheSizeAlone) {
    Darv darv;
    darv.type("x\ty\tz\n1\t2\t3\n20\t3\t1\n900\t3\t1\n");
    OpenWindow window = darv.choose("Plot", "Bubble plot");
    const double pixels = radiiOf(window.graph()).front();
    window.press("Graph settings");
    window.set("Log x", true);
    EXPECT_DOUBLE_EQ(radiiOf(window.graph()).front(), pixels);
    window.set("Row labels", true); // draws anew
    EXPECT_DOUBLE_EQ(radiiOf(window.graph()).front(), pixels);
}

TEST(TernaryPlot, BubblesCanBeReadInAnyUnit) {
    std::vector<double> radii;
    for (const char *unit : {"", "e6", "e-6"}) {
        Darv darv;
        darv.type(QString("a\tb\tc\tcount\n1\t2\t3\t4%1\n3\t2\t1\t1%1\n").arg(unit));
        radii = radiiOf(darv.choose("Plot", "Ternary plot").graph());
        EXPECT_TRUE(radii.front() > 5 && radii.front() < 40) << radii.front();
        EXPECT_DOUBLE_EQ(radii.back(), radii.front() / 4);
    }
}

TEST(BubblePlot, SizeShowsTheThirdColumn) {
    Darv darv;
    darv.type("x\ty\tz\n1\t2\t3\n2\t3\t-1\n3\t4\t5\n4\t5\t\n");
    OpenWindow window = darv.choose("Plot", "Bubble plot");
    const auto radii = [&] { // in percent of the largest
        std::vector<double> result = radiiOf(window.graph());
        for (const double largest = result.front(); double &r : result) r = std::round(100 * r / largest);
        return result;
    };
    EXPECT_EQ(radii(), (std::vector<double>{100, 60, 0}));
    EXPECT_EQ(window.notes(), QStringList{"Negative values have no size: Subtract minimum shows them"});
    window.set("Subtract minimum", true);
    EXPECT_EQ(radii(), (std::vector<double>{100, 67, 0}));
    EXPECT_EQ(window.notes(), QStringList());
    window.set("Color map", true);
    EXPECT_EQ(radii(), (std::vector<double>{100, 100, 100}));
    EXPECT_EQ(window.graph().colorscalemin, -1);

    darv.type("x\ty\tpeople\n1\t2\t9e9\n2\t3\t5e9\n3\t4\t3e9\n"); // above the code for missing values
    window = darv.choose("Plot", "Bubble plot");
    window.set("Color map", false);
    EXPECT_EQ(radii(), (std::vector<double>{100, 33, 0}));

    darv.type("x\ty\td13C\n1\t2\t-28\n2\t3\t-25\n");
    darv.choose("Plot", "Bubble plot");
    EXPECT_EQ(window.graph().colorscalemax, -25);

    darv.selectColumns({"x", "y"});
    darv.choose("Plot", "Bubble plot");
    EXPECT_EQ(darv.messages(), QStringList{"3 columns required; selected: 2 columns of numbers"});
}

} // namespace
