#include "univariate/tukey.h"

#include "numerics/pairs.h"
#include "numerics/studentizedrange.h"

TukeyComparison compareMeans(SizedMean a, SizedMean b, int means, const VarianceSource &error,
                             double roundingError) {
    const double difference = std::abs(a.mean - b.mean);
    if (error.squares == 0) return difference <= roundingError ? TukeyComparison{0, 1} : TukeyComparison{};
    const double q = difference / std::sqrt(error.meanSquare() * (1.0 / a.n + 1.0 / b.n) / 2);
    return {q, error.df < 2 ? NAN : 1 - num::ptukey(q, 1, means, error.df)};
}

TukeyTable compareAllMeans(const num::Vector<SizedMean> &means, const VarianceSource &error,
                           num::Context &context, double roundingError) {
    const int k = means.size();
    TukeyTable table{num::TarrayDD(k, k), {}};
    num::fillPairs(k, table.p, context, [&](int i, int j) {
        const auto [q, p] = compareMeans(means[i], means[j], k, error, roundingError);
        table.q[i][j] = table.q[j][i] = q;
        return p;
    });
    return table;
}

num::TarrayDD lundProbabilities(const num::TarrayDD &q, int df, num::Context &context) {
    num::TarrayDD p;
    num::fillPairs(q.rows(), p, context,
                   [&](int i, int j) { return std::max(1 - num::prtrng(q[i][j], df, q.rows()), 0.0); });
    return p;
}
