#include "numerics/vectors.h"
#include "ordination/datasets.h"
#include "ordination/seriation.h"

using namespace ordination;

namespace {

// Expected values: the same in R, with 3000 random tables.
TEST(Seriation, Constrained) {
    num::Task task({num::Random(), num::ClockRandom(1)});
    const Seriation seriation = seriate(dune(), true, task);
    EXPECT_NEAR(seriation.dcrit, 0.367537, 1e-6);
    EXPECT_EQ(seriation.columns, num::numbersUpTo(30));
    EXPECT_EQ(seriation.table, rowsInOrder(dune(), seriation.rows));
    EXPECT_EQ(seriation.rows[1], 17);
    EXPECT_EQ(seriation.rows[20], 11);
    ASSERT_TRUE(seriation.test);
    EXPECT_NEAR(seriation.test->mean, 0.3794, 0.005);
    EXPECT_NEAR(seriation.test->stdev, 0.0097, 0.003);
}

TEST(Seriation, UnconstrainedFindsTheBand) {
    const double gap = num::missing;
    num::Task task;
    const Seriation seriation =
        seriate({{0, 1, 0, 0.5, 0}, {gap, -1, 0, 0, 0}, {1, 0, 1, 0, 0}, {0, 0, 0, 2, 1}, {0, 3, 1, 0, 0}},
                false, task);
    EXPECT_EQ(seriation.dcrit, 1);
    EXPECT_EQ(seriation.rows, (num::TarrayI{3, 5, 1, 4, 2}));
    EXPECT_EQ(seriation.columns, (num::TarrayI{1, 3, 2, 4, 5}));
    EXPECT_FALSE(seriation.test);
}

TEST(Seriation, NothingToShuffle) {
    num::Task task;
    const SeriationTest test = *seriate({{1, 1, 1}, {0, 1, 0}}, true, task).test;
    EXPECT_EQ(test.z, 0);
    EXPECT_EQ(test.p, 1);
}

} // namespace
