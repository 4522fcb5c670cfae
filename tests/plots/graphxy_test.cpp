#include "harness/darv.h"
#include "plots/items.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

// x lacks its first row and y its last: both span three rows, but only two rows have both.
TEST(XYGraph, PairsValuesOfOneRow) {
    Darv darv;
    darv.type("Length\tWidth\n\t1\n2\t20\n3\t30\n4\t\n");
    const int row = firstDataRow + 2;
    Sheet sheet = darv.document().sheet();
    sheet.setCell(row, symbolColumn, "Square");
    sheet.setCell(row, rowNameColumn, "third");
    darv.document().commit(sheet);
    darv.selectAll();

    OpenWindow window = darv.choose("Plot", "XY graph");
    const grcontext &g = window.graph();
    EXPECT_EQ(pointsOf(g, otype::Dot), (Points{{2, 20}}));
    EXPECT_EQ(pointsOf(g, otype::Square), (Points{{3, 30}}));
    EXPECT_EQ(g.grobjects.back().detail().text, "third");
    EXPECT_EQ(g.xlabeltext, "Length");
    EXPECT_EQ(g.ylabeltext, "Width");
    EXPECT_FALSE(window.isEnabled("Group by columns"));

    window.set("Flip axes", true);
    EXPECT_EQ(pointsOf(g, otype::Square), (Points{{30, 3}}));
}

TEST(XYGraph, TransformsY) {
    Darv darv;
    darv.type("x\ty\n1\t1\n2\t4\n3\t7\n4\t\n5\t10\n");
    OpenWindow window = darv.choose("Plot", "XY graph");
    window.set("3-point average", true);
    EXPECT_EQ(pointsOf(window.graph(), otype::Dot), (Points{{1, 2}, {2, 4}, {3, 6}, {5, 10}}));

    window.set("3-point average", false);
    window.set("Log Y", true);
    EXPECT_DOUBLE_EQ(pointsOf(window.graph(), otype::Dot).at(1).second, std::log10(4));
    EXPECT_EQ(window.graph().ylabeltext, "log10 y");

    darv.selectColumns({"x"});
    window = darv.choose("Plot", "Graph");
    window.set("Log Y", true);
    EXPECT_EQ(window.graph().ylabeltext, "log10 x");
    EXPECT_EQ(window.notes(), QStringList());
    window.set("Log Y", false);
    EXPECT_EQ(window.graph().ylabeltext, "");

    darv.type("n\n5\n0\n2\n");
    darv.choose("Plot", "Graph");
    EXPECT_EQ(window.notes(), QStringList());
    window.set("Log Y", true);
    EXPECT_TRUE(window.notes().value(0).startsWith("Zeros and negative values have no logarithm"));
}

TEST(XYGraph, GroupsByColumns) {
    Darv darv;
    darv.type("x1\ty1\tx2\ty2\n1\t1\t1\t5\n2\t2\t2\t7\n3\t1\t3\t8\n");
    OpenWindow window = darv.choose("Plot", "XY graph");
    EXPECT_FALSE(window.graph().legend);
    EXPECT_EQ(count(window.graph(), otype::Dot), 6);

    window.set("Group by columns", true);
    window.set("Convex hulls", true);
    const grcontext &g = window.graph();
    EXPECT_TRUE(g.legend);
    EXPECT_EQ(g.legendstringlist, (QStringList{"x1", "x2"}));
    EXPECT_EQ(g.legendcolors, (num::TarrayCol{0xFF000000, 0xFFFF0000}));
    EXPECT_EQ(count(g, otype::Dot), 3);
    EXPECT_EQ(pointsOf(g, otype::Cross), (Points{{1, 5}, {2, 7}, {3, 8}}));
    EXPECT_EQ(count(g, otype::Polygon), 2);

    EXPECT_EQ(g.xlabeltext + g.ylabeltext, ""); // as when it was ticked before the data came
    window.set("Log Y", true);
    EXPECT_EQ(g.ylabeltext, "log10 y");
    darv.choose("Plot", "XY graph");
    EXPECT_EQ(g.xlabeltext + g.ylabeltext, "log10 y");
}

TEST(XYGraph, PairsThatShareXAreNamedAfterY) {
    Darv darv;
    darv.type("age\tFe\tage\tNa\n1\t1\t1\t5\n2\t2\t2\t7\n");
    OpenWindow window = darv.choose("Plot", "XY graph");
    window.set("Group by columns", true);
    EXPECT_EQ(window.graph().legendstringlist, (QStringList{"Fe", "Na"}));
}

TEST(XYGraph, TitlesOfStackedGroupsNameNone) {
    Darv darv;
    darv.type("Site:Group\tLength\tWidth\nN\t1\t5\nN\t2\t6\nS\t3\t7\nS\t4\t8\n");
    darv.choose("Edit", "Rearrange", "Stack grouped rows into columns");
    const OpenWindow window = darv.choose("Plot", "XY graph");
    EXPECT_EQ(window.roles(), "x: Length (N), y: Width (N), x: Length (S), y: Width (S)");
    EXPECT_EQ(window.graph().xlabeltext + window.graph().ylabeltext, "LengthWidth");
}

TEST(XYGraph, DrawsVanKrevelenZones) {
    Darv darv;
    darv.type("OI\tHI\n40\t300\n60\t500\n");
    OpenWindow window = darv.choose("Plot", "XY graph");
    window.set("Plot style", "Van Krevelen");
    const grcontext &g = window.graph();
    EXPECT_EQ(count(g, otype::Polyline), 3);
    EXPECT_EQ(g.grobjects.front().detail().text, "III");
    EXPECT_EQ(pointsOf(g, otype::Txt).front(), (std::pair<double, double>{154, 72}));
    EXPECT_EQ(g.xscalestart, 0);
    EXPECT_EQ(g.yscalestart, 0);
}

TEST(XYGraph, SaysHowToTellGroupsApartWhileAllRowsLookAlike) {
    Darv darv;
    darv.type("Rock:Group\tSi\tMg\nbasalt\t49\t6\ndacite\t65\t1\n");
    OpenWindow window = darv.choose("Plot", "XY graph");
    const QStringList line{"Colours of groups: Edit > Row colors/symbols, then choose this command again"};
    EXPECT_EQ(window.notes(), line);
    window.set("Plot style", "Line");
    EXPECT_EQ(window.notes(), QStringList());
    window.set("Plot style", "Points");
    EXPECT_EQ(window.notes(), line);

    Sheet sheet = darv.document().sheet();
    sheet.setCell(firstDataRow, colorColumn, "Red");
    darv.document().commit(sheet);
    darv.choose("Plot", "XY graph");
    EXPECT_EQ(window.notes(), QStringList());
}

TEST(XYGraph, RefusesColumnsWithoutPartner) {
    Darv darv;
    darv.type("a\tb\tc\n1\t2\t3\n4\t5\t6\n");
    EXPECT_FALSE(darv.choose("Plot", "XY graph").isShown());
    EXPECT_EQ(darv.messages(),
              QStringList{"Even number of columns required; selected: 3 columns of numbers"});

    darv.type("a\tb\tText:String\n1\t2\tu\n4\t\tv\n");
    EXPECT_FALSE(darv.choose("Plot", "XY graph").isShown());
    EXPECT_TRUE(darv.messages().join(u'|').startsWith("Unequal number of points in x/y columns. "));
}

} // namespace
