// Expected values: R's svd, and a loop of it over 40,000 permutations.
#include "ordination/datasets.h"
#include "ordination/pls.h"

using namespace ordination;

namespace {

TEST(PartialLeastSquares, Covariances) {
    num::Task task;
    const PartialLeastSquares pls = analyseBlocks(testMatrix("usarrests.txt", 4), {}, task);
    expectNear(pls.singularValues, {606.3320694, 8.0847209}, 1e-7);
    expectSizes(pls.loadings[1][1], {0.5149472, 0.8572219}, 1e-7);
    expectSizes(pls.scores[0][1], {65.393245, 3.0448023}, 1e-6);
    EXPECT_NEAR(pls.scores[0][1][1] * pls.scores[1][1][1], -65.393245 * 3.910133, 1e-4);
    EXPECT_NEAR(pls.PLScovar, 17.762831, 1e-6);
    EXPECT_TRUE(pls.p.empty());
}

TEST(PartialLeastSquares, PermutationsOfUnequalBlocksInEitherOrder) {
    const num::TarrayDD data = columnsFrom(lichens(), 1, 8);
    const num::TarrayDD exchanged =
        num::transposed(rowsInOrder(num::transposed(data), {4, 5, 6, 7, 8, 1, 2, 3}));
    for (const auto &[table, firstBlock] : {std::pair{data, 3}, {exchanged, 5}}) {
        num::Task task;
        const PartialLeastSquares pls = analyseBlocks(table, {firstBlock, true, 4999}, task);
        expectNear(pls.singularValues, {1.56510376, 0.39272535, 0.10099077}, 1e-8);
        expectNear(pls.p, {0.033, 0.945, 0.962}, 0.01);
    }
}

TEST(PartialLeastSquares, ConstantColumns) {
    const num::TarrayDD data{{1, 2, 0.1, 7}, {2, 1, 0.1, 7}, {4, 4, 0.1, 7}, {3, 9, 0.1, 7}};
    num::Task task;
    const PartialLeastSquares pls = analyseBlocks(data, {.permutations = 9}, task);
    EXPECT_FALSE(task.failed());
    EXPECT_TRUE(std::isnan(pls.percentages[1]) && std::isnan(pls.p[1]));
    analyseBlocks(data, {.correlation = true}, task);
    EXPECT_EQ(task.message(), "Zero stdev in column");
}

} // namespace
