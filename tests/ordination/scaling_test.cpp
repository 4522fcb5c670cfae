#include "numerics/statistics/pearson.h"
#include "ordination/datasets.h"
#include "ordination/nmds.h"
#include "ordination/pcoa.h"

using namespace ordination;

namespace {

using num::TarrayD;
using num::TarrayDD;

// Expected values: R's cmdscale.
TEST(PrincipalCoordinates, OfBrayCurtisDistances) {
    const TarrayDD distances = distancesOf(dune(), num::SimilarityIndex::BrayCurtis);
    num::Context context;
    const PrincipalCoordinates pco = principalCoordinates(distances, 2, 30, context);
    expectNear(pco.d.head(3), {1.716266188, 1.022398050, 0.461464091}, 1e-9);
    EXPECT_NEAR(pco.d[20], -0.096785671, 1e-9);
    EXPECT_EQ(pco.v.columns(), 14);
    expectSizes(scaledColumns(pco.v, squareRoots(pco.d))[1], {0.35473182, 0.25667235, 0.31129225}, 1e-8);
    EXPECT_NEAR(principalCoordinates(distances, 1, 1, context).d[1], 1.4769733, 1e-7);
    EXPECT_NEAR(principalCoordinates(distances, 6, 1, context).d[1], 1.4458637, 1e-7);
}

TEST(PrincipalCoordinates, SmallUnitsKeepTheirAxesAndNoiseIsNone) {
    num::Context context;
    const auto pco =
        principalCoordinates(distancesOf(times(testMatrix("iris.txt", 4), 1e-4)), 2, 10, context);
    EXPECT_EQ(pco.v.columns(), 4);
    EXPECT_NEAR(pco.d[4], 149 * 0.0238351e-8, 1e-13); // prcomp's variance
    EXPECT_EQ(pco.d[5], 0);
    EXPECT_EQ(pco.d[150], 0);
}

NonMetricScaling scaled(const TarrayDD &distances, int dimensions,
                        num::Task &&task = num::Task({num::Random(), num::ClockRandom(1)})) {
    return scaleNonMetrically(distances, dimensions, task);
}

TEST(NonMetricScaling, Dune) {
    const TarrayDD distances = distancesOf(dune(), num::SimilarityIndex::BrayCurtis);
    const NonMetricScaling plane = scaled(distances, 2), space = scaled(distances, 3);
    EXPECT_NEAR(plane.beststress, 0.143, 0.002);
    EXPECT_LT(space.beststress, 0.8 * plane.beststress);
    EXPECT_EQ(plane.shepvec1.size(), 190);
    for (int k = 1; k <= 3; ++k) {
        EXPECT_LE(space.scores[1][k], space.scores[20][k]);
        EXPECT_NEAR(num::pearsonr(space.scores.column(k), space.scores.column(k % 3 + 1)), 0, 1e-6);
    }
}

TEST(NonMetricScaling, ManyRowsConverge) {
    EXPECT_NEAR(scaled(distancesOf(testMatrix("quakes.txt", 4)), 2).beststress, 0.177, 0.001);
}

TEST(NonMetricScaling, RefusesWhatHasNoOrder) {
    num::Task task;
    scaleNonMetrically({{0, 1, NAN}, {1, 0, 2}, {NAN, 2, 0}}, 2, task);
    EXPECT_TRUE(task.failed());
}

TEST(NonMetricScaling, WhatFitsHasNoStress) {
    TarrayDD lattice(16, 2);
    for (int i = 0; i < 16; ++i) {
        lattice[i + 1][1] = i / 4;
        lattice[i + 1][2] = i % 4;
    }
    EXPECT_EQ(scaled(distancesOf(lattice), 2).beststress, 0);
    const NonMetricScaling tenths = scaled(distancesOf(times(lattice, 0.1)), 2);
    EXPECT_EQ(std::ranges::count(tenths.shepvec1, 1), 24); // the sides tie in spite of rounding
    EXPECT_EQ(tenths.beststress, 0);
    EXPECT_EQ(scaled(distancesOf({{0, 0}, {1, 2}}), 3).beststress, 0);

    const NonMetricScaling line = scaled(distancesOf({{0, 0}, {1, 0}, {3, 0}, {7, 0}, {15, 0}}), 2);
    EXPECT_NEAR(line.r2[1], 1, 1e-12);
    EXPECT_EQ(line.shepvec1, (TarrayD{1, 2, 3, 4, 5, 6, 7, 8, 9, 10}));
}

} // namespace
