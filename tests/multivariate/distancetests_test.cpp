#include "document/handover.h"
#include "multivariate/designs.h"
#include "multivariate/grouptests/mantel.h"
#include "multivariate/grouptests/partners.h"
#include "multivariate/grouptests/permutations.h"
#include "multivariate/grouptests/simper.h"
#include "multivariate/rowdistances.h"
#include "numerics/mtcars.h"

#include <gtest/gtest.h>

using namespace multivariate;
using enum num::SimilarityIndex;

namespace {

// p is R's from 99999 permutations, ours from 9999.
void expectTest(const PermutationTest &test, double statistic, double p) {
    EXPECT_NEAR(test.statistic, statistic, 1e-5);
    EXPECT_NEAR(test.p, p, 4 * std::sqrt(p * (1 - p) / 9999) + 1e-4);
}

PermutationTest ofPair(const num::PairwiseTests &pairs, int i, int j) {
    return {pairs.statistic(i, j), pairs.p(i, j)};
}

TEST(OneWayTests, MatchVeganFromDataAndFromAUsersMatrix) {
    num::Task task;
    const num::TarrayDD matrix = *rowDistances(dune(), {BrayCurtis}, task.random(), task);
    for (const auto &[data, id] : {std::pair(dune(), BrayCurtis), std::pair(matrix, UserDistance)}) {
        const OneWayAnosim anosim = oneWayAnosim(data, management, {{id}, 9999}, task);
        expectTest(anosim.test, 0.2578706, 0.00944);
        expectTest(ofPair(anosim.pairs, 1, 4), 0.3842593, 0.00463);
        EXPECT_NEAR(anosim.means.rwmean, 76.5465116, 1e-6);
        EXPECT_NEAR(anosim.means.rbmean, 101.0442177, 1e-6);

        const OneWayPermanova permanova = oneWayPermanova(data, management, {{id}, 9999}, task);
        expectTest(permanova.test, 2.76724, 0.00294);
        expectTest(ofPair(permanova.pairs, 4, 1), 3.42569, 0.00652);
        EXPECT_NEAR(permanova.sst, 4.2990219, 1e-7);
        EXPECT_NEAR(permanova.ssw, 2.8304301, 1e-7);
    }
}

TEST(OneWayTests, ArrangementsThatTieOnPaperCount) {
    num::Task task;
    const num::TarrayDD data{{0.1}, {0.2}, {0.3}, {0.7}, {0.8}, {0.9}};
    EXPECT_NEAR(oneWayPermanova(data, levelsInTurn(6, 2, 3), {{}, 9999}, task).test.p, 2 / 20.0, 0.012);
    EXPECT_EQ(oneWayPermanova(data, levelsInTurn(6, 2, 3), {{}, 0}, task).test.p, 1);
    const OneWayAnosim equal = oneWayAnosim({{1}, {1}, {1}, {1}}, levelsInTurn(4, 2, 2), {{}, 99}, task);
    EXPECT_EQ(equal.test.statistic, 0);
    EXPECT_EQ(equal.test.p, 1);
}

TEST(OneWayTests, PairsThatCanNotBeTestedStayEmpty) {
    num::Task task;
    const auto singles = oneWayPermanova({{1}, {2}, {4}, {9}}, {{1, 2, 3, 3}, 3}, {{}, 9}, task).pairs;
    EXPECT_TRUE(std::isnan(singles.p(1, 2)));
    EXPECT_FALSE(std::isnan(singles.p(1, 3)));

    // Four rows are too few for the covariances of four columns.
    const GroupFactor groups{{1, 1, 1, 1, 1, 1, 2, 2, 3, 3}, 3};
    const auto pairs =
        oneWayAnosim(normalTable(10, 4, task.random()), groups, {{Mahalanobis}, 9}, task).pairs;
    EXPECT_FALSE(std::isnan(pairs.p(1, 3)));
    EXPECT_TRUE(std::isnan(pairs.p(2, 3)));
    EXPECT_FALSE(task.failed());
    EXPECT_EQ(task.notices().size(), 1u);
}

TEST(Permutations, AreThoseOfOneProcessor) {
    num::Task task;
    num::Random serial;
    num::TarrayI labels{1, 2, 3, 4, 5, 6, 7};
    const auto permuted = permutedStatistics(
        1001, labels, task, [&](num::TarrayI &x) { exchangeAtRandom(x, 2, task.random()); }, std::identity());
    ASSERT_EQ(permuted.size(), 1001u);
    for (const num::TarrayI &arrangement : permuted) {
        exchangeAtRandom(labels, 2, serial);
        ASSERT_EQ(arrangement, labels);
    }
    EXPECT_EQ(task.random().ran1(), serial.ran1());
}

TEST(TwoWayAnosim, MatchesR) {
    const num::TarrayD warpbreaks{26, 30, 54, 25, 70, 52, 51, 26, 67, 18, 21, 29, 17, 12, 18, 35, 30, 36,
                                  36, 21, 24, 18, 10, 43, 28, 15, 26, 27, 14, 29, 19, 29, 31, 41, 20, 44,
                                  42, 26, 19, 16, 39, 28, 21, 39, 29, 20, 21, 24, 17, 13, 15, 15, 16, 28};
    num::Task task;
    const FactorTests tests = twoWayAnosim(
        asColumn(warpbreaks), {levelsInTurn(54, 2, 27), levelsInTurn(54, 3, 9)}, {{}, 9999}, task);
    expectTest(tests[0], 0.043381, 0.15688);
    expectTest(tests[1], 0.10648, 0.01326);

    const num::TarrayD deaths{11.7, 8.7,  15.4, 8.4,  18.1, 11.7, 24.3, 13.6, 26.9, 20.3,
                              37,   19.3, 41,   30.9, 54.6, 35.1, 66,   54.3, 71.1, 50};
    const FactorTests single = unreplicatedAnosim(
        asColumn(deaths), {levelsInTurn(20, 5, 4), levelsInTurn(20, 4, 1)}, {{}, 9999}, task);
    expectTest(single[0], 0.92525, 0.00001);
    expectTest(single[1], 0.84, 0.00005);
}

TEST(TwoWayPermanova, AdjustsEachFactorForTheOther) {
    const GroupFactor cylinders{
        {2, 2, 1, 2, 3, 2, 3, 1, 1, 2, 2, 3, 3, 3, 3, 3, 3, 1, 1, 1, 1, 3, 3, 3, 3, 1, 1, 1, 3, 2, 3, 1}, 3};
    const GroupFactor manual{
        {2, 2, 2, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2, 2, 2, 1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 2, 2}, 2};
    num::Task task;
    const TwoWayPermanova cars = twoWayPermanova(asColumn(mpg), {cylinders, manual}, {}, task);
    EXPECT_NEAR(cars.effects[0].squares, 456.40092, 1e-5);
    EXPECT_NEAR(cars.effects[1].squares, 36.76692, 1e-5);
    EXPECT_NEAR(cars.effects[2].squares, 25.43651, 1e-5);
    EXPECT_NEAR(cars.residual.squares, 239.05917, 1e-5);

    const GroupFactor use{{2, 2, 2, 2, 1, 2, 3, 3, 1, 1, 3, 2, 2, 3, 2, 3, 1, 1, 1, 1}, 3};
    const GroupFactor wet{{1, 1, 1, 1, 1, 1, 1, 2, 2, 1, 1, 2, 2, 2, 2, 2, 1, 1, 2, 2}, 2};
    const TwoWayPermanova meadows = twoWayPermanova(dune(), {use, wet}, {{BrayCurtis}, 9999}, task);
    expectTest(meadows.effects[0].test, 1.55236, 0.13325);
    expectTest(meadows.effects[1].test, 7.89714, 0.00001);
    expectTest(meadows.effects[2].test, 0.87934, 0.547);
}

TEST(TwoWayTests, RefuseDesignsThatTheyCanNotTest) {
    const auto failure = [](auto test, const num::TarrayD &values, const GroupFactor &a,
                            const GroupFactor &b) {
        num::Task task;
        test(asColumn(values), {a, b}, {{}, 9}, task);
        return task.message();
    };
    const num::TarrayD six{1, 2, 4, 8, 9, 3};
    const GroupFactor halves = levelsInTurn(6, 2, 3);
    const char *insufficient = "Insufficient group level combinations";
    EXPECT_EQ(failure(twoWayAnosim, six, levelsInTurn(6, 3, 1), halves), insufficient);
    EXPECT_EQ(failure(twoWayAnosim, six, halves, halves), insufficient);
    EXPECT_EQ(failure(twoWayAnosim, six, halves, {{1, 1, 1, 1, 1, 2}, 2}),
              "Factor B contains level(s) with only one row");
    EXPECT_EQ(failure(unreplicatedAnosim, six, {{1, 2, 2, 1, 2, 3}, 3}, halves),
              "There must be one row for each group combination");
    EXPECT_EQ(failure(twoWayPermanova, six, halves, {{1, 1, 1, 1, 2, 2}, 2}), insufficient);
    EXPECT_EQ(failure(twoWayPermanova, {1, 2, 1, 5, 7, 5}, halves, levelsInTurn(6, 2, 1)),
              "Zero within-group sum of squares");
}

TEST(Mantel, MatchesVegan) {
    const num::TarrayDD arrests = testMatrix("usarrests.txt", 4);
    const auto a = block(arrests, 1, 16, 4, 4), b = block(arrests, 1, 16, 3, 3),
               c = block(arrests, 1, 16, 1, 2);
    const std::vector<num::ChosenIndex> euclidean(3);
    num::Task task;
    expectTest(mantelTest({a, b}, euclidean, 9999, task), 0.1666301, 0.06639);
    expectTest(mantelTest({a, b, c}, euclidean, 9999, task), 0.1809118, 0.05554);
    EXPECT_EQ(mantelTest({c, b, c}, euclidean, 0, task).statistic, 0);
    mantelTest({a, num::TarrayDD(16, 2)}, euclidean, 9, task);
    EXPECT_EQ(task.message(), "Error computing matrix 2");
}

TEST(Partners, HaveTheSameRowsLeftOutOfEachTable) {
    const auto are = [](std::string_view rows) {
        num::TarrayI groups;
        for (const char row : rows) groups.push_back(row == '?' ? noGroup : row - 'a' + 1);
        return arePartners(groups, rows.find('c') == rows.npos ? 2 : 3);
    };
    for (const char *known :
         {"aaabbb", "baabab", "a?aab?bb", "ab??abab", "a?ab?bc?c", "aaa??bbb", "??aaabbb?", "a?aabbb",
          "a?a?abbb", "aaabb?b?", "ab?ab?ab", "a??ba??ba??b", "a?a?ab?b?b", "a?a?aab?b?bbcccc",
          "aaaab?b?bbc?c?cc", "???aaabbb???", "aa????bb??"})
        EXPECT_TRUE(are(known)) << known;
    for (const char *unknown : {"a?aabb?b", "a?aabbb?", "a??babab", "a?abb?cc?", "ab?baba?ab", "?ababab?",
                                "?aaabbb?", "abc?bcabca?cab?abc", "??aaaabbbb??"})
        EXPECT_FALSE(are(unknown)) << unknown;
}

TEST(Simper, MatchesVegan) {
    num::Task task;
    const Simper simper = simperContributions(dune(), management.of, {1, 2}, SimperMeasure::BrayCurtis, task);
    EXPECT_NEAR(simper.total, 62.47168629, 1e-7);
    EXPECT_EQ(simper.columns[1], 2);
    EXPECT_NEAR(simper.contributions[2], 5.266712426, 1e-8);
    const auto total = [&](const num::TarrayI &groups, SimperMeasure measure) {
        return simperContributions(dune(), management.of, groups, measure, task).total;
    };
    EXPECT_NEAR(total({1, 2, 3, 4}, SimperMeasure::BrayCurtis), 66.64172298, 1e-7);
    EXPECT_NEAR(total({1, 2}, SimperMeasure::Euclidean), 190.5555556, 1e-6);
    EXPECT_NEAR(total({1, 2}, SimperMeasure::Chord), 1.138951043, 1e-8);
    EXPECT_NEAR(total({1, 2}, SimperMeasure::Cosine), 1 - 1.138951043 / 2, 1e-8);
}

} // namespace
