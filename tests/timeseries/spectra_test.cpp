/*
 * Checks the spectral methods against R, direct convolution or values known in advance. Methods
 * for uneven times take a TimeSeries with its times, while those for even steps take the values
 * alone; evenSeries turns such values into a TimeSeries, and eventSpectrum takes nothing but
 * times. Results are read at single 1-based indices, mostly to 6 or 8 digits, and at places where
 * a formula could divide by zero or a grid could be off by one. Several tests also count the
 * notices in the context or task, because advice that is missing, repeated or out of place counts
 * as an error.
 */
#include "timeseries/fixtures.h"
#include "timeseries/spectral/eventspectrum.h"
#include "timeseries/spectral/multitaperspectrum.h"
#include "timeseries/spectral/periodogram.h"
#include "timeseries/spectral/redfit.h"
#include "timeseries/spectral/spectrogram.h"
#include "timeseries/spectral/walsh.h"
#include "timeseries/spectral/wavelet.h"
#include "timeseries/spectral/weightedwavelet.h"

#include <numbers>

using namespace timeseries;

namespace {

TEST(Detrending, LeavesNothingOfAStraightLineButKeepsSmallSignals) {
    // Detrending the line leaves rounding errors, which must count as no variance. The faint
    // signal of 0.001 on 1e9 is small too, but still thousands of times the spacing of doubles
    // there, about 1.2e-7, so a fixed limit relative to the mean could wrongly discard it.
    TimeSeries line, faint;
    for (int i = 1; i <= 100'000; ++i) {
        line.t.push_back(1e6 + i / 10.0);
        line.x.push_back(0.1 + i / 3.0);
        faint.t.push_back(i);
        faint.x.push_back(1e9 + 0.001 * (i % 2));
    }
    const auto message = [](const TimeSeries &series) {
        num::Context context;
        detrendedValues(series, context);
        return context.message();
    };
    EXPECT_EQ(message(line), "Zero variance in column");
    EXPECT_EQ(message(faint), "");
    // Equal times allow no slope, and this has its own message.
    EXPECT_EQ(message({{2, 2, 2}, {1, 5, 3}}), "No spread in data");
}

TEST(Periodogram, IsTheShareThatLeastSquaresSinusoidsExplain) {
    num::Context context;
    const LombPeriodogram result = lombPeriodogram(unevenSunspots(), context);
    // The uneven series leaves out the years 3 and 4 of every 7, 82 of 289, and the periodogram
    // has 8 frequencies for each of the 207 that remain.
    ASSERT_EQ(result.py2.size(), 8 * 207);
    for (const auto &[i, power] :
         {std::pair{1, 0.0009278650848}, {209, 29.16679041}, {700, 0.3998506771}, {1500, 0.03946299338}})
        EXPECT_DIGITS(result.py2[i], power, 8) << i;
}

TEST(Periodogram, StaysFiniteAtTheNyquistFrequencyButFindsNoPeakThere) {
    num::TarrayD x;
    for (int i = 1; i <= 41; ++i) x.push_back(i % 2);
    num::Context context;
    const LombPeriodogram result = lombPeriodogram(evenSeries(x), context);
    // Index 160 is the Nyquist frequency. There the sine is zero at all the even times, so its
    // share would be 0 / 0 if it were divided without care.
    EXPECT_NEAR(result.py2[160], 20, 0.02); // all of the variance: (n - 1)/2
    // Above the Nyquist frequency the spectrum of even times is mirrored, so a peak there would
    // only be an image.
    EXPECT_LE(result.jmax, 160);
    EXPECT_LT(std::ranges::max(result.py2), 20.001);
}

TEST(Periodogram, AdvisesREDFITOnlyForSeriesThatItTakes) {
    const std::string correlated = "Neighbouring values are correlated, which makes p too small";
    TimeSeries longer, twice = unevenSunspots();
    for (int i = 0; i < 6001; ++i) {
        longer.t.push_back(i);
        longer.x.push_back(sunspots()[1 + i % 289]);
    }
    // Two values at one time are the second reason to withhold the advice; the length of the other
    // series is the first.
    twice.t[2] = twice.t[1];
    for (const auto &[series, advice] :
         {std::pair{unevenSunspots(), ": REDFIT tests against red noise"}, {longer, ""}, {twice, ""}}) {
        num::Context context;
        lombPeriodogram(series, context);
        EXPECT_EQ(context.notices(), std::vector{correlated + advice});
    }
}

TEST(Redfit, AveragesTaperedSegments) {
    // Rows follow the numeric order of WosaWindow. The tolerance is a share of the expected value,
    // so the 0 has to be met exactly.
    const double expected[][3] = {{0, 54104.335, 1313.539789},
                                  {1924.628353, 46573.21043, 1231.339837},
                                  {6210.163556, 41439.6586, 1133.828746},
                                  {4251.957056, 43433.61628, 1245.695356},
                                  {8884.342072, 38337.76095, 1135.313626}};
    for (int window = 0; window < 5; ++window) {
        num::Task task;
        const Redfit result = redfit(unevenSunspots(), {static_cast<WosaWindow>(window), 3, 3}, task);
        ASSERT_EQ(result.power.size(), 155);
        EXPECT_DIGITS(result.power[1], expected[window][0], 8);
        EXPECT_DIGITS(result.power[40], expected[window][1], 8);
        EXPECT_DIGITS(result.power[130], expected[window][2], 8);
        // The persistence belongs to the series and not to the window, so one value serves all
        // five.
        EXPECT_DIGITS(result.tau, 3.064755029, 6);
    }
}

TEST(Redfit, SimulatedLevelsOfEvenTimesAreThoseOfChiSquare) {
    num::Task task({num::Random(), num::ClockRandom(1)});
    const Redfit result = redfit(evenSeries(sunspots()), {WosaWindow::Rectangle, 1, 1, true}, task);
    for (const int level : {0, 1, 2, 3}) {
        double ratios = 0;
        // A single periodogram value has 2 degrees of freedom, so its level at 95% is -log(0.05) =
        // 3.0 times the red noise. The mean over 100 frequencies evens out the scatter of the
        // simulation.
        for (int k = 31; k <= 130; ++k) ratios += result.ci[level][k] / result.gredth[k];
        EXPECT_NEAR(ratios / 100 / -std::log(1 - redfitPercents[level] / 100.0), 1, 0.08) << level;
    }
    EXPECT_EQ(result.power[1], 0);
    ASSERT_TRUE(result.runs);
    EXPECT_EQ(result.runs->lower, 61);
    EXPECT_EQ(result.runs->upper, 85);
}

TEST(Redfit, SaysWhatUnevenStepsDoUntilNoiseIsSimulated) {
    const auto notices = [](const TimeSeries &series, bool mctest = false) {
        num::Task task;
        redfit(series, {.mctest = mctest}, task);
        return task.notices().size();
    };
    EXPECT_EQ(notices(unevenSunspots()), 1);
    EXPECT_EQ(notices(unevenSunspots(), true), 0);
    TimeSeries months = evenSeries(sunspots());
    // Months written in years with three decimals have steps of 0.083 and 0.084, which must still
    // pass as even.
    for (double &time : months.t) time = std::round(1000 * time / 12) / 1000;
    EXPECT_EQ(notices(months), 0);
}

TEST(Redfit, PersistenceStaysPositiveAndDifficultiesAreToldOnce) {
    num::TarrayD parabola, alternating;
    for (int i = 1; i <= 30; ++i) {
        parabola.push_back(std::sin(i / 5.0));
        alternating.push_back(i % 2);
    }
    for (const auto &[x, warning] : {std::pair{parabola, "Warning: rho estimation: > 1"},
                                     {alternating, "Warning: rho estimation: < 0"}}) {
        num::Task task;
        const Redfit result = redfit(evenSeries(x), {.n50 = 1}, task);
        EXPECT_GT(result.tau, 0);
        // The whole list is compared, so a warning repeated for each segment or simulation would
        // fail.
        EXPECT_EQ(task.notices(), std::vector<std::string>{warning});
    }
}

TEST(Multitaper, PeriodogramsAgreeWithR) {
    num::Context context;
    const MultitaperAnalysis result = multitaperAnalysis(sunspots(), 5, context);
    // The 289 values are padded to 1024, which gives 1024 / 2 + 1 frequencies. Index 95 is then a
    // period of 1024 / 94 = 10.9 years, near the sunspot cycle.
    ASSERT_EQ(result.freqvec.size(), 513);
    EXPECT_DIGITS(result.naive_spec2[95], 116.9900077, 8);
    EXPECT_DIGITS(result.smoothspec[95], 78.31523841, 8);
    EXPECT_DIGITS(result.smoothspec[1], 12.86975394, 8);
    EXPECT_DIGITS(result.Fvalues[95], 1.9891, 5);
}

TEST(Spectrogram, WindowsAgreeWithR) {
    using enum SpectrogramWindow;
    num::Context context;
    for (const auto &[window, power] : {std::pair{Welch, 0.8452252247},
                                        {Hanning, 0.4165968003},
                                        {Hamming, 0.4989224954},
                                        {BlackmanHarris, 0.2071197272}})
        EXPECT_DIGITS(spectrogram(sunspots(), window, 64, context).powmatrix[24][10], power, 8);

    const Spectrogram tapered = spectrogram(sunspots(), Tapers4, 32, context);
    EXPECT_GT(tapered.powmatrix[64][100], 0);
    EXPECT_EQ(tapered.image.highest, 0);
    EXPECT_EQ(tapered.image.lowest, -8);
    EXPECT_GT(tapered.image.cells[53][145],
              tapered.image.cells[12][145]); // the 11-year cycle is near the bottom
}

TEST(Walsh, OrdersTheFunctionsByTheirChangesOfSign) {
    EXPECT_DIGITS(walshSpectrum(testColumn("geyser.txt", 1)).power[101], 0.002815246582, 8);

    num::TarrayD square(1 << 17);
    // The values run 0, 0, 1, 1 and repeat after 4, which is a sequency of 0.25. A single Walsh
    // function has this shape, so it must take up all of the power.
    for (int i = 0; i < square.size(); ++i) square[i + 1] = i / 2 % 2;
    const WalshSpectrum result = walshSpectrum(square);
    EXPECT_EQ(result.sequency[result.peak], 0.25);
    EXPECT_EQ(result.power[result.peak], 1);
}

TEST(EventSpectrum, WeighsThePhasesOfTheIncompleteCycle) {
    const num::TarrayD times(testColumn("coal.txt", 1).head(40));
    num::Task task;
    const EventSpectrum corrected = eventSpectrum(times, {}, task),
                        plain = eventSpectrum(times, {1, false}, task);
    EXPECT_DIGITS(corrected.periodvec[250], 2.286035231, 8);
    EXPECT_DIGITS(corrected.Rvec[1], 0.09801416052, 8);
    EXPECT_DIGITS(corrected.Rvec[250], 0.1063061326, 8);
    EXPECT_DIGITS(corrected.phasevec[250], 1851.816714, 10);
    EXPECT_DIGITS(plain.Rvec[250], 0.1598032338, 8);

    // For n random events R exceeds r with a probability of about exp(-n r²), so the 5% level for
    // 40 events is 0.274. With 3 in place of 1 it falls as if there were 120.
    const double rayleigh = std::sqrt(-std::log(0.05) / 40);
    EXPECT_NEAR(plain.sigvec[500], rayleigh, 0.02);
    EXPECT_NEAR(eventSpectrum(times, {3, false}, task).sigvec[500], rayleigh / std::sqrt(3), 0.02);
}

// Expected: the series convolved with the wavelets in time.
TEST(Wavelet, AgreesWithConvolution) {
    using enum WaveletBasis;
    // The DOG wavelets are real, so their power is the square of the value: 8.891² = 79.06. Morlet
    // and Paul are complex, and the imaginary part adds to theirs: 16.85² is only 284 of 730.
    const struct {
        WaveletBasis basis;
        double real, power;
    } cases[] = {{Morlet, 16.85364262, 730.3474303},
                 {Paul4, 81.31258949, 7049.412135},
                 {Dog2, 8.891288636, 79.05501362},
                 {Dog6, 27.72018821, 768.4088342}};
    num::Context context;
    for (const auto &[basis, real, power] : cases) {
        EXPECT_DIGITS(waveletTransform(sunspots(), {basis, false}, context).values[33][150], real, 6);
        EXPECT_DIGITS(waveletTransform(sunspots(), {basis, true}, context).values[33][150], power, 6);
    }
    const WaveletTransform red = waveletTransform(sunspots(), {Dog2, true, 0.7}, context);
    EXPECT_DIGITS(red.signif[33], 24848.84221, 4);
    // The eleventh value is 10 steps from the start of the series.
    EXPECT_DOUBLE_EQ(red.coi[11], 10 / std::numbers::sqrt2);
}

TEST(PowerImage, OfALongSeriesIsThinnedEvenlyButKeepsItsRange) {
    num::TarrayDD power(2, 30'000);
    for (int t = 1; t <= power.columns(); ++t) power[1][t] = power[2][t] = t;
    // This maximum is in a column that thinning leaves out, so the range has to be found before
    // columns are dropped.
    power[2][1] = 65536;
    num::Context context;
    const PowerImage image = log2Image(power, {.depth = 13}, context);
    ASSERT_EQ(image.cells.columns(), 7500);
    // One column in four is kept, so column 256 shows t = 1024 = 2^10. The top is log2(65536) =
    // 16, and a depth of 13 puts the bottom at 3.
    EXPECT_EQ(image.cells[1][256], 10);
    EXPECT_EQ(image.lowest, 3);
    EXPECT_EQ(image.highest, 16);
}

// Expected: from the R squared of lm with weights.
TEST(WeightedWavelet, AgreesWithWeightedRegression) {
    num::Context context;
    const WeightedWavelet result = wwt(unevenSunspots(), context);
    EXPECT_DIGITS(result.Z[1][1], 3.174978932, 7);
    EXPECT_DIGITS(result.Z[255][100], 5.464456585, 7);
    EXPECT_DIGITS(result.Z[600][401], 0.4305677377, 7);
    EXPECT_DIGITS(result.Z[1001][250], 0.3775932744, 7);
}

TEST(WeightedWavelet, IsFiniteAboveTheNyquistFrequencyAndZeroInGaps) {
    TimeSeries series = evenSeries(sunspots().head(34));
    // The long gap before the last time leaves places where hardly any observation has weight, and
    // the result must be 0 there and not a quotient of vanishing sums. The even steps before it
    // make sine and cosine dependent at some frequencies, where the regression could blow up.
    series.t[34] = 100;
    num::Context context;
    const WeightedWavelet result = wwt(series, context);
    for (int j = 1; j <= result.Z.rows(); ++j) ASSERT_LT(std::ranges::max(result.Z[j]), 1e4) << j;
    EXPECT_EQ(result.Z[1001][300], 0);
}

} // namespace
