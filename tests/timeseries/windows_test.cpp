#include "harness/darv.h"

#include <QRegularExpression>
#include <QTemporaryFile>

#include <gtest/gtest.h>

#include <random>

namespace {

class Timeseries : public testing::Test {
protected:
    OpenWindow spectral(const char *command) {
        return darv.choose("Timeseries", "Spectral analysis", command);
    }
    OpenWindow correlation(const char *command) { return darv.choose("Timeseries", "Correlation", command); }
    OpenWindow other(const char *command) { return darv.choose("Timeseries", command); }

    void loadSunspots() {
        darv.load("sunspots.txt");
        darv.selectColumns({"Sunspots"});
    }
    // Rows separated by blanks, cells by commas.
    void type(QString table) { darv.type(table.replace(' ', '\n').replace(',', '\t')); }

    // Of the table on the tab: row 0 holds the headings.
    static QStringList row(OpenWindow window, int number, const QString &tab = "Numbers") {
        window.tab(tab);
        return window.copy().split("\r\n").value(number).split('\t');
    }

    Darv darv;
};

TEST_F(Timeseries, RefusesWhatCanNotBeAnalysed) {
    const QString line = "a 1 2 3 4 5 6 7 8 9 10";
    const struct {
        QStringList command;
        QString sheet, message;
    } cases[] = {
        {{"Spectral analysis", "Simple periodogram"},
         "a,b,c 1,2,3",
         "One or two columns must be selected; selected: 3 columns of numbers"},
        {{"Spectral analysis", "Simple periodogram"},
         "a,b 1,2 2,4 3,",
         "Equal number of values in the two columns required. Mark unknown values in their place with \"?\""},
        {{"Spectral analysis", "Simple periodogram"}, "a,b 1,2 1,4 1,3", "No spread in data"},
        {{"Spectral analysis", "Simple periodogram"}, line, "Zero variance in column"},
        {{"Spectral analysis", "REDFIT"}, "a,b 1,2 2,4 1,3", "Duplicate time values not supported"},
        {{"Spectral analysis", "Multitaper"}, "a 1 5 2 3", "Too few values"},
        {{"Spectral analysis", "Wavelet transform"}, line, "At least 32 values must be given"},
        {{"Spectral analysis", "Point events spectrum"}, "a 2 2 2 2", "No spread in data"},
        {{"Correlation", "Autocorrelation"}, "a,b 1,2 3,2 2,2", "Zero variance in column"},
        {{"Correlation", "Autoassociation"}, "a 2 2 ? 2", "All states equal"},
        {{"Correlation", "Cross correlation"}, "a,b 1,2 3,2 2,5 4,1 6,?", "Need at least five values"},
        {{"Point events"}, "a -1e308 0 5 1e308", "Values too large"},
        {{"Point events"}, "a 7", "No spread in data"},
        {{"Markov chain"}, "a 1 2 1 3", "Found states without successors - exiting"},
        {{"Markov chain"},
         "Facies sand mud sand",
         "Invalid value \"sand\" in row 1 column Facies. Texts need the type Group or String (Column "
         "attributes), unknown values are \"?\". Code states as numbers"},
        {{"Correlation", "Autoassociation"},
         "Facies:Group sand mud sand mud",
         "No data columns selected; selected: 1 Group column. Code states as numbers"},
        {{"Runs test"}, "Facies:String sand mud", "No data columns selected. Code states as numbers"},
        {{"Runs test"}, "Facies", "No data columns selected"},
        {{"ARMA"}, "a 1 5 ? 3 2", "Missing values not supported"},
        {{"Date/time conversion"},
         "a,b,c 1,2,3",
         "One or two columns required; selected: 3 columns of numbers"},
    };
    for (const auto &[command, sheet, message] : cases) {
        type(sheet);
        EXPECT_FALSE(darv.choose(QStringList{"Timeseries"} + command).isShown());
        EXPECT_EQ(darv.messages(), QStringList{message});
    }
}

TEST_F(Timeseries, SaysByHowMuchClosedGapsShortenPeriods) {
    type("a ?" + QString(" 1 5 ? 2 4").repeated(10) + " ?");
    const QString note =
        "10 unknown values in a: their gaps are closed, which makes periods 20% too short on "
        "average. \"Simple periodogram\" takes gaps";
    for (const char *command : {"Multitaper", "Walsh transform", "Short-time Fourier", "Wavelet transform"})
        EXPECT_EQ(spectral(command).notes().value(0), note) << command;
    EXPECT_EQ(spectral("Simple periodogram").notes(), QStringList());
    EXPECT_EQ(other("Runs test").notes(),
              QStringList{"10 unknown values in a: the values beside them count as neighbours"});
}

TEST_F(Timeseries, WindowsSayWhichDataTheyTakeAndWhatTheirOrderDecides) {
    const QString inOrder = "; rows are taken in their order",
                  down = "; time runs from the first row to the last";
    const std::tuple<QStringList, QString, QString> cases[] = {
        {{"Spectral analysis", "Simple periodogram"}, "age,d18O", "time: age, value: d18O"},
        {{"Spectral analysis", "REDFIT"}, "age,d18O", "time: age, value: d18O"},
        {{"Spectral analysis", "Wavelets for unequal spacing"}, "age,d18O", "time: age, value: d18O"},
        {{"Spectral analysis", "Simple periodogram"}, "d18O", "data: d18O" + inOrder},
        {{"Spectral analysis", "Multitaper"}, "d18O", "data: d18O" + inOrder},
        {{"Correlation", "Autocorrelation"}, "a,b", "data: a and b" + inOrder},
        {{"Correlation", "Autoassociation"}, "a", "data: a" + inOrder},
        {{"Correlation", "Mantel correlogram"}, "a,b", "data: a and b" + inOrder},
        {{"Correlation", "Cross correlation"}, "ice,dust", "first: ice, second: dust" + down},
        {{"Runs test"}, "a", "data: a" + inOrder},
        {{"Mann-Kendall trend test"}, "a", "data: a" + down},
        {{"Markov chain"}, "a", "data: a" + down},
        {{"ARMA"}, "a", "data: a" + down},
        {{"Simple smoothers"}, "a", "data: a" + inOrder},
        {{"FIR filter"}, "a", "data: a" + inOrder},
        {{"Point events"}, "a", "data: a"},
        {{"Date/time conversion"}, "day,hour", "first column: day, second column: hour"},
        {{"Date/time conversion"}, "day", "data: day"},
    };
    for (const auto &[command, names, roles] : cases) {
        QString sheet = names;
        for (int i = 1; i <= 40; ++i)
            sheet +=
                names.contains(',') ? QString(" %1,%2").arg(i).arg(i * i % 7) : QString(" %1").arg(i * i % 7);
        type(sheet);
        EXPECT_EQ(darv.choose(QStringList{"Timeseries"} + command).roles(), roles)
            << command.last().toStdString();
    }
}

// Sunspots are red noise; in the other series only sinusoids make neighbours alike.
TEST_F(Timeseries, PeriodogramTellsRedNoiseFromCyclesInWhiteNoise) {
    loadSunspots();
    EXPECT_EQ(spectral("Simple periodogram").notes(),
              QStringList{"Neighbouring values are correlated, which makes p too small: REDFIT tests against "
                          "red noise"});
    for (const int cycles : {0, 1, 2, 3})
        for (const double amplitude : {1, 3, 20}) {
            std::minstd_rand random;
            QString sheet = "x";
            for (int i = 1; i <= 200; ++i) {
                double value = double(random() % 1000) / 300;
                for (int k = 1; k <= cycles; ++k) value += amplitude * std::sin(i / (1.7 * k));
                sheet += ' ' + QString::number(value);
            }
            type(sheet);
            EXPECT_EQ(spectral("Simple periodogram").notes(), QStringList()) << cycles << ' ' << amplitude;
            OpenWindow wavelets = spectral("Wavelet transform");
            wavelets.set("p=0.05 signif. level", true);
            EXPECT_EQ(wavelets.notes(), QStringList()) << cycles << ' ' << amplitude;
        }
}

TEST_F(Timeseries, WaveletsTakeTheLagThatTheyAdvise) {
    for (const auto &[parabola, lag] : {std::pair{0, "0.81"}, {60, "0.9914"}, {300, "0.99966"}}) {
        QString sheet = "x";
        for (int i = 1; i <= parabola; ++i) sheet += ' ' + QString::number(i * i);
        parabola == 0 ? loadSunspots() : type(sheet);
        OpenWindow wavelets = spectral("Wavelet transform");
        EXPECT_EQ(wavelets.notes(), QStringList());
        wavelets.set("p=0.05 signif. level", true);
        EXPECT_EQ(wavelets.notes(),
                  QStringList{QString("The significance level is for white noise, but neighbouring values "
                                      "have the correlation %1: enter it as \"Lag\"")
                                  .arg(lag)});
        wavelets.set("Lag:", lag);
        wavelets.press("Recompute");
        EXPECT_EQ(darv.messages(), QStringList());
        EXPECT_EQ(wavelets.notes(), QStringList());
        wavelets.set("p=0.05 signif. level", false);
    }
}

TEST_F(Timeseries, PeriodogramOfUnevenTimesGoesOnBeyondItsView) {
    type("t,x 0,2 1,5 3,1 4,4 7,6 8,2 11,7 12,3 14,1 18,5");
    const OpenWindow window = spectral("Simple periodogram");
    const grcontext &g = window.graph();
    EXPECT_NEAR(g.grobjects.front().detail().pointlistx.back(), 2 * g.xscaleend, 1e-9);
}

TEST_F(Timeseries, SpectraOfSunspots) {
    loadSunspots();
    OpenWindow lomb = spectral("Simple periodogram");
    EXPECT_EQ(lomb.value("Peak freq:"), "0.09071");
    EXPECT_EQ(lomb.value("Peak power:"), "42.97");
    EXPECT_DOUBLE_EQ(lomb.graph().xscaleend, 289 / 576.0);
    grcontext logarithmic = lomb.graph();
    logarithmic.logx = logarithmic.logy = true;
    autoscale(logarithmic, Rounded::None);
    EXPECT_GT(logarithmic.xscalestart, -4);
    EXPECT_DOUBLE_EQ(logarithmic.xscaleend, std::log10(289 / 576.0)); // no mirrored peak
    EXPECT_GT(logarithmic.yscalestart, -10);

    OpenWindow multitaper = spectral("Multitaper");
    multitaper.set("F values", true);
    EXPECT_EQ(multitaper.value("Multitaper spectrum"), "0");
    EXPECT_EQ(multitaper.graph().ylabeltext, "F");
    multitaper.tab("Numbers");
    EXPECT_EQ(multitaper.cell("0.091797", "F values"), "1.9891");

    OpenWindow stft = spectral("Short-time Fourier");
    stft.set("Window size", "512");
    EXPECT_EQ(darv.messages(), QStringList{"Window size must be <= N"});
    stft.set("Window size", "32");
    stft.tab("Numbers");
    EXPECT_EQ(stft.cell("145", "13"), "7.6854");
}

TEST_F(Timeseries, RedfitWaitsForComputeAndForgetsResultsWithTheirData) {
    loadSunspots();
    OpenWindow window = spectral("REDFIT");
    EXPECT_EQ(window.value("tau:"), "-");
    window.press("Compute");
    EXPECT_EQ(window.value("tau:"), "5.4834");
    EXPECT_FALSE(window.isEnabled("95% Monte Carlo"));
    EXPECT_EQ(row(window, 193).first(), "0.5");
    EXPECT_EQ(window.cell("0.091146", "Power"), "95044");

    window.set("Monte Carlo", true);
    window.set("Oversample:", "1");
    window.set("Segments:", "1");
    window.press("Compute");
    EXPECT_EQ(window.value("5% interval:"), "61-85");
    EXPECT_EQ(row(window, 0).size(), 12);

    type("a 1 5 2 3 4");
    spectral("REDFIT");
    EXPECT_EQ(window.value("tau:"), "-");
    window.set("Segments:", "2");
    window.press("Compute");
    EXPECT_EQ(darv.messages(), QStringList{"Too few values"});
}

TEST_F(Timeseries, WaveletsTakeTheirFieldsOnRecompute) {
    loadSunspots();
    OpenWindow window = spectral("Wavelet transform");
    window.tab("Numbers");
    EXPECT_EQ(window.cell("3.3125", "256"), "44675");
    EXPECT_NEAR(window.cell("3.3125", "p=0.05 level").toDouble(), 4455, 0.5);
    EXPECT_EQ(row(window, 98).first(), "7.0625");
    EXPECT_EQ(row(window, 99).first(), "");

    window.tab("Plot");
    const std::size_t withoutContours = window.graph().grobjects.size();
    window.set("p=0.05 signif. level", true);
    EXPECT_GT(window.graph().grobjects.size(), withoutContours);
    window.set("Lag:", "1");
    window.set("Sample interval:", "2");
    window.press("Recompute");
    EXPECT_EQ(darv.messages(), QStringList{"Lag must be between 0 and 1"});
    window.set("Lag:", "0.7");
    window.press("Recompute");
    window.set("Linear scale units", true);
    window.set("Sample interval:", "3");
    window.set("Power", false);
    EXPECT_EQ(window.notes(), QStringList("These results were made with Sample interval 2"));
    window.tab("Plot");
    EXPECT_EQ(window.graph().grobjects.size(), withoutContours);
    EXPECT_EQ(row(window, 0).first(3), (QStringList{"Scale", "2", "4"}));
    EXPECT_EQ(row(window, 1).first(), "4");

    spectral("Wavelet transform");
    EXPECT_EQ(window.value("Sample interval:"), "1");
}

TEST_F(Timeseries, UnequalWaveletsSortTheirTimes) {
    QStringList lines = testFile("sunspots.txt").split('\n', Qt::SkipEmptyParts);
    std::reverse(lines.begin() + 1, lines.end());
    darv.type(lines.join('\n'));
    OpenWindow window = spectral("Wavelets for unequal spacing");
    window.tab("Numbers");
    EXPECT_EQ(window.cell("0.0894097", "1844"), "39.447");
}

TEST_F(Timeseries, StatesOfAGeyser) {
    darv.load("geyser.txt");
    OpenWindow walsh = spectral("Walsh transform");
    EXPECT_EQ(walsh.value("Peak sequency:"), "0.4941");
    EXPECT_EQ(walsh.value("Peak power:"), "0.03956");
    EXPECT_EQ(walsh.notes(), QStringList());
    type("lithology 1 2 2 1 1 2");
    EXPECT_EQ(spectral("Walsh transform").notes(),
              QStringList{"Values other than 0 and 1 can make false peaks"});
    darv.load("geyser.txt");

    OpenWindow association = correlation("Autoassociation");
    EXPECT_EQ(association.value("Expected:"), "0.5389");
    EXPECT_FALSE(association.isEnabled("No repetitions"));
    EXPECT_EQ(row(association, 2).first(2), (QStringList{"1", "0.28523"}));

    OpenWindow markov = other("Markov chain");
    EXPECT_EQ(markov.value("chi2:"), "92.57");
    markov.set("Embedded (no repeats)", true);
    EXPECT_EQ(markov.value("p:"), "-");
}

TEST_F(Timeseries, ALogOfChangesAsksForItsOwnTests) {
    const auto line = [](const QString &advice) {
        return QStringList{"States hardly ever follow themselves: if only changes were recorded, " + advice};
    };
    const QStringList embedded = line("tick \"Embedded\""), exact = line("tick \"No repetitions\""),
                      tooSmall = line("p is too small");
    const struct {
        QString states;
        QStringList markov, association;
    } cases[] = {
        {"1 2 3 1 3 2 1 2 3 2 1 3 1 2", embedded, exact},
        {"1 2 3 1 3 2 1 2 3 3 2 1 2 3 1 2 1 3 2 3 1", embedded, tooSmall}, // one repeat
        {QString("1 2 3 1 3 2 ").repeated(10) + "1", embedded, tooSmall},  // too long
        {"1 2 3 3 1 3 2 1 2 2 3 2 1", {}, {}},
        {"1 2 1 2 1 2 1 2 1", {}, exact},  // two states have no embedded test
        {"1 2 3 4 5 3 1 4 2 5 1", {}, {}}, // no repeats by chance
    };
    for (const auto &[states, markov, association] : cases) {
        type("a " + states);
        OpenWindow window = other("Markov chain");
        EXPECT_EQ(window.notes(), markov) << states.toStdString();
        window.set("Embedded (no repeats)", true);
        EXPECT_EQ(window.notes(), QStringList());
        window.set("Embedded (no repeats)", false);

        window = correlation("Autoassociation");
        EXPECT_EQ(window.notes(), association) << states.toStdString();
        if (association != exact) continue;
        window.set("No repetitions", true);
        EXPECT_EQ(window.notes(), QStringList());
        window.set("No repetitions", false);
    }
}

TEST_F(Timeseries, AnUnknownStateIsNoTransition) {
    type("a 1 2 ? 2 1 2 1 ? 1");
    OpenWindow window = other("Markov chain");
    EXPECT_EQ((QStringList{window.cell("1", "2"), window.cell("2", "1"), window.cell("1", "1"),
                           window.cell("2", "2")}),
              (QStringList{"2", "2", "0", "0"}));
}

TEST_F(Timeseries, TooManyArrangementsClearTheBox) {
    type("a" + QString(" 1 2 3 4").repeated(10));
    OpenWindow window = correlation("Autoassociation");
    const QStringList before = row(window, 5);
    window.set("No repetitions", true);
    EXPECT_EQ(darv.messages(), QStringList{"Too many arrangements for the exact test"});
    EXPECT_EQ(window.value("No repetitions"), "0");
    EXPECT_EQ(row(window, 5), before);
}

TEST_F(Timeseries, TestsOfTrendAndRandomness) {
    const auto expectParts = [](const QString &text, const QStringList &parts) {
        for (const QString &part : parts)
            EXPECT_TRUE(text.contains(part)) << part.toStdString() << text.toStdString();
    };
    darv.load("coal.txt");
    expectParts(other("Point events").text(),
                {"U:\t-7.5817", "M statistic:\t0.4419", "Z:\t4.2605", "p Monte Carlo:\t0.0001"});

    darv.load("nile.txt");
    OpenWindow trend = other("Mann-Kendall trend test");
    expectParts(trend.text(), {"S :\t-1387", "Z :\t4.1281", "significant decreasing trend"});
    // R's gls with corAR1: p = 0.0007 for 0.00004
    EXPECT_EQ(trend.notes(),
              QStringList{"Neighbouring values are correlated beyond the trend, which makes p too small"});
    OpenWindow runs = other("Runs test");
    expectParts(runs.text(), {"Z\tUndefined"});
    runs.set("Runs about the mean", true);
    expectParts(runs.text(), {"Runs:\t30", "Z\t-4.1057"});
    runs.set("Runs up and down (on differences)", true);
    expectParts(runs.text(), {"Runs:\t67", "Z\t0.15957"});

    // R's airmiles: the trend is curved, but not the neighbours correlated
    type("a 412 480 683 1052 1385 1418 1634 2178 3362 5948 6109 5981 6753 8003 10566 12528 14760 16769 19819 "
         "22362 25340 25343 29269 30514");
    EXPECT_EQ(other("Mann-Kendall trend test").notes(), QStringList());
    type("a 1 2 4 3 5");
    EXPECT_EQ(other("Mann-Kendall trend test").notes(),
              QStringList{"Up to ten values p is one-sided: double it for a two-sided test"});
}

TEST_F(Timeseries, Correlograms) {
    darv.load("lungdeaths.txt");
    OpenWindow cross = correlation("Cross correlation");
    EXPECT_EQ(cross.value("Positive lags:"), "Women leads");
    EXPECT_EQ(row(cross, 38).first(2), (QStringList{"1", "0.74735"}));
    EXPECT_NEAR(cross.cell("1", "p").toDouble(), 7.109e-14, 1e-17);

    OpenWindow mantel = correlation("Mantel correlogram");
    mantel.set("Similarity index", "Tamura");
    EXPECT_EQ(darv.messages().size(), 1);
    EXPECT_EQ(row(mantel, 1), QStringList{""});
    mantel.set("Similarity index", "Euclidean");
    EXPECT_EQ(row(mantel, 7), (QStringList{"6", "-761.29"}));
    EXPECT_EQ(row(mantel, 13), (QStringList{"12", "-191.01"}));

    darv.load("hormone.txt");
    EXPECT_EQ(row(correlation("Autocorrelation"), 2), (QStringList{"1", "0.58073", "0.2859"}));
}

TEST_F(Timeseries, CorrelogramsOfColumnsThatBeginInDifferentRows) {
    type("a,b 3, 1, 4,4 1,1 5,5 9,9 2,2 6,6");
    EXPECT_EQ(row(correlation("Cross correlation"), 5).first(2), (QStringList{"0", "1"}));
    EXPECT_EQ(row(correlation("Autocorrelation"), 4).last(2), (QStringList{"", ""}));
}

TEST_F(Timeseries, ArmaKeepsItsResultsWhenOptionsAreRefused) {
    darv.load("hormone.txt");
    OpenWindow window = other("ARMA");
    window.set("AR coeffs", "1");
    window.set("AR coeffs", "0");
    EXPECT_EQ(window.value("AR coeffs"), "1");
    EXPECT_EQ(window.value("Log l.hood:"), "-29.38");
    EXPECT_EQ(window.value("Akaike IC:"), "60.77");
    EXPECT_EQ(window.value("Magnitude:"), "-");
    EXPECT_NEAR(row(window, 1, "Coefficients").first().toDouble(), -0.574, 0.001);
    EXPECT_TRUE(window.value("Model:").startsWith("x(t) = e(t) +\u00a00.57")); // R: arima

    window.set("Last N", "20");
    window.set("First N", "30");
    EXPECT_NE(window.value("Magnitude:"), "-");
    EXPECT_TRUE(window.value("Model:").contains("less its mean from First N to Last N\n"));
    window.set("Last N", "3");
    EXPECT_EQ(window.value("Last N"), "48");
    EXPECT_EQ(darv.messages(), (QStringList{"p and q can not both be zero",
                                            "Analyzed range must include one end point", "Invalid value"}));
}

TEST_F(Timeseries, PhasesOfJulianDaysKeepTheirDecimals) {
    const auto firstPhase = [&](const char *events) {
        type(events);
        return row(spectral("Point events spectrum"), 1).last().toDouble();
    };
    EXPECT_NEAR(firstPhase("a 2456884 2456897 2456904 2456917 2456926"),
                2456884 + firstPhase("a 0 13 20 33 42"), 0.051);
}

TEST_F(Timeseries, ArmaOpensAlsoWhenItsFirstFitFails) {
    loadSunspots();
    OpenWindow window = other("ARMA");
    EXPECT_EQ(window.value("Log l.hood:"), "-1222.2"); // R: arima
    EXPECT_TRUE(QRegularExpression(R"(^\d{4}\.\d\d$)").match(window.value("Akaike IC:")).hasMatch());
    window.close();

    type("a 1e200 3e200 2e200 5e200 1e200"); // their squares overflow
    window = other("ARMA");
    EXPECT_EQ(darv.messages(), QStringList{"Error in optimization"});
    ASSERT_TRUE(window.isShown());
    window.set("AR coeffs", "1");
    EXPECT_EQ(window.value("AR coeffs"), "1");
    EXPECT_EQ(window.value("Akaike IC:"), "-");
}

TEST_F(Timeseries, FilterCorrectsItsEdgesAndWaitsToBeApplied) {
    loadSunspots();
    OpenWindow window = other("FIR filter");
    window.set("To (0-0.5)", "0.49");
    EXPECT_EQ(window.value("To (0-0.5)"), "0.475");
    window.set("Filter type", "Highpass");
    EXPECT_EQ(window.value("From (0-0.5)"), "0.010");

    window.set("Plot", "Filtered data");
    EXPECT_EQ(row(window, 1), QStringList{""});
    window.press("Apply filter");
    EXPECT_EQ(row(window, 1).size(), 2);
    window.set("Order", "66");
    EXPECT_EQ(row(window, 1), QStringList{""});
    window.press("Apply filter");
    EXPECT_EQ(darv.messages(), QStringList{"The filter does not seem optimal - another order suggested"});
    EXPECT_EQ(row(window, 1), QStringList{""});
}

TEST_F(Timeseries, FilterTellsTheLowestBand) {
    loadSunspots();
    OpenWindow window = other("FIR filter");
    window.set("Filter type", "Bandpass");
    window.set("To (0-0.5)", "0.012");
    window.set("From (0-0.5)", "0.008");
    window.press("Apply filter");
    EXPECT_EQ(window.notes().value(0), "With Transition 0.02 no band begins below 0.025");
    window.set("From (0-0.5)", "0.03");
    EXPECT_EQ(window.notes(), QStringList());
}

TEST_F(Timeseries, FilterWarnsOfALargeMeanOrATrend) {
    const auto notesOn = [this](const QString &series) {
        type(series);
        OpenWindow window = other("FIR filter");
        EXPECT_EQ(window.notes(), QStringList());
        window.press("Apply filter");
        return window.notes();
    };
    EXPECT_EQ(notesOn("co2 315 316 ? 317 318 317 315"),
              QStringList{"The series counts as 0 beyond its ends: subtract its mean first"});
    EXPECT_EQ(notesOn("anomaly -1 0 ? 1 2 1 -1"), QStringList());
    EXPECT_EQ(notesOn("cycles 1 1 -1 -1 1 1 -1 -1"), QStringList());
    for (const char *rising : {"co2 315 317 ? 316 318 319 321", "anomaly -2 0 ? -1 1 2 4"})
        EXPECT_EQ(notesOn(rising),
                  QStringList{"The series counts as 0 beyond its ends: use \"Remove trend\" first"});
}

TEST_F(Timeseries, SmoothersShowGaps) {
    type("a 1 2 ? 4 8");
    OpenWindow window = other("Simple smoothers");
    EXPECT_EQ(window.graph().grobjects.size(), 2u);
    EXPECT_FALSE(window.isVisible("Alpha:"));
    window.tab("Numbers");
    EXPECT_EQ(window.copy(), "1.5\r\n1.5\r\n?\r\n6\r\n6\r\n");
}

TEST_F(Timeseries, InsolationReadsItsFileOnceAndKeepsItsTableAfterAFailure) {
    QTemporaryFile file;
    ASSERT_TRUE(file.open());
    file.write(testFile("windows/MenuItemInsolation.file").toLatin1());
    file.close();
    darv.answer(file.fileName());
    OpenWindow window = other("Insolation");
    window.set("Earth latitude (degrees):", "65");
    window.set("21. June - 20. July", true);
    window.press("Compute");
    EXPECT_EQ(row(window, 1, "Output").first(), "-2000");
    EXPECT_NEAR(window.cell("0", "W/m2").toDouble(), 465.79, 0.005);

    file.remove();
    darv.messages();
    window.set("Start time (myr):", "-3");
    window.press("Compute");
    window.set("Earth latitude (degrees):", "91");
    window.press("Compute");
    EXPECT_EQ(darv.messages(), (QStringList{"Time outside the rows of the orbital file",
                                            "Invalid numerical value for latitude"}));
    EXPECT_EQ(row(window, 1, "Output").first(), "-2000");
}

TEST_F(Timeseries, TimeConversionKeepsTheCellsThatItRead) {
    type("date:Group,depth,time:Group 2014/8/14,3,6:00:00 2014/8/16,4,18:00:00");
    darv.selectColumns({"date", "time"});
    OpenWindow window = other("Date/time conversion");
    window.set("Output unit:", "Days");
    window.press("Convert");
    EXPECT_EQ(window.copy(), "0\r\n2.5\r\n");

    darv.document().commit(Sheet(1, 1));
    EXPECT_EQ(window.notes().filter("The sheet has changed").size(), 1);
    window.set("Output unit:", "Hours");
    window.press("Convert");
    EXPECT_EQ(window.copy(), "0\r\n60\r\n");
}

} // namespace
