/*
 * Checks tests for order in a sequence: runs, Mann-Kendall trend, the timing of point events and
 * Markov chains of states. A sequence goes in as a 1-based array, or as several arrays where a
 * Markov chain has sections, and comes back as a statistic with its p. The tests that shuffle or
 * simulate take a num::Task and are compared within wide tolerances; the others take a
 * num::Context and are compared to many digits.
 */
#include "numerics/vectors.h"
#include "timeseries/fixtures.h"
#include "timeseries/mannkendall.h"
#include "timeseries/markov.h"
#include "timeseries/pointevents.h"
#include "timeseries/runs.h"

using namespace timeseries;

namespace {

TEST(Runs, ShufflingKeepsTheNumbersOfBothKinds) {
    num::TarrayD x(100);
    for (const int i : {10, 11, 12, 30, 31, 50, 51, 70, 80, 90}) x[i] = 1;
    num::Task task;
    const RunsTest test = runsTest(x, RunsOf::Signs, task);
    // The 1s form six groups with 0s around each, so 6 + 7 = 13 runs. With 10 values of one kind
    // and 90 of the other, 2 * 10 * 90 / 100 + 1 = 19 are expected.
    EXPECT_EQ(test.runs, 13);
    EXPECT_EQ(test.expected, 19);
    EXPECT_NEAR(test.pShuffled, 0.005, 0.002);
}

TEST(Runs, UpAndDownAllowForEqualValues) { // R: 200,000 shuffles
    num::Task task;
    num::TarrayD regular(60);
    for (int i = 3; i <= 60; i += 3) regular[i] = 1;
    const RunsTest test = runsTest(regular, RunsOf::Differences, task);
    // Steps between equal values count with the falls: 20 single rises and the 20 stretches before
    // them make 40 runs.
    EXPECT_EQ(test.runs, 40);
    EXPECT_NEAR(test.expected, 27.22, 0.03);
    EXPECT_NEAR(test.Z, 3.75, 0.1);
    EXPECT_LT(test.pShuffled, 0.001);

    const num::TarrayD counts{0, 1, 0, 2, 0, 0, 1, 0, 3, 1, 1, 0, 2, 0, 1, 0, 0, 1, 2, 0};
    EXPECT_NEAR(runsTest(counts, RunsOf::Differences, task).pShuffled, 0.304, 0.015);
}

TEST(Runs, AreUndefinedOnlyWhereTheirNumberCanNotVary) {
    num::Task task;
    const num::TarrayD rising{1, 2, 3, 4, 5, 6, 7, 8, 9, 10};
    EXPECT_EQ(runsTest(rising, RunsOf::Signs, task).p, num::missing);
    EXPECT_EQ(runsTest(num::TarrayD(10, 0.1), RunsOf::Differences, task).p, num::missing);
    // A single run is still informative here, since other orders would have more: (1 - 19 / 3) /
    // sqrt(131 / 90) = -4.42.
    EXPECT_DIGITS(runsTest(rising, RunsOf::Differences, task).Z, -4.420637, 6);
}

TEST(MannKendall, ShortSeriesReadTheRoundedExactDistribution) {
    num::Context context;
    // The p values are one-sided and rounded as in a table, so they can be compared exactly: 1 /
    // 24 is 0.042, and 1 / 10! is 0. A tie adds nothing to S, and the resulting 5, which four
    // different values can't give, is read as 6.
    const struct {
        num::TarrayD x;
        int S;
        double p;
    } cases[] = {{{1, 2, 3, 4}, 6, 0.042},
                 {{5, 4, 3, 2, 1}, -10, 0.0083},
                 {{1, 1, 2, 3}, 5, 0.042},
                 {{2, 4, 1, 3}, 0, 0.625},
                 {{3, 1, 2, 6, 4, 5, 10, 7, 9, 8}, 29, 0.0046},
                 {{1, 2, 3, 4, 5, 6, 7, 8, 9, 10}, 45, 0}};
    for (const auto &[x, S, p] : cases) {
        EXPECT_EQ(mannKendall(x, context).S, S);
        EXPECT_EQ(mannKendall(x, context).p, p) << S;
    }
}

TEST(MannKendall, LongSeriesAllowForTiesAndLargeCounts) {
    num::Context context;
    EXPECT_DIGITS(mannKendall(testColumn("nile.txt", 1), context).p, 3.658262922e-05, 6);
    const MannKendall rising = mannKendall(num::evenSteps(1, 100'000), context);
    // All 100000 * 99999 / 2 pairs rise, which is more than 32 bits can hold.
    EXPECT_EQ(rising.S, 4'999'950'000);
    EXPECT_DIGITS(rising.Z, 474.3333, 6);
}

// Expected: 100,000 series simulated in R.
TEST(PointEvents, SimulationsAgreeWithR) {
    num::Task task;
    const PointEventTests tests = pointEventTests(testColumn("coal.txt", 1).head(100), task);
    EXPECT_NEAR(tests.pPoissonSimulated, 0.4928, 0.015);
    EXPECT_NEAR(tests.pTrendSimulated, 0.4948, 0.015);
}

// Expected: loglin in R, with an empty diagonal.
TEST(Markov, EmbeddedChainAgreesWithR) {
    num::TarrayD classes;
    for (const double flow : testColumn("nile.txt", 1)) {
        // A flow of 950 exceeds two of the limits and is in state 2. Only changes of state are
        // kept, as an embedded chain has no transition from a state to itself.
        const double state = (flow > 780) + (flow > 900) + (flow > 1030);
        if (classes.empty() || state != classes[classes.size()]) classes.push_back(state);
    }
    num::Context context;
    const MarkovChain chain = markovChain({classes}, true, context);
    EXPECT_DIGITS(chain.chi2, 13.25382806, 8);
    EXPECT_DIGITS(chain.p, 0.02111275436, 6);
    EXPECT_DIGITS(chain.expfreq[1][2], 6.6292066485, 8);

    num::TarrayD common; // one state stands between nearly all others
    for (const char state : std::string("1213121213121231213121213121212")) common.push_back(state - '0');
    EXPECT_DIGITS(markovChain({common}, true, context).p, 0.2606249, 6);
}

TEST(PointEvents, ExpTestSuitsNoTimesInWideSteps) {
    const auto notices = [](double step) {
        num::Random random;
        num::TarrayD times(100);
        for (double &time : times) time = step * std::floor(100 * random.ran1() / step);
        std::ranges::sort(times);
        num::Task task;
        pointEventTests(times, task);
        return task.notices().size();
    };
    EXPECT_EQ(notices(2), 1); // of random times in steps of 2, all have p < 0.05
    EXPECT_EQ(notices(0.1), 0);

    num::Task task; // steps don't make events look regular
    pointEventTests(num::TarrayD{1901, 1902, 1903, 1904, 1904, 1906, 1907, 1908, 1909, 1910}, task);
    EXPECT_TRUE(task.notices().empty());
}

// Expected: the Poisson regression of the counts off the diagonal, in R.
TEST(Markov, EmbeddedChainMayHaveAStateBetweenAllOthers) {
    std::vector<num::TarrayD> sequences;
    // State 1 has 290 transitions in each direction and the others 160, so 160 + 160 - 290 = 30
    // are expected between 2 and 3, or 15 each way, and 145 in the other cells. Thus chi2 is 4 *
    // 25 / 145 + 2 * 25 / 15 = 4.023.
    const num::TarrayDD counts{{0, 150, 140}, {140, 0, 20}, {150, 10, 0}};
    // A sequence of two states holds exactly one transition, so the table is reproduced without
    // any others.
    for (int from = 1; from <= 3; ++from)
        for (int to = 1; to <= 3; ++to)
            for (int i = 0; i < counts[from][to]; ++i) sequences.push_back({double(from), double(to)});
    num::Context context;
    const MarkovChain chain = markovChain(sequences, true, context);
    EXPECT_DIGITS(chain.chi2, 4.0229885057, 8);
    EXPECT_DIGITS(chain.p, 0.04488411335, 8);
    EXPECT_DIGITS(chain.expfreq[2][3], 15, 8);
}

// Expected: chisq.test in R, and the regression above.
TEST(Markov, SectionsMayAllBeginWithTheSameState) {
    const std::vector<num::TarrayD> others{
        {1, 2, 3, 2, 4, 3}, {1, 2, 4, 3, 2}, {1, 4, 2, 3, 4, 2}, {1, 3, 4, 2, 3}};
    // A state that is never entered has an empty column, which must not count in the degrees of
    // freedom: they fall from 9 to 6, and for the embedded chain from 5 to 3.
    const struct {
        num::TarrayD section;
        bool embedded;
        double chi2, p;
    } cases[] = {{{1, 3, 2, 1, 3}, false, 11.03666667, 0.2732039970},
                 {{1, 3, 2, 1, 3}, true, 2.152545897, 0.8276601341},
                 {{1, 3, 2, 4, 3}, false, 8.891666667, 0.1797629558}, // 1 is never entered
                 {{1, 3, 2, 4, 3}, true, 0.2483962982, 0.9694223679}};
    for (const auto &[section, embedded, chi2, p] : cases) {
        std::vector<num::TarrayD> sections = others;
        sections.push_back(section);
        num::Context context;
        const MarkovChain chain = markovChain(sections, embedded, context);
        EXPECT_DIGITS(chain.chi2, chi2, 8);
        EXPECT_DIGITS(chain.p, p, 8);
    }
}

TEST(Markov, TransitionsStayWithinTheirSequences) {
    num::Context context;
    const MarkovChain chain = markovChain({{1, 2, 1, 2}, {2, 1}}, true, context);
    // Joining the sequences would add a transition from 2 to 2. With two states and an empty
    // diagonal there is nothing left to test, so p is NaN.
    EXPECT_EQ(chain.obsfreq, (num::TarrayDD{{0, 2}, {2, 0}}));
    EXPECT_TRUE(std::isnan(chain.p));
}

} // namespace
