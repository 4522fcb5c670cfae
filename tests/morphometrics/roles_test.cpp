#include "harness/darv.h"

#include <gtest/gtest.h>

namespace {

TEST(ShapeRoles, NameAndCountThePoints) {
    Darv darv;
    darv.type(
        "Sex\tAge\tx1\ty1\tx2\ty2\n1\t7\t0\t0\t5\t1\n2\t4\t1\t0\t6\t2\n1\t3\t0\t2\t4\t7\n2\t5\t1\t1\t2\t3\n");
    const QString plane = "landmark 1: Sex and Age, 3 landmarks in 2D: Sex to y2";
    for (const char *command : {"Procrustes (2D+3D)", "Transform (2D)"})
        EXPECT_EQ(darv.choose("Transform", "Landmarks", command).roles(), plane);
    OpenWindow fit = darv.choose("Transform", "Landmarks", "Procrustes (2D+3D)");
    fit.set("3D", true);
    EXPECT_EQ(fit.roles(), "landmark 1: Sex to x1, 2 landmarks in 3D: Sex to y2");
    for (const char *command : {"PCA (relative warps)", "Thin-plate splines"})
        EXPECT_EQ(darv.choose("Geometry", "Landmarks (2D)", command).roles(), plane);
    darv.selectColumns({"Age", "x1", "y1", "x2", "y2"});
    EXPECT_EQ(darv.choose("Geometry", "Landmarks (2D)", "Linear regression, 1 indep.").roles(),
              "independent: Age, landmark 1: x1 and y1, 2 landmarks in 2D: x1 to y2");

    darv.load("vertebrae.txt", {"Line"});
    const QString outline = "point 1: x1 and y1, 60 points in 2D: x1 to y60";
    const std::pair<const char *, QString> cases[] = {
        {"EFA coefficients", outline},
        {"EFA PCA", outline + ", groups: Line"},
        {"EFA Common Allom. Component", outline + ", groups: Line"}};
    for (const auto &[command, line] : cases)
        EXPECT_EQ(darv.choose("Geometry", "Elliptic Fourier (2D outlines)", command).roles(), line);
    EXPECT_EQ(darv.choose("Geometry", "Hangle Fourier (2D outlines)", "Hangle coefficients").roles(),
              "points: x1 to y60");
}

} // namespace
