/*
 * Checks the design of symmetric FIR filters, their application to a series, and the simple
 * smoothers. A FilterDesign goes through computeFilter, whose coefficients h are then passed to
 * filterResponse or filterData; filterfailed has to be looked at before h is used. Smoothers take
 * the series and their options directly. Coefficients and values are indexed from 1, and gaps are
 * num::missing.
 */
#include "timeseries/filters/firfilter.h"
#include "timeseries/filters/smoothers.h"
#include "timeseries/fixtures.h"

#include <numbers>

using namespace timeseries;

namespace {

using enum FilterType;

constexpr double gap = num::missing;

// Expected: scipy.signal.remez, whose grid differs a little.
TEST(Filter, DesignsAgreeWithSciPy) {
    // The middle coefficient is about the mean gain over all frequencies: a lowpass to 0.1 with
    // half of its transition of 0.02 gives 2 * 0.11 = 0.22, close to 0.2168576. With 40
    // coefficients, index 21 is one of the two equal middle ones.
    const struct {
        FilterDesign design;
        double first, middle;
    } cases[] = {{{Lowpass, 67, 0, 0.1, 0.02}, 0.0010805, 0.2168576},
                 {{Lowpass, 40, 0, 0.2, 0.05}, 0.0039297, 0.4084528},
                 {{Highpass, 101, 0.2, 0.5, 0.02}, 0.0156738, 0.5882770},
                 {{Bandpass, 67, 0.1, 0.2, 0.02}, -0.0107430, 0.2320266},
                 {{Bandstop, 51, 0.15, 0.3, 0.05}, -0.0015318, 0.5886704},
                 {{Bandpass, 67, 0.035, 0.045, 0.02}, -0.0081593, 0.0533566},
                 {{Bandpass, 67, 0.05, 0.06, 0.02}, 0.0078732, 0.0535080},
                 {{Bandpass, 67, 0.225, 0.235, 0.02}, -0.0048607, 0.0531189}};
    for (const auto &[design, first, middle] : cases) {
        const FirFilter filter = computeFilter(design);
        EXPECT_FALSE(filter.filterfailed) << design.tapn;
        EXPECT_NEAR(filter.h[1], first, 1e-4) << design.tapn;
        EXPECT_NEAR(filter.h[design.tapn / 2 + 1], middle, 1e-4) << design.tapn;
    }
}

TEST(Filter, ResponseHasEqualRipples) {
    const num::TarrayD gain = filterResponse(computeFilter({}).h);
    ASSERT_EQ(gain.size(), 2048);
    EXPECT_NEAR(std::ranges::max(gain), 1.0707, 0.0002);
    // The stop band may err by a fifth of what the pass band may: 0.0707 / 5 = 0.01414.
    EXPECT_NEAR(*std::max_element(gain.begin() + 492, gain.end()), 0.01414, 0.0001);
}

// Between the points of the design grid the errors are about 0.5% larger.
TEST(Filter, BandpassHasEqualErrorsOnItsGrid) {
    const num::TarrayD h = computeFilter({Bandpass, 67, 0.1, 0.2, 0.02}).h;
    const auto largestError = [&](double low, double high, double desired) {
        double largest = 0;
        // Each band is stepped through from its own edge, because the largest errors include those
        // at the edges. For 67 coefficients there are 34 cosines, with 16 grid points to each.
        for (double frequency = low; frequency <= high; frequency += 0.5 / (16 * 34)) {
            double gain = 0;
            for (int n = 1; n <= 67; ++n)
                gain += h[n] * std::cos(2 * std::numbers::pi * frequency * (n - 34));
            largest = std::max(largest, std::abs(gain - desired));
        }
        return largest;
    };
    EXPECT_NEAR(largestError(0, 0.08, 0), 0.01485, 5e-6);
    EXPECT_NEAR(largestError(0.1, 0.2, 1), 0.0743, 5e-5);
    EXPECT_NEAR(largestError(0.22, 0.5, 0), 0.01485, 5e-6);
}

TEST(Filter, BadDesignsAreKnownAsSuch) {
    // A symmetric filter of even length has no gain at frequency 0.5, which a highpass needs.
    EXPECT_TRUE(computeFilter({Highpass, 66, 0.2, 0.5, 0.02}).filterfailed);

    for (const FilterType type : {Lowpass, Highpass, Bandpass, Bandstop})
        for (const double edge : {0.0, 0.5})
            for (const int tapn : {5, 6, 67}) {
                // Both edges start out equal and at an end of the range, so they have to be moved
                // apart before a design is possible.
                const FilterDesign design = withFittingEdges({type, tapn, edge, edge, 0.2});
                EXPECT_LT(design.startfreq, design.endfreq);
                const FirFilter filter = computeFilter(design);
                EXPECT_TRUE(filter.filterfailed || std::isfinite(filter.h[1]));
            }
}

TEST(Filter, IsAppliedWithoutDelayAndNotAcrossGaps) {
    const num::TarrayD x{1, 2, 3, 4, gap, 6, 7};
    // The second value is 100 * 1 + 10 * 2 + 3 = 123: h[1] belongs to the later neighbour. Beyond
    // the ends zeros are assumed, hence 12 and 670, but a gap spoils its neighbours as well.
    EXPECT_EQ(filterData(x, num::TarrayD{1, 10, 100}), (num::TarrayD{12, 123, 234, gap, gap, gap, 670}));
}

TEST(Smoothers, LeaveOutGapsAndEnds) {
    using enum SimpleSmoother;
    const num::TarrayD x{1, 2, 9, 4, 8, gap, 3};
    // A neighbour at the edge of a window of 3 has the weight exp(-2.5 * 2.5 / 2).
    const double near = std::exp(-3.125);
    // The weights of gaps and of places beyond the ends are left out of the divisor too:
    // Savitzky-Golay at 1 keeps 17 + 12 - 3 = 26 of 35. An even median window has its extra value
    // before the centre, so 1, 2, 9, 4 give 3. Exponential smoothing runs 1, 1.75, 7.1875,
    // 4.796875, 7.19921875 and carries the last over the gap.
    const struct {
        SimpleSmoothing options;
        int at;
        double expected;
    } cases[] = {{{Average, 3}, 1, 1.5},
                 {{Average, 4}, 5, 6},
                 {{Average, 3}, 6, gap},
                 {{Gaussian, 3}, 5, (8 + 4 * near) / (1 + near)},
                 {{Median, 4}, 3, 3},
                 {{Median, 5}, 5, 6},
                 {{Exponential, 3, 0.25}, 7, 0.75 * 3 + 0.25 * 7.19921875},
                 {{SavitzkyGolay2, 5}, 3, (-3 + 24 + 153 + 48 - 24) / 35.0},
                 {{SavitzkyGolay2, 5}, 1, (17 + 24 - 27) / 26.0},
                 {{SavitzkyGolay4, 3}, 3, 9},
                 {{SavitzkyGolay4, 7}, 4, (5 - 60 + 675 + 524 + 600 + 15) / 261.0}};
    num::Context context;
    for (const auto &[options, at, expected] : cases)
        EXPECT_NEAR(smoothSeries(x, options, context)[at], expected, 1e-10)
            << static_cast<int>(options.smoother);
}

TEST(Smoothers, SavitzkyGolayLeavesAValueUnknownWhereWeightsCancel) {
    num::TarrayD x(11, num::missing);
    x[1] = x[11] = 12;
    x[6] = 10; // the weights 89 and twice -36 would make 1.5 of it
    num::Context context;
    EXPECT_EQ(smoothSeries(x, {SimpleSmoother::SavitzkyGolay2, 11}, context)[6], num::missing);
    x[5] = x[7] = 11;
    EXPECT_NEAR(smoothSeries(x, {SimpleSmoother::SavitzkyGolay2, 11}, context)[6],
                (890 + 2 * 84 * 11 - 2 * 36 * 12) / 185.0, 1e-10);

    // At distances 0, 5, 10 and 15 the weights are as 719, 594, 219 and -406. Their sum stays well
    // above zero even at the ends, so these values must not become unknown.
    num::TarrayD sparse(101, num::missing);
    for (int i = 1; i <= 101; i += 5) sparse[i] = 7;
    for (int i = 1; i <= 101; i += 5)
        EXPECT_NEAR(smoothSeries(sparse, {SimpleSmoother::SavitzkyGolay2, 31}, context)[i], 7, 1e-10);
}

} // namespace
