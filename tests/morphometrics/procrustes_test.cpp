#include "document/tables.h"
#include "morphometrics/landmarks/procrustes.h"
#include "morphometrics/landmarks/shapespace.h"
#include "morphometrics/landmarks/turnedlandmarks.h"
#include "numerics/fitting/multivariateregression.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/resampling/random.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"
#include "testdata.h"

#include <gtest/gtest.h>

#include <complex>

using namespace morphometrics;

using num::TarrayDD;

namespace {

constexpr char wrongNumber[] = "Wrong number of columns. A size column must not be selected";

Tmyarray wholeOf(const Sheet &sheet) {
    QString message;
    return *getarray(sheet, Selection::ofRows(sheet, firstDataRow, sheet.rowCount() - 1), false, message);
}

TarrayDD fitted(TarrayDD shapes, int dimensions, bool majorAxis = true) {
    num::Context context;
    standardiseShapes(shapes, dimensions);
    EXPECT_TRUE(superimpose(shapes, dimensions, majorAxis, context));
    return shapes;
}

double distance(const TarrayDD &shapes, int a, int b) {
    double sum = 0;
    for (int j = 1; j <= shapes.columns(); ++j) sum += std::pow(shapes[a][j] - shapes[b][j], 2);
    return std::sqrt(sum);
}

TarrayDD scoresIn3D(const TarrayDD &shapes, num::Context &context) {
    return shapeSpaceScores(shapes, 3, context);
}

// Of a regression on the order of the rows.
auto testOfTrend(const TarrayDD &shapes) {
    TarrayDD values(shapes.rows(), 1 + shapes.columns());
    for (int i = 1; i <= shapes.rows(); ++i) {
        values[i][1] = i;
        std::ranges::copy(shapes[i], &values[i][2]);
    }
    num::Context context;
    return num::regressOnFirstColumn(values, context, scoresIn3D).test;
}

// Five landmarks with noise, each specimen turned at random.
TarrayDD noisySpecimens(int n, num::Random &random) {
    const num::TarrayD mean{0, 0, 0, 3, 0, 0, 0, 2, 0, 0, 0, 1, 2, 2, 1};
    TarrayDD shapes(n, mean.size());
    for (int i = 1; i <= n; ++i) {
        for (int j = 1; j <= mean.size(); ++j) shapes[i][j] = mean[j] + 0.1 * random.gasdev();
        for (int axis = 0; axis < 3; ++axis) {
            const std::complex<double> turn = std::polar(1.0, 7 * random.ran1());
            for (int l = 1; l <= mean.size(); l += 3) {
                double &a = shapes[i][l + axis], &b = shapes[i][l + (axis + 1) % 3];
                const std::complex<double> turned = std::complex(a, b) * turn;
                a = turned.real(), b = turned.imag();
            }
        }
    }
    return shapes;
}

bool isRightHanded(num::Values shape) {
    TarrayDD edges(3, 3);
    for (int l = 1; l <= 3; ++l)
        for (int axis = 1; axis <= 3; ++axis) edges[l][axis] = shape[3 * l + axis] - shape[axis];
    return num::determinant(edges) > 0;
}

// shapes::procGPA, scaled to a mean squared size of 1
TEST(Procrustes, GivesTheDistancesOfTheExactFit) {
    EXPECT_NEAR(distance(fitted(testMatrix("gorillas.txt", 16), 2), 1, 2), 0.0644017, 3e-4);
    const TarrayDD macaques = fitted(testMatrix("macaques.txt", 21), 3);
    EXPECT_NEAR(distance(macaques, 1, 2), 0.1218398, 1e-6);
    EXPECT_NEAR(distance(macaques, 1, 4), 0.0807730, 1e-6);
}

TEST(Procrustes, KeepsTheHandOfTheFirstSpecimenAndReflectsTheOthers) {
    num::Random random;
    for (int run = 1; run <= 20; ++run) {
        TarrayDD shapes = noisySpecimens(8, random);
        for (int z = 3; z <= shapes.columns(); z += 3) shapes[5][z] *= -1;
        shapes = fitted(shapes, 3, run % 2 == 0);
        for (int i = 1; i <= shapes.rows(); ++i) ASSERT_TRUE(isRightHanded(shapes[i])) << run << " " << i;
    }
}

TEST(Procrustes, LeavesNoTrendInTheOrderOfTheRows) {
    constexpr int samples = 40, n = 50;
    num::Random random;
    int rejected = 0;
    for (int sample = 1; sample <= samples; ++sample) {
        const TarrayDD shapes = fitted(noisySpecimens(n, random), 3);
        const auto test = testOfTrend(shapes);
        ASSERT_TRUE(test);
        ASSERT_EQ(test->df1, 3 * 5 - 7);
        rejected += test->p < 0.05;
    }
    EXPECT_LE(rejected, 6); // 2 are expected
}

TEST(ShapeSpace, HasTheDirectionsInWhichShapesDiffer) {
    num::Random random;
    num::Context context;
    const auto scores = [&](const TarrayDD &of) { return scoresIn3D(of, context); };
    const auto firstHalf = [](const TarrayDD &of) { return num::rowsInOrder(of, num::numbersUpTo(30)); };
    TarrayDD specimens = noisySpecimens(60, random);
    specimens[1][1] += 6; // digitised wrongly
    for (int i = 31; i <= 60; ++i)
        for (int x = 1; x <= 15; x += 3) specimens[i][x] *= 1.3; // another species
    const TarrayDD shapes = fitted(specimens, 3);
    EXPECT_EQ(scores(shapes).columns(), 3 * 5 - 7);
    EXPECT_EQ(scores(firstHalf(shapes)).columns(), 3 * 5 - 7);

    const auto rounded = [](TarrayDD of) {
        for (double &x : num::allValues(of)) x = std::round(1e5 * x) / 1e5;
        return of;
    };
    const TarrayDD gorillas = fitted(testMatrix("gorillas.txt", 16), 2);
    EXPECT_EQ(scores(rounded(shapes)).columns(), 3 * 5 - 7);
    EXPECT_EQ(shapeSpaceScores(rounded(gorillas), 2, context).columns(), 2 * 8 - 4);

    TarrayDD spreading = noisySpecimens(60, random);
    for (int i = 1; i <= 60; ++i)
        for (double &x : spreading[i]) x += 0.006 * i * random.gasdev();
    spreading = fitted(spreading, 3);
    EXPECT_NEAR(testOfTrend(rounded(spreading))->p, testOfTrend(spreading)->p, 0.01);

    TarrayDD halfway(60, 18); // a sixth landmark between the first two
    for (int i = 1; i <= 60; ++i) {
        std::ranges::copy(shapes[i], &halfway[i][1]);
        for (int axis = 1; axis <= 3; ++axis)
            halfway[i][15 + axis] = (shapes[i][axis] + shapes[i][3 + axis]) / 2;
    }
    EXPECT_EQ(scores(rounded(fitted(halfway, 3))).columns(), 3 * 5 - 7);

    TarrayDD sized = shapes;
    for (int i = 1; i <= sized.rows(); ++i) {
        const double size = 1 + 0.002 * random.gasdev();
        for (double &x : sized[i]) x *= size;
    }
    EXPECT_EQ(scores(sized).columns(), 3 * 5 - 6);

    const TarrayDD warps = num::columnsFrom(scores(shapes), 1, 6); // their mean is 0, but not that of a half
    EXPECT_EQ(scores(warps).columns(), 6);
    EXPECT_EQ(scores(firstHalf(warps)).columns(), 6);

    TarrayDD binary(30, 4);
    for (double &x : num::allValues(binary)) x = random.gasdev() > 0;
    EXPECT_EQ(scores(binary).columns(), 4);
}

TEST(Procrustes, WritesTheFitOrSaysWhyNot) {
    const struct {
        const char *before;
        ProcrustesOptions options;
        const char *after;
    } cases[] = {
        {"0 0 3 4 / 1 1 7 9",
         {.majorAxis = false},
         "-0.4242641 -0.5656854 0.4242641 0.5656854 / -0.4242641 -0.5656854 0.4242641 0.5656854"},
        {"0 0 3 4 / 1 1 7 9",
         {.majorAxis = false, .keepSize = true, .sizeColumn = true},
         "3.535534 -1.5 -2 1.5 2 / 7.071068 -3 -4 3 4"},
        {"0 0 3 4", {}, "At least 2 rows and columns required"},
        {"0 0 3 4 / 1 1 7 9", {.dimensions = 3}, wrongNumber},
        {"0 0 3 4 / 1 ? 7 9", {}, "Missing coordinate in row 2"},
        {"0 0 3 4 1 1 / 0.1 0.7 0.1 0.7 0.1 0.7", {}, "Zero centroid size in row 2"},
        {"1 0 2 0 1 0 0 0 2 0 / 1 0 0 0 0 0 0 0 2 0 / 0 0 2 0 1 0 0 0 2 0 / "
         "0 0 0 0 0 0 0 0 2 0 / 0 0 2 0 0 0 0 0 0 0 / 1 0 2 0 2 0 1 0 0 0",
         {},
         "The specimens are too unlike to be fitted"},
        {"-1e308 0 1e308 4 / 1 1 7 9", {}, beyondNumbers},
    };
    for (const auto &c : cases) {
        const Sheet sheet = table(c.before);
        EXPECT_EQ(tableText(procrustes(sheet, wholeOf(sheet), c.options)), c.after) << c.before;
    }
}

TEST(TurnedLandmarks, TurnAboutTheCommonCentreThenFlip) {
    using enum LandmarkFlip;
    const struct {
        const char *before;
        double degrees;
        LandmarkFlip flip;
        const char *after;
    } cases[] = {
        {"1 1 5 1 / 1 3 5 3", 0, None, "-2 -1 2 -1 / -2 1 2 1"},
        {"1 1 5 1", 90, None, "0 -2 0 2"},
        {"1 1 5 1", 30, TopBottom, "-1.732051 1 1.732051 -1"},
        {"1 1 5 3", 180, LeftRight, "-2 1 2 -1"},
        {"9 1 1 5 3", 0, None, wrongNumber},
        {"1 1 / 2 _", 0, None, "Missing coordinate in row 2"},
    };
    for (const auto &c : cases) {
        const Sheet sheet = table(c.before);
        EXPECT_EQ(tableText(turnedLandmarks(sheet, wholeOf(sheet), c.degrees, c.flip)), c.after) << c.before;
    }
}

} // namespace
