// Expected values from R: aov, TukeyHSD, car::Anova, car::leveneTest, oneway.test, kruskal.test,
// pairwise.wilcox.test, friedman.test.
#include "univariate/anova/ancova.h"
#include "univariate/anova/friedman.h"
#include "univariate/anova/kruskal.h"
#include "univariate/anova/repeatedmeasures.h"
#include "univariate/correlation/intraclass.h"
#include "univariate/examples.h"

using namespace univariate;

namespace {

using num::TarrayD;
using num::TarrayDD;

SampleValues weightsByCylinders() {
    return {carsWith(6, carWeight), carsWith(4, carWeight), carsWith(8, carWeight)};
}

std::vector<double> line(const VarianceSource &source) {
    return {source.squares, double(source.df), source.f, source.p};
}

// In the order of their first rows.
num::TarrayI levelsOf(const TarrayD &column) {
    TarrayD seen;
    num::TarrayI levels;
    for (double value : column) {
        levels.push_back(1 + int(std::find(seen.begin(), seen.end(), value) - seen.begin()));
        if (levels[levels.size()] > seen.size()) seen.push_back(value);
    }
    return levels;
}

TarrayDD shifted(TarrayDD table, double by) {
    for (int i = 1; i <= table.rows(); ++i)
        for (double &value : table[i]) value += by;
    return table;
}

const TarrayDD additive{{0.1, 0.4, 0.1}, {0.7, 1.0, 0.7}, {2.3, 2.6, 2.3}};

TEST(OneWay, UnequalSamples) {
    num::Task task;
    const OneWayAnova anova = analyseOneWay(weightsByCylinders(), task);
    EXPECT_TRUE(agree(line(anova.between), {18.1757846, 2, 22.91139, 1.0747e-06}));
    EXPECT_TRUE(agree({anova.levene.fromMeans, anova.levene.fromMedians}, {0.2665482, 0.6119665}));
    EXPECT_TRUE(agree({anova.welch.f, anova.welch.df, anova.welch.p}, {20.24946, 18.97383, 1.963107e-05}));
    EXPECT_TRUE(agree({anova.tukey.p[1][2], anova.tukey.p[3][1]}, {0.02787774, 0.01386296}));
    EXPECT_NEAR(anova.lundP[1][2], 0.02788, 3e-4);
    // By hand from R's mean squares 9.087892 and 0.396654.
    EXPECT_TRUE(agree({anova.groupVariance, anova.icc, anova.omega2}, {0.845348, 0.680633, 0.577963}));
}

TEST(OneWay, TukeysSmallestProbabilitiesKeepTheirDigits) { // for two means it is the t test: 2 * pt(-t, df)
    EXPECT_TRUE(agree({compareMeans({0, 51}, {2, 51}, 2, {100, 100}).p}, {5.992126e-17}));
}

TEST(OneWay, PermutationsThatTieCountWhateverTheOrigin) { // 6 of the 90 divisions are as extreme
    for (double origin : {0.0, 1e8}) {
        SampleValues samples{{0.1, 0.2}, {0.4, 0.7}, {1.1, 1.3}};
        for (TarrayD &sample : samples)
            for (double &value : sample) value += origin;
        num::Task task;
        const OneWayAnova anova = analyseOneWay(samples, task);
        EXPECT_NEAR(anova.permutationp, 6.0 / 90, 0.003);
        EXPECT_TRUE(agree({anova.levene.fromMeans, anova.levene.fromMedians}, {undefined, undefined}));
    }
}

TEST(OneWay, RankTests) {
    num::Task task;
    const KruskalWallis test = kruskal(weightsByCylinders(), task);
    EXPECT_TRUE(agree({test.corrected, test.p}, {22.80669, 1.115811e-05}));
    EXPECT_TRUE(agree({test.mannWhitney.p(1, 2), test.mannWhitney.p(2, 3)}, {0.006559778, 3.564503e-05}));

    const KruskalWallis two = kruskal({{1, 2, 2, 5}, {2, 6, 7}}, task); // Dunn's z is then the root of H
    EXPECT_TRUE(agree({std::pow(two.dunn.statistic(1, 2), 2), two.dunn.p(1, 2)}, {two.corrected, two.p}));

    const KruskalWallis tied = kruskal({{3, 3}, {3, 3, 3}}, task);
    EXPECT_TRUE(agree({tied.corrected, tied.p, tied.dunn.p(1, 2), tied.mannWhitney.statistic(1, 2),
                       tied.mannWhitney.p(1, 2)},
                      {undefined, undefined, undefined, 3, 1}));
}

TEST(TwoWay, UnequalCellsGetSumsOfTypeTwo) {
    num::Task task;
    const TwoFactorData data{cars(carMpg), levelsOf(cars(carCylinders)), levelsOf(cars(carManual))};
    const TwoWayAnova anova = twoanova(data, TwoWayModel::fixed, task);
    EXPECT_TRUE(agree(line(anova.a), {456.4009, 2, 24.81901, 9.3547e-07}));
    EXPECT_TRUE(agree(line(anova.b), {36.76692, 1, 3.99876, 0.056084}));
    EXPECT_TRUE(agree(line(anova.interaction), {25.43651, 2, 1.38323, 0.268614}));
    EXPECT_TRUE(agree({anova.levelsOfA.q[1][3], anova.levelsOfA.p[1][3]}, {4.677757, 0.007503718}));
    ASSERT_EQ(anova.cells.size(), 9);
    EXPECT_TRUE(agree({anova.cells[2].q, anova.cells[2].p}, {5.172515, 0.009157215})); // as among 5 means
    EXPECT_FALSE(twoanova(data, TwoWayModel::random, task).components);
    EXPECT_FALSE(anova.orthogonal);
    const TwoFactorData proportional{{1, 2, 3, 5, 8, 4, 6, 7, 9, 1, 2, 4}, // 2 and 4 in each level of a
                                     {1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 2},
                                     {1, 1, 2, 2, 2, 2, 1, 1, 2, 2, 2, 2}};
    EXPECT_TRUE(twoanova(proportional, TwoWayModel::fixed, task).orthogonal);
}

TEST(TwoWay, NestedSubgroupsNeedNeitherOrderNorEqualNumbers) {
    num::Task task;
    const TwoFactorData data{cars(carMpg), levelsOf(cars(carCylinders)), levelsOf(cars(carGears))};
    EXPECT_TRUE(twoanova(data, TwoWayModel::fixed, task).emptyCells);
    const TwoWayAnova anova = twoanova(data, TwoWayModel::nested, task);
    EXPECT_TRUE(agree({anova.a.squares, anova.a.f}, {824.7846, 412.3923 / 6.4285195}));
    EXPECT_TRUE(agree(line(anova.b), {32.1426, 5, 0.57329, 0.71978}));
    EXPECT_EQ(anova.within.df, 24);
}

TEST(RowsByColumns, RoundingDecidesNothing) {
    for (double origin : {0.0, 1e8}) {
        const RowsByColumns anova = analyseRowsByColumns(shifted(deathRates, origin));
        EXPECT_TRUE(agree(line(anova.rows), {6288.497, 4, 135.3539, 7.1405e-10}));
        EXPECT_TRUE(agree(line(anova.columns), {797.316, 3, 22.88195, 2.9730e-05}));
        EXPECT_TRUE(agree({anova.error.squares}, {139.379}));
        EXPECT_EQ(analyseRowsByColumns(shifted(additive, origin)).error.squares, 0);
    }
}

TEST(Repeated, OneWay) {
    num::Task task;
    const RepeatedAnova anova = analyseRepeated(deathRates, task);
    EXPECT_TRUE(agree({anova.treatments.f, anova.tukey.p[1][2], anova.levene.fromMedians},
                      {22.88195, 0.01954011, 0.933565}));

    const RepeatedAnova exact = analyseRepeated(additive, task);
    EXPECT_TRUE(agree({exact.treatments.f, exact.treatments.p, exact.tukey.p[1][2], exact.tukey.q[1][3],
                       exact.tukey.p[1][3]},
                      {undefined, undefined, undefined, 0, 1}));
    EXPECT_EQ(analyseRepeated({{1, 1}, {2, 2}, {4, 4}}, task).treatments.p, 1);
}

TEST(Repeated, TwoWay) {
    TwoFactorData data{{1, 1.8, 1.4, 3.8, 3.1, 2,   3.1, 3.3, 3.8, 2.9, 5.3, 4.2,
                        3, 1.4, 5.3, 4.2, 4.8, 5.7, 5.4, 5.2, 6.1, 6,   5.9, 3.8},
                       {},
                       {}};
    num::TarrayI subjects;
    for (int i = 0; i < 24; ++i) {
        data.a.push_back(1 + i % 2);
        data.b.push_back(1 + i / 2 % 3);
        subjects.push_back(1 + i / 6);
    }
    const TwoWayRepeatedAnova anova = analyseTwoWayRepeated(data, subjects).value();
    EXPECT_TRUE(agree(line(anova.a), {0.63375, 1, 0.88792, 0.41556}));
    EXPECT_TRUE(agree(line(anova.b), {8.355833, 2, 2.9202, 0.13012}));
    EXPECT_TRUE(agree(line(anova.ab), {0.9025, 2, 0.47688, 0.64238}));
    EXPECT_TRUE(agree(line(anova.total), {57.69958, 23, undefined, undefined}));

    std::swap(subjects[1], subjects[8]); // each still has six rows
    EXPECT_FALSE(analyseTwoWayRepeated(data, subjects));
}

TEST(Repeated, Friedman) {
    num::Task task;
    const FriedmanTest tied =
        friedman({{3, 5, 6}, {5, 5, 7}, {4, 6, 6}, {4, 3, 5}, {6, 8, 7}, {2, 4, 4}, {7, 9, 9}}, task);
    EXPECT_TRUE(agree({tied.tieCorrected}, {8.583333}));

    const FriedmanTest test = friedman(deathRates, task);
    EXPECT_TRUE(
        agree({test.chi2, test.wilcoxon.statistic(1, 2), test.wilcoxon.p(1, 2)}, {13.56, 15, 2.0 / 32}));
    EXPECT_TRUE(agree({friedman({{1, 1, 1}, {2, 2, 2}, {3, 3, 3}}, task).exactp.value()}, {undefined}));

    // Of the 216 arrangements of 3 x 3 ranks, 6 have the statistic 6 and 36 have 14/3.
    EXPECT_TRUE(agree({exactFriedmanp(6, 3, 3), exactFriedmanp(16.0 / 3, 3, 3), exactFriedmanp(7, 3, 3)},
                      {6.0 / 216, 24.0 / 216, 6.0 / 216}));
    EXPECT_TRUE(agree({exactFriedmanp(1.32, 4, 5), exactFriedmanp(0.05, 4, 5)}, {0.7709, 1}, 4));
}

TEST(Ancova, AdjustedMeansAndSlopes) {
    num::Task task;
    num::Vector<AncovaPoints> groups;
    for (double cylinders : {6, 4, 8})
        groups.push_back({carsWith(cylinders, carWeight), carsWith(cylinders, carMpg)});
    const Ancova ancova = analyseCovariance(groups, task);
    EXPECT_TRUE(agree(line(ancova.means), {95.26329, 2, 7.28557, 0.0028353}));
    EXPECT_TRUE(agree(line(ancova.slopes), {27.16985, 2, 2.26577, 0.12386}));
    EXPECT_TRUE(agree({ancova.groups[2].adjustedMean, ancova.groups[2].slope}, {23.67753, -5.647025}));

    const AncovaPoints onLine{{0.1, 0.2, 0.4}, {0.4, 0.7, 1.3}};
    analyseCovariance({onLine, groups[1]}, task);
    EXPECT_FALSE(task.failed());
    analyseCovariance({onLine, {{1.1, 1.2, 1.7}, {0.1, 0.4, 1.9}}}, task);
    EXPECT_EQ(task.message(), "Group contains all equal y values");
}

TEST(Intraclass, ExampleOfShroutAndFleiss) { // the limits as psych::ICC gives them
    const auto models = intraclassCorrelations(analyseRowsByColumns(
        {{9, 2, 5, 8}, {6, 1, 3, 2}, {8, 4, 6, 8}, {7, 1, 2, 6}, {10, 5, 6, 9}, {6, 2, 4, 7}}));
    const std::vector<double> expected[] = {{0.1657, -0.1329, 0.7226, 0.4428, -0.8844, 0.9124},
                                            {0.2898, 0.01879, 0.7611, 0.6201, 0.07114, 0.9272},
                                            {0.7148, 0.3425, 0.9459, 0.9093, 0.6757, 0.9859}};
    for (std::size_t i = 0; i < 3; ++i) {
        const auto &[one, mean] = models[i];
        EXPECT_TRUE(
            agree({one.value, one.lower, one.upper, mean.value, mean.lower, mean.upper}, expected[i], 4));
    }

    const IntraclassModel fewDegrees =
        intraclassCorrelations(analyseRowsByColumns({{1, 9}, {4, 7}, {2, 8.5}}))[1];
    EXPECT_TRUE(agree({fewDegrees.individual.lower, fewDegrees.mean.upper}, {undefined, undefined}));
}

} // namespace
