#include "harness/darv.h"
#include "plots/scatter3d.h"
#include "windows/selecteddata.h"

#include <gtest/gtest.h>

using namespace plots;

namespace {

void color(Darv &darv, int row, const QString &name) {
    Sheet sheet = darv.document().sheet();
    sheet.setCell(firstDataRow + row, colorColumn, name);
    darv.document().commit(sheet);
    darv.selectAll();
}

TEST(Plot3d, ReadsPointsRowByRowWithoutMissingOnes) {
    Darv darv;
    darv.type("x\ty\tz\tx2\ty2\tz2\n1\t1\t1\t2\t2\t2\n3\t?\t3\t4\t4\t4\n5\t5\t5\t6\t6\t6\n");
    color(darv, 1, "Red");
    const Points3d points(*getarray());
    EXPECT_EQ(points.vecx, (num::TarrayD{1, 2, 4, 5, 6}));
    EXPECT_EQ(points.vecz, points.vecx);
    EXPECT_EQ(points.colors, (num::TarrayCol{black, black, 0xFFFF0000, black, black}));
    EXPECT_EQ(points.width[1], 0.04);
    EXPECT_EQ(points.titles, (QStringList{"x", "y", "z"}));
}

TEST(Plot3d, FourthColumnGivesTheSizes) {
    Darv darv;
    darv.type("x\ty\tz\tw\n1\t1\t1\t10\n2\t2\t2\t30\n3\t3\t3\t20\n4\t4\t4\t\n");
    const Points3d points(*getarray());
    ASSERT_EQ(points.width.size(), 3);
    EXPECT_DOUBLE_EQ(points.width[1], 0.02);
    EXPECT_DOUBLE_EQ(points.width[2], 0.12);
    EXPECT_DOUBLE_EQ(points.width[3], 0.07);
}

TEST(Plot3d, SticksReachTheFloorAndLinesJoinNeighbours) {
    Darv darv;
    darv.type("x\ty\tz\n0\t0\t0\n10\t10\t5\n10\t0\t5\n");
    auto groups = plotpoints(Points3d(*getarray()));
    const auto &bubbles = groups["bubbles"].spheres;
    ASSERT_EQ(bubbles.size(), 3u);
    const float end = 5 / 5.5F; // the box reaches 5% farther
    EXPECT_EQ(bubbles[1].centre, QVector3D(end, -end / 2, end));
    EXPECT_EQ(groups["bars"].cones[1].to, bubbles[1].centre);
    EXPECT_EQ(groups["sticks"].cones[1].from, QVector3D(end, 0.5F, end));
    ASSERT_EQ(groups["lines"].cones.size(), 2u);
    EXPECT_EQ(groups["lines"].cones[1].from, bubbles[1].centre);
    EXPECT_EQ(groups["lines"].cones[1].to, bubbles[2].centre);
}

TEST(Plot3d, TakesTheLargestNumbers) {
    Darv darv;
    for (const QString second : {"1", "1.7e308"}) {
        darv.type("x\ty\tz\n-1e308\t1\t2\n" + second + "\t2\t3\n3\t3\t1\n");
        auto groups = plotpoints(Points3d(*getarray()));
        EXPECT_NEAR(groups["bubbles"].spheres[0].centre.x(), -0.92, 0.03);
        EXPECT_FALSE(darv.choose("Plot", "3D plots", "Scatter/bubble/line").copyImage().isNull());
    }
}

// Where the picture is red or blue.
struct Stain {
    int size = 0;
    double height = 0; // its mean row
    Stain(const QImage &image, int hue) {
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x) {
                const QColor color = image.pixelColor(x, y);
                if (color.saturation() < 128 || color.hue() != hue) continue;
                ++size;
                height += y;
            }
        height /= std::max(1, size);
    }
};

TEST(Plot3d, EveryTypeShowsThePointsInTheirColours) {
    constexpr int red = 0, blue = 240;
    Darv darv;
    darv.type("x\ty\tz\n0\t5\t1\n10\t5\t9\n5\t0\t0\n5\t10\t10\n");
    color(darv, 0, "Blue");
    color(darv, 1, "Red");
    OpenWindow window = darv.choose("Plot", "3D plots", "Scatter/bubble/line");
    const Stain high(window.copyImage(), red), low(window.copyImage(), blue);
    EXPECT_GT(high.size, 20);
    EXPECT_GT(low.size, 20);
    EXPECT_LT(high.height + 50, low.height);

    window.set("Type:", "Bubbles+sticks");
    const Stain onStick(window.copyImage(), red);
    EXPECT_GT(onStick.size, 2 * high.size);
    window.set("Type:", "Bars");
    EXPECT_GT(Stain(window.copyImage(), red).size, 2 * onStick.size);
    window.set("Type:", "Bubbles");
    EXPECT_EQ(Stain(window.copyImage(), red).size, high.size);

    window.set("Lines", true);
    EXPECT_GT(Stain(window.copyImage(), red).size, 2 * high.size);
    window.set("Lines", false);
    window.set("Bubble/bar size (%):", "300");
    EXPECT_GT(Stain(window.copyImage(), red).size, 6 * high.size);

    darv.choose("Plot", "3D plots", "Scatter/bubble/line"); // again: one scene, with the options that are set
    EXPECT_GT(Stain(window.copyImage(), red).size, 6 * high.size);
    EXPECT_EQ(darv.messages(), QStringList());
}

TEST(Plot3d, RefusesOtherNumbersOfColumnsAndNoPoints) {
    Darv darv;
    darv.type("a\tb\tc\td\te\n1\t2\t3\t4\t5\n1\t2\t3\t4\t5\n");
    EXPECT_FALSE(darv.choose("Plot", "3D plots", "Scatter/bubble/line").isShown());
    darv.type("a\tb\tc\n1\t2\t\n1\t\t3\n");
    EXPECT_FALSE(darv.choose("Plot", "3D plots", "Scatter/bubble/line").isShown());
    EXPECT_EQ(darv.messages(),
              (QStringList{"Need at least 2 rows, and either a multiple of 3 or exactly 4 columns; selected: "
                           "5 columns of numbers",
                           "No point has all its values"}));
}

} // namespace
