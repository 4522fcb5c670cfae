#include "graphics/render/placelabels.h"

#include "graphics/render/drawgraph.h"
#include "graphics/viewport.h"

#include <gtest/gtest.h>

namespace {

const QString text = QStringLiteral("label");

class PlaceLabels : public testing::Test {
protected:
    PlaceLabels() {
        g.bitmapsize = {520, 440};
        setscale(g);
    }
    void label(double x, double y) { addtext(g, Layer::Over, black, x, y, text); }
    void place() { placelabels(g, font); }
    // Where the text's top left corner stands, seen from its point.
    QPointF offset(std::size_t i) const {
        const grobject &item = g.grobjects[i];
        return toscreen(g, axisPoint(g, item.x1, item.y1)) - toscreen(g, axisPoint(g, item.x2, item.y2));
    }

    grcontext g;
    QFontMetricsF font{graphfont(QStringLiteral("Arial"), 11)};
};

void expectNear(QPointF a, QPointF b) {
    EXPECT_NEAR(a.x(), b.x(), 1e-6);
    EXPECT_NEAR(a.y(), b.y(), 1e-6);
}

TEST_F(PlaceLabels, ALabelStandsBesideItsPoint) {
    label(0.5, 0.5);
    place();
    expectNear(offset(0), {4, -4});
    g.symbolsize = 6; // 12 pixels to each side
    place();
    expectNear(offset(0), {13, -4});
    g.symbolsize = 1.5;

    g.logx = g.logy = true;
    g.xscalestart = g.yscalestart = -1;
    setscale(g);
    g.grobjects.clear();
    label(1, 1);
    place();
    expectNear(offset(0), {4, -4});
}

TEST_F(PlaceLabels, StaysInsideThePlotArea) {
    label(0.99, 1);
    place();
    const QPointF corner = toscreen(g, g.grobjects[0].x1, g.grobjects[0].y1);
    expectNear(corner, {460.0 - static_cast<int>(font.horizontalAdvance(text)) - 4, 70});

    label(0, 0);
    label(0.02, 0); // its neighbour on the right leaves the first label no room there
    place();
    for (const grobject &item : g.grobjects)
        EXPECT_LE(toscreen(g, item.x1, item.y1).y(), 370 - static_cast<int>(font.height()));
}

TEST_F(PlaceLabels, NeighboursDoNotCoverEachOther) {
    label(0.5, 0.5);
    label(0.51, 0.5);
    label(0.505, 0.54);
    label(0.505, 0.46);
    place();
    for (std::size_t i = 0; i < 4; ++i)
        for (std::size_t j = 0; j < i; ++j) {
            const QPointF between = toscreen(g, g.grobjects[i].x1, g.grobjects[i].y1)
                                  - toscreen(g, g.grobjects[j].x1, g.grobjects[j].y1);
            EXPECT_TRUE(std::abs(between.x()) >= static_cast<int>(font.horizontalAdvance(text))
                        || std::abs(between.y()) >= static_cast<int>(font.height()) / 2)
                << i << " and " << j;
        }
}

TEST_F(PlaceLabels, TooManyStayWhereTheyAre) {
    label(2, 0.5); // outside the viewport: not counted
    for (int i = 0; i < 200; ++i) label(i / 200.0, i / 200.0);
    place();
    EXPECT_NE(offset(200), QPointF());
    EXPECT_EQ(offset(0), QPointF());

    g.grobjects.clear();
    for (int i = 0; i < 201; ++i) label(i / 201.0, i / 201.0);
    place();
    EXPECT_EQ(offset(200), QPointF());
}

} // namespace
