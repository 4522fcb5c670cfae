// Expected values: R's lm, eigen, robustbase::ltsReg, lmtest::dwtest and lmtest::bptest.
#include "models/data.h"
#include "models/linear/slopecomparison.h"
#include "models/linear/trimmedsquares.h"

using namespace models;
using enum LineMethod;

namespace {

LineFit fitted(const Points &points, const LineOptions &options = {}) {
    num::Task task;
    return oneregress(points, options, task);
}

// The order that the expected lists below rely on: both estimates, then both errors. agree allows
// a share of the expected size, so an expected 0 must be met exactly.
TarrayD estimates(const LineFit &fit) {
    return {fit.slope, fit.intercept, fit.slopeError, fit.interceptError};
}

} // namespace

TEST(LineFits, LeastSquaresWithItsTestsAndIntervals) {
    const LineFit fit = fitted(dataPoints("models/cars"));
    EXPECT_TRUE(agree(estimates(fit), {3.93240876, -17.5790949, 0.415512777, 6.75844017}));
    // With p near 1e-12 a shuffled order has practically no chance to reach r, so the permutation
    // p is at its floor of 0.0001, whatever the draws.
    EXPECT_TRUE(agree({fit.slopeT, fit.slopeP, fit.r, fit.t, fit.p, fit.permutationP},
                      {9.46398999, 1.4898365e-12, 0.806894901, 9.46398999, 1.4898365e-12, 0.0001}));
    EXPECT_TRUE(agree({fit.slopeInterval->lower, fit.slopeInterval->upper}, {3.1026, 4.7243}, 0.02));
    const ResidualStatistics &s = fit.residualStatistics;
    EXPECT_TRUE(agree({s.durbinWatson, s.durbinWatsonP, s.breuschPagan, s.breuschPaganP},
                      {1.67622532, 0.0952170898, 3.21487993, 0.0729715451}));
    const Band band = confidenceBand(fit, false, TarrayD{4, 25});
    // The line is at -1.85 for x = 4 and at 80.73 for x = 25; the band is checked below the one
    // and above the other.
    EXPECT_TRUE(agree({band.lower[1], band.upper[2]}, {-12.3295433, 89.8661655}, 1e-5));
}

TEST(LineFits, OtherMethods) {
    const Points cars = dataPoints("models/cars");
    const LineFit rma = fitted(cars, {reducedMajorAxis}), ma = fitted(cars, {majorAxis});
    // The slope is the ordinary one divided by r, 3.9324 / 0.80689 = 4.8735, while its error stays
    // that of the ordinary slope.
    EXPECT_TRUE(agree(estimates(rma), {4.87350801, -32.0720233, 0.415512777, 6.78787308}));
    EXPECT_TRUE(agree({ma.slope, ma.intercept, ma.slopeError}, {5.9535013, -48.70392, 0.62906885}));
    // Both axes are tested through the correlation, so they share its t. For the major axis the
    // error follows from it: 5.9535 / 9.464 = 0.62907.
    EXPECT_TRUE(agree({rma.slopeT, ma.slopeT}, {9.46398999, 9.46398999}));
    EXPECT_TRUE(agree(estimates(fitted(cars, {ordinary, true})), {2.90913214, 0, 0.141368637, 0}));
    EXPECT_TRUE(agree(estimates(fitted(cars, {praisWinsten, true})), {2.90156192, 0, 0.188601678, 0}));
    // These columns have a falling trend, but a line from the origin into positive values has to
    // rise, so the sign can't be taken from the correlation.
    EXPECT_GT(fitted(dataPoints("models/mtcars", 3, 1), {reducedMajorAxis, true}).slope, 0);

    Points huron = dataPoints("models/huron");
    // Counting the years from 1874 makes the intercept the level at the start of the series and
    // not an extrapolation to year 0.
    huron.x = less(huron.x, 1874);
    const LineFit prais = fitted(huron, {praisWinsten});
    EXPECT_TRUE(agree(estimates(prais), {-0.0202271018, 580.08908, 0.010896539, 0.633377587}));
    EXPECT_TRUE(agree({prais.rho}, {0.791339358}));
}

TEST(LineFits, PraisWinstenNeedsFiftyIndependentPoints) {
    const auto warns = [](const Points &points) { return fitted(points, {praisWinsten}).errorsTooSmall; };
    const auto alternating = [](int n) { // rho is near -0.6
        Points points;
        for (int i = 1; i <= n; ++i) {
            points.x.push_back(i);
            points.y.push_back(i % 2 + i % 3);
        }
        return points;
    };
    // A negative rho must not make 49 points count for more than 49.
    EXPECT_TRUE(warns(alternating(49)));
    EXPECT_FALSE(warns(alternating(50)));
    // By the usual formula 98 * (1 - 0.8) / (1 + 0.8) leaves about 11 independent points.
    EXPECT_TRUE(warns(dataPoints("models/huron"))); // 98 years, but rho is 0.8
}

// The slope is near one end of its replicates (MASS::lqs).
TEST(LineFits, IntervalsOfTrimmedSquaresAreNotMirrored) {
    const LineFit fit = fitted(dataPoints("models/mtcars", 3, 1), {robust});
    EXPECT_TRUE(agree({fit.slopeInterval->lower, fit.slopeInterval->upper}, {-9.1, -2.36}, 0.1));
}

// One order gives r = 1 and three swaps of neighbours give 0.8; with their mirror images that
// makes 8. Rounding in x and y can put an equal r just below the observed one, and a strict
// comparison would miss it.
TEST(LineFits, PermutationsCountTies) {
    // 8 of the 24 orders reach |r| = 0.8.
    EXPECT_NEAR(fitted({{1990.1, 1990.2, 1990.3, 1990.4}, {0.1, 0.3, 0.2, 0.4}}).permutationP, 8 / 24.0,
                0.02);
}

TEST(LineFits, DurbinWatsonKeepsItsDigitsInLongSeries) {
    // A p of 1e-22 would vanish if it were computed as 1 minus a probability, since doubles near 1
    // are about 1e-16 apart.
    EXPECT_TRUE(
        agree({fitted(dataPoints("models/huron")).residualStatistics.durbinWatsonP}, {1.01937621e-22}, 1e-4));
    const TarrayD temperature = dataColumn("models/nottem", 2);
    Points changes{num::evenlySpaced({1, 228}, 228), {}};
    // Each month less the same month a year before: 240 months give 228 differences, without the
    // yearly cycle.
    for (int i = 1; i <= 228; ++i) changes.y.push_back(temperature[i + 12] - temperature[i]);
    EXPECT_TRUE(agree({fitted(changes).residualStatistics.durbinWatsonP}, {0.0012194}, 1e-4));
    // Two weights: the ratio is the squared cosine of a uniform angle.
    EXPECT_TRUE(agree({GRADSOL(TarrayD{0, 1}, 0.25), GRADSOL(TarrayD{0, 1}, 0.75)}, {1 / 3.0, 2 / 3.0}));
}

TEST(LineFits, AnExactFitHasNoTests) {
    const LineFit fit = fitted({{0.1, 0.2, 0.3, 0.7, 1.1}, {0.33, 0.36, 0.39, 0.51, 0.63}});
    // The points lie on 0.3 + 0.3 x except for rounding, yet the errors must be exactly 0. Tests
    // that divide by them have no value, hence NaN below.
    EXPECT_TRUE(agree(estimates(fit), {0.3, 0.3, 0, 0}));
    for (double statistic : {fit.slopeT, fit.slopeP, fit.t, fit.residualStatistics.durbinWatson,
                             fit.residualStatistics.breuschPagan})
        EXPECT_TRUE(std::isnan(statistic));
    // x and y are uncorrelated and y varies more, so the major axis is vertical and has no slope.
    EXPECT_FALSE(fitted({{1, 2, 3}, {1, 5, 1}}, {majorAxis}).fitted);
}

TEST(LineFits, TrimmedSquaresIgnoreAlmostHalfOfThePoints) {
    num::ClockRandom random(1);
    const auto cars = fastlts(dataPoints("models/cars"), false, random);
    EXPECT_TRUE(agree({cars->b, cars->a}, {3.179614, -12.874567}));
    for (const int n : {20, 200, 1001, 6000})
        for (const bool zeroIntercept : {false, true}) {
            Points points{num::evenlySpaced({1, 9}, n), TarrayD(n)};
            // Two of every five points are thrown up to 1e9 high. The other 60% lie close to the
            // line that must be found.
            for (int i = 1; i <= n; ++i)
                points.y[i] = i % 5 < 2 ? 1e9 * random.uniform()
                                        : 2 * points.x[i] + (zeroIntercept ? 0 : 3) + 0.01 * random.gasdev();
            const auto line = fastlts(points, zeroIntercept, random);
            EXPECT_TRUE(agree({line->b, line->a}, {2, zeroIntercept ? 0 : 3.0}, 0.02)) << n;
        }
}

TEST(LineFits, SlopesOfTheIrisSpecies) {
    const Points iris = dataPoints("iris");
    std::vector<PairMoments> species;
    for (const int first : {1, 51, 101})
        species.push_back(
            fitted({TarrayD(Values(&iris.x[first], 50)), TarrayD(Values(&iris.y[first], 50))}).moments);
    const SlopeTest f = compareLeastSquaresSlopes(species),
                    rma = compareAxisSlopes(species, reducedMajorAxis);
    EXPECT_TRUE(agree({f.statistic, f.p}, {10.20114, 7.1901e-05}, 1e-4));
    EXPECT_TRUE(agree({*rma.commonSlope, rma.statistic}, {0.73639, 24.142}, 1e-4));

    const SlopeTest same = compareAxisSlopes({species[0], species[0]}, majorAxis);
    // Compared with itself a species must keep its own slope as the common one, and nothing is
    // left to test, so p is 1.
    EXPECT_TRUE(agree({*same.commonSlope, same.p}, {species[0].majorAxisSlope(), 1}));
}
