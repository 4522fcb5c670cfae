// Expected values from R: cor.test, lm, and all 5040 orders for the permutation tests.
#include "univariate/correlation/correlation.h"
#include "univariate/examples.h"

using namespace univariate;

namespace {

using num::missing;
using num::TarrayD;
using num::TarrayDD;
using enum CorrelationKind;

// Sets the columns side by side in one matrix, because correlateColumns reports by pairs of its
// columns. The first column fixes the number of rows, so the others need at least as many values.
CorrelationTable correlate(const std::vector<TarrayD> &columns, CorrelationKind kind, bool permute = false) {
    TarrayDD data(columns[0].size(), int(columns.size()));
    // The vector counts from 0 but TarrayD and TarrayDD from 1, hence j - 1 for the vector alone.
    for (int j = 1; j <= data.columns(); ++j)
        for (int i = 1; i <= data.rows(); ++i) data[i][j] = columns[std::size_t(j - 1)][i];
    num::Task task;
    return correlateColumns(data, kind, permute, task);
}

std::vector<double> pair(const CorrelationTable &table, int i = 1, int j = 2) {
    return {table.tests.statistic(i, j), table.tests.p(i, j)};
}

TEST(Correlation, StatisticsInAnyUnit) {
    const struct {
        CorrelationKind kind;
        double statistic, p;
    } cases[] = {{pearson, -0.1747159, 0.3388683},
                 {partial, -0.1747159, 0.3388683},
                 {spearmanRs, -0.2254012, 0.2148388},
                 {kendall, -0.1419881, 0.2558956}};
    TarrayD times = cars(carTime), weights = cars(carWeight);
    // A coefficient has no unit, so a variance 1e-24 times as large must not be taken for zero.
    for (double &time : times) time *= 1e-12;
    // Row 33 has a weight but no time. The expected values are those of the 32 complete rows, so
    // the weight 9 must drop out with it.
    times.push_back(missing);
    weights.push_back(9);
    for (const auto &[kind, statistic, p] : cases) {
        EXPECT_TRUE(agree(pair(correlate({times, weights}, kind)), {statistic, p}));
        // 0.1 has no exact binary form, so the mean of 33 copies may be off by rounding; the
        // column must still count as constant.
        EXPECT_TRUE(agree(pair(correlate({weights, TarrayD(33, 0.1)}, kind)), {undefined, undefined}));
    }
}

TEST(Correlation, PermutationsAgreeWithAllOrders) {
    const TarrayD x{1.1, 2.3, 2.3, 4, 5.2, 7, 9.5}, y{5, 7, 4, 4, 6, 1, 2};
    // Each p is a share of the 7! = 5040 orders, such as 772 / 5040 = 0.1531746 for spearmanRs.
    const std::pair<CorrelationKind, double> cases[] = {
        {pearson, 0.0880952}, {spearmanRs, 0.1531746}, {spearmanD, 0.1523810}, {kendall, 0.225}};
    for (const auto &[kind, p] : cases) {
        // Column 3 repeats x, so pair 2, 3 is pair 1, 2 turned round and has the same expected p.
        const CorrelationTable table = correlate({x, y, x}, kind, true);
        EXPECT_NEAR(table.permuted.p(1, 2), p, 0.015);
        EXPECT_NEAR(table.permuted.p(2, 3), p, 0.015);
        // Exact equality: the permuted p of a pair may not depend on the other columns in the
        // table, nor change from run to run.
        EXPECT_EQ(table.permuted.p(1, 2), correlate({x, y}, kind, true).permuted.p(1, 2));
    }
    EXPECT_TRUE(agree(pair(correlate({x, y}, spearmanRs)), {-0.6090909, 0.1531746}));
    // The coefficient stays rs when spearmanD is tested, and it comes from mean ranks: -16.75 /
    // 27.5 = -0.60909. The short formula 1 - 6 * 88.5 / 336 gives -0.580, as it ignores the ties.
    EXPECT_TRUE(agree({correlate({x, y}, spearmanD).coefficients[1][2]}, {-0.6090909}));
}

TEST(Correlation, Partial) {
    EXPECT_TRUE(
        agree(pair(correlate({cars(carWeight), cars(carTime), cars(carMpg), cars(carCylinders)}, partial)),
              {0.5821914, 0.0007376808}));

    // The third column is the sum of the first two: given all three, or two of them, nothing is left of it.
    TarrayD sum = cars(carWeight);
    const TarrayD times = cars(carTime);
    for (int i = 1; i <= sum.size(); ++i) sum[i] += times[i];
    const CorrelationTable singular =
        correlate({cars(carWeight), times, sum, cars(carMpg), cars(carGears)}, partial);
    // With the sum held fixed, time falls by as much as weight rises, which makes pair 1, 2
    // exactly -1. Pair 1, 4 is given times and sum, which together fix the weight.
    EXPECT_TRUE(agree(
        {singular.tests.statistic(1, 2), singular.tests.statistic(1, 4), singular.tests.statistic(4, 5)},
        {-1, undefined, undefined}));
}

TEST(Correlation, Polyserial) { // the likelihood written out and given to optimize
    EXPECT_TRUE(agree(pair(correlate({cars(carMpg), cars(carGears)}, polyserial)), {0.5250212, 0.003779905}));
    EXPECT_TRUE(
        agree(pair(correlate({cars(carTime), cars(carCylinders)}, polyserial)), {-0.6793728, 0.0002162218}));
    // Classes that follow the values without overlap push the estimate towards 1, so only a lower
    // bound is checked.
    EXPECT_GT(pair(correlate({{1, 2, 3, 4, 5, 6}, {0, 0, 1, 1, 2, 2}}, polyserial))[0], 0.95);
    // Codes with a fraction, codes with a negative number and wide gaps, and a single class must
    // all give undefined results.
    for (const TarrayD &codes : {TarrayD{1, 1.5, 2}, TarrayD{-1, 5, 100}, TarrayD{2, 2, 2}})
        EXPECT_TRUE(agree(pair(correlate({{1, 3, 2}, codes}, polyserial)), {undefined, undefined}));
}

} // namespace
