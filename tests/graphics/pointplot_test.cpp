#include "graphics/charts/pointplot.h"

#include "document/handover.h"
#include "graphics/charts/tpsgrid.h"
#include "graphics/groupshapes.h"
#include "testdata.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

const num::TarrayI oneGroup(int n) { return num::TarrayI(n, 1); }
const num::TarrayCol colors(int n) { return num::TarrayCol(n, black); }

TEST(PointPlot, ConcentrationEllipseOfAGroup) {
    const num::TarrayD x = testColumn("setosa.txt", 1), y = testColumn("setosa.txt", 2);
    for (const bool flip : {false, true}) {
        grcontext g;
        g.flipaxes = flip;
        addgroupellipses(g, colors(50), x, y, oneGroup(50));
        ASSERT_EQ(g.grobjects.size(), 1U);
        const SemiAxes axes = semiaxes(g, g.grobjects[0]);
        EXPECT_NEAR(axes.a, 1.2337585, 1e-7);
        EXPECT_NEAR(axes.b, 0.4725472, 1e-7);
        // R: atan2 of the first eigenvector of cov(iris[1:50, 1:2]).
        const double angle = 0.8342282602;
        EXPECT_NEAR(std::tan(g.grobjects[0].detail().r), flip ? 1 / std::tan(angle) : std::tan(angle), 1e-9);
    }
}

TEST(PointPlot, SpanningTreeAndHull) {
    const num::TarrayD x = testColumn("faithful.txt", 1), y = testColumn("faithful.txt", 2);
    grcontext tree;
    addmst(tree, x, y);
    double length = 0;
    for (const grobject &edge : tree.grobjects) length += std::hypot(edge.x2 - edge.x1, edge.y2 - edge.y1);
    EXPECT_EQ(tree.grobjects.size(), 271U);
    EXPECT_NEAR(length, 89.761388, 1e-6);

    grcontext hull;
    addconvexhulls(hull, colors(272), x, y, oneGroup(272), 1);
    ASSERT_EQ(hull.grobjects.size(), 1U);
    // R: chull(faithful), from the lowest point on and counter-clockwise.
    EXPECT_EQ(hull.grobjects[0].detail().pointlistx,
              (std::vector{1.983, 2.2, 5.067, 5.1, 4.083, 3.5, 1.667, 1.6, 1.75, 1.783}));
    EXPECT_EQ(hull.grobjects[0].detail().pointlisty,
              (std::vector<double>{43, 45, 76, 96, 93, 87, 64, 52, 47, 46}));
}

// R: chull(log10(faithful)), and qf(0.95, 2, 48) with the eigenvalues of cov(log10(iris[1:50, 1:2])).
TEST(PointPlot, HullAndEllipseAreThoseOfTheLogarithmsOnLogAxes) {
    grcontext g;
    g.logx = g.logy = true;
    addconvexhulls(g, colors(272), testColumn("faithful.txt", 1), testColumn("faithful.txt", 2),
                   oneGroup(272), 1);
    addgroupellipses(g, colors(50), testColumn("setosa.txt", 1), testColumn("setosa.txt", 2), oneGroup(50));
    ASSERT_EQ(g.grobjects.size(), 2U);
    const grobject outline = *onpresentaxes(g, g.grobjects[0]);
    std::vector<double> hull;
    for (const double x : outline.detail().pointlistx) hull.push_back(std::round(1000 * x));
    EXPECT_EQ(hull, (std::vector<double>{1983, 2200, 5067, 5100, 4083, 1667, 1600, 1783}));
    const grobject ellipse = *onpresentaxes(g, g.grobjects[1]);
    EXPECT_NEAR(ellipse.x1, 0.6984347155, 1e-9);
    EXPECT_NEAR(semiaxes(g, ellipse).a, 0.1393365, 1e-6);
    EXPECT_NEAR(semiaxes(g, ellipse).b, 0.0478819, 1e-6);
}

// Two groups; the third row has no group, the last no place.
TEST(PointPlot, ShowsWhatIsAskedFor) {
    Tmyarray rows;
    const num::TarrayD x{0, 1, 5, 0, 3, num::missing}, y{0, 0, 5, 1, 3, 1};
    rows.group1nums = {1, 1, noGroup, 1, 2, 2};
    rows.group1names = {"one", "two"};
    rows.numgroups1 = 2;
    rows.rowcolors = {0xFFFF0000, black, black, black, black, black};
    for (int i = 0; i < 6; ++i) {
        rows.rownames.append(QString::number(i + 1));
        rows.rowsymbols.append("Star");
    }

    const auto count = [&](const PointPlot &show, otype kind) {
        grcontext g;
        addpointplot(g, x, y, rows, show);
        return std::count_if(g.grobjects.begin(), g.grobjects.end(),
                             [&](const grobject &item) { return item.otyp == kind; });
    };
    EXPECT_EQ(count({}, otype::Star), 5);
    EXPECT_EQ(count({.ellipses = true}, otype::Ellipse), 1);
    EXPECT_EQ(count({.convexhulls = true}, otype::Polygon), 1);
    EXPECT_EQ(count({.spanningtree = true}, otype::Line), 4);

    grcontext g;
    g.flipaxes = true;
    addpointplot(g, x, y, rows, {.ellipses = true, .grouplabels = true});
    const grobject &label = g.grobjects.back();
    EXPECT_EQ(label.detail().text, "two");
    EXPECT_EQ(label.x1, 3);
    EXPECT_EQ(label.layer, Layer::Top);
    EXPECT_EQ(g.grobjects[g.grobjects.size() - 3].Color, 0xFFFF0000); // the group's first row
}

TEST(DeformationGrid, CellsGrowWithTheTarget) {
    const num::TarrayD x{0, 1, 1, 0, 0.3}, y{0, 0, 1, 1, 0.4};
    for (const double scale : {1.0, 2.0}) {
        num::TarrayD x2 = x, y2 = y;
        for (double &value : x2) value *= scale;
        for (double &value : y2) value *= scale;
        grcontext g;
        num::Context context;
        ASSERT_TRUE(addtpsgrid(g, x, y, x2, y2, true, {0, 0, 1, 1}, 11, context));
        ASSERT_EQ(g.grobjects.size(), 100U);
        EXPECT_NEAR(g.colorscalemin, scale * scale, 1e-9);
        EXPECT_NEAR(g.colorscalemax, scale * scale, 1e-9);
        const grdetail &cell = g.grobjects[12].detail(); // second column, third row
        EXPECT_NEAR(cell.fillValue, scale * scale, 1e-9);
        EXPECT_NEAR(cell.pointlistx[2], 0.2 * scale, 1e-9);
        EXPECT_NEAR(cell.pointlisty[2], 0.3 * scale, 1e-9);
    }

    grcontext g;
    num::Context context;
    EXPECT_FALSE(addtpsgrid(g, {}, {}, {}, {}, false, {0, 0, 1, 1}, 11, context));
    EXPECT_TRUE(g.grobjects.empty());
}

} // namespace
