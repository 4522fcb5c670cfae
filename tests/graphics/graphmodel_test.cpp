#include "graphics/graphmodel.h"
#include "graphics/viewport.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

namespace {

grcontext withPoints(std::initializer_list<std::pair<double, double>> points) {
    grcontext g;
    for (const auto &[x, y] : points) addpoint(g, Layer::Over, black, x, y);
    return g;
}

} // namespace

TEST(Autoscale, RoundsOutwardsUnlessThatWastesMuchOfTheAxis) {
    struct Case {
        double low, high, start, end;
    };
    for (const Case &c :
         {Case{0.37, 0.82, 0.3, 0.9}, Case{0.95, 1.05, 0.94, 1.06}, Case{-3.2, 47, -10, 50},
          Case{0, 1000, 0, 1100}, Case{0, 1, 0, 1.1}, Case{1, 102, 0, 112.1}, Case{0, 130, 0, 200},
          Case{-1, 1, -1.2, 1.2}, Case{0.0003, 0.0007, 0.0003, 0.0008}}) {
        grcontext g = withPoints({{c.low, 1}, {c.high, 2}});
        autoscale(g, Rounded::X);
        EXPECT_NEAR(g.xscalestart, c.start, 1e-12) << c.low;
        EXPECT_NEAR(g.xscaleend, c.end, 1e-12) << c.low;
        EXPECT_EQ(g.yscalestart, 1);
        EXPECT_EQ(g.yscaleend, 2);
    }
}

TEST(Autoscale, LeavesOutWhatIsNotFinite) {
    const double inf = std::numeric_limits<double>::infinity();
    grcontext g = withPoints({{1, 5}, {inf, -inf}, {3, std::nan("")}, {2, 7}});
    autoscale(g);
    EXPECT_EQ(g.xscalestart, 1);
    EXPECT_EQ(g.xscaleend, 4);
    EXPECT_EQ(g.yscalestart, 5);
    EXPECT_EQ(g.yscaleend, 8);

    grcontext nothing = withPoints({{inf, inf}});
    autoscale(nothing);
    EXPECT_EQ(nothing.xscaleend, 1);
}

TEST(Autoscale, UsesLogUnitsOnLogAxes) {
    grcontext g = withPoints({{0, 10}, {0.1, -5}, {100, 1000}});
    addellipse(g, Layer::Ground, black, 1, 1, 5, 5, 0); // would reach below zero
    g.logx = g.logy = true;
    autoscale(g, Rounded::None);
    EXPECT_EQ(g.xscalestart, -1);
    EXPECT_EQ(g.xscaleend, 2);
    EXPECT_EQ(g.yscalestart, 1);
    EXPECT_EQ(g.yscaleend, 3);

    addrect(g, black, 1, 0, 2, 10);
    autoscale(g, Rounded::None);
    EXPECT_DOUBLE_EQ(g.yscalestart, std::log10(5)); // the lowest bar has a height

    grcontext negative = withPoints({{-500, 1}, {-400, 2}});
    autoscale(negative, Rounded::None);
    negative.logx = true;
    autoscale(negative, Rounded::None);
    EXPECT_EQ(negative.xscalestart, -1);
}

TEST(Autoscale, ConcentrationEllipseFollowsTheLevel) {
    // R: n <- 10; sqrt(2*(n-1)/(n-2) * qf(c(.95,.99), 2, n-2) * c(4, 1))
    grcontext g;
    append(g, makeItem(otype::Ellipse, Layer::Ground, black, 0, 0, 4, 1), {.x1r = 4, .y1r = 1, .a1 = 10});
    autoscale(g, Rounded::None);
    EXPECT_NEAR(g.xscaleend, 6.33488208, 1e-6);
    EXPECT_NEAR(g.yscaleend, 3.16744104, 1e-6);
    g.ellipselevel = 99;
    autoscale(g, Rounded::None);
    EXPECT_NEAR(g.xscaleend, 8.82281110, 1e-6);
}

TEST(Setscale, KeepsTheScaleOfAnEmptyViewport) {
    grcontext g;
    g.bitmapsize = {520, 440};
    g.xscaleend = 4;
    setscale(g);
    EXPECT_EQ(g.width, 400);
    EXPECT_EQ(g.height, 300);
    EXPECT_EQ(g.scalex, 100);
    g.xscaleend = 0;
    setscale(g);
    EXPECT_EQ(g.scalex, 100);
    g.bitmapsize = {100, 100};
    setscale(g);
    EXPECT_EQ(g.width, 1);
    EXPECT_EQ(g.height, 1);
}

TEST(Cleargraph, KeepsSettings) {
    grcontext g = withPoints({{1, 1}});
    g.xlabeltext = "Depth";
    g.xlabelstringlist = QStringList{"a"};
    g.xscaleend = 7;
    g.logx = true;
    cleargraph(g);
    EXPECT_TRUE(g.grobjects.empty());
    EXPECT_TRUE(g.xlabelstringlist.isEmpty());
    EXPECT_EQ(g.xlabeltext, "Depth");
    EXPECT_EQ(g.xscaleend, 7);
    EXPECT_TRUE(g.logx);
}

TEST(Items, LinesWithAMissingEndAreDropped) {
    grcontext g;
    addline(g, Layer::Data, black, 0, 0, 1, num::missing);
    EXPECT_TRUE(g.grobjects.empty());
}

TEST(Autoscale, LeavesRoomAroundEqualValues) {
    grcontext g;
    addline(g, Layer::Data, black, 1, 8, 5, 8);
    autoscale(g, Rounded::Y);
    EXPECT_LT(g.yscalestart, 8);
    EXPECT_GT(g.yscaleend, 8);
}

TEST(Viewport, AWindowSetsTheAxisOfItsPositionsUnlessThatIsLogarithmic) {
    grcontext g;
    g.flipaxes = true;
    setlinearx(g, 0, 5);
    setlinearx(g, 2);
    EXPECT_EQ(xrange(g), std::pair(2.0, 5.0));
    EXPECT_EQ(g.yscaleend, 5);
    g.logy = true;
    setlinearx(g, 0, 100);
    EXPECT_EQ(g.yscaleend, 5);
    EXPECT_EQ(g.xscaleend, 1);
}

TEST(Viewport, CutsALineThroughItsCorner) {
    grcontext g;
    g.xscalestart = g.yscalestart = 0.2;
    g.xscaleend = 1.6;
    g.yscaleend = 1.1;
    QPointF from(2, 1.4), to(-0.4, -0.2);
    clipline(g, from, to);
    EXPECT_EQ(from, QPointF(1.55, 1.1));
    EXPECT_EQ(to, QPointF(0.2, 0.2));
}

TEST(Symbols, NamesAndIndices) {
    EXPECT_EQ(symbolname(9), "Fill square");
    EXPECT_EQ(symbolname(16), "");
    EXPECT_EQ(symbolindex(u"Fill square"), 9);
    EXPECT_EQ(symbolindex(u"fill square"), -1);
    EXPECT_EQ(symbolkind(15), otype::Filldiamond);
}
