// Expected values: the same methods written in R, with eigen, varimax and MASS::ginv.
#include "numerics/statistics/pearson.h"
#include "ordination/calibration/analogs.h"
#include "ordination/calibration/cabfacfile.h"
#include "ordination/correspondence.h"
#include "ordination/datasets.h"

using namespace ordination;

namespace {

using num::TarrayD;
using num::TarrayDD;

FactorModel modelOf(const TarrayDD &table, const TarrayD &env, int factors) {
    num::Context context;
    const auto components = std::make_shared<SpeciesComponents>(findSpeciesComponents(table, context));
    const FactorModel model = fitFactors(components, env, factors, context);
    EXPECT_TRUE(!context.failed() && context.notices().empty());
    return model;
}

double r2(const TarrayD &x, const TarrayD &y) { return std::pow(num::pearsonr(x, y), 2); }

TEST(Cabfac, FitAndLeaveOneOut) {
    const TarrayD env = waterContent();
    for (const auto &[factors, fitted, validated] :
         {std::tuple{2, 0.67202293, 0.58959861}, {4, 0.73148300, 0.52922687}, {6, 0.82665918, 0.41210360}}) {
        num::Task task;
        const FactorModel model = modelOf(mites(), env, factors);
        const TarrayDD &abund = model.components->abund;
        expectNear(model.components->lambda.head(2), {36.625, 16.497}, 5e-4);
        EXPECT_NEAR(r2(env, model.fitted), fitted, 1e-8);
        EXPECT_NEAR(r2(env, crossValidate(abund, env, factors, leaveOneOut, task)), validated, 1e-8);
        EXPECT_NEAR(r2(env, crossValidate(abund, env, factors, 100, task)), validated, 1e-8);
    }
}

// The rotation stops within a degree of the optimum.
TEST(Cabfac, Varimax) {
    const FactorModel model = modelOf(mites(), waterContent(), 4);
    TarrayD loadings(model.loadings[1]);
    for (double &loading : loadings) loading = std::abs(loading);
    std::ranges::sort(loadings);
    expectNear(loadings, {0.088, 0.234, 0.352, 0.874}, 0.03);
}

TEST(Cabfac, AsManyFactorsAsSpecies) {
    const TarrayD env = testColumn("iris.txt", 1);
    const FactorModel model = modelOf(columnsFrom(testMatrix("iris.txt", 4), 2, 3), env, 3);
    EXPECT_NEAR(r2(env, model.fitted), 0.63914, 1e-5);
}

TEST(Cabfac, FileGivesTheSameFunction) {
    const FactorModel model = modelOf(mites(), waterContent(), 4);
    const QByteArray file = writeTransferFunction(*model.components, model.function);
    EXPECT_TRUE(file.startsWith("35\r\n70\r\n10\r\n4\r\n"));
    for (const QByteArray &text : {file, QByteArray(file).replace('.', ',').replace("\r", "")}) {
        num::Context context;
        const TarrayD values = readTransferFunction(text, context).predict(model.components->abund);
        expectNear(values.head(3), {357.02945, 478.08854, 459.16852}, 1e-5);
    }
}

TEST(Cabfac, FileFormatAndDamage) {
    const QByteArray file =
        "2\r\n1\r\n1\r\n1\r\n0.6\t\r\n0.8\t\r\n0.6\t0.8\t\r\n3\r\n"
        " 1.50000000000000E+0000\r\n-2.50000000000000E-0003\r\n 0.00000000000000E+0000\r\n";
    const TarrayDD vector{{0.6}, {0.8}};
    EXPECT_EQ(writeTransferFunction({{{0.6, 0.8}}, {1}, vector}, {vector, {1.5, -0.0025, 0}}), file);

    const std::pair<int, const char *> damage[] = {{1, "2000000000"}, {2, "-1"},  {3, "x"}, {4, "2"},
                                                   {5, "0.6\t1"},     {7, "0.6"}, {8, "4"}, {11, "NAN"}};
    for (const auto &[line, text] : damage) {
        QList<QByteArray> lines = file.split('\n');
        lines[line - 1] = text;
        num::Context context;
        readTransferFunction(lines.join('\n'), context);
        EXPECT_EQ(context.message(), "Not a valid transfer function: error in line " + std::to_string(line));
    }
    for (const int lost : {0, 3}) {
        num::Context context;
        readTransferFunction(file.chopped(lost), context);
        EXPECT_EQ(context.notices().size(), lost ? 1 : 0);
    }
}

TEST(Analogs, MeasuresWithAndWithoutAGap) {
    TarrayDD table = mites();
    table[61][2] = 0;
    table = scaledRows(table, reciprocals(TableTotals(table).rows));
    table[61][2] = num::missing;
    TarrayD modern, fossil;
    for (int measure = 0; measure < 8; ++measure) {
        num::Context context;
        const TarrayDD d = analogDissimilarities(table, 60, static_cast<AnalogMeasure>(measure), context);
        modern.push_back(d[2][1]);
        fossil.push_back(d[61][1]);
    }
    expectNear(modern, {0.675906, 0.051218, 0.159179, 18.270586, 0.856973, 0.278021, 0.378126, 0.337953},
               1e-6);
    expectNear(fossil, {1.291667, 0.173080, 1.063192, 19.057950, 3.813348, 0.933529, 1.054977, 0.638788},
               1e-6);
}

TEST(Analogs, Rule) {
    using enum AnalogWeights;
    const TarrayD env{10, 20, 40, 80};
    const std::tuple<TarrayD, AnalogRule, double> cases[] = {
        {{1, 2, 4, 9}, {Equal, 4}, 70.0 / 3},
        {{1, 2, 4, 9}, {InverseDissimilarity, 4}, 30 / 1.75},
        {{9, 4, 2, 1}, {InverseRank, 9, 2}, 100 / 1.5},
        {{3, 2, 2, 9}, {Equal, 1}, 20}, // the nearest counts beyond the threshold, the earlier of two
        {{0.2 - 0.1, 0.3 - 0.2, 4, 9}, {Equal, 1, 1}, 10}, // equal but for rounding
        {{0.05, 0.4 - 0.3, 4, 9}, {Equal, 0.1}, 15},
        {{1, 0, 4, 9}, {Equal, 1}, 15},
        {{1, 0, 4, 9}, {InverseRank, 1}, 20},
        {{2, 2.5, 4, 4.1}, {Equal, 9, 5, true, 50}, 70.0 / 3}, // with the one after the jump
    };
    for (const auto &[row, rule, expected] : cases) {
        TarrayDD dissimilarities(5, 4);
        std::ranges::copy(row, dissimilarities[5].begin());
        EXPECT_DOUBLE_EQ(reconstructByAnalogs(dissimilarities, env, rule)[5], expected);
    }
    // Of identical samples none is predicted from itself.
    EXPECT_EQ(reconstructByAnalogs(TarrayDD(2, 2), TarrayD{10, 20}, {}), (TarrayD{20, 10}));
}

} // namespace
