// Expected values: lda of R's MASS, with equal priors.
#include "numerics/vectors.h"
#include "ordination/datasets.h"
#include "ordination/discriminant.h"

using namespace ordination;

namespace {

using num::TarrayDD;
using num::TarrayI;
using Notices = std::vector<std::string>;

TarrayI speciesOf(TarrayI irises) {
    for (int &row : irises) row = (row + 49) / 50;
    return irises;
}

std::string digits(const TarrayI &classes) {
    std::string text;
    for (const int group : classes) text += std::to_string(group);
    return text;
}

TEST(Discriminants, InAnyUnits) {
    for (const num::TarrayD &units : {num::TarrayD(4, 1), num::TarrayD(4, 1e-5), {1e-8, 1, 1e8, 1}}) {
        num::Context context;
        const Discriminants lda = cva(scaledColumns(testMatrix("iris.txt", 4), units),
                                      speciesOf(num::numbersUpTo(150)), 3, context);
        expectNear(lda.eigenvalues, {32.1919292, 0.28539104}, 1e-7);
        expectNear(lda.scores[1], {-8.06179978, 0.30042062}, 1e-7);
        expectNear(scaledRows(lda.loadings, reciprocals(units))[3], {0.303844271, 0.072167686}, 1e-8);
        EXPECT_EQ(percentCorrect(confusionMatrix(speciesOf(num::numbersUpTo(150)), lda.jackknifed, 3)), 98);
    }
}

TEST(Discriminants, UnequalGroupsAndARowOfNone) {
    TarrayI rows;
    for (const auto &[first, last] : {std::pair{1, 12}, {51, 57}, {101, 120}, {13, 13}})
        for (int row = first; row <= last; ++row) rows.push_back(row);
    TarrayI groups = speciesOf(rows);
    groups[groups.size()] = 2147483647;
    num::Context context;
    const Discriminants lda = cva(rowsInOrder(testMatrix("iris.txt", 2), rows), groups, 3, context);
    EXPECT_EQ(digits(lda.classified), "1111111111113232322223223233223322223331");
    EXPECT_EQ(digits(lda.jackknifed), "1111111111113233322223223233223322222330");
    EXPECT_EQ(confusionMatrix(groups, lda.classified, 3),
              (num::TarrayII{{12, 0, 0, 12}, {0, 4, 3, 7}, {0, 11, 9, 20}, {12, 15, 12, 39}}));
}

TEST(Discriminants, AGroupOfOneMovesToTheMeanOfTheOthers) {
    num::Context context;
    const TarrayDD data{{0, 0}, {1, 0}, {0, 1}, {10, 0}, {11, 0}, {10, 1}, {5, 0}, {30, 0}};
    const Discriminants lda = cva(data, TarrayI{1, 1, 1, 2, 2, 2, 3, 4}, 4, context);
    EXPECT_EQ(digits(lda.classified), "11122234");
    EXPECT_EQ(digits(lda.jackknifed).substr(6), "32");
}

TEST(Discriminants, ARowMidwayGoesToTheFirstGroup) {
    for (const double unit : {1.0, 0.1, 0.3, 0.7, 1e-6, 1e6}) {
        num::Context context;
        const TarrayDD data = times({{1}, {2}, {3}, {3}, {4}, {5}}, unit);
        EXPECT_EQ(digits(cva(data, TarrayI{1, 1, 1, 2, 2, 2}, 2, context).classified), "111122") << unit;
    }
}

TEST(Discriminants, SingularCovariances) {
    const char *const classification = "Classification failed, singular within-groups covar matrix";
    const TarrayI groups{1, 1, 1, 2, 2, 2};
    num::Context constant, oneRow, noFreedom;
    Discriminants lda =
        cva({{1, 0.1}, {2, 0.1}, {3, 0.1}, {5, 0.7}, {6, 0.7}, {7, 0.7}}, groups, 2, constant);
    EXPECT_EQ(constant.notices(), Notices{classification});
    expectNear(lda.eigenvalues, {24.0 / 4}, 1e-12);
    EXPECT_TRUE(lda.classified.empty());

    lda = cva({{1, 0}, {2, 0}, {3, 0}, {5, 0}, {6, 1}, {7, 0}}, groups, 2, oneRow);
    EXPECT_EQ(oneRow.notices(), Notices{"Cross-validation failed, singular within-groups covar matrix"});
    EXPECT_EQ(lda.classified, groups);
    EXPECT_TRUE(lda.jackknifed.empty());

    lda = cva({{1, 0}, {2, 5}, {3, 1}, {5, 2}}, num::numbersUpTo(4), 4, noFreedom);
    EXPECT_EQ(noFreedom.notices(), Notices{classification});
    EXPECT_EQ(lda.scores, TarrayDD(4, 2));
}

} // namespace
