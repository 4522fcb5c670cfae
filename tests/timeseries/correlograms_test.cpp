/*
 * Checks correlations and associations of a series with itself or another at successive lags, and
 * the correlogram of a multivariate series. Gaps are marked by num::missing, and the tests pin
 * down which results become missing too and which get a defined value. In the results for a single
 * series, index 1 is lag 0; crosscorr has negative lags as well and puts lag 0 in the middle.
 */
#include "timeseries/correlation/autoassociation.h"
#include "timeseries/correlation/laggedcorrelation.h"
#include "timeseries/correlation/mantelcorrelogram.h"
#include "timeseries/fixtures.h"

using namespace timeseries;

namespace {

// Results are compared with this by EXPECT_EQ, which works only because the marker equals itself,
// unlike NaN.
constexpr double gap = num::missing;

TEST(Autocorrelation, OfSeriesWithGapsIsThatOfTheirCompletePairs) {
    num::TarrayD x = testColumn("hormone.txt", 1);
    // The shift leaves every correlation as it was, but squares near 1e12 would swallow the digits
    // if they were summed before the mean is subtracted.
    for (double &value : x) value += 1e6;
    x[5] = x[6] = x[30] = gap;
    num::Context context;
    const Autocorrelation result = autocorr(x, context);
    ASSERT_EQ(result.r.size(), 24);
    EXPECT_DIGITS(result.r[1], 1, 12);
    EXPECT_DIGITS(result.r[2], 0.5829741600, 8);
    EXPECT_DIGITS(result.r[24], 0.06733100369, 8);
    // Lag 23 leaves 25 pairs of the 48 values. The gaps at 5, 6 and 30 spoil one each, so 22
    // remain.
    EXPECT_DOUBLE_EQ(result.confidence[24], 1.96 / std::sqrt(22));

    const Autocorrelation everyOther = autocorr(num::TarrayD{3, gap, 1, gap, 4, gap, 1, gap}, context);
    EXPECT_EQ(everyOther.r[2], gap);
    EXPECT_EQ(everyOther.confidence[2], gap);
    // Lag 1 has no complete pair, but lag 2 has three: (3, 1), (1, 4) and (4, 1).
    EXPECT_DOUBLE_EQ(everyOther.confidence[3], 1.96 / std::sqrt(3));
}

TEST(Autocorrelation, IsMissingWhereAStretchIsConstant) {
    num::Context context;
    EXPECT_EQ(autocorr(num::TarrayD{0.1, 0.1, 0.1, 0.1, 0.1, 7}, context).r[2], gap);
}

TEST(CrossCorrelation, AgreesWithRAndIsZeroForAConstantStretch) {
    num::Context context;
    const auto deaths =
        crosscorr(testColumn("lungdeaths.txt", 1), testColumn("lungdeaths.txt", 2), 36, context);
    EXPECT_DIGITS(deaths.r[37 - 3], 0.02250604945, 8);
    EXPECT_DIGITS(deaths.p[37 - 3], 0.8543608819, 6);
    EXPECT_EQ(context.notices().size(), 1); // the months make both autocorrelated

    const auto flat =
        crosscorr(num::TarrayD{0.1, 0.1, 0.1, 0.1, 0.1, 7}, num::TarrayD{1, 5, 2, 4, 3, 6}, 3, context);
    // With 3 lags to either side the middle is index 4, so this is lag -1, where the 7 drops out.
    // Unlike autocorr, crosscorr gives 0 here and not a missing value.
    EXPECT_EQ(flat.r[3], 0);
    EXPECT_EQ(flat.p[3], 1);
    EXPECT_EQ(context.notices().size(), 1);
}

TEST(Autoassociation, ChiSquareNeedsRepeatedStatesAndKnownPairs) {
    num::Context context;
    EXPECT_DIGITS(autoassoc(testColumn("geyser.txt", 1), context).p[2], 1.65025378e-18, 5);
    EXPECT_EQ(autoassoc(num::TarrayD{1, 2, 3, 4}, context).p[1], gap);
    EXPECT_EQ(autoassoc(num::TarrayD{1, gap, 2, gap, 1}, context).association[2], gap);
}

// Expected: all arrangements listed in R.
TEST(Autoassociation, ExactTestCountsArrangementsWithoutRepeats) {
    num::Context context;
    // At lag 3 five pairs match, which 22 of the 1074 arrangements reach; at lag 4 one does. At
    // lag 1 none can match, so p is 1.
    EXPECT_EQ(norep_perm(num::TarrayD{1, 2, 3, 1, 2, 3, 1, 4, 2, 1}, context).p,
              (num::TarrayD{1, 1, 1, 22 / 1074.0, 870 / 1074.0}));
    // The nine known values alone have only 1260 orders, so the 6516 arrangements include those in
    // which the gaps move.
    EXPECT_EQ(norep_perm(num::TarrayD{1, 2, gap, 1, 2, 3, 1, gap, 2, 1, 3}, context).p,
              (num::TarrayD{1, 1, 1, 262 / 6516.0, 5182 / 6516.0}));
}

TEST(Autoassociation, ExactTestAbandonsBranchesThatCanNotBeCompleted) {
    num::TarrayD x(39, 1);
    // Twenty 1s among 39 places must take all the odd ones, so a search that notices this late
    // would try a huge number of hopeless beginnings. One more 1, set below, leaves no
    // arrangement.
    for (int i = 2; i <= 39; i += 2) x[i] = i < 10 ? 2 : 3;
    num::Context context;
    EXPECT_EQ(norep_perm(x, context).p[1], 1);

    x[2] = 1;
    norep_perm(x, context);
    EXPECT_EQ(context.message(), "No arrangement without repetitions");
}

TEST(MantelCorrelogram, SpectrumAndScalogramAgreeWithR) {
    num::Random random;
    num::Context context;
    const MantelCorrelogram result = mantelCorrelogram(testMatrix("lungdeaths.txt", 2),
                                                       {num::SimilarityIndex::Euclidean}, random, context);
    EXPECT_DIGITS(result.specy[7], 141.3107775, 8);
    EXPECT_DIGITS(result.scalogram.lowest, -1958.469811, 8);
    EXPECT_DIGITS(result.scalogram.cells[9][5], -443.9604184, 8);
    EXPECT_DIGITS(result.scalogram.cells[9][30], -913.0116839, 8);
    // Columns 4 and 68 lie just outside the stretch that this row can fill, and 5 and 67 just
    // inside, so a shift by one at either end is noticed.
    EXPECT_EQ(result.scalogram.cells[9][4], gap);
    EXPECT_NE(result.scalogram.cells[9][67], gap);
    EXPECT_EQ(result.scalogram.cells[9][68], gap);
}

} // namespace
