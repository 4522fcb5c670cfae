#include "univariate/anova/squares.h"

#include "numerics/distributions/distributions.h"
#include "numerics/resampling/repetition.h"
#include "numerics/statistics/centring.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"

namespace univariate {

void VarianceSource::testAgainst(const VarianceSource &error) {
    f = error.squares > 0 ? meanSquare() / error.meanSquare() : NAN;
    p = num::pFisher(f, df, error.df);
}

VarianceSource operator+(const VarianceSource &a, const VarianceSource &b) {
    return {a.squares + b.squares, a.df + b.df};
}

RowsByColumns analyseRowsByColumns(const num::TarrayDD &table) {
    const int r = table.rows(), c = table.columns();
    const double rounding = num::roundingError(num::allValues(table));
    const num::TarrayD columnMeans = num::columnMeans(table);
    const double grandMean = num::mean(columnMeans);

    SquareSum rows(rounding), columns(rounding), error(rounding);
    for (double mean : columnMeans) columns.add(mean - grandMean, r);
    num::TarrayD centred(c);
    for (int i = 1; i <= r; ++i) {
        for (int j = 1; j <= c; ++j) centred[j] = table[i][j] - columnMeans[j];
        const double rowEffect = num::mean(centred);
        rows.add(rowEffect, c);
        for (double value : centred) error.add(value - rowEffect);
    }

    RowsByColumns result{{rows.value(), r - 1}, {columns.value(), c - 1}, {error.value(), (r - 1) * (c - 1)}};
    result.rows.testAgainst(result.error);
    result.columns.testAgainst(result.error);
    return result;
}

RowsByColumns analyseRowsByColumns(const num::TarrayDD &table, num::Context &context) {
    const RowsByColumns anova = analyseRowsByColumns(table);
    if (anova.error.squares == 0) context.fail("Zero error sum-of-squares, can not continue");
    return anova;
}

} // namespace univariate
