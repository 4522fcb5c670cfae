/*
 * Checks the meshes built from blocks of heights and from rows of points, then the plots drawn
 * from them. The mesh tests call the surface functions directly and compare counts, values and the
 * box that sizeOf() measures. The window tests type a sheet, choose the plot from the menu and
 * read pixels or messages back. The blocks are so small that the expected triangles can be counted
 * by hand.
 */
#include "harness/darv.h"
#include "plots/surface.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace plots;

namespace {

// The box around all triangles.
QVector3D sizeOf(const scene3d::Mesh &mesh) {
    // Low starts above high, so the first corner sets both.
    QVector3D low(1e9F, 1e9F, 1e9F), high = -low;
    for (const auto corner : mesh.corners)
        for (int axis = 0; axis < 3; ++axis) {
            low[axis] = std::min(low[axis], mesh.points[corner][axis]);
            high[axis] = std::max(high[axis], mesh.points[corner][axis]);
        }
    // low + high is twice the centre, so 0 means that the box is centred.
    EXPECT_LT((low + high).length(), 1e-4) << "not around the origin";
    return high - low;
}

num::TarrayDD ramp(int rows, int columns) {
    num::TarrayDD heights(rows, columns);
    for (int i = 1; i <= rows; ++i)
        for (int j = 1; j <= columns; ++j) heights[i][j] = i + j;
    return heights;
}

TEST(Surface, HeightsFillABoxInTheProportionsOfTheBlock) {
    EXPECT_EQ(heightSurface(ramp(2, 2)).corners.size(), 6u);
    EXPECT_EQ(sizeOf(heightSurface(ramp(2, 2))), QVector3D(40, 19, 40));
    // Sides follow the counts of rows and columns, not of the gaps between them: 40 * 3 / 5 = 24.
    EXPECT_EQ(sizeOf(heightSurface(ramp(3, 5))), QVector3D(24, 19, 40));
    EXPECT_EQ(sizeOf(heightSurface(ramp(5, 3))), QVector3D(40, 19, 24));
    EXPECT_EQ(sizeOf(heightSurface(num::TarrayDD{{7, 7}, {7, 7}})), QVector3D(40, 0, 40));
}

TEST(Surface, MissingHeightsStayOpenAndDoNotScaleTheOthers) {
    num::TarrayDD heights = ramp(4, 4);
    // This height touches two of the nine cells of the block; the other 7 keep two triangles of 3
    // corners each.
    heights[1][2] = num::missing;
    const scene3d::Mesh mesh = heightSurface(heights);
    EXPECT_EQ(mesh.corners.size(), 7 * 6u);
    EXPECT_EQ(mesh.values[0], 0);
    EXPECT_EQ(mesh.values[15], 1);
}

TEST(Surface, PointsKeepTheirTrueProportions) {
    // The extents are 10, 5 and 1. All are divided by the largest, and z becomes the second axis:
    // 1, 0.1, 0.5. The seventh column completes no point and is ignored.
    const num::TarrayDD points{{0, 0, 0, 0, 5, 0, 99}, {10, 0, 0, 10, 5, 1, 99}};
    const scene3d::Mesh mesh = parametricSurface(points);
    EXPECT_EQ(mesh.corners.size(), 6u);
    EXPECT_EQ(sizeOf(mesh), QVector3D(1, 0.1F, 0.5F));
    EXPECT_EQ(mesh.values, (std::vector<float>{0, 0, 0, 1}));
}

// Two plateaus seen from above: the lower one in the upper half of the picture.
struct Plateaus {
    QColor low, high;
    explicit Plateaus(const QImage &image) {
        // In a 600 by 400 picture half is 200, so low is read in row 128 and high in row 290.
        const int x = image.width() / 2, half = std::min(image.width(), image.height()) / 2;
        low = image.pixelColor(x, image.height() / 2 - half * 36 / 100);
        high = image.pixelColor(x, image.height() / 2 + half * 45 / 100);
    }
};

TEST(Surface, EveryStyleShowsHighAndLow) {
    Darv darv;
    darv.type("a\tb\tc\td\n1\t1\t1\t1\n1\t1\t1\t1\n5\t5\t5\t5\n5\t5\t5\t5\n");
    OpenWindow window = darv.choose("Plot", "3D plots", "Surface plot");
    window.set("Elevation:", "90");
    const Plateaus colored(window.copyImage());
    EXPECT_EQ(colored.low, QColor(0, 0, 255));
    EXPECT_EQ(colored.high, QColor(255, 2, 0));

    window.set("Style", "Colored+lighted");
    const Plateaus both(window.copyImage());
    EXPECT_EQ(both.low.hue(), 240);
    EXPECT_EQ(both.high.hue(), 0);
    EXPECT_LT(both.high.value(), 255);

    window.set("Style", "Lighted");
    const Plateaus lighted(window.copyImage());
    EXPECT_EQ(lighted.low.saturation(), 0);
    EXPECT_GT(lighted.low.value(), 50);
    // Both plateaus face the same way, so light alone cannot tell them apart.
    EXPECT_EQ(lighted.low, lighted.high);
    window.set("Light elevation:", "90");
    EXPECT_GT(Plateaus(window.copyImage()).low.value(), lighted.low.value());
    EXPECT_EQ(darv.messages(), QStringList());
}

TEST(Surface, RefusesTooLittleData) {
    Darv darv;
    // The second sheet has one cell, and its missing corner leaves nothing to draw.
    for (const char *sheet : {"a\tb\n1\t2\n", "a\tb\n1\t?\n3\t4\n"}) {
        darv.type(sheet);
        EXPECT_FALSE(darv.choose("Plot", "3D plots", "Surface plot").isShown());
    }
    darv.type("a\tb\tc\td\n1\t2\t3\t4\n2\t3\t4\t5\n");
    EXPECT_FALSE(darv.choose("Plot", "3D plots", "Parametric surface").isShown());
    EXPECT_EQ(
        darv.messages(),
        (QStringList{
            "Need at least 2 rows and 2 columns; selected: 2 columns of numbers",
            "No neighbouring values to draw a surface through",
            "Need at least 6 columns: x, y and z of two points a row; selected: 4 columns of numbers"}));
}

} // namespace
