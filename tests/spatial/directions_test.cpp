// Expected values: R with the package circular, and the formulas written out in R on the draws of our
// generator.
#include "harness/darv.h"
#include "spatial/directional/circularonesample.h"
#include "spatial/directional/circulartwosamples.h"
#include "spatial/directional/directions.h"

#include <gtest/gtest.h>

using namespace spatial;

namespace {

const num::TarrayD eight{45, 55, 81, 96, 110, 117, 132, 154};
const num::TarrayD feldspars{176, 162, 49, 174, 174, 49, 54, 63,  59,  61, 66,  104, 97, 58,  121,
                             5,   178, 3,  168, 0,   18, 39, 140, 63,  55, 170, 169, 37, 152, 73,
                             53,  176, 72, 170, 113, 56, 87, 161, 164, 21, 50,  6,   59, 140, 54};
const num::TarrayD turtles{40, 303, 326, 285, 296, 314, 20, 308, 299, 296};
// Fisher (1993), B3, in whole degrees.
const num::TarrayD headings{8,   9,   13,  13,  14,  18,  22,  27,  30,  34,  38,  38,  40,  44,  45,  47,
                            48,  48,  48,  48,  50,  53,  56,  57,  58,  58,  61,  63,  64,  64,  64,  65,
                            65,  68,  70,  73,  78,  78,  78,  83,  83,  88,  88,  88,  90,  92,  92,  93,
                            95,  96,  98,  100, 103, 106, 113, 118, 138, 153, 153, 155, 204, 215, 223, 226,
                            237, 238, 243, 244, 250, 251, 257, 268, 285, 319, 343, 350};
const num::TarrayD first{94, 65, 45, 52, 38, 47, 73, 82, 90, 40, 87},
    second{77, 70, 61, 45, 50, 35, 48, 65, 36};

CircularSample sampleOf(const num::TarrayD &angles, AngleConvention convention = {}) {
    num::Random random;
    num::Context context;
    return circularSample(angles, convention, random, context);
}

num::TarrayD turned(num::TarrayD angles, double turn) {
    for (double &angle : angles) angle += turn;
    return angles;
}

OpenWindow directional(Darv &darv, const char *command) {
    return darv.choose("Geometry", "Directional analysis", command);
}

std::vector<grobject> itemsOf(const grcontext &g, otype kind, Layer layer) {
    std::vector<grobject> items;
    std::ranges::copy_if(g.grobjects, std::back_inserter(items),
                         [=](const grobject &item) { return item.otyp == kind && item.layer == layer; });
    return items;
}

TEST(CircularSample, DirectionsAndAxesAgreeWithR) {
    const struct {
        CircularSample s;
        double mean, lower, bootLower, bootUpper, kappa, U2, R, p, rao, chi2, chi2P;
    } cases[] = {
        {sampleOf(eight), 98.98775195, 72.00912483, 73.14264899, 123.1611383, 2.155040, 0.0237874,
         0.8252177448, 1.644197395e-3, 206, 9, 0.02929088653},
        {sampleOf(turned(eight, -360e9)), 98.98775195, 72.00912483, 73.14264899, 123.1611383, 2.155040,
         0.0237874, 0.8252177448, 1.644197395e-3, 206, 9, 0.02929088653},
        {sampleOf(feldspars, {.axial = true}), 27.63657783, -6.219020497, 1.647353386, 51.61309936, 0.5273824,
         0.1680010, 0.2549291762, 0.05286813965, 168, 32.33333333, 3.522497995e-5},
    };
    for (const auto &[s, mean, lower, bootLower, bootUpper, kappa, U2, R, p, rao, chi2, chi2P] : cases) {
        SCOPED_TRACE(mean);
        EXPECT_NEAR(s.theta, mean, 1e-7);
        EXPECT_NEAR(s.confidence.lower, lower, 1e-7);
        EXPECT_NEAR(s.bootstrapped.lower, bootLower, 1e-7);
        EXPECT_NEAR(s.bootstrapped.upper, bootUpper, 1e-7);
        EXPECT_NEAR(s.kappa, kappa, 1e-4);
        EXPECT_NEAR(s.watsonU2, U2, 5e-5);
        EXPECT_NEAR(s.R, R, 1e-9);
        EXPECT_NEAR(s.rayleighP, p, 1e-10);
        EXPECT_NEAR(s.raoU, rao, 1e-9);
        EXPECT_NEAR(s.chi2, chi2, 1e-7);
        EXPECT_NEAR(s.chi2P / chi2P, 1, 1e-5);
    }
    EXPECT_NEAR(sampleOf(turtles).watsonU2, 0.142228, 1e-6);
    const CircularSample azimuths = sampleOf(feldspars, {.geographic = true, .axial = true});
    EXPECT_NEAR(azimuths.theta, 27.63657783, 1e-7);
    EXPECT_NEAR(azimuths.watsonU2, 0.1680010, 5e-5);
}

TEST(CircularSample, RaosTestSuitsNoReadingsInWideSteps) {
    const auto warns = [](const num::TarrayD &angles, bool axial = false) {
        num::Random random;
        num::Context context;
        circularSample(angles, {.axial = axial}, random, context);
        return !context.notices().empty();
    };
    const auto uniform = [](double step) {
        num::Random random;
        num::TarrayD angles(100);
        for (double &angle : angles) angle = step * std::floor(360 * random.ran1() / step);
        return angles;
    };
    EXPECT_LT(sampleOf(uniform(5)).raoP, 0.05);
    EXPECT_TRUE(warns(uniform(5)));
    EXPECT_FALSE(warns(uniform(0.1)));
    EXPECT_FALSE(warns(headings));
    EXPECT_TRUE(warns(headings, true));         // steps of 2 when doubled
    EXPECT_TRUE(warns({0, 360, 100.1, 460.1})); // 460.1 differs from 100.1 by its rounding
    EXPECT_FALSE(warns({10, 100, 190, 280}));
    EXPECT_FALSE(warns({30, 30, 30}));
}

TEST(CircularSample, ChiSquareSuitsPointsOfTheCompass) {
    num::TarrayD points, bearings;
    for (int i = 0; i < 48; ++i) {
        points.push_back(22.5 * (i % 16));
        bearings.push_back(points[i + 1] == 0 ? 360 : points[i + 1]);
    }
    for (const bool geographic : {false, true})
        for (const bool axial : {false, true}) {
            EXPECT_EQ(sampleOf(points, {geographic, axial}).chi2, 0);
            EXPECT_EQ(sampleOf(bearings, {geographic, axial}).chi2, 0);
        }
}

// R: chisq.test with a p for each class.
TEST(CircularSample, ChiSquareExpectsMoreWhereMoreReadingsAre) {
    num::TarrayD strikes, quarters;
    for (int i = 0; i < 90; ++i) strikes.push_back(10 * (i % 18));
    for (int i = 0; i < 40; ++i) quarters.push_back(90 * (i % 4));
    EXPECT_NEAR(sampleOf(strikes, {.axial = true}).chi2, 0, 1e-12);
    EXPECT_EQ(sampleOf(quarters).chi2, 0);
    EXPECT_EQ(sampleOf(quarters).df, 3);
    for (int i = 0; i < 10; ++i) strikes.push_back(30);
    EXPECT_NEAR(sampleOf(strikes, {.axial = true}).chi2, 8, 1e-9);
}

TEST(CircularSample, WatsonsTestSuitsReadingsInSteps) {
    num::TarrayD steps; // a von Mises distribution with a kappa of 10, rounded to 10 degrees
    for (int angle = 40; const int count : {1, 2, 6, 12, 18, 22, 18, 12, 6, 2, 1}) {
        for (int i = 0; i < count; ++i) steps.push_back(angle);
        angle += 10;
    }
    EXPECT_EQ(sampleOf(steps).watsonP.lower, 0.5);
    num::TarrayD twoModes = steps;
    for (const double angle : steps) twoModes.push_back(angle + 120);
    EXPECT_EQ(sampleOf(twoModes).watsonP.upper, 0.005);

    num::TarrayD opposite(12, 0);
    for (int i = 0; i < 11; ++i) opposite.push_back(180);
    EXPECT_EQ(sampleOf(opposite).watsonP.upper, 0.005);
    for (const double angle : {45, 225, 225}) opposite.push_back(angle);
    EXPECT_EQ(sampleOf(opposite).watsonP.upper, 0.005);
}

TEST(CircularSample, SamplesWithoutSpread) {
    const CircularSample one = sampleOf({30});
    EXPECT_NEAR(one.confidence.upper, 30, 1e-5);
    EXPECT_NEAR(one.bootstrapped.lower, 30, 1e-9);
    EXPECT_EQ(one.kappa, 0);
    EXPECT_EQ(one.raoP, 1);
    EXPECT_DOUBLE_EQ(sampleOf({360, 360, 360}).kappa, 80000.0 / 28);
    EXPECT_EQ(sampleOf({350, 10}).theta, 0);
    const CircularSample wide = sampleOf({0, 90, 180, 271});
    EXPECT_EQ(wide.kappa, 0);
    EXPECT_NEAR(wide.confidence.upper - wide.theta, 90, 1e-9);
}

TEST(CircularSample, DistributionsAndTables) {
    EXPECT_NEAR(VonMises(100, 2000).vonmises_cdf(101), 0.7824447044, 1e-8); // R: integrate
    EXPECT_NEAR(VonMises(100, 10000).vonmises_cdf(99.5), 0.1914266808, 1e-8);
    EXPECT_NEAR(VonMises(350, 0.3).vonmises_cdf(200), 0.5245843767, 1e-8);
    EXPECT_EQ(rayleigh(0.95, 8), 0); // the series is negative

    EXPECT_DOUBLE_EQ(raoProbability(150, 10), 0.185);
    EXPECT_DOUBLE_EQ(raoProbability(151, 34), 0.8 * 0.109 + 0.2 * 0.063);
    EXPECT_DOUBLE_EQ(raoProbability(10, 2), 0.961);
    EXPECT_DOUBLE_EQ(raoProbability(300, 4), 0.011);
    EXPECT_DOUBLE_EQ(raoProbability(135, 5000), 0.171);

    EXPECT_EQ(watsonProbability(0.106, 3).lower, 0.05); // halfway between 0.101 and 0.113
    EXPECT_EQ(watsonProbability(0.108, 3).upper, 0.05);
    EXPECT_EQ(watsonProbability(0.19, 10000).lower, 0);
}

TEST(CircularComparison, AgreesWithR) {
    num::Context context;
    const struct {
        CircularComparison c;
        double kappa, R, F, p;
    } cases[] = {
        {compareDirections(first, second, false, context), 7.85887, 18.9671875224, 1.632982, 0.217526},
        {compareDirections(first, turned(second, 150), false, context), 7.85887, 6.788118205, 243.2761, 0},
        {compareDirections(num::TarrayD{10, 100, 150, 200, 330, 20}, num::TarrayD{45, 170, 260, 280, 300},
                           false, context),
         0.646425, 1.304736549, 2.105555, 0.180710},
    };
    for (const auto &[c, kappa, R, F, p] : cases) {
        EXPECT_NEAR(c.kappa, kappa, 1e-3);
        EXPECT_NEAR(c.R, R, 1e-8);
        EXPECT_NEAR(c.F / F, 1, 1e-4);
        EXPECT_NEAR(c.meanP, p, 1e-4);
    }
    EXPECT_EQ(context.notices(), std::vector<std::string>{
                                     "Watson-Williams: p is too small, as kappa is below 0.75"}); // the last
    const CircularComparison untied = compareDirections(first, turned(second, 20.5 - 720), false, context);
    EXPECT_NEAR(untied.W, 2.7060129721 * 20 / 19, 1e-8); // circular has the factor (N - 1)/N
    EXPECT_NEAR(untied.sameP, std::exp(-2.7060129721 * 10 / 19), 1e-7);

    const CircularComparison tight =
        compareDirections(num::TarrayD{10, 10.1}, num::TarrayD{50, 50.1}, false, context);
    EXPECT_DOUBLE_EQ(tight.kappa, 10000.0 / 9);
    EXPECT_LT(tight.meanP, 1e-4);
}

TEST(CircularComparison, EqualAnglesShareTheirScore) {
    num::Context context;
    const num::TarrayD classes{45, 90, 90, 90, 90, 90, 135};
    EXPECT_NEAR(compareDirections(classes, classes, false, context).sameP, 1, 1e-12);
    const num::TarrayD axes{10.1, 10.1, 33.3, 170.7};
    EXPECT_NEAR(compareDirections(axes, turned(axes, 180), true, context).sameP, 1, 1e-12);
    // R: from scale(cbind(cos(b), sin(b)), scale = FALSE) with b = 2 * pi * rank(x %% 360) / 13.
    EXPECT_NEAR(compareDirections(num::TarrayD{0, 0, 45, 45, 45, 90, 315},
                                  num::TarrayD{360, 45, 90, 90, 135, 90}, false, context)
                    .W,
                2.846631597, 1e-9);
}

TEST(CircularWindows, OneSampleReportAndRose) {
    Darv darv;
    darv.type("Flow\tOther\n45\t1\n55\n81\n?\n96\n110\n117\n132\n154\n");
    EXPECT_FALSE(directional(darv, "Circular, one sample").isShown());
    EXPECT_EQ(darv.messages(), QStringList{"Please select one column; selected: 2 columns of numbers"});

    darv.selectColumns({"Flow"});
    OpenWindow window = directional(darv, "Circular, one sample");
    EXPECT_EQ(window.graph().title, "Flow");
    window.set("Plot bins:", "4");
    window.set("Plot bins:", "2000000000");
    EXPECT_EQ(itemsOf(window.graph(), otype::Sector, Layer::Data).size(), 4);
    EXPECT_EQ(window.graph().xscaleend, 1.25 * 5);

    window.set("Geogr. convention", true);
    window.set("Arrow plot", true);
    const auto arrows = itemsOf(window.graph(), otype::Line, Layer::Data);
    ASSERT_EQ(arrows.size(), 8);
    EXPECT_NEAR(std::atan2(arrows[7].x2, arrows[7].y2) / radiansPerDegree, 154, 1e-9);

    window.tab("Statistics");
    for (const char *line : {"Circular mean:\t98.988", "95% confidence:\t(72.01, 126)", "kappa:\t2.155",
                             "p (von Mises):\t>0.5", "Rayleigh´s R:\t0.8252\tp (uniform):\t0.0016442"})
        EXPECT_TRUE(window.text().contains(line)) << line;
    EXPECT_TRUE(darv.messages().isEmpty());
}

TEST(CircularWindows, OneSampleIsAllGroups) {
    Darv darv;
    darv.type("Site:Group\tAzimuth\tDip\nN\t45\t10\nN\t55\t20\nS\t96\t10\nS\t110\t30\n");
    const QStringList note{
        "The groups in Site are not compared. Edit > Rearrange > Stack grouped rows into columns "
        "separates them"};
    EXPECT_EQ(directional(darv, "Spherical, one sample").notes(), note);
    darv.selectColumns({"Site", "Azimuth"});
    EXPECT_EQ(directional(darv, "Circular, one sample").notes(), note);
}

TEST(CircularWindows, SayWhenAnglesLookLikeAxesOrRadians) {
    const QStringList axes{"No angle exceeds 180. Strikes and other axes need \"Axial (orientations)\""},
        radians{
            "No angle exceeds 6.29. Radians need Transform > Evaluate expression with x * 57.29578 first"};
    const auto lines = [](const num::TarrayD &angles, bool axial = false) {
        Darv darv;
        QString sheet = "a\tb\n";
        for (const double angle : angles) sheet += QString("%1\t%1\n").arg(angle);
        darv.type(sheet);
        QStringList all;
        for (const char *command :
             {"Circular, two samples", "Circular correlation", "Circular, one sample"}) {
            if (command == std::string("Circular, one sample")) darv.selectColumns({"a"});
            OpenWindow window = directional(darv, command);
            if (axial) window.set("Axial (orientations)", true);
            const QStringList found = window.notes().filter("No angle exceeds");
            EXPECT_TRUE(all.isEmpty() || all == found) << command;
            all = found;
        }
        return all;
    };
    EXPECT_EQ(lines(feldspars), axes);
    EXPECT_EQ(lines(feldspars, true), QStringList());
    EXPECT_EQ(lines(eight), QStringList());
    EXPECT_EQ(lines(headings), QStringList());
    EXPECT_EQ(lines({0.698, 5.288, 5.69, 4.974, 5.166}), radians);
    EXPECT_EQ(lines({1, 2, 5, 6}), QStringList());
}

TEST(CircularWindows, RoseHasAClassForEachPointOfTheCompass) {
    Darv darv;
    darv.type("Wind\n45\n90\n135\n180\n225\n270\n315\n360\n");
    OpenWindow window = directional(darv, "Circular, one sample");
    window.set("Plot bins:", "8");
    EXPECT_EQ(window.graph().xscaleend, 1.25 * 1);
}

TEST(CircularWindows, KernelCurveStaysInView) {
    Darv darv;
    darv.type("Flow\n350\n355\n358\n2\n5\n10\n");
    OpenWindow window = directional(darv, "Circular, one sample");
    window.set("Kernel density", true);
    const double peak =
        std::ranges::max(itemsOf(window.graph(), otype::Polyline, Layer::Data).at(0).detail().pointlistx);
    EXPECT_GT(peak, 3 * 3); // the classes have 3
    EXPECT_LT(peak, window.graph().xscaleend);
}

TEST(CircularWindows, CorrelationPairsBySheetRow) {
    Darv darv;
    darv.type("<a>\tb\n1\t\n94\t77\n65\t70\n45\t61\n52\t45\n38\t50\n47\t35\n73\t48\n82\t65\n90\t36\n\t2\n");
    OpenWindow window = directional(darv, "Circular correlation");
    for (const char *line : {"<a>\t\tb", "N:\t9", "R :\t0.31473", "T :\t0.85271\tp (uncorr):\t0.39382"})
        EXPECT_TRUE(window.text().contains(line)) << line;
    window.set("Axial (orientations)", true);
    EXPECT_TRUE(window.text().contains("T :\t0.85156\tp (uncorr):\t0.39446"));
}

TEST(CircularWindows, DirectionsThatCancelHaveNoMean) {
    Darv darv;
    darv.type("a\tb\n180\t270\n135\t45\n0\t0\n315\t0\n");
    const OpenWindow correlation = directional(darv, "Circular correlation");
    EXPECT_TRUE(correlation.text().contains("Mean:\tNA\tMean:\t353.82"));
    EXPECT_TRUE(correlation.text().contains("T :\tNA\tp (uncorr):\tNA"));
    EXPECT_TRUE(directional(darv, "Circular, two samples").text().contains("Mean:\tNA\tMean:\t353.82"));

    darv.selectColumns({"a"});
    OpenWindow window = directional(darv, "Circular, one sample");
    window.set("Mean", true);
    EXPECT_TRUE(itemsOf(window.graph(), otype::Line, Layer::Over).empty());
    window.tab("Statistics");
    EXPECT_TRUE(window.text().contains("Circular mean:\tNA"));
    EXPECT_TRUE(window.text().contains("Bootstrapped 95%:\t(NA, NA)"));
    EXPECT_TRUE(window.text().contains("U2:\t0.03646"));
}

TEST(CircularWindows, NoTestWithoutSpread) {
    Darv darv;
    darv.type("a\tb\n33\t71\n33\t71\n393\t71\n");
    EXPECT_TRUE(directional(darv, "Circular, two samples").text().contains("U :\tNA\tp (same mean):\tNA"));
    EXPECT_TRUE(directional(darv, "Circular correlation").text().contains("T :\tNA\tp (uncorr):\tNA"));
}

} // namespace
