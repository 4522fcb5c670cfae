/*
 * Compares means by Tukey's method, one pair at a time or all pairs as a matrix. The table calls
 * compareMeans for each pair with the full number of means, so that p allows for all comparisons
 * made. A separate function turns a ready matrix of q into probabilities with another routine.
 */
#include "univariate/tukey.h"

#include "numerics/distributions.h"
#include "numerics/pairs.h"
#include "numerics/studentizedrange.h"

namespace {

// The quadrature loses a small p, and can make it 0. It lies between that of a single pair and Bonferroni's
// bound, and comes close to the bound as it gets smaller.
double rangep(double q, double means, int df) {
    constexpr double resolution = 1e-9;
    if (df < 2) return NAN;
    // Dividing q by the root of 2 turns it into Student's t for the pair. Four means make 4 * 3 /
    // 2 = 6 pairs; with two means the bound equals the single p, which is then the result.
    const double single = num::pStudent(q / std::sqrt(2), df), bound = single * means * (means - 1) / 2;
    return bound < resolution ? bound : std::min(std::max(1 - num::ptukey(q, 1, means, df), single), bound);
}

} // namespace

TukeyComparison compareMeans(SizedMean a, SizedMean b, int means, const VarianceSource &error,
                             double roundingError) {
    const double difference = std::abs(a.mean - b.mean);
    // Without error variance q would divide by zero. Means that agree within rounding count as
    // equal, with q 0 and p 1.
    if (error.squares == 0) return difference <= roundingError ? TukeyComparison{0, 1} : TukeyComparison{};
    // Means 10 and 13 of 8 values each and a mean square of 4 give 3 / sqrt(4 * 0.25 / 2) = 4.24.
    const double q = difference / std::sqrt(error.meanSquare() * (1.0 / a.n + 1.0 / b.n) / 2);
    return {q, rangep(q, means, error.df)};
}

TukeyTable compareAllMeans(const num::Vector<SizedMean> &means, const VarianceSource &error,
                           num::Context &context, double roundingError) {
    const int k = means.size();
    TukeyTable table{num::TarrayDD(k, k), {}};
    num::fillPairs(k, table.p, context, [&](int i, int j) {
        if (i == j) return 1.0;
        const auto [q, p] = compareMeans(means[i], means[j], k, error, roundingError);
        // Only p is returned to fillPairs, so q is written to both halves here.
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
