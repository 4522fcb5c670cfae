#include "multivariate/designs.h"
#include "multivariate/grouptests/boxm.h"
#include "multivariate/grouptests/manova.h"
#include "multivariate/grouptests/normality.h"
#include "multivariate/grouptests/pairedhotelling.h"
#include "numerics/statistics/centring.h"
#include "numerics/statistics/descriptive.h"

#include <gtest/gtest.h>

#include <complex>
#include <numeric>

using namespace multivariate;

namespace {

num::TarrayDD iris() { return testMatrix("iris.txt", 4); }
const num::TarrayI species = levelsInTurn(150, 3, 50).of;

num::TarrayDD irisProportions() {
    num::TarrayDD table = iris();
    for (int i = 1; i <= table.rows(); ++i)
        for (const double total = num::total(table[i]); double &value : table[i]) value /= total;
    return table;
}

// Skulls of one size, about one centre, turned to the first.
num::TarrayDD gorillaShapes() {
    using Point = std::complex<double>;
    const num::TarrayDD skulls = testMatrix("gorillas.txt", 16);
    const int landmarks = skulls.columns() / 2;
    num::TarrayDD shapes(skulls.rows(), skulls.columns());
    std::vector<Point> first;
    for (int i = 1; i <= skulls.rows(); ++i) {
        std::vector<Point> shape;
        for (int k = 1; k <= landmarks; ++k) shape.emplace_back(skulls[i][2 * k - 1], skulls[i][2 * k]);
        const Point centre = std::accumulate(shape.begin(), shape.end(), Point()) / double(landmarks);
        double squares = 0;
        for (Point &point : shape) squares += std::norm(point -= centre);
        if (i == 1) first = shape;
        Point turn = 0;
        for (int k = 0; k < landmarks; ++k) turn += std::conj(shape[k]) * first[k];
        turn /= std::abs(turn) * std::sqrt(squares);
        for (int k = 1; k <= landmarks; ++k) {
            const Point point = shape[k - 1] * turn;
            shapes[i][2 * k - 1] = point.real();
            shapes[i][2 * k] = point.imag();
        }
    }
    return shapes;
}

TEST(BoxM, MatchesRInAnyUnits) {
    num::TarrayDD data = iris();
    for (int pass = 0; pass < 2; ++pass) {
        num::Task task;
        const BoxM test = boxMTest(data, species, 3, task);
        EXPECT_NEAR(test.m, 146.6632, 1e-4);
        EXPECT_NEAR(test.f, 7.0453, 1e-4);
        EXPECT_EQ(test.df1, 20);
        EXPECT_EQ(test.monteCarloP, 1 / 2000.0);
        num::scaleColumns(data, {1e-60, 1e-60, 1e-50, 1e4});
    }
}

TEST(BoxM, MatchesRWithGroupsOfUnequalSize) {
    num::TarrayI groups;
    for (const double cylinders : testColumn("mtcars.txt", 4)) groups.push_back(int(cylinders) / 2 - 1);
    num::Task task;
    const BoxM test = boxMTest(testMatrix("mtcars.txt", 3), groups, 3, task);
    EXPECT_NEAR(test.m, 27.9432917, 1e-6);
    EXPECT_NEAR(test.df2, 1895.023476, 1e-5);
    EXPECT_NEAR(test.p, 0.02765254464, 1e-8);
}

TEST(BoxM, SingularGroups) {
    num::Task proportions, fewRows, shuffled;
    boxMTest(irisProportions(), species, 3, proportions);
    EXPECT_EQ(proportions.message(), "Singular covariance matrix");
    boxMTest(block(iris(), 51, 58, 1, 4), levelsInTurn(8, 2, 4).of, 2, fewRows);
    EXPECT_EQ(fewRows.message(), "Singular covariance matrix");

    const BoxM test =
        boxMTest({{0, 0}, {0, 1}, {1, 0}, {0, 2}, {3, 1}, {2, 5}}, levelsInTurn(6, 2, 3).of, 2, shuffled);
    EXPECT_FALSE(shuffled.failed());
    EXPECT_NEAR(test.monteCarloP, 0.7, 0.03); // 14 of the 20 arrangements, 2 of them singular
}

TEST(MultivariateNormality, MatchesR) {
    const struct {
        num::TarrayDD data;
        int groups;
        double b1p, b2p;
    } cases[] = {{block(iris(), 1, 50, 1, 4), 1, 2.89860909, 25.48676498},
                 {iris(), 3, 1.248613551, 27.344842801},
                 {block(dune(), 1, 20, 1, 9), 1, 61.4296732, 95.3696628}};
    num::Task task;
    for (const auto &[data, groups, b1p, b2p] : cases) {
        const MultivariateNormality tests = multivariateNormality(data, species, groups, task);
        EXPECT_NEAR(tests.b1p, b1p, 1e-7);
        EXPECT_NEAR(tests.b2p, b2p, 1e-7);
    }
    EXPECT_EQ(task.notices(),
              std::vector<std::string>{"Kurtosis: p is unreliable; trust the omnibus test"}); // dune
    // Doornik and Hansen's own example.
    EXPECT_NEAR(multivariateNormality(cases[0].data, {}, 1, task).omnibus.statistic, 24.4145, 1e-4);
    EXPECT_NEAR(multivariateNormality(testMatrix("mtcars.txt", 3), {}, 1, task).omnibus.p, 4.767477888e-4,
                1e-10);
}

// The shapes have 12 dimensions but fill 13; with more than 3 axes of 30 rows, or more than 12 of any number,
// the tests reject too many normal samples.
TEST(MultivariateNormality, AdvisesAsManyAxesAsItCanTest) {
    const num::TarrayDD shapes = gorillaShapes();
    num::TarrayDD manyShapes(40 * shapes.rows(), shapes.columns());
    for (int i = 1; i <= manyShapes.rows(); ++i)
        std::ranges::copy(shapes[(i - 1) % shapes.rows() + 1], manyShapes[i].begin());
    for (const auto &[data, axes] : {std::pair(irisProportions(), "3"), {shapes, "3"}, {manyShapes, "11"}}) {
        num::Task task;
        multivariateNormality(data, {}, 1, task);
        EXPECT_EQ(task.message(), "Data do not have full rank. Suggest run test on PCA scores, first "
                                      + std::string(axes) + " axes");
    }
}

TEST(MultivariateNormality, TellsWhatItCanNotTest) {
    num::Task constant, few;
    multivariateNormality({{0.1, 1}, {0.1, 2}, {0.1, 4}, {0.1, 9}}, {}, 1, constant);
    EXPECT_EQ(constant.message(), "Data contains column with zero variance");
    EXPECT_TRUE(std::isnan(multivariateNormality(block(iris(), 1, 6, 1, 2), {}, 1, few).omnibus.p));
    EXPECT_EQ(few.notices(), (std::vector<std::string>{"Kurtosis: p is unreliable", "Omnibus test failed"}));
}

TEST(Manova, MatchesRAlsoWithColumnsThatCarryNothing) {
    const num::TarrayDD measured = iris();
    num::TarrayDD wider(150, 6);
    for (int i = 1; i <= 150; ++i) {
        std::ranges::copy(measured[i], wider[i].begin());
        wider[i][5] = num::total(measured[i]) / 3;
        wider[i][6] = 0.1;
    }
    for (const auto &[data, constraints] :
         {std::pair(measured, 0), std::pair(wider, 2), std::pair(wider, 0)}) {
        num::Task task;
        const auto [wilks, pillai, pairs] = manovaTests(groupSeparation(data, species, 3, constraints, task));
        EXPECT_NEAR(wilks.lambda, 0.02343863065, 1e-10);
        EXPECT_NEAR(wilks.f, 199.1453435, 1e-6);
        EXPECT_NEAR(wilks.p / 1.365005833e-112, 1, 1e-6);
        EXPECT_NEAR(pillai.f, 53.46648878, 1e-7);
        EXPECT_NEAR(pillai.p / 9.742162719e-53, 1, 1e-6);
        EXPECT_NEAR(pairs.statistic(2, 3), 17.20106643, 1e-7);
        EXPECT_NEAR(pairs.p(2, 3) / 7.173032987e-34, 1, 1e-6);
    }
}

// R's manova and mahalanobis of x %*% eigen(solve(diag(diag(S)) + m %o% m, S))$vectors[, 1:4], where S is
// cov(x) and m colMeans(x) / 2. With totals of 100, without silica: F = 25.774.
TEST(Manova, LeavesOutInexactTotalsOfPercentagesInAnyUnits) {
    num::TarrayDD rocks{
        {70.78, 17.06, 6.31, 5.47, 0.13},   {61.78, 19.03, 9.07, 9.17, 0.18},
        {65.62, 18.18, 8.26, 5.98, 0.13},   {68.91, 18.21, 7.04, 5.83, 0.14},
        {56.00, 19.44, 11.86, 11.07, 0.24}, {57.22, 17.99, 11.74, 11.40, 0.32},
        {65.06, 18.23, 8.63, 6.75, 0.22},   {61.46, 19.39, 10.41, 8.49, 0.28},
        {74.16, 18.09, 4.23, 3.56, 0.15},   {68.69, 17.14, 7.82, 5.77, 0.21}}; // MnO comes last
    for (const double unit : {1.0, 1e4, 1e-20}) {
        num::scaleColumns(rocks, {1, 1, 1, 1, unit});
        num::Task task;
        const auto [wilks, pillai, pairs] =
            manovaTests(groupSeparation(rocks, levelsInTurn(10, 2, 5).of, 2, 1, task));
        EXPECT_NEAR(wilks.f, 25.7746453037, 1e-7) << unit;
        EXPECT_NEAR(pillai.p, 0.00155722797384, 1e-12) << unit;
        EXPECT_NEAR(pairs.statistic(1, 2), 65.9830919774, 1e-7) << unit;
    }
}

// R's manova as above, with m at most 20 * sqrt(diag(S)). In the tangent space: F = 2.0642.
TEST(Manova, LeavesOutWhatFittingFixesInLandmarks) {
    num::TarrayDD shapes = gorillaShapes();
    for (const double unit : {1.0, 1e-4, 1e7}) {
        num::scaleColumns(shapes, num::TarrayD(16, unit));
        num::Task task;
        const auto tests = manovaTests(groupSeparation(shapes, levelsInTurn(30, 3, 5).of, 3, 4, task));
        EXPECT_NEAR(tests.wilks.f, 2.06603841306, 1e-7) << unit;
        EXPECT_NEAR(tests.wilks.p, 0.0278371620896, 1e-9) << unit;
    }
}

// Normalised Fourier coefficients have such columns.
TEST(Manova, LeavesOutWhatIsZeroButForRounding) {
    num::TarrayDD data = iris();
    for (int i = 1; i <= data.rows(); ++i) data[i][4] = i % 7 * 1e-17;
    num::Task task;
    EXPECT_NEAR(manovaTests(groupSeparation(data, species, 3, 1, task)).wilks.f,
                manovaTests(groupSeparation(block(data, 1, 150, 1, 3), species, 3, 0, task)).wilks.f, 1e-7);
}

TEST(Manova, DegenerateGroups) {
    num::Task singular, equal;
    const num::TarrayI halves{1, 1, 2, 2};
    groupSeparation({{1, 0}, {2, 0}, {4, 1}, {7, 1}}, halves, 2, 0, singular);
    EXPECT_EQ(singular.message(), "Singular covariance matrix");
    const GroupSeparation none =
        groupSeparation({{0.1, 0.3}, {0.5, 0.3}, {0.3, 0.1}, {0.3, 0.5}}, halves, 2, 0, equal);
    EXPECT_EQ(equal.notices(), std::vector<std::string>{"MANOVA failed"});
    EXPECT_EQ(manovaTests(none).wilks.lambda, 1);
}

TEST(PairedHotelling, MatchesR) {
    num::Task task;
    const PairedHotelling apart =
        pairedHotelling(block(iris(), 51, 60, 1, 4), block(iris(), 101, 110, 1, 4), task);
    EXPECT_NEAR(apart.t2, 171.6625882, 1e-6);
    EXPECT_NEAR(apart.p, 0.00047604, 1e-8);
    EXPECT_EQ(apart.exactP, 2 / 1024.0);
    EXPECT_EQ(pairedHotelling(block(iris(), 51, 60, 1, 2), block(iris(), 61, 70, 1, 2), task).exactP,
              532 / 1024.0);
    EXPECT_FALSE(pairedHotelling(block(iris(), 1, 17, 1, 2), block(iris(), 61, 77, 1, 2), task).exactP);

    // With the last sign changed the first column is constant: 2 of the 16 arrangements, and 2 as observed.
    const auto singular = pairedHotelling({{1, 5}, {1, 6}, {1, 8}, {-1, 7}}, num::TarrayDD(4, 2), task);
    EXPECT_EQ(singular.exactP, 4 / 16.0);
    EXPECT_FALSE(task.failed());
    pairedHotelling({{1.1, 5}, {2.1, 6}, {7.1, 8}}, {{1, 0}, {2, 0}, {7, 0}}, task);
    EXPECT_TRUE(task.failed());
}

} // namespace
