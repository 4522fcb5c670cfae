// Expected values: cca and decorana of R's vegan.
#include "numerics/vectors.h"
#include "ordination/cca.h"
#include "ordination/correspondence.h"
#include "ordination/datasets.h"
#include "ordination/dca.h"

using namespace ordination;

namespace {

using num::TarrayD;
using num::TarrayDD;

TEST(Correspondence, WideAndTallTables) {
    num::Context context;
    const Correspondence wide = analyseCorrespondence(dune(), context);
    const Correspondence tall = analyseCorrespondence(num::transposed(dune()), context);
    ASSERT_EQ(wide.eigenvalues.size(), 19);
    expectNear(wide.eigenvalues.head(3), {0.5360051228, 0.4001436192, 0.2597929925}, 1e-10);
    expectNear(tall.eigenvalues, wide.eigenvalues, 1e-14);
    for (const TarrayDD &sites : {wide.rows, tall.columns})
        expectSizes(sites[2], {0.63267723, 0.69583570, 0.09708335}, 1e-8);
    for (const TarrayDD &species : {wide.columns, tall.rows})
        expectSizes(species[30], {2.66619670, 0.89701757, 1.68625204}, 1e-8);
    EXPECT_LT(wide.rows[2][1] * wide.columns[30][1], 0);
}

TEST(Correspondence, AnAxisOfNoiseIsZero) {
    num::Context context;
    const Correspondence ca = analyseCorrespondence({{1, 2, 7}, {0.1, 0.2, 0.7}, {5, 1, 1}}, context);
    EXPECT_EQ(ca.eigenvalues[2], 0);
    EXPECT_EQ(ca.rows.column(2), TarrayD(3));
}

TEST(Correspondence, Refusals) {
    const std::pair<TarrayDD, const char *> cases[] = {
        {TarrayDD(3, 3), "Matrix is all zero"},
        {{{1, 2, 3}, {0, 0, 0}, {3, 1, 1}}, "Matrix contains all-zero rows"},
        {{{1, 0, 3}, {2, 0, 1}, {3, 0, 1}}, "Matrix contains all-zero columns"},
        {{{1, 2, 3}, {1, -4, 1}, {3, 5, 1}}, "Matrix contains rows with a negative total"},
        {{{0.1, 0.2, 0.7}, {0.3, 0.6, 2.1}, {0.7, 1.4, 4.9}}, degenerateMatrix}};
    for (const auto &[table, message] : cases) {
        num::Context context;
        analyseCorrespondence(table, context);
        EXPECT_EQ(context.message(), message);
    }
}

TEST(Detrended, AsDecorana) {
    const struct {
        TarrayDD table;
        DetrendOptions options;
        TarrayD eigenvalues, sample2, species5;
    } cases[] = {
        {dune(), {}, {0.536005, 0.286902, 0.081363, 0.048139}, {139, 57, 110}, {-57, 271, 149}},
        {mites(), {}, {0.525114, 0.144116, 0.099520, 0.066116}, {115, 17, 50}, {170, -250, 43}},
        {lichens(),
         {.segments = 2},
         {0.524932, 0.283408, 0.182912, 0.120811},
         {205, 88, 66},
         {136, 171, 159}},
        {dune(),
         {.detrending = false},
         {0.536005, 0.400144, 0.259793, 0.175979},
         {-68, -56, -5},
         {-193, 221, -39}},
    };
    for (const auto &[table, options, eigenvalues, sample2, species5] : cases) {
        num::Context context;
        const DetrendedCorrespondence dca = analyseDetrended(table, options, context);
        expectNear(dca.eigenvalues, eigenvalues, 2e-6);
        expectNear(dca.samples[2], sample2, 0);
        expectNear(dca.species[5], species5, 0);
        EXPECT_TRUE(context.notices().empty());
    }
}

TEST(Detrended, BlocksWithoutCommonSpeciesAndEmptyLines) {
    num::Context context;
    const DetrendedCorrespondence dca = analyseDetrended(
        {{3, 1, 0, 0, 0}, {0, 0, 0, -1, 0}, {1, 2, 0, 0, 0}, {0, 0, 0, 4, 1}, {0, 0, 0, 2, 9}}, {}, context);
    EXPECT_NEAR(dca.eigenvalues[1], 1, 1e-6);
    EXPECT_NEAR(dca.species[1][1], 100, 1);
    EXPECT_NEAR(dca.samples[5][1], -100.0 * 7 / 16, 1);
    EXPECT_EQ(dca.samples[2][1], num::missing);
    EXPECT_EQ(dca.species[3][1], num::missing);
}

TEST(Detrended, AxesThatDontExist) {
    num::Context context;
    const auto dca = analyseDetrended({{5, 1}, {4, 2}, {2, 3}, {1, 7}}, {.detrending = false}, context);
    EXPECT_EQ(context.notices(), std::vector<std::string>{"Eigenanalysis failed for axis 2"});
    EXPECT_NEAR(dca.eigenvalues[1], 0.32024573, 1e-6); // chi-square over the total
    EXPECT_EQ(dca.samples.column(2), TarrayD(4));
}

SpeciesAndEnvironment soilsAndLichens() { return {testMatrix("lichens.txt", 3), lichens(), {}, {}}; }

TEST(Canonical, WhereverTheVariablesHaveTheirZero) {
    for (const double shift : {0.0, 1e6}) {
        SpeciesAndEnvironment data = soilsAndLichens();
        for (int i = 1; i <= 24; ++i)
            for (double &value : data.variables[i]) value += shift;
        num::Task task;
        const CanonicalCorrespondence cca = analyseCanonically(data, task);
        expectNear(cca.lambda, {0.36155661, 0.16995998, 0.11261674}, 1e-8);
        expectSizes(cca.species[1], {0.34155441, 3.52427420, 5.51086417}, 1e-7);
        expectSizes(cca.sites[1], {0.37169541, 0.80557627, 1.11215788}, 1e-7);
        expectSizes(cca.correlations[1], {0.72780098, 0.13730252, 0.46281076}, 1e-7);
    }
}

TEST(Canonical, Refusals) {
    const TarrayDD variables{{1, 5}, {2, 3}, {4, 4}, {3, 9}},
        species{{1, 2, 3}, {4, 1, 1}, {2, 2, 0}, {0, 5, 1}};
    const std::tuple<TarrayDD, TarrayDD, const char *> cases[] = {
        {variables, {{1, 2, 3}, {0, 0, 0}, {2, 2, 0}, {0, 5, 1}}, "Zero row total for row b"},
        {variables, {{1, 2, 0}, {4, 1, 0}, {2, 2, 0}, {0, 5, 0}}, "Zero column total for column \"z\""},
        {variables, {{1, 2, -1}, {4, 1, 0}, {2, 2, 0}, {0, 5, 0}}, "Negative column total for column \"z\""},
        {{{1, 0.1}, {2, 0.1}, {4, 0.1}, {3, 0.1}}, species, "Zero standard deviation in envir. variable 2"},
        {{{1, 0.3}, {2, 0.6}, {4, 1.2}, {3, 0.9}},
         species,
         "Zero standard deviation in site scores, axis 2"}};
    for (const auto &[x, y, message] : cases) {
        num::Task task;
        analyseCanonically({x, y, {"a", "b", "c", "d"}, {"x", "y", "z"}}, task);
        EXPECT_EQ(task.message(), message);
    }
}

// With equal site totals the tests come close to vegan's.
TEST(Canonical, PermutationTest) {
    struct {
        int first, count; // species
        double trace, tracep;
        TarrayD pvec;
    } const cases[] = {{1, 44, 0.62117896, 0, {0, 0.064, 0.129}},
                       {16, 12, 0.20976835, 0.334, {0.298, 0.781, 0.984}}};
    for (const auto &[first, count, trace, tracep, pvec] : cases) {
        SpeciesAndEnvironment data = soilsAndLichens();
        data.species = columnsFrom(data.species, first, count);
        data.species = scaledRows(data.species, reciprocals(TableTotals(data.species).rows));
        num::Task task({num::Random(), num::ClockRandom(1)});
        const CanonicalTest test = testCanonicalAxes(data, analyseCanonically(data, task).lambda, 4999, task);
        EXPECT_NEAR(test.trace, trace, 1e-6);
        EXPECT_NEAR(test.tracep, tracep, 0.02);
        expectNear(test.pvec, pvec, 0.02);
    }
}

// Seven variables explain eight sites in whatever order: only rounding tells the permutations apart.
TEST(Canonical, SaturatedModelIsNoEvidence) {
    const auto eightSites = [](const TarrayDD &table) { return rowsInOrder(table, num::numbersUpTo(8)); };
    const SpeciesAndEnvironment data{
        eightSites(columnsFrom(lichens(), 15, 7)), eightSites(columnsFrom(mites(), 1, 4)), {}, {}};
    num::Task task({num::Random(), num::ClockRandom(1)});
    const CanonicalTest test = testCanonicalAxes(data, analyseCanonically(data, task).lambda, 99, task);
    EXPECT_EQ(test.tracep, 1);
    EXPECT_GT(std::ranges::min(test.pvec), 0.9);
}

} // namespace
