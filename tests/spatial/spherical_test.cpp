/*
 * Checks the mean direction, the Bingham test, the density grid and the projection of planes
 * against values from R or from closed formulas, and then the same analysis through its window.
 * The first tests call the functions directly with small sets of orientations. The window test
 * types a table, picks the menu command and reads the fields and the graph back, so it also covers
 * incomplete rows and columns in the wrong order.
 */
#include "harness/darv.h"
#include "spatial/directional/spherical.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace spatial;

namespace {

const Orientations lines{{10, 20}, {25, 35}, {40, 10}, {355, 45}, {200, 5}, {30, 60}, {15, 30}, {60, 25}};

// R: eigen and pchisq, and the sums of the kernels at one node.
TEST(Spherical, StatisticsAndDensitiesAgreeWithR) {
    EXPECT_NEAR(meanOrientation(lines).trend, 24.85919296, 1e-7);
    EXPECT_NEAR(meanOrientation(lines).plunge, 28.74801989, 1e-7);
    const BinghamTest test = binghamTest(lines);
    // p belongs to the corrected value: with five degrees of freedom 23.64 gives 0.000255, while S
    // = 22.26 would give about 0.00047.
    EXPECT_NEAR(test.S, 22.26450025, 1e-7);
    EXPECT_NEAR(test.corrected, 23.63764698, 1e-7);
    EXPECT_NEAR(test.p, 0.0002548316465, 1e-9);

    const auto density = [](NetProjection projection, KambSmoothing smoothing) {
        num::Context context;
        return GridKamb(lines, projection, smoothing, context)[15][41];
    };
    EXPECT_NEAR(density(NetProjection::EqualArea, KambSmoothing::InverseArea), 8.559153658, 1e-8);
    EXPECT_NEAR(density(NetProjection::EqualArea, KambSmoothing::InverseAreaSquared), 10.7559943, 1e-7);
    EXPECT_NEAR(density(NetProjection::EqualAngle, KambSmoothing::Exponential), 7.362680474, 1e-8);
}

// R: the sum of the vectors, each turned to the side of the first eigenvector.
TEST(Spherical, MeanOfAClusterAcrossTheRim) {
    using enum OrientationFormat;
    // The six evenly spread lines have 0.44 on both horizontal axes and 0.12 on the vertical one,
    // so no single first eigenvector exists. The expected 0, 90 is the direction of their plain
    // sum, whose horizontal parts cancel.
    const struct {
        OrientationFormat format;
        std::vector<AnglePair> data;
        double first, second;
    } cases[] = {
        {TrendPlunge,
         {{2, 1}, {181, 3}, {358, 2}, {179, 6}, {5, 4}, {183, 2}, {356, 5}, {178, 1}, {1, 3}, {184, 4}},
         180.7009265,
         0.0998375501},
        {AzimuthDip,
         {{92, 80}, {268, 85}, {88, 78}, {271, 90}, {95, 84}, {265, 88}, {90, 79}, {272, 86}},
         90.125180083,
         86.496052717},
        {TrendPlunge, {{0, 20}, {60, 20}, {120, 20}, {180, 20}, {240, 20}, {300, 20}}, 0, 90}, // no such axis
    };
    for (const auto &[format, data, first, second] : cases) {
        Orientations orientations;
        for (const AnglePair &angles : data) orientations.push_back(Orientation::from(angles, format));
        const AnglePair mean = meanOrientation(orientations).as(format);
        EXPECT_NEAR(mean.first, first, 1e-7);
        EXPECT_NEAR(mean.second, second, 1e-7);
    }
}

TEST(Spherical, OneDirectionOrOppositeOnes) {
    // Thirty equal lines have the eigenvalues 1, 0, 0, so S = 7.5 * 30 * (4/9 + 1/9 + 1/9) = 150.
    // The comparison of p would fail on NaN, so p must not inherit the missing correction.
    const BinghamTest clustered = binghamTest(Orientations(30, {10, 20}));
    EXPECT_NEAR(clustered.S, 150, 1e-9);
    EXPECT_TRUE(std::isnan(clustered.corrected));
    EXPECT_LT(clustered.p, 1e-28);
    EXPECT_NEAR(meanOrientation({{10, 20}, {190, -20}}).plunge, 20, 1e-9);
    EXPECT_EQ(meanOrientation({{0, 0}, {90, 0}, {180, 0}, {270, 0}}).plunge, -90);
}

TEST(Spherical, APlaneBulgesTowardsItsDipAndItsPoleLiesOpposite) {
    for (const double dip : {0, 30, 90}) {
        SCOPED_TRACE(dip);
        const Orientation plane = Orientation::from({0, dip}, OrientationFormat::StrikeDip); // dips east
        const auto arc = greatCircle(plane, NetProjection::EqualAngle);
        // Point 30 is the middle of the arc, where the plane dips steepest: dip 0 puts it on the
        // rim at 1, dip 30 at tan 30 = 0.577, dip 90 at the centre.
        EXPECT_NEAR(arc[30].x, std::tan((90 - dip) * M_PI / 360), 1e-12);
        EXPECT_NEAR(arc[30].y, 0, 1e-12);
        EXPECT_NEAR(std::abs(arc[0].y), 1, 1e-12);
        EXPECT_NEAR(arc[0].x, 0, 1e-7);
        if (dip == 90) continue; // its pole is on both sides
        EXPECT_NEAR(SphereProject(plane, NetProjection::EqualArea).x, -M_SQRT2 * std::sin(dip * M_PI / 360),
                    1e-12);
    }
}

TEST(SphericalWindow, NamesTheRowsAndKeepsContoursInTheNet) {
    Darv darv;
    darv.type("@\tStrike\tDip\nA\t1\t\nB\t290\t80\nC\t310\t80\nD\t\t5\n");
    OpenWindow window = darv.choose("Geometry", "Directional analysis", "Spherical, one sample");
    window.set("Data format", "Strike, dip (rhr)");
    EXPECT_EQ(window.value("Mean:"), "300.0; 79.8"); // atan(tan 80 cos 10)

    window.set("Smoothing", "Exponential");
    window.set("Contours", true);
    QStringList names;
    // The net has radius 90 in the units of the graph, so a contour that left it would raise this
    // above 90.
    double farthest = 0;
    for (const grobject &item : window.graph().grobjects) {
        const grdetail &detail = item.detail();
        if (item.otyp == otype::Txt) names << detail.text;
        for (std::size_t i = 0; i < detail.pointlistx.size(); ++i)
            farthest = std::max(farthest, std::hypot(detail.pointlistx[i], detail.pointlisty[i]));
    }
    EXPECT_EQ(names, (QStringList{"B", "C"}));
    EXPECT_NEAR(farthest, 90, 1e-9);

    darv.type("@\tDip\tStrike\nA\t80\t1\nB\t80\t290\n");
    darv.choose("Geometry", "Directional analysis", "Spherical, one sample");
    EXPECT_EQ(darv.messages(),
              QStringList{"290 in row B is no plunge or dip: trends, azimuths or strikes come "
                          "first, then plunges or dips up to 90"});
    // The refused table leaves the former result in the window.
    EXPECT_EQ(window.value("Mean:"), "300.0; 79.8");
}

} // namespace
