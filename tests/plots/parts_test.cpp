// The plots that show parts of a whole: pies, stacks, mosaics and ternary plots.
#include "harness/darv.h"
#include "plots/items.h"
#include "plots/ternarymaps.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace plots;

namespace {

TEST(PieChart, SlicesRunClockwiseFromTheTop) {
    Darv darv;
    darv.type("a\n1\n1\n?\n2\n");
    OpenWindow window = darv.choose("Plot", "Pie chart");
    window.set("Explode one", "4");
    std::vector<std::array<double, 4>> slices; // angles and centre
    std::vector<Argb> colors;
    for (const grobject &item : window.graph().grobjects) {
        if (item.otyp != otype::Sector) continue;
        const grdetail &d = item.detail();
        slices.push_back({d.a1, d.a2, std::round(d.x1r), std::round(d.y1r)});
        colors.push_back(item.Color);
    }
    EXPECT_EQ(slices, (Boxes{{0, 90, 0, 0}, {-90, 0, 0, 0}, {-270, -90, -15, 0}}));
    EXPECT_EQ(colors, (std::vector<Argb>{0xFF808080, 0xFF0000FF, 0xFF90EE90}));

    darv.type("a\tb\n1\t2\n");
    darv.choose("Plot", "Pie chart");
    darv.type("a\n5\n-2\n");
    darv.choose("Plot", "Pie chart");
    EXPECT_EQ(darv.messages(), (QStringList{"One column not selected; selected: 2 columns of numbers",
                                            "Slices need positive values"}));
}

TEST(PieChart, NamesStandApartBesideThePie) {
    Darv darv;
    QString table = "@\ta\nLarge\t500";
    for (int i = 0; i < 40; ++i) table += QString("\nGlobigerinoides species %1\t1").arg(i);
    darv.type(table);
    OpenWindow window = darv.choose("Plot", "Pie chart");
    window.copyImage();
    std::vector<double> rows;
    for (const grobject &item : window.graph().grobjects) {
        if (item.otyp == otype::Line) { // which leads away from the pie
            EXPECT_GT(item.x1 * (item.x2 - item.x1) + item.y1 * (item.y2 - item.y1), 0);
        }
        if (item.otyp != otype::Txt) continue;
        EXPECT_GE(std::hypot(item.x1, item.y1), 119.9);
        if (item.x1 < 0) rows.push_back(item.y1);
    }
    ASSERT_GE(rows.size(), 5u);
    std::ranges::sort(rows);
    for (std::size_t k = 1; k < rows.size(); ++k) EXPECT_GE(rows[k] - rows[k - 1], 14.9);
}

TEST(PieChart, NamesOnlyWhatHasASlice) {
    Darv darv;
    darv.type("@\ta\nAbsent\t0\nLarge\t500\nRare\t1\nUnknown\t?\n");
    QStringList names;
    for (const grobject &item : darv.choose("Plot", "Pie chart").graph().grobjects)
        if (item.otyp == otype::Txt) names.append(item.detail().text);
    names.sort();
    EXPECT_EQ(names, (QStringList{"Large", "Rare"}));
}

TEST(StackedChart, BarsAndPercentages) {
    Darv darv;
    darv.type("a\tb\n1\t3\n2\t\n");
    OpenWindow window = darv.choose("Plot", "Stacked chart");
    const grcontext &g = window.graph();
    EXPECT_EQ(boxesOf(g, otype::Rec),
              (Boxes{{0.7, 0, 1.3, 1}, {1.7, 0, 2.3, 2}, {0.7, 1, 1.3, 4}, {1.7, 2, 2.3, 2}}));
    window.set("Percentages", true);
    EXPECT_EQ(boxesOf(g, otype::Rec)[2], (std::array<double, 4>{0.7, 25, 1.3, 100}));
    EXPECT_EQ(g.yscaleend, 100.01);

    window.set("Graph style", "Stacked area");
    const grdetail &band = g.grobjects.at(1).detail();
    EXPECT_EQ(band.pointlistx, (std::vector<double>{1, 2, 2, 1, 1}));
    EXPECT_EQ(band.pointlisty, (std::vector<double>{25, 100, 100, 100, 25}));
}

TEST(ChartsOfShares, CountUnknownCellsAsZero) {
    Darv darv;
    for (const auto &[command, sheet] : {std::pair{"Stacked chart", "a\tb\n1\t3\n2\t\n"},
                                         {"Mosaic plot", "a\tb\n1\t3\n2\t\n"},
                                         {"Pie chart", "b\n3\n?\n1\n"}}) {
        darv.type(sheet);
        EXPECT_EQ(darv.choose("Plot", command).notes(), QStringList{"1 unknown value in b: counted as 0"})
            << command;
    }
}

TEST(ChartsOfShares, SayWhatNegativeValuesDo) {
    Darv darv;
    darv.type("a\tb\tc\n-5\t10\t2\n5\t1\t1\n");
    EXPECT_EQ(darv.choose("Plot", "Stacked chart").notes(),
              QStringList{"Where positive and negative values meet in a stack, they cover each other"});
    EXPECT_EQ(darv.choose("Plot", "Ternary plot").notes(),
              QStringList{"1 row with negative values: no place in the triangle"});
    darv.selectColumns({"a", "b"});
    darv.choose("Plot", "Mosaic plot");
    EXPECT_EQ(darv.messages(), QStringList{"Counts can not be negative"});
    darv.type("a\tb\n-5\t\n-1\t-2\n3\t4\n");
    EXPECT_EQ(darv.choose("Plot", "Stacked chart").notes(),
              QStringList{"1 unknown value in b: counted as 0"});
}

TEST(MosaicPlot, AreasAreShares) {
    Darv darv;
    darv.type("a\tb\n10\t30\n30\t10\n");
    OpenWindow window = darv.choose("Plot", "Mosaic plot");
    window.set("Spacing:", "0");
    window.set("Percentages", true);
    const grcontext &g = window.graph();
    EXPECT_EQ(boxesOf(g, otype::Rec),
              (Boxes{{0, 100, 50, 75}, {0, 75, 50, 0}, {50, 100, 100, 25}, {50, 25, 100, 0}}));
    EXPECT_EQ(textsOf(g), (QStringList{"a", "12.5", "37.5", "b", "37.5", "12.5"}));
    for (const grobject &item : g.grobjects) // black on light
        EXPECT_TRUE(item.otyp == otype::Rec ? qGray(item.Color) >= 100 : item.Color == black);

    darv.type("Sex:Group\tSite:Group\tCount\nf\tN\t10\nm\tN\t30\nf\tS\t30\nm\tS\t10\n");
    window = darv.choose("Plot", "Mosaic plot");
    EXPECT_EQ(boxesOf(g, otype::Rec)[1], (std::array<double, 4>{0, 75, 50, 0}));
    EXPECT_EQ(textsOf(g, otype::TxtRot), (QStringList{"f", "m"}));
}

TEST(MosaicPlot, ThreeFactorsMakeBlocks) {
    Darv darv;
    darv.type(
        "Year:Group\tSite:Group\tSex:Group\tCount\n1\tN\tf\t10\n1\tN\tm\t10\n1\tS\tf\t20\n2\tN\tf\t60\n");
    OpenWindow window = darv.choose("Plot", "Mosaic plot");
    window.set("Spacing:", "0");
    EXPECT_EQ(boxesOf(window.graph(), otype::Rec), (Boxes{{0, 100, 50, 80},
                                                          {0, 80, 50, 60},
                                                          {50, 100, 100, 60},
                                                          {50, 60, 100, 60}, // what has no row counts as 0
                                                          {0, 60, 100, 0},
                                                          {0, 0, 100, 0},
                                                          {100, 60, 100, 60},
                                                          {100, 60, 100, 60}}));

    darv.type("Year:Group\tSite:Group\tCount\n1\tN\t10\n1\tN\t10\n");
    darv.choose("Plot", "Mosaic plot");
    EXPECT_EQ(darv.messages(), QStringList{"Duplicate group assignments - must be unique"});
}

TEST(MosaicPlot, BlocksWithAnEmptyStripDontOverlap) {
    Darv darv; // R's Titanic: there were no children in the crew
    darv.type("Age:Group\tClass:Group\tSurvived:Group\tCount\n"
              "Child\t1st\tYes\t6\nChild\t2nd\tYes\t24\nChild\t3rd\tNo\t52\nChild\t3rd\tYes\t27\n"
              "Adult\t1st\tNo\t122\nAdult\t2nd\tNo\t167\nAdult\t3rd\tNo\t476\nAdult\tCrew\tNo\t673\n"
              "Adult\t1st\tYes\t197\nAdult\t2nd\tYes\t94\nAdult\t3rd\tYes\t151\nAdult\tCrew\tYes\t212\n");
    OpenWindow window = darv.choose("Plot", "Mosaic plot");
    window.set("Spacing:", "0");
    const Boxes boxes = boxesOf(window.graph(), otype::Rec);
    ASSERT_EQ(boxes.size(), 16u);
    EXPECT_NEAR(boxes[8][1], 100 - 100 * 109 / 2201.0, 1e-9);
    const QStringList names = textsOf(window.graph(), otype::TxtRot);
    EXPECT_EQ(names.count("No") + names.count("Yes"), 4) << names.join(' ').toStdString();
}

TEST(TernaryPlot, Corners) {
    Darv darv;
    darv.type("a\tb\tc\n1\t0\t0\n0\t5\t0\n0\t0\t1\n1\t\t1\n");
    OpenWindow window = darv.choose("Plot", "Ternary plot");
    EXPECT_EQ(pointsOf(window.graph(), otype::Dot), (Points{{0.5, std::sqrt(3) / 2}, {0, 0}, {1, 0}}));

    darv.type("a\tb\tc\n1\t2\t3\n0\t0\t0\n");
    darv.choose("Plot", "Ternary plot");
    EXPECT_EQ(darv.messages(), QStringList{"A row contains all zeros"});
}

TEST(TernaryMaps, SplineThroughAPlaneIsThePlane) {
    const num::TarrayD x{0, 1, 0.5, 0.5, 0.5}, y{0, 0, std::sqrt(3) / 2, 0.3, 0.3 + 1e-12};
    num::TarrayD z;
    for (int i = 1; i <= 5; ++i) z.push_back(1 + 2 * x[i] + 3 * y[i]);
    z[4] -= 0.5; // these two are at one place
    z[5] += 0.5;
    num::Context context;
    const num::TarrayDD map = ternaryspline(x, y, z, context);
    EXPECT_NEAR(map[69][1], 1, 1e-9);
    EXPECT_NEAR(map[35][40], 1 + 2 * 39 / 79.0 + 3 * std::sqrt(3) / 4, 1e-9);

    EXPECT_TRUE(ternaryspline(x.head(2), y.head(2), z.head(2), context).empty());
    EXPECT_EQ(context.message(), "Need at least 3 unique points for gridding");
    const num::TarrayD line{0.1, 0.2, 0.3, 0.4};
    num::Context other;
    EXPECT_TRUE(ternaryspline(line, line, z.head(4), other).empty());
}

} // namespace
