#include "univariate/anova/tukey.h"

#include "numerics/distributions/distributions.h"
#include "numerics/distributions/studentizedrange.h"
#include "numerics/parallel.h"

namespace univariate {

namespace {

// The quadrature loses a small p, and can make it 0. It lies between that of a single pair and Bonferroni's
// bound, which is safe at any size and close to it with many degrees of freedom.
double rangep(double q, double means, int df) {
    constexpr double resolution = 1e-9;
    if (df < 2) return NAN;
    const double single = num::pStudent(q / std::sqrt(2), df), bound = single * (means * (means - 1) / 2);
    if (!(bound >= resolution)) return bound;
    return std::clamp(1 - num::ptukey(q, 1, means, df), single, bound);
}

template <class Work> void everyPair(int k, num::Context &context, Work work) {
    num::inParallel(k, context, [&](int i) {
        for (int j = 1; j < i; ++j) work(i, j);
    });
}

} // namespace

TukeyComparison compareMeans(SizedMean a, SizedMean b, int means, const VarianceSource &error,
                             double roundingError) {
    const double difference = std::abs(a.mean - b.mean);
    if (error.squares == 0) return difference <= roundingError ? TukeyComparison{0, 1} : TukeyComparison{};
    const double q = difference / std::sqrt(error.meanSquare() * (1.0 / a.n + 1.0 / b.n) / 2);
    return {q, rangep(q, means, error.df)};
}

TukeyTable compareAllMeans(const num::Vector<SizedMean> &means, const VarianceSource &error,
                           num::Context &context, double roundingError) {
    const int k = means.size();
    TukeyTable table{num::TarrayDD(k, k), num::TarrayDD(k, k)};
    everyPair(k, context, [&](int i, int j) {
        const auto [q, p] = compareMeans(means[i], means[j], k, error, roundingError);
        table.q[i][j] = table.q[j][i] = q;
        table.p[i][j] = table.p[j][i] = p;
    });
    return table;
}

num::TarrayDD lundProbabilities(const num::TarrayDD &q, int df, num::Context &context) {
    num::TarrayDD p(q.rows(), q.rows());
    everyPair(q.rows(), context, [&](int i, int j) {
        p[i][j] = p[j][i] = std::max(1 - num::prtrng(q[i][j], df, q.rows()), 0.0);
    });
    return p;
}

} // namespace univariate
