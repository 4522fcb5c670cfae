// Expected values: R with spatial, MASS and vegan; its envelopes are from the draws of our generator.
#include "harness/darv.h"
#include "spatial/patterns/kerneldensity.h"
#include "spatial/patterns/nearestneighbours.h"
#include "spatial/patterns/patternlengths.h"
#include "spatial/patterns/quadrats.h"
#include "spatial/patterns/ripley.h"
#include "testdata.h"

#include <gtest/gtest.h>

using namespace spatial;

namespace {

class Patterns : public testing::Test {
protected:
    const PointPattern pines = patternOf(testColumn("pines.txt", 1), testColumn("pines.txt", 2));
    num::Random random;
    num::ClockRandom clock{1};
    num::Context context;
};

OpenWindow analyse(Darv &darv, const char *command) {
    return darv.choose("Geometry", "Point pattern analysis (2D)", command);
}

TEST_F(Patterns, NearestNeighbours) {
    const struct {
        AreaEstimate estimate;
        EdgeCorrection correction;
        double area, mean, R, Z;
    } cases[] = {
        {AreaEstimate::Rectangle, EdgeCorrection::None, 91.18, 0.7907540558, 1.39557, 6.376433713},
        {AreaEstimate::Rectangle, EdgeCorrection::Donnelly, 91.18, 0.7907540558, 1.324760, 4.870864938},
        {AreaEstimate::ConvexHull, EdgeCorrection::WrapAround, 80.32, 0.7261173391, 1.365382, 5.88985192},
    };
    for (const auto &[estimate, correction, area, mean, R, Z] : cases) {
        EXPECT_NEAR(patternArea(pines, estimate), area, 1e-9);
        const NearestNeighbours nn = nearestNeighbours(pines, area, correction, context);
        EXPECT_NEAR(nn.dmean, mean, 1e-9);
        EXPECT_NEAR(nn.R, R, 1e-4);
        EXPECT_NEAR(nn.Z, Z, 1e-7);
    }
}

TEST_F(Patterns, DirectionsToNeighbours) {
    const auto directions = [this](const PointPattern &points, EdgeCorrection correction) {
        return nearestNeighbours(points, 1, correction, context).directions;
    };
    // The first point has two equally near neighbours.
    EXPECT_EQ(directions({{0, 0}, {1, 0}, {0, 1}}, EdgeCorrection::None), (num::TarrayD{180, 0, 90}));
    EXPECT_NEAR(directions({{0, 4}, {9, 5}, {10, 0}, {5, 10}}, EdgeCorrection::WrapAround)[1], 135, 1e-12);
}

TEST_F(Patterns, RipleysK) {
    const RipleyK K = ripleyK(pines, 91.36245118, random, context);
    EXPECT_NEAR(ripleyL(K.kd[10]), 0.317813425, 1e-8);
    EXPECT_NEAR(ripleyL(K.kd[50]), 2.293520775, 1e-8);
    EXPECT_NEAR(ripleyL(K.kd[99]), 4.678927117, 1e-8);
    EXPECT_NEAR(ripleyL(K.envelope.lower[50]), 2.216790767, 1e-8);
    EXPECT_NEAR(ripleyL(K.envelope.upper[50]), 2.446707669, 1e-8);
    EXPECT_EQ(context.notices(), std::vector<std::string>{});
}

TEST_F(Patterns, RandomPointsMayLeaveRipleysLimitsSomewhere) {
    int noted = 0;
    for (int pattern = 0; pattern < 10; ++pattern) {
        PointPattern points(30);
        scatterPoints(points, {0, 1, 0, 1}, random);
        num::Context own;
        ripleyK(points, 1, random, own);
        noted += static_cast<int>(own.notices().size());
    }
    EXPECT_GE(noted, 3); // of 40 patterns 23
}

TEST_F(Patterns, DistancesAndTreeEdges) {
    const struct {
        PatternLengths lengths;
        int bins, k;
        double mean, expected, p, count, lower, upper, meanCount;
    } cases[] = {
        {PatternLengths::Pairs, 100, 40, 5.017658954, 5.128827455, 0.548, 24, 11, 29, 19.57757758},
        {PatternLengths::TreeEdges, 10, 6, 0.920109588, 0.802094112, 0.001, 13, 5, 17, 10.63963964},
    };
    for (const auto &[lengths, bins, k, mean, expected, p, count, lower, upper, meanCount] : cases) {
        num::Random fresh;
        const LengthDistribution d = lengthDistribution(pines, lengths, bins, fresh, context);
        EXPECT_NEAR(d.sbar, mean, 1e-8);
        EXPECT_NEAR(d.csr_sbar, expected, 1e-8);
        EXPECT_DOUBLE_EQ(d.p, p);
        EXPECT_EQ(d.counts[k], count);
        EXPECT_EQ(d.envelope.lower[k], lower);
        EXPECT_EQ(d.envelope.upper[k], upper);
        EXPECT_NEAR(d.envelope.mean[k], meanCount, 1e-7);
        EXPECT_EQ(lengthDistribution({{0.1, 0.7}, {3.3, 1.9}}, lengths, bins, fresh, context).p, 1);
    }
}

TEST_F(Patterns, KernelDensities) {
    const MapGrid grid{boundgridding(pines), 10, 12};
    const double expected[] = {1.274125946, 0.5531987222, 0.5007576293, 0.5658842421};
    for (int kernel = 0; kernel < 4; ++kernel)
        EXPECT_NEAR(kerneldens(pines, grid, DensityKernel(kernel), 1.5, context)[3][4], expected[kernel],
                    1e-9);
}

TEST_F(Patterns, QuadratCounts) {
    const struct {
        num::TarrayD counts;
        double morisita, standardized, p;
    } cases[] = {
        {{3, 4, 3, 4, 3, 4, 3, 3, 4, 4}, 0.756302521, -0.5358497447, 0.0002778191437},
        {{2, 3, 4, 2, 5, 3, 1, 4}, 0.8695652174, -0.2824789164, 0.4404497901},
        {{1, 4, 2, 5, 3, 0, 2, 6}, 1.138339921, 0.168842664, 0.3722743026},
        {{0, 9, 0, 0}, 4, 1, 1.18e-5},
    };
    for (const auto &[counts, morisita, standardized, p] : cases) {
        const Dispersion d = quadratDispersion(counts, clock, context);
        EXPECT_NEAR(d.morisita, morisita, 1e-8);
        EXPECT_NEAR(d.standardized, standardized, 1e-8);
        EXPECT_NEAR(d.p, p, 1e-6);
    }

    num::TarrayD sparse(100);
    sparse[1] = sparse[2] = 1;
    EXPECT_EQ(quadratDispersion(sparse, clock, context).permutationP, 1);
    // Chi-square is 6 with 2 degrees of freedom, and the other tail is out of reach.
    EXPECT_NEAR(
        quadratDispersion(num::TarrayD{1e6 + 2000, 1e6 - 1000, 1e6 - 1000}, clock, context).permutationP,
        std::exp(-3), 0.007);
    EXPECT_TRUE(std::isnan(quadratDispersion(num::TarrayD{0, 1, 0}, clock, context).permutationP));
}

TEST(PatternWindows, RefuseWhatTheyCanNotUse) {
    const struct {
        const char *command, *sheet, *message;
    } cases[] = {
        {"Kernel density", "x\n1\n2\n", "Two columns must be selected; selected: 1 column of numbers"},
        {"Point alignments", "x\ty\n1\t1\n2\t2\n3\n",
         "Equal number of values in the two columns required. Mark unknown values in their place with \"?\""},
        {"Nearest neighbours", "x\ty\n1\t\n2\t2\n\t3\n", "More than one value pair must be given"},
        {"Ripley's K", "x\ty\n1\t1\n1\t2\n", "Zero area"},
        {"Minimal Spanning Tree", "x\ty\n1\t1\n2\t1\n", "Zero area"},
        {"Quadrat counts", "n\n1\n?\n2\n", "At least 3 values required"},
        {"Quadrat counts", "n\n1\n-1\n2\n", "Counts can not be negative"},
    };
    Darv darv;
    for (const auto &[command, sheet, message] : cases) {
        darv.type(sheet);
        EXPECT_FALSE(analyse(darv, command).isShown()) << command;
        EXPECT_EQ(darv.messages(), QStringList{message});
    }
}

TEST(PatternWindows, PointsOnALineLeaveTheChoiceOfAnotherArea) {
    Darv darv;
    darv.load("pines.txt");
    OpenWindow window = analyse(darv, "Nearest neighbours");
    window.tab("Statistics");
    EXPECT_TRUE(window.text().contains("There is statistically significant overdispersion"));

    darv.type("x\ty\n0.1\t0.3\n0.2\t0.6\n0.3\t0.9\n0.7\t2.1\n");
    analyse(darv, "Nearest neighbours");
    EXPECT_EQ(darv.messages(), QStringList{"Zero area"});
    EXPECT_EQ(window.text(), "");
    window.set("Area estimation", "Smallest rectangle");
    window.tab("Statistics");
    EXPECT_TRUE(window.text().contains("Area:\t1.08"));
}

TEST(PatternWindows, LatticeIsOverdispersedAlsoOnTheTorus) {
    for (const int side : {2, 4}) {
        QString lattice = "x\ty\n";
        for (int k = 0; k < side * side; ++k) lattice += QString("%1\t%2\n").arg(k / side).arg(k % side);
        Darv darv;
        darv.type(lattice);
        OpenWindow window = analyse(darv, "Nearest neighbours");
        window.tab("Statistics");
        for (const char *words : {"Mean distance:\t1\r", "significant overdispersion", "Caution"})
            EXPECT_TRUE(window.text().contains(words)) << words;
        window.set("Area estimation", "Smallest rectangle");
        window.tab("Statistics");
        EXPECT_FALSE(window.text().contains("Caution"));
    }
}

TEST(PatternWindows, TellWhatTheEdgeCorrectionDecides) {
    QString plants = "x\ty\n"; // 5 m apart, measured to the centimetre
    for (int k = 0; k < 16; ++k)
        plants += QString("%1\t%2\n").arg(k / 4 * 5 + 7 * k % 9 / 100.0).arg(k % 4 * 5 + 4 * k % 9 / 100.0);
    Darv darv;
    darv.type(plants);
    OpenWindow window = analyse(darv, "Nearest neighbours");
    window.set("Area estimation", "Smallest rectangle");
    EXPECT_EQ(window.notes(),
              QStringList{"The result depends on the edge correction. Wrap-around: clustering (p = 0.018); "
                          "Donnelly: overdispersion (p = 2.3E-20)"});
    darv.load("pines.txt");
    analyse(darv, "Nearest neighbours");
    EXPECT_EQ(window.notes(), QStringList());
}

TEST(PatternWindows, Alignments) {
    Darv darv;
    darv.load("pines.txt");
    OpenWindow window = analyse(darv, "Point alignments");
    EXPECT_EQ(window.value("Radius:"), "0.94");
    const auto table = [&window](const char *alpha) {
        window.set("Alpha:", alpha);
        window.press("Compute");
        window.tab("Numbers");
        return window.copy();
    };
    window.set("Radius:", "1.75");
    EXPECT_EQ(table("0.15"), "x\ty\tAngle\r\n6.1\t3.2\t83.891\r\n6.5\t8.1\t41.332\r\n");
    EXPECT_EQ(table("0.071"), "x\ty\tAngle\r\n6.5\t8.1\t41.332\r\n"); // 0.0736, but in the step of 0.07
    table("a");
    EXPECT_EQ(darv.messages(), QStringList{"Invalid value for alpha"});

    darv.type("x\ty\n0\t6643205.5\n10\t6643215.5\n5\t6643210.5\n5.1\t6643210.5\n4.9\t6643210.5\n");
    analyse(darv, "Point alignments");
    EXPECT_EQ(table("0.1").count("\t6643210.5\t0\r\n"), 3);
    window.set("Dispersion filter", true);
    EXPECT_EQ(table("0.1"), "x\ty\tAngle\r\n");

    darv.type("x\ty\n0\t0\n40\t40\n20\t20\n20\t20\n20\t20\n");
    analyse(darv, "Point alignments");
    EXPECT_EQ(table("0.1"), "x\ty\tAngle\r\n");

    darv.type("x\ty\n0\t0\n40\t5\n20\t2\n");
    analyse(darv, "Point alignments").tab("Plot");
    EXPECT_NEAR(window.graph().scalex, window.graph().scaley, 1e-9);
    EXPECT_EQ(window.graph().xlabeltext + window.graph().ylabeltext, "xy");
}

TEST(PatternWindows, UnusableSizesAndAreasAreIgnored) {
    Darv darv;
    darv.load("pines.txt");
    OpenWindow ripley = analyse(darv, "Ripley's K");
    for (const char *area : {"365.4498", "-1"}) {
        ripley.set("Area:", area);
        ripley.press("Compute");
        ripley.tab("Numbers");
        EXPECT_EQ(ripley.cell("2.3523", "L(d)"), "4.587");
    }
    EXPECT_EQ(ripley.value("Area:"), "365.45");
    OpenWindow tree = analyse(darv, "Minimal Spanning Tree");
    EXPECT_EQ(tree.value("Mean dist:"), "0.9201");
    for (const char *bins : {"3", "2000000000"}) {
        tree.set("Bins:", bins);
        tree.press("Compute");
        tree.tab("Numbers");
        EXPECT_EQ(tree.copy().count("\r\n"), 4);
        EXPECT_EQ(tree.value("Bins:"), "3");
    }
    EXPECT_TRUE(darv.messages().isEmpty());
}

TEST(PatternWindows, LongNumbersLeaveTheMapSquare) {
    Darv darv;
    darv.load("pines.txt");
    OpenWindow window = analyse(darv, "Kernel density");
    window.press("Compute");
    window.copyImage();
    EXPECT_GT(window.graph().margins.right(), sideMargin);
    EXPECT_EQ(window.graph().width, window.graph().height);
}

TEST(PatternWindows, DensityMapKeepsRowsWithTheirNamesAndGroups) {
    Darv darv;
    darv.type("@\tBed:Group\tx\ty\nA\tp\t0\t0\nB\tq\t9\t\nC\tp\t4\t0\nD\tp\t0\t4\nE\tq\t1\t1\n");
    OpenWindow window = analyse(darv, "Kernel density");
    window.set("Radius:", "0");
    window.press("Compute");
    EXPECT_EQ(darv.messages(), QStringList{"Invalid radius value"});

    window.set("Radius:", "1");
    window.set("Convex hulls", true);
    window.set("Crop to points", true);
    window.press("Compute");
    QString names;
    for (const grobject &item : window.graph().grobjects) {
        const grdetail &detail = item.detail();
        names += detail.text;
        if (item.otyp == otype::Polygon) {
            EXPECT_EQ(std::ranges::max(detail.pointlisty), 4);
        } else if (item.otyp == otype::Matrix) {
            EXPECT_TRUE(num::isMissing(detail.matrix[20][80]));
            EXPECT_FALSE(num::isMissing(detail.matrix[80][20]));
        }
    }
    EXPECT_EQ(names, "ACDE");
    EXPECT_EQ(std::ranges::count(window.graph().grobjects, otype::Polygon, &grobject::otyp), 1);

    analyse(darv, "Kernel density");
    window.set("Data points", true);
    EXPECT_TRUE(window.graph().grobjects.empty());
}

} // namespace
