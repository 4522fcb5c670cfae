#include "graphics/charts/boxplot.h"
#include "graphics/charts/charts.h"
#include "graphics/charts/histogram.h"
#include "graphics/charts/rose.h"

#include "dialogs/dialogs.h"
#include "testdata.h"

#include <gtest/gtest.h>

namespace {

using num::missing;

std::vector<std::vector<double>> corners(const grcontext &g, otype kind) {
    std::vector<std::vector<double>> result;
    for (const grobject &item : g.grobjects)
        if (item.otyp == kind) result.push_back({item.x1, item.y1, item.x2, item.y2});
    return result;
}
using Corners = std::vector<std::vector<double>>;

TEST(Charts, SymbolsByTheirSheetNames) {
    grcontext g;
    for (const char *name : {"Fill square", "Image 2", "Image 9", "fill square", ""})
        addsymbol(g, Layer::Data, black, 3, 4, QString(name));
    ASSERT_EQ(g.grobjects.size(), 2U);
    EXPECT_EQ(g.grobjects[0].otyp, otype::Filledsq);
    EXPECT_EQ(g.grobjects[1].otyp, otype::Image);
    EXPECT_EQ(g.grobjects[1].detail().symbol, 2);
}

TEST(Charts, MissingValuesAreSkippedAndBridged) {
    const num::TarrayD y{1, missing, 3};
    grcontext line;
    addindexline(line, black, y);
    EXPECT_EQ(corners(line, otype::Line), (Corners{{1, 1, 3, 3}}));

    grcontext dashed; // in one piece, so that the dashes show however close the values stand
    addindexline(dashed, black, num::TarrayD{1, missing, 3, 2}, TStrokeDash::Dash);
    ASSERT_EQ(dashed.grobjects.size(), 1U);
    EXPECT_EQ(dashed.grobjects[0].detail().pointlistx, (std::vector<double>{1, 3, 4}));

    grcontext points;
    points.flipaxes = true;
    addxypoints(points, black, num::TarrayD{1, 2, 3}, y);
    EXPECT_EQ(corners(points, otype::Dot), (Corners{{1, 1, 1, 1}, {3, 3, 3, 3}}));

    grcontext steps;
    addsteps(steps, black, num::TarrayD{1, missing, 3, 2});
    EXPECT_EQ(corners(steps, otype::Line), (Corners{{1, 1, 2, 1}, {3, 3, 4, 3}, {4, 3, 4, 2}, {4, 2, 5, 2}}));
}

TEST(Charts, BarsOfTwoSeriesStandSideBySide) {
    grcontext g;
    addbars(g, black, num::TarrayD{5}, 1, 1, 2);
    g.flipaxes = true;
    addbars(g, black, num::TarrayD{-6}, 1, 2, 2);
    EXPECT_EQ(corners(g, otype::Rec), (Corners{{0.75, 0, 1, 5}, {0, 1, -6, 1.25}}));
}

TEST(Boxplot, Quartiles) {
    for (const auto &[method, q1, median, q3] :
         {std::tuple(1, 1.25, 2.5, 3.75), std::tuple(2, 1.0, 2.0, 4.0)}) {
        grcontext g;
        num::TarrayD data{4, 2, 1, 3};
        addboxplot(g, data, {.method = method, .x = 2});
        EXPECT_EQ(corners(g, otype::Rec), (Corners{{1.75, q1, 2.25, q3}}));
        EXPECT_EQ(corners(g, otype::Line)[2], (std::vector{1.75, median, 2.25, median}));
    }
}

TEST(Boxplot, Outliers) {
    // Quartiles 3 and 9 by interpolated ranks: the fences are -6 and 18, -15 and 27.
    grcontext g;
    num::TarrayD data{1, 2, 3, 4, 5, 6, 7, 8, 9, 20, 40};
    addboxplot(g, data, {.outliers = true});
    EXPECT_EQ(corners(g, otype::Circle), (Corners{{1, 20, 1, 20}}));
    EXPECT_EQ(corners(g, otype::Star), (Corners{{1, 40, 1, 40}}));
    EXPECT_EQ(corners(g, otype::Line)[1], (std::vector{0.9, 9.0, 1.1, 9.0}));
}

TEST(Histogram, ClassesAndCurves) {
    grcontext g;
    double start = missing;
    double finish = missing;
    addhistogram(g, num::TarrayD{2, 4, 6, 8}, start, finish, {.colindex = 1, .normal = true, .kernel = true});
    EXPECT_EQ(start, 2);
    EXPECT_EQ(finish, 8);
    EXPECT_EQ(corners(g, otype::Rec), (Corners{{2, 0, 5, 2}, {5, 0, 8, 2}}));

    // R: 12 * dnorm(5, mean(d), sd(d)) and 12 * mean(dnorm(5, d, 0.9 * sd(d) * 4^-0.2)).
    ASSERT_EQ(g.grobjects.size(), 4U);
    EXPECT_NEAR(g.grobjects[2].detail().pointlisty[100], 12 * 0.1545097, 1e-6);
    EXPECT_NEAR(g.grobjects[3].detail().pointlisty[100], 1.475342, 1e-6);

    grcontext inner;
    start = 3;
    finish = 5;
    addhistogram(inner, num::TarrayD{2.9, 3, 4, 5, 5.1}, start, finish, {});
    EXPECT_EQ(corners(inner, otype::Rec), (Corners{{3, 0, 4, 1}, {4, 0, 5, 2}}));
    // The curve is that of all five values: 5 * mean(dnorm(4, d, 0.9 * sd(d) * 5^-0.2)).
    addhistogram(inner, num::TarrayD{2.9, 3, 4, 5, 5.1}, start, finish, {.kernel = true});
    EXPECT_NEAR(inner.grobjects.back().detail().pointlisty[100], 1.304920, 1e-6);

    // Measurements on the edges, as they are typed: R, hist(d, breaks = d, right = FALSE).
    grcontext edges;
    start = finish = missing;
    addhistogram(edges, num::TarrayD{0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 0.9, 1.0}, start, finish,
                 {.bins = 9});
    std::vector<double> counts;
    for (const grobject &bar : edges.grobjects) counts.push_back(bar.y2);
    EXPECT_EQ(counts, (std::vector<double>{1, 1, 1, 1, 1, 1, 1, 1, 2}));
}

// R: max(sapply(x, function(x) sum(dnorm(x, d, h)))) at steps of 0.001.
TEST(Histogram, KernelCurveKeepsItsHeightBesideAnOutlier) {
    grcontext g;
    double start = missing, finish = missing;
    addhistogram(g, num::TarrayD{1, 2, 3, 4, 5, 6, 7, 8, 9, 10'000}, start, finish,
                 {.bins = 9999, .kernel = true});
    const grdetail &curve = g.grobjects.back().detail();
    EXPECT_NEAR(std::ranges::max(curve.pointlisty), 0.967942, 0.001);
    EXPECT_LT(curve.pointlisty.size(), 500u);
}

TEST(Histogram, Defaults) {
    const num::TarrayD eruptions = testColumn("faithful.txt", 1);
    EXPECT_NEAR(kernelbandwidth(eruptions), 0.334777, 1e-6);
    EXPECT_EQ(histbins(eruptions), 6);
    EXPECT_EQ(histbins(num::TarrayD{3, 3, 3}), 2);
    num::TarrayD outlier(1000);
    for (int i = 1; i < 1000; ++i) outlier[i] = i;
    outlier[1000] = 1e15;
    EXPECT_EQ(histbins(outlier), 10000);
}

TEST(Rose, CountsAndSectors) {
    grcontext g;
    EXPECT_EQ(addrose(g, num::TarrayD{0, 90, 360, -270, 450}, {.nbins = 4, .equalarea = true}), 3);
    const std::vector<double> radii{1, std::sqrt(3), 0, 1};
    ASSERT_EQ(g.grobjects.size(), 4U);
    for (std::size_t k = 0; k < 4; ++k) EXPECT_EQ(g.grobjects[k].detail().r, radii[k]);

    // A curve of constant area follows directions that are spread evenly.
    grcontext even;
    num::TarrayD angles;
    for (int i = 0; i < 360; ++i) angles.push_back(i);
    addrose(even, angles, {.nbins = 36, .sectors = false, .kernel = true});
    const grdetail &curve = even.grobjects.at(0).detail();
    for (std::size_t j = 0; j < 50; ++j)
        EXPECT_NEAR(std::hypot(curve.pointlistx[j], curve.pointlisty[j]), 10, 0.01);
}

TEST(Rose, CountStandsInTheMiddleOfItsSector) {
    grcontext g;
    addrose(g, num::TarrayD(25, 90), {.nbins = 2, .equalarea = true, .labels = true});
    ASSERT_EQ(g.grobjects.size(), 3u);
    EXPECT_EQ(g.grobjects[0].detail().r, 5);
    EXPECT_EQ(g.grobjects[1].detail().text, "25");
    EXPECT_NEAR(g.grobjects[1].y1, 4, 1e-12);
}

TEST(Rose, KernelCurveIsTheSameInEveryDirection) {
    for (const bool axial : {false, true})
        for (const double mean : {0, 180}) {
            num::TarrayD angles;
            for (int turn = 0; turn <= (axial ? 180 : 0); turn += 180)
                for (const double deviation : {-24, -12, -6, 0, 6, 12, 24})
                    angles.push_back(std::fmod(360 + mean + turn + deviation, 360));
            grcontext g;
            addrose(g, angles, {.nbins = 36, .halfonly = axial, .sectors = false, .kernel = true});
            // R: 70 * mean(dnorm(0, d, 0.6 * sd(d) * 7^-0.2)).
            const auto [left, right] = std::ranges::minmax(g.grobjects.at(0).detail().pointlistx);
            EXPECT_NEAR(mean == 0 ? right : -left, 1.641343, 1e-6) << mean << ' ' << axial;
        }
}

} // namespace
