// Expected values: R's splinefun, smooth.spline and lowess.
#include "models/data.h"
#include "models/smoothing/loess.h"
#include "models/smoothing/splinevalidation.h"
#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"

using namespace models;

namespace {

// Each point gets the same error, a tenth of the standard deviation of y. The error grows with the
// unit of y, so a smoothing factor means the same in any unit.
WeightedPoints weighted(const Points &points) {
    return {points, TarrayD(points.size(), 0.1 * num::stdev(points.y))};
}

Points firstMonths(int count) {
    Points months = dataPoints("models/nottem");
    months.x.resize(count);
    months.y.resize(count);
    return months;
}

Spline splineOf(const WeightedPoints &points, double factor) {
    SplineSmoother smoother(points);
    EXPECT_TRUE(smoother.smooth(factor));
    return smoother.spline();
}

// By leaving out one inner point after the other, for the factors 0, step / 40, ... 10.
TarrayD predictionSquares(const WeightedPoints &points, bool monotone, int step) {
    // Step 1 gives 401 factors and step 8 gives 51, the last being 10 in both. The sums below rely
    // on the array starting at zero.
    TarrayD squares(400 / step + 1);
    // Indices begin at 1. The two end points stay in, so the spline is not asked for a value
    // outside its own points.
    for (int left = 2; left < points.size(); ++left) {
        WeightedPoints others;
        for (int i = 1; i <= points.size(); ++i) {
            if (i == left) continue;
            others.x.push_back(points.x[i]);
            others.y.push_back(points.y[i]);
            others.dy.push_back(points.dy[i]);
        }
        SplineSmoother smoother(others);
        for (int k = 1; k <= squares.size(); ++k) {
            EXPECT_TRUE(smoother.smooth((k - 1) * step / 40.0));
            // One spline that is not monotone spoils its factor: 1e30 keeps that sum from being
            // the least as long as another factor has none.
            squares[k] += monotone && !smoother.monotone()
                            ? 1e30
                            : std::pow(smoother.spline()(points.x[left]) - points.y[left], 2);
        }
    }
    return squares;
}

} // namespace

TEST(Spline, InterpolatesSmoothsOrIsALineInAnyUnits) {
    for (const auto &[xUnit, yUnit] : {std::pair(1.0, 1.0), std::pair(1e-3, 1e6)}) {
        const WeightedPoints census = weighted(rescaled(dataPoints("models/uspop"), xUnit, yUnit));
        const auto at = [&](double factor, double year) {
            return splineOf(census, factor)(year * xUnit) / yUnit;
        };
        EXPECT_TRUE(agree({at(0, 1945), at(0, 1795)}, {139.7094, 4.57231571}));
        EXPECT_NEAR(at(0.5, 1790), 0.414, 0.05); // from 1% below to 1% above the sum of squares
        EXPECT_NEAR(at(0.5, 1945), 147.6295, 0.001);
        // 1880 is the middle of 1790 to 1970. A least-squares line through equally weighted points
        // passes through their mean there, whatever its slope.
        EXPECT_NEAR(at(10, 1880), num::mean(census.y) / yUnit, 1e-9);
    }
}

TEST(Spline, StaysSmoothThroughThousandsOfRandomX) {
    num::Random random;
    Points points;
    for (int i = 1; i <= 10000; ++i) {
        points.x.push_back(10 * random.ran1());
        points.y.push_back(std::sin(points.x[i]) + 0.3 * random.gasdev());
    }
    const Spline spline = splineOf(mergedByX(weighted(points)), 6);
    for (std::size_t i = 1; i < spline.pieces.size(); ++i) {
        const SplinePiece &piece = spline.pieces[i - 1], &next = spline.pieces[i];
        const double h = next.start - piece.start;
        // The fields are derivatives, not coefficients: after h the slope is first + h * second +
        // h * h / 2 * third, and it must meet the slope with which the next piece starts.
        ASSERT_NEAR(piece.first + h * (piece.second + h / 2 * piece.third), next.first, 1e-5);
    }
}

TEST(Spline, MergesEqualX) {
    // The weights are 1 / dy^2: at x = 2 they are 1 and 1/4, so y is (10 + 20 / 4) / 1.25 = 12 and
    // its error sqrt(1 / 1.25) = sqrt(0.8).
    const WeightedPoints merged = mergedByX({{{2, 1, 2}, {10, 7, 20}}, {1, 3, 2}});
    EXPECT_TRUE(agree(merged.y, {7, 12}));
    EXPECT_TRUE(agree(merged.dy, {3, std::sqrt(0.8)}));
    EXPECT_DOUBLE_EQ(splineOf(merged, 0)(3), 17);
}

TEST(Spline, CrossValidationFindsWhatTryingEveryFactorFinds) {
    const WeightedPoints cars = mergedByX(weighted(dataPoints("models/cars")));
    for (const auto &[points, monotone] :
         {std::pair(cars, false), std::pair(cars, true), std::pair(weighted(firstMonths(60)), false)}) {
        const TarrayD squares = predictionSquares(points, monotone, 1);
        num::Context context;
        // The offset of the least sum is its number of fortieths: offset 12 would be the factor
        // 0.3. Of equal sums the first counts, and so the smaller factor.
        EXPECT_EQ(crossvalidate(points, monotone, context),
                  (std::min_element(squares.begin(), squares.end()) - squares.begin()) / 40.0);
    }
    num::Context context;
    // These y rise and fall again by hundreds of their errors, and -1 is the answer when no factor
    // gives a monotone spline.
    EXPECT_EQ(crossvalidate({{{1, 2, 3, 4, 5}, {0, 3, 4, 3, 0}}, TarrayD(5, 0.01)}, true, context), -1);
}

TEST(Spline, ManyPointsArePredictedAsWellAtOnce) {
    const WeightedPoints points = weighted(firstMonths(120));
    // Leaving out 118 points for 51 factors takes 6018 fits; step 1 would take 47318.
    constexpr int step = 8;
    const TarrayD squares = predictionSquares(points, false, step);
    SplineSmoother smoother(points);
    for (int k = 1; k <= squares.size(); ++k) {
        ASSERT_TRUE(smoother.smooth((k - 1) * step / 40.0));
        EXPECT_NEAR(smoother.leftOutSquares() / squares[k], 1, 0.02) << k;
    }
    num::Context context;
    ASSERT_TRUE(smoother.smooth(crossvalidate(points, false, context)));
    EXPECT_LT(smoother.leftOutSquares(), 1.02 * *std::min_element(squares.begin(), squares.end()));
}

TEST(Spline, BootstrapOfTwoPointsHasTheirOwnErrors) {
    num::Task task({num::Random(), num::ClockRandom(1)});
    // The intervals follow the last list: its 2 for the second point gives 30 - 1.96 * 2, where
    // the 1 beside the points would give 28.04. The error of the difference is sqrt(1 + 4).
    const SplineData data{{{{0, 1}, {10, 30}}, {1, 1}}, {0, 1}, {}, {}, {1, 2}};
    const SplineIntervals intervals = bootstrapSpline(data, false, task).value();
    EXPECT_TRUE(agree(intervals.values.lower, {10 - 1.96, 30 - 3.92}, 0.03));
    EXPECT_TRUE(agree(intervals.differences.upper, {20 + 1.96 * std::sqrt(5)}, 0.03));
}

TEST(Loess, AgreesWithR) {
    num::Context context;
    const TarrayD cars = lowess(dataPoints("models/cars"), 0.2, context);
    EXPECT_TRUE(
        agree({cars[1], cars[10], cars[25], cars[50]}, {6.03040131, 23.3066008, 38.1898515, 93.1025704}));
    const TarrayD smooth = lowess(firstMonths(100), 0.29, context);
    EXPECT_TRUE(agree({smooth[1], smooth[50]}, {46.9672611, 48.4761787}));
}

// Of three neighbours the farthest has no weight, so most residuals are rounding, which differs with the
// unit.
TEST(Loess, RoundingMakesNoOutliers) {
    num::Random random;
    num::Context context;
    for (int sample = 1; sample <= 10; ++sample) {
        Points points;
        for (int i = 1; i <= 17; ++i) {
            points.x.push_back(i + 0.7 * random.ran1());
            points.y.push_back(10 + random.gasdev());
        }
        const Points smooth{points.x, lowess(points, 0.2, context)};
        EXPECT_TRUE(agree(lowess(rescaled(points, 1, 3.1), 0.2, context), rescaled(smooth, 1, 3.1).y));
    }
}

TEST(Loess, SaysWhenTheSmoothPassesThroughEveryPoint) {
    const auto notices = [](double f) {
        num::Context context;
        lowess(dataPoints("models/uspop"), f, context); // of 19 points
        return context.notices().size();
    };
    EXPECT_EQ(notices(0.2), 1);
    EXPECT_EQ(notices(0.22), 0);
}

TEST(Loess, BootstrapIsThatOfOneReplicateAfterTheOther) {
    const Points census = dataPoints("models/uspop");
    num::Task task;
    const TarrayD smooth = lowess(census, 0.5, task);
    const Band band = bootstrapLowess(census, 0.5, smooth, task);

    // This generator must yield the numbers that bootstrapLowess draws, so the order matters:
    // point after point, then replicate after replicate.
    num::Random random;
    const double mean = num::mean(census.y) - num::mean(smooth);
    TarrayD last;
    for (int k = 1; k <= 999; ++k) {
        Points replicate = census;
        for (double &y : replicate.y) {
            const int drawn = random.upTo(19);
            y += census.y[drawn] - smooth[drawn] - mean;
        }
        last.push_back(lowess(replicate, 0.5, task)[19]);
    }
    num::heapsort(last);
    // Reflecting at the smooth turns the high quantile into the lower limit. The 25th and 975th of
    // 999 sorted values cut off 2.5% at each end, since 0.025 * (999 + 1) = 25.
    EXPECT_TRUE(
        agree({band.lower[19], band.upper[19]}, {2 * smooth[19] - last[975], 2 * smooth[19] - last[25]}));
}
