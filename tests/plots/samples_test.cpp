// The plots that compare samples: box plots, percentiles and normal probability plots.
#include "harness/darv.h"
#include "plots/items.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

TEST(BoxPlot, ShowsTheGroupsOfOneColumn) {
    Darv darv;
    darv.type("Site:Group\tLength\nN\t2\nS\t5\nN\t4\nS\t7\nN\t9\n");
    OpenWindow window = darv.choose("Plot", "Barchart/Boxplot");
    const grcontext &g = window.graph();
    EXPECT_EQ(g.xlabelstringlist, (QStringList{"N", "S"}));
    EXPECT_EQ(boxesOf(g, otype::Rec), (Boxes{{0.75, 0, 1.25, 5}, {1.75, 0, 2.25, 6}}));
    EXPECT_NEAR(boxesOf(g, otype::Line).front()[1], 5 + 2.081665999, 1e-8); // R: sd(x) / sqrt(3)
    EXPECT_EQ(g.xscalestart, 0);
    EXPECT_EQ(g.xscaleend, 3);
    EXPECT_EQ(window.notes(), QStringList());
    window.set("95% interval", true);
    EXPECT_EQ(window.notes(),
              QStringList{"The 95% intervals are too short for fewer than 10 values: N and S"});

    window.set("Plot type", "Box and jitter");
    EXPECT_EQ(window.notes(), QStringList());
    window.set("Jitter:", "50");
    EXPECT_FALSE(window.isEnabled("Standard error"));
    const Points jittered = pointsOf(g, otype::Dot);
    EXPECT_EQ(jittered.size(), 5u);
    for (const auto &[x, y] : jittered) EXPECT_LE(std::fabs(x - std::round(x)), 0.25);
    window.set("Outliers", true);
    EXPECT_EQ(pointsOf(g, otype::Dot), jittered);

    window.set("Plot type", "Violin plot");
    EXPECT_EQ(count(g, otype::Polygon), 2);
}

TEST(BoxPlot, ASingleValueHasNoError) {
    Darv darv;
    darv.type("Site:Group\tLength\nN\t2\n\t\nS\t5\nN\t4\n"); // a blank row is no group
    OpenWindow window = darv.choose("Plot", "Barchart/Boxplot");
    EXPECT_EQ(window.graph().xlabelstringlist, (QStringList{"N", "S"}));
    EXPECT_EQ(count(window.graph(), otype::Line), 3); // the whisker of N
    window.set("95% interval", true);
    EXPECT_EQ(window.notes(), QStringList{"The 95% intervals are too short for fewer than 10 values: N"});
}

TEST(BoxPlot, SaysThatItLeavesGroupsOut) {
    Darv darv;
    darv.type("Site:Group\tLength\tWidth\nN\t2\t3\nS\t5\t4\nN\t4\t7\nS\t7\t8\n");
    for (const char *command : {"Barchart/Boxplot", "Histogram", "Percentiles", "Normal probability plot"})
        EXPECT_EQ(darv.choose("Plot", command).notes().filter("are compared, not the groups in Site").size(),
                  1)
            << command;
}

TEST(Percentiles, ByBothMethods) {
    Darv darv;
    darv.type("a\tb\n10\t1\n40\t\n20\t\n30\t\n");
    OpenWindow window = darv.choose("Plot", "Percentiles");
    const auto row = [&](int percentile) {
        window.tab("Numbers");
        return window.copy().split("\r\n").at(percentile - 1);
    };
    EXPECT_EQ(row(30), "30\t20\t30\t1");
    EXPECT_EQ(row(50), "50\t20\t50\t1");
    window.set("Interpolation", true);
    EXPECT_EQ(row(10), "10\t10\t10\t1");
    EXPECT_EQ(row(50), "50\t25\t50\t1");
    EXPECT_EQ(row(90), "90\t40\t90\t1");
}

TEST(NormalProbability, CorrelationAndSymbolsOfTheRows) {
    Darv darv;
    darv.type("a\tb\n3\t4\n1\t4\n2\t4\n7\t\n5\t\n");
    Sheet sheet = darv.document().sheet();
    sheet.setCell(firstDataRow + 1, symbolColumn, "Square"); // the smallest value's row
    darv.document().commit(sheet);
    darv.selectColumns({"a"});
    OpenWindow window = darv.choose("Plot", "Normal probability plot");
    // R: cor(qnorm(u), sort(x)) with Filliben's medians u.
    EXPECT_EQ(window.text(), "Correlation coefficient\r\n\r\na\t0.9832\r\n");
    const Points squares = pointsOf(window.graph(), otype::Square);
    ASSERT_EQ(squares.size(), 1u);
    EXPECT_NEAR(squares[0].first, -1.1290, 1e-3);
    EXPECT_EQ(squares[0].second, 1);
    EXPECT_FALSE(window.copyImage().isNull());

    darv.selectColumns({"b"});
    window = darv.choose("Plot", "Normal probability plot");
    EXPECT_EQ(window.text(), "Correlation coefficient\r\n\r\nb\tN/A\r\n");
    EXPECT_EQ(darv.messages(), QStringList{"Zero standard deviation on Y"});
}

} // namespace
