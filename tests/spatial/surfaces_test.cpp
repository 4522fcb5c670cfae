// Expected values: R with gstat, solve and the formulas of Cliff and Ord, on MASS::topo.
#include "harness/darv.h"
#include "spatial/surfaces/gridding.h"
#include "spatial/surfaces/moran.h"
#include "testdata.h"

#include <gtest/gtest.h>

using namespace spatial;

namespace {

// GoogleTest builds a new fixture for each test, so a context that failed in one test does not
// reach the next. The data are the 52 points of the file, with x, y and height in its first three
// columns.
class Surfaces : public testing::Test {
protected:
    const PointPattern points = patternOf(testColumn("topo.txt", 1), testColumn("topo.txt", 2));
    const num::TarrayD z = testColumn("topo.txt", 3);
    num::Context context;
};

// A test may call this again after typing new data and go on with the window it got the first
// time.
OpenWindow analyse(Darv &darv, const char *command) {
    return darv.choose("Geometry", "Points with z values (2D+z)", command);
}

TEST_F(Surfaces, MoransI) {
    const MoranCorrelogram correlogram = moranCorrelogram(points, z, 10, context);
    const std::pair<int, LagClass> cases[] = {{0, {5, 0.344222051, 2.573819822, 0.7003951554}},
                                              {1, {115, 0.9514260396, 0.8608354908, 0.1312373895}},
                                              {4, {228, 3.327632713, -0.07574859112, 0.07797926978}},
                                              {9, {12, 7.393883278, 0.015254361, 0.4374911563}}};
    for (const auto &[k, expected] : cases) {
        EXPECT_EQ(correlogram.classes[k].pairs, expected.pairs);
        EXPECT_NEAR(correlogram.classes[k].distance, expected.distance, 1e-8);
        EXPECT_NEAR(correlogram.classes[k].I, expected.I, 1e-8);
        EXPECT_NEAR(correlogram.classes[k].bincrit, expected.bincrit, 1e-8);
    }
    // The counts add up to 1326 = 52 * 51 / 2, so each pair of points is counted once.
    EXPECT_EQ(correlogram.histogram, (num::TarrayD{6, 130, 186, 221, 239, 230, 181, 99, 26, 8}));
}

// On a transect of 21 points, lag k has 21 - k pairs, and every other lag lies on a limit.
TEST_F(Surfaces, EqualDistancesShareAClassInAnyUnit) {
    // Steps of 0.1 and 0.3 have no exact binary form, and the large origin costs further digits.
    // Distances that should be equal then differ in their last bits, and without a tolerance those
    // on a limit would scatter over two classes.
    for (const auto &[origin, step] : {std::pair{0.0, 1.0}, {0.0, 0.1}, {612345.6, 0.3}}) {
        PointPattern transect;
        for (int i = 0; i <= 20; ++i) transect.push_back({origin + i * step, 0});
        // Any 21 values would do, as the checks look at pair counts and distances, not at the
        // heights.
        const num::Values values = z.head(21);
        const MoranCorrelogram correlogram = moranCorrelogram(transect, values, 10, context);
        const num::Semivariogram bins = residualSemivariogram(transect, values, 10, context);
        for (int k = 1; k < 10; ++k) {
            // The class width is 20 / 10 = 2, and class k takes the lags 2k - 1, on its lower
            // limit, and 2k. These have 22 - 2k and 21 - 2k pairs; for k = 1 that is 20 + 19 = 39.
            EXPECT_EQ(correlogram.classes[k].pairs, 43 - 4 * k) << step;
            // The bins of the semivariogram start at 0 instead of being centred, so bin k + 1
            // holds the lags 2k and 2k + 1. For k = 1 there are 19 pairs at lag 2 and 18 at lag 3,
            // which gives 2 + 18 / 37 = 2.486.
            const double meanLag = 2 * k + (20.0 - 2 * k) / (41 - 4 * k);
            EXPECT_NEAR(bins.bindvec[k + 1] / step, meanLag, 1e-6) << step;
        }
    }
}

// On a lattice, where many neighbours are equally near.
TEST(ManyPoints, HaveTheNeighboursAndPairsThatTryingAllFinds) {
    // The lattice has 25 columns and 24 rows. Its many ties in distance show whether a faster
    // search picks the same neighbours as a full sort.
    num::Random random;
    PointPattern points;
    num::TarrayD z;
    for (int i = 0; i < 600; ++i) {
        points.push_back({i % 25 * 1.0, i / 25 * 1.0});
        z.push_back(random.gasdev());
    }
    const num::TarrayD residuals = TrendPlane(points, z).residuals(points, z);
    num::Context context;
    // The method and the neighbourhood keep their defaults, which the check below takes to be
    // inverse distance weighting with 10 neighbours.
    const GriddedSurface surface =
        gridSurface(points, z, {.rows = 9, .columns = 8, .crossValidate = true}, context);
    // The slow reference: sorts the distances to all points, takes the ten nearest and adds their
    // weighted residuals to the trend plane. Pairs sort by distance and then by number, so among
    // equally near points the lower number wins. Numbers count from 1, hence 0 leaves nobody out.
    // The place must not coincide with a point that is counted, as its weight is 1 / distance.
    const auto average = [&](const num::Point &at, int leftOut) {
        std::vector<std::pair<double, int>> others;
        for (int k = 1; k <= z.size(); ++k)
            if (k != leftOut) others.emplace_back(distanceBetween(at, points[k - 1]), k);
        std::ranges::sort(others);
        double sum = 0, weights = 0;
        for (int k = 0; k < 10; ++k) {
            sum += residuals[others[k].second] / others[k].first;
            weights += 1 / others[k].first;
        }
        return TrendPlane(points, z)(at) + sum / weights;
    };
    for (int i = 1; i <= 9; ++i)
        for (int j = 1; j <= 8; ++j)
            EXPECT_NEAR(surface.grd[i][j], average({surface.grid.x(j), surface.grid.y(i)}, 0), 1e-12);
    // Cross-validation leaves point k out of the neighbours, but the trend plane and the residuals
    // still come from all points.
    for (int k = 1; k <= z.size(); ++k) EXPECT_NEAR(surface.arrzjack[k], average(points[k - 1], k), 1e-12);

    // The numbers passed to the distance function count from 1, while the point pattern counts
    // from 0.
    const num::VariogramPairs pairs = num::variogramPairs(
        residuals, [&](int i, int j) { return distanceBetween(points[i - 1], points[j - 1]); });
    const num::Semivariogram all = num::calcbins(pairs, 12),
                             found = residualSemivariogram(points, z, 12, context);
    // Counts and the largest distance must match exactly; the sums may be added in another order,
    // so the means get a tolerance.
    EXPECT_EQ(found.counts, all.counts);
    EXPECT_EQ(found.maxxsemi, all.maxxsemi);
    for (int k = 1; k <= 12; ++k) EXPECT_NEAR(found.binsvec[k], all.binsvec[k], 1e-12);
}

TEST_F(Surfaces, TwoPointsAtOnePlaceNeedANugget) {
    num::TarrayD values = z;
    values.push_back(0);
    // Each point is doubled in turn, because whether equal rows in the equations are noticed can
    // depend on rounding and on their position.
    for (const num::Point &twice : PointPattern(points)) {
        PointPattern all = points;
        all.push_back(twice);
        // Uses a context of its own, since the expected failures would otherwise stay in the one
        // of the fixture.
        const auto fails = [&](GriddingMethod method, double nugget = 0) {
            num::Context own;
            gridSurface(all, values,
                        {method, 2, 2, false, 10, {num::VariogramShape::Spherical, nugget, 2700, 6}}, own);
            // Ties the message to the failure in both directions: no other reason may make the
            // method fail, and success leaves no such message.
            EXPECT_EQ(own.message().starts_with("Two points lie at the same place"), own.failed());
            return own.failed();
        };
        EXPECT_TRUE(fails(GriddingMethod::ThinPlateSpline));
        EXPECT_TRUE(fails(GriddingMethod::Multiquadric));
        EXPECT_TRUE(fails(GriddingMethod::Kriging));
        // The nugget makes the rows of the two points differ on the diagonal, so the equations
        // have a solution again.
        EXPECT_FALSE(fails(GriddingMethod::Kriging, 300));
    }
}

TEST_F(Surfaces, InterpolatorsAlsoFarFromTheOrigin) {
    using enum GriddingMethod;
    // The value and the error are those at row 4, column 3, and the mean square is that of
    // cross-validation. The error stays 0 where the method gives none.
    const struct {
        GriddingMethod method;
        num::VariogramModel model;
        double value, error, meanSquare;
    } cases[] = {
        {InverseDistance, {}, 829.366349, 0, 1115.725},
        {ThinPlateSpline, {}, 826.9831404, 0, 498.82},
        {Multiquadric, {}, 825.9986379, 0, 539.16},
        {Kriging, {num::VariogramShape::Spherical, 0, 2743.7, 6.6207}, 825.964221, 18.39812014, 563.4585},
        {Kriging, {num::VariogramShape::Exponential, 300, 2000, 2}, 827.0442564, 30.23532626, 620.6426},
    };
    // Shifting the points must not change the results. Squares of northings reach 4e13, so a fit
    // on raw coordinates would lose the digits that the tolerance of 1e-6 asks for.
    PointPattern inUtm = points;
    for (num::Point &point : inUtm) point = {point.x + 600'000, point.y + 6'600'000};
    for (const PointPattern &places : {points, inUtm})
        for (const auto &c : cases) {
            SCOPED_TRACE(c.value);
            // A neighbourhood of 52 takes in the whole data set, as the reference values do.
            const GriddedSurface surface =
                gridSurface(places, z, {c.method, 7, 9, true, 52, c.model}, context);
            ASSERT_FALSE(context.failed());
            EXPECT_NEAR(surface.grd[4][3], c.value, 1e-6);
            // The variances are read for kriging alone; the other methods need not fill them.
            EXPECT_NEAR(c.method == Kriging ? surface.varians[4][3] : 0, c.error, 1e-6);
            EXPECT_NEAR(surface.meanSquaredError, c.meanSquare, 0.005);
        }
    // With the default method and neighbourhood the node gets 826.98, against 829.37 from inverse
    // distances to all 52 points.
    EXPECT_NEAR(gridSurface(points, z, {.rows = 7, .columns = 9}, context).grd[4][3], 826.9798567, 1e-6);
}

TEST_F(Surfaces, DegeneratePoints) {
    const num::TarrayD values{1, 2, 6, 3};
    // The points lie on y = 3x, where a plane has no unique slope. The trend then falls back to
    // the mean, (1 + 2 + 6 + 3) / 4 = 3, wherever it is asked for.
    const PointPattern line{{0.1, 0.3}, {0.2, 0.6}, {0.3, 0.9}, {0.7, 2.1}};
    EXPECT_EQ(TrendPlane(line, values)({5, 1}), 3);

    const PointPattern twice{{0, 0}, {1, 0}, {0, 1}, {1, 0}}, nearlyLine{{0, 0}, {1, 0}, {3, 0}, {1, 1}};
    const auto fails = [&](const PointPattern &places, GriddingMethod method, bool crossValidate) {
        num::Context own;
        gridSurface(places, values, {method, 3, 3, crossValidate, 4, {.scale = 1}}, own);
        return own.failed();
    };
    // Most slopes in sevenths are rounded, so the points lie on their line only to the last bits.
    // A determinant compared with exactly 0 could let some of these through.
    for (int slope = 1; slope < 20; ++slope) {
        PointPattern turned = line;
        for (num::Point &point : turned) point.y = point.x * slope / 7;
        EXPECT_TRUE(fails(turned, GriddingMethod::ThinPlateSpline, false)) << slope;
        EXPECT_TRUE(fails(turned, GriddingMethod::Multiquadric, false)) << slope;
    }
    EXPECT_TRUE(fails(twice, GriddingMethod::Multiquadric, false));
    EXPECT_TRUE(fails(twice, GriddingMethod::Kriging, false));
    // When one of the two points at (1, 0) is left out, its twin lies at distance 0, and the
    // weighting has to cope with that.
    EXPECT_FALSE(fails(twice, GriddingMethod::InverseDistance, true));
    gridSurface(twice, values, {GriddingMethod::Kriging, 3, 3, true, 4, {.nugget = 0.1, .scale = 1}},
                context);
    EXPECT_FALSE(context.failed());
    EXPECT_FALSE(fails(nearlyLine, GriddingMethod::ThinPlateSpline, false));
    // The four points span a plane, but leaving out (1, 1) puts the other three on one line, so
    // cross-validation fails where the grid alone succeeds.
    EXPECT_TRUE(fails(nearlyLine, GriddingMethod::ThinPlateSpline, true));
}

TEST(SurfaceWindows, AutocorrelationOfFewOrEqualValues) {
    Darv darv;
    darv.type("x\ty\tz\n0\t0\t1\n1\t0\t2\n4\t0\t6\n");
    OpenWindow window = analyse(darv, "Spatial autocorrelation");
    window.set("Bins:", "3");
    // The refused number leaves the three classes in place, as the table below shows.
    window.set("Bins:", "2000000000");
    // Reading the messages also empties the list, so later checks in a test see new ones alone.
    EXPECT_EQ(darv.messages(), QStringList{"Invalid numerical value"});
    window.tab("Numbers");
    // The mean is 3 and the squared deviations add up to 14. The pair at distance 1 gives 3 * (-2
    // * -1) / 14 = 0.42857, the one at distance 3 gives 3 * (-1 * 3) / 14 = -0.64286. The class
    // width is 4 / 3, so the pair at distance 4 lies beyond the last class, and the first class is
    // empty and shows zeros.
    EXPECT_EQ(window.copy(), "Lag class\tAverage dist.\tMoran I\tp<0.05 critical\r\n"
                             "1\t0\t0\t0\r\n2\t1\t0.42857\t1\r\n3\t3\t-0.64286\t1\r\n");

    // Equal values have no variance to divide by. The value 0.1 is chosen because three of them do
    // not add up to exactly 0.3, so a computed variance need not be exactly 0.
    darv.type("x\ty\tz\n0\t0\t0.1\n1\t0\t0.1\n4\t0\t0.1\n");
    analyse(darv, "Spatial autocorrelation");
    EXPECT_EQ(window.cell("2", "Moran I"), "NA");

    // Both points lie at one place, so the largest distance, and with it the class width, is 0.
    darv.type("x\ty\tz\n1\t1\t1\n1\t1\t2\n");
    analyse(darv, "Spatial autocorrelation");
    window.set("Distance counts", true);
    EXPECT_EQ(darv.messages(), QStringList{"No spread in data"});
}

TEST(SurfaceWindows, ACroppedMapHasTheColoursOfWhatIsSeen) {
    Darv darv;
    darv.type("x\ty\tz\n0\t0\t0\n1\t1\t1\n2\t2\t2\n3\t3.1\t3\n"); // their hull is a sliver
    OpenWindow window = analyse(darv, "Gridding");
    window.set("Thin-plate spline", true);
    window.press("Compute");
    window.tab("Plot");
    const grcontext &g = window.graph();
    // Must be computed before cropping, as the graph is held by reference and changes with the
    // window.
    const double whole = g.colorscalemax - g.colorscalemin;
    window.set("Crop to points", true);
    double lowest = 1e9, highest = -1e9;
    const num::TarrayDD &map = g.grobjects.front().detail().matrix;
    // Matrices count from 1, and nodes outside the hull are marked as missing.
    for (int i = 1; i <= map.rows(); ++i)
        for (const double value : map[i])
            if (!num::isMissing(value)) {
                lowest = std::min(lowest, value);
                highest = std::max(highest, value);
            }
    EXPECT_EQ(g.colorscalemin, lowest);
    EXPECT_EQ(g.colorscalemax, highest);
    EXPECT_LT(highest - lowest, whole);
}

TEST(SurfaceWindows, KrigingWarnsOfANegativeNugget) {
    Darv darv;
    darv.load("topo.txt");
    OpenWindow window = analyse(darv, "Gridding");
    window.set("Nugget:", "-100");
    window.press("Compute"); // inverse distances have no use for it
    EXPECT_EQ(window.notes(), QStringList());
    window.set("Kriging", true);
    window.press("Compute");
    EXPECT_TRUE(window.notes().join(u'|').startsWith("The nugget is negative"));
}

TEST(SurfaceWindows, KrigingNamesTheNuggetWhereTheGaussianModelNeedsOne) {
    Darv darv;
    darv.load("topo.txt");
    OpenWindow window = analyse(darv, "Gridding");
    window.set("Kriging", true);
    window.set("Model:", "Gaussian");
    window.press("Compute");
    // With the starting range the Gaussian equations are too nearly singular to solve, which is a
    // message and not a note, as there is no map to annotate.
    EXPECT_EQ(darv.messages(),
              QStringList("The equations of this model can't be solved: set a larger nugget"));
    window.set("Range:", "2"); // the map leaves the range of the heights by 0.7 of it
    window.press("Compute");
    EXPECT_EQ(window.notes(), QStringList("The map runs far beyond the data: set a larger nugget"));
    // The two cases put the limit of the warning between 0.4 and 0.7 of the range of the heights.
    window.set("Nugget:", "3"); // by 0.02 to 0.4 of it
    window.press("Compute");
    EXPECT_EQ(window.notes(), QStringList());
}

TEST(SurfaceWindows, KrigingNamesItsModelWhenAnotherWaits) {
    Darv darv;
    darv.load("topo.txt");
    OpenWindow window = analyse(darv, "Gridding");
    window.press("Compute");
    window.set("Nugget:", "5"); // inverse distances have no use for it
    EXPECT_EQ(window.notes(), QStringList());
    window.set("Kriging", true);
    window.press("Compute");
    // A setting of the display does not make the computed results out of date.
    window.set("Distance counts", true);
    EXPECT_EQ(window.notes(), QStringList());
    window.set("Nugget:", "7");
    window.set("Model:", "Gaussian");
    // The note gives the old values of the two fields that were changed, and leaves out the scale
    // and range, which still hold.
    EXPECT_EQ(window.notes(), QStringList("These results were made with Model Spherical, Nugget 5"));
    window.press("Compute");
    EXPECT_EQ(window.notes(), QStringList());
}

TEST(SurfaceWindows, KrigingSaysThatItsModelWasNotFitted) {
    Darv darv;
    darv.load("topo.txt");
    OpenWindow window = analyse(darv, "Gridding");
    const auto notesOf = [&](const char *method) {
        window.set(method, true);
        window.press("Compute");
        window.tab("Plot");
        return window.notes().join(u'|');
    };
    EXPECT_EQ(notesOf("Multiquadric"), "");
    const QString notFitted = notesOf("Kriging");
    EXPECT_TRUE(notFitted.startsWith("The semivariogram was not fitted"));
    window.press("Optimize");
    EXPECT_EQ(notesOf("Kriging"), "");
    // Opening the analysis again discards the fit, so the note about it returns.
    analyse(darv, "Gridding");
    EXPECT_EQ(notesOf("Kriging"), notFitted);
}

TEST(SurfaceWindows, KrigingWithTheStartingModel) {
    Darv darv;
    darv.load("topo.txt");
    OpenWindow window = analyse(darv, "Gridding");
    // These are the parameters of the first kriging case above, so the window must arrive at the
    // same surface, error and mean square.
    EXPECT_EQ(window.value("Scale:"), "2743.7");
    EXPECT_EQ(window.value("Range:"), "6.6207");
    window.set("Kriging", true);
    window.set("Rows:", "7");
    window.set("Columns:", "9");
    window.set("Cross-validate (jackknife)", true);
    window.press("Compute");
    EXPECT_EQ(window.value("Mean squared error:"), "563.46");

    // The cell is the node at y = 3.1, the middle one of seven rows, and x = 1.6225, the third of
    // nine columns.
    const auto atNode = [&window] {
        window.tab("Numbers");
        return window.cell("3.1", "1.6225").toDouble();
    };
    EXPECT_NEAR(atNode(), 825.964, 0.001);
    window.set("Std. error", true);
    EXPECT_NEAR(atNode(), 18.398, 0.001);
    window.set("Crop to points", true);
    window.tab("Numbers");
    // The last node lies in the margin around the points, outside their hull.
    EXPECT_EQ(window.cell("6.355", "6.505"), "?");

    // The standard error was chosen before, but this method has none, so the table must go back to
    // the heights.
    window.set("Multiquadric", true);
    window.set("Cross-validate (jackknife)", false);
    window.press("Compute");
    EXPECT_FALSE(window.isEnabled("Std. error"));
    EXPECT_NEAR(atNode(), 825.999, 0.001);
    EXPECT_EQ(window.value("Mean squared error:"), "N/A");
    EXPECT_EQ(window.cell("1", "Cross val"), "");
}

TEST(SurfaceWindows, RefusedFieldsKeepTheGridButAFailedMethodAndNewDataClearIt) {
    Darv darv;
    // Row B has no z and is dropped, which leaves four points. D and E share a place, with z = 6
    // and 3.
    darv.type("@\tx\ty\tz\nA\t0\t0\t1\nB\t5\t5\t\nC\t1\t0\t2\nD\t0\t1\t6\nE\t0\t1\t3\n");
    OpenWindow window = analyse(darv, "Gridding");
    window.set("Cross-validate (jackknife)", true);
    window.press("Compute");
    // Puts a valid text back after the refusal, so that the next call meets one bad field at a
    // time.
    const auto refused = [&](const char *field, const char *text, const char *valid) {
        window.set(field, text);
        window.press("Compute");
        window.set(field, valid);
        return darv.messages();
    };
    EXPECT_EQ(refused("Rows:", "1", "5"), QStringList{"Invalid numerical value"});
    EXPECT_EQ(refused("Columns:", "2000000000", "5"), QStringList{"Invalid numerical value"});
    // Five neighbours are refused because there are four complete rows.
    EXPECT_EQ(refused("Neighbourhood:", "5", "4"), QStringList{"Invalid neighbourhood value"});
    window.tab("Cross validation");
    // The first grid survived the refusals. D is estimated without itself, and E at distance 0
    // gives its own value, 3.
    EXPECT_NEAR(window.cell("D", "Cross val").toDouble(), 3, 1e-12);

    // The spline fails on the two points at one place, and the old grid must not remain under the
    // new method. The semivariogram stays, as it depends on the data and not on the method.
    window.set("Thin-plate spline", true);
    window.press("Compute");
    EXPECT_EQ(darv.messages().size(), 1);
    window.tab("Cross validation");
    EXPECT_FALSE(window.copy().contains("D"));
    window.tab("Semivariogram");
    EXPECT_FALSE(window.graph().grobjects.empty());
    // Fills the table again, so that the next check shows that opening the analysis clears it.
    window.set("Inverse distance weighting", true);
    window.press("Compute");
    window.tab("Cross validation");

    analyse(darv, "Gridding");
    EXPECT_FALSE(window.copy().contains("D"));
    window.set("Data points", true);
    EXPECT_TRUE(window.graph().grobjects.empty());
}

} // namespace
