/*
 * Tests two uniform generators, the deviates derived from one of them, and random tables with
 * fixed margins. Random starts from a fixed state when default constructed, ClockRandom can be
 * given a seed, and copies of either carry the whole state; many checks copy a generator and see
 * whether both continue alike. Distributions are judged by moments or frequencies of large
 * samples.
 */
#include "numerics/resampling/random.h"

#include <gtest/gtest.h>

#include <numeric>

using num::ClockRandom;
using num::Random;
using num::TarrayI;

namespace {

// A change of the start value or the recurrence would alter every result computed from Random, so
// its first numbers are pinned.
TEST(Random, TheProgramsSequenceNeverChanges) {
    Random random;
    EXPECT_NEAR(random.ran1(), 0.3422988, 5e-8);
    EXPECT_NEAR(random.ran1(), 0.4940778, 5e-8);
    EXPECT_NEAR(random.ran1(), 0.9651006, 5e-8);
}

TEST(Random, DrawsStayInRange) {
    Random random;
    ClockRandom clock;
    for (int i = 0; i < 100000; ++i) {
        const double u = random.ran1(), v = clock.uniform();
        ASSERT_TRUE(u > 0 && u <= 0.9999999);
        ASSERT_TRUE(v >= 0 && v < 1);
        const int a = random.upTo(3), b = clock.upTo(3);
        ASSERT_TRUE(a >= 1 && a <= 3 && b >= 1 && b <= 3);
    }
}

TEST(Random, ClockSeededGeneratorFollowsItsRecurrence) {
    ClockRandom random(100);
    // The product needs 64 bits before it is reduced: 13477581301 modulo 2^32 is 592679413, so the
    // first number is about 0.138.
    const std::uint32_t first = (100ull * 134775813 + 1) % (1ull << 32);
    EXPECT_EQ(random.uniform(), first / 4294967296.0);
    const std::uint32_t second = (std::uint64_t(first) * 134775813 + 1) % (1ull << 32);
    // upTo consumes one step of the same sequence and maps [0, 1) to 1 to 10 by truncation.
    EXPECT_EQ(random.upTo(10), 1 + int(second / 4294967296.0 * 10));
}

template <class Generator, class Draw> void expectSkippingIsDrawing(Generator random, Draw draw) {
    for (int draws : {0, 1, 2, 1000, 65537}) {
        Generator skipped = random;
        skipped.skip(draws);
        for (int i = 0; i < draws; ++i) draw(random);
        // One further draw from each copy agrees only if skipping left the same state as drawing.
        EXPECT_EQ(draw(skipped), draw(random)) << draws;
    }
}

TEST(Random, SkippingIsDrawing) {
    expectSkippingIsDrawing(Random(), [](Random &random) { return random.ran1(); });
    expectSkippingIsDrawing(ClockRandom(7), [](ClockRandom &random) { return random.uniform(); });
}

TEST(Random, BranchesDiffer) {
    Random random;
    Random first = random.branch(), second = random.branch();
    EXPECT_NE(first.ran1(), second.ran1());
}

template <class Draw> void expectMoments(double mean, double variance, Draw draw) {
    const int n = 200000;
    double sum = 0, squares = 0;
    for (int i = 0; i < n; ++i) {
        const double x = draw();
        sum += x;
        squares += (x - mean) * (x - mean);
    }
    const double deviation = std::sqrt(variance / n);
    // Four standard errors of the mean: with variance 1 and 200000 draws this allows about 0.009.
    EXPECT_NEAR(sum / n, mean, 4 * deviation);
    EXPECT_NEAR(squares / n, variance, 0.03 * variance);
}

TEST(Random, DeviatesHaveTheirMoments) {
    Random random;
    expectMoments(0, 1, [&] { return random.gasdev(); });
    // A gamma deviate of a whole order has that order as both its mean and its variance.
    for (int order : {1, 5, 6, 40}) expectMoments(order, order, [&] { return random.gamdev(order); });
    EXPECT_EQ(random.gamdev(0), 0);
}

TEST(Random, NormalDeviatesComeInPairs) {
    Random random;
    // The first call produces two deviates and stores the second, which the copies made next
    // inherit.
    random.gasdev();
    Random kept = random, dropped = random;
    dropped.resetgasdev();
    kept.gasdev();
    EXPECT_EQ(kept.ran1(), random.ran1()); // the second of a pair needs no draw
    // random still holds the stored deviate, while dropped had to draw a new pair.
    EXPECT_NE(dropped.gasdev(), random.gasdev());
}

TEST(RandomTables, RefuseUnusableTotals) {
    const auto fault = [](TarrayI rows, TarrayI columns) {
        return num::RandomTables(std::move(rows), std::move(columns)).ifault();
    };
    // The codes stand for fewer than two rows, fewer than two columns, an empty row, an empty
    // column and too large a total, here 30001; 0 means usable.
    EXPECT_EQ(fault({4}, {2, 2}), 1);
    EXPECT_EQ(fault({2, 2}, {4}), 2);
    EXPECT_EQ(fault({4, 0}, {2, 2}), 3);
    EXPECT_EQ(fault({2, 2}, {4, 0}), 4);
    EXPECT_EQ(fault({30000, 1}, {30000, 1}), 5);
    EXPECT_EQ(fault({2, 2}, {1, 3}), 0);
}

TEST(RandomTables, KeepTheirTotals) {
    // Both margins sum to 50, as they must for a table to exist; the row with total 1 has room for
    // a single count.
    const TarrayI rows{12, 1, 30, 7}, columns{20, 5, 25};
    num::RandomTables tables(rows, columns);
    ClockRandom random(1);
    for (int k = 0; k < 1000; ++k) {
        const num::TarrayII &table = tables.rcont2(random);
        for (int i = 1; i <= 4; ++i) {
            ASSERT_EQ(std::accumulate(table[i].begin(), table[i].end(), 0), rows[i]);
            for (int count : table[i]) ASSERT_GE(count, 0);
        }
        for (int j = 1; j <= 3; ++j) {
            const TarrayI column = table.column(j);
            ASSERT_EQ(std::accumulate(column.begin(), column.end(), 0), columns[j]);
        }
    }
}

TEST(RandomTables, CellsAreHypergeometric) {
    num::RandomTables tables({5, 7}, {4, 8});
    ClockRandom random(1);
    const int n = 200000;
    // The first cell ranges from 0 to 4, the smaller of its margins 5 and 4, and is counted at
    // index 1 + cell.
    TarrayI counts(5);
    for (int k = 0; k < n; ++k) ++counts[1 + tables.rcont2(random)[1][1]];
    const double expected[] = {0.0707071, 0.3535354, 0.4242424, 0.1414141,
                               0.0101010}; // R: dhyper(0:4, 5, 7, 4)
    // The largest standard error is about 0.0011, so 0.005 leaves more than four of them.
    for (int k = 0; k <= 4; ++k) EXPECT_NEAR(counts[k + 1] / double(n), expected[k], 0.005);
}

} // namespace
