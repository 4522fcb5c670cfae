#include "multivariate/grouptests/mantel.h"

#include "multivariate/grouptests/permutations.h"
#include "multivariate/rowdistances.h"
#include "numerics/linearalgebra/kernels.h"
#include "numerics/vectors.h"

namespace multivariate {

namespace {

constexpr double rounding = 1e-12;

// Gives the elements below the diagonal the mean 0 and the sum of squares 1. False when they are all equal.
bool standardize(num::TarrayDD &matrix) {
    const int n = matrix.rows();
    const double pairs = n * (n - 1.0) / 2;
    if (pairs < 2) return false;
    long double sum = 0, squares = 0;
    for (int i = 2; i <= n; ++i)
        for (const double d : matrix[i].head(i - 1)) sum += d;
    const double mean = sum / pairs;
    for (int i = 2; i <= n; ++i)
        for (const double d : matrix[i].head(i - 1)) squares += (d - mean) * (d - mean);
    const double norm = std::sqrt(squares);
    if (!(norm > rounding * std::abs(mean) * std::sqrt(pairs))) return false;
    for (int i = 1; i <= n; ++i)
        for (double &d : matrix[i]) d = (d - mean) / norm;
    return true;
}

// The correlations of `first`, with its objects in the given order, with one or two other standardized
// matrices.
std::array<double, 2> matrixcorr(const num::TarrayDD &first, const num::TarrayI &order,
                                 std::span<const num::TarrayDD> others) {
    std::array<double, 2> r{};
    num::TarrayD row(order.size());
    for (int i = 2; i <= order.size(); ++i) {
        const num::Values source = first[order[i]];
        for (int j = 1; j < i; ++j) row[j] = source[order[j]];
        for (std::size_t k = 0; k < others.size(); ++k)
            r[k] += num::dot(row.begin(), others[k][i].begin(), i - 1);
    }
    return r;
}

double partialCorrelation(double r12, double r13, double r23) {
    if (std::max(std::abs(r13), std::abs(r23)) >= 1 - rounding) return 0;
    return std::clamp((r12 - r13 * r23) / std::sqrt((1 - r13 * r13) * (1 - r23 * r23)), -1.0, 1.0);
}

} // namespace

PermutationTest mantelTest(const std::vector<num::TarrayDD> &blocks,
                           const std::vector<num::ChosenIndex> &indices, int permutations, num::Task &task) {
    std::vector<num::TarrayDD> matrices;
    for (std::size_t k = 0; k < blocks.size(); ++k) {
        const std::string failure = "Error computing matrix " + std::to_string(k + 1);
        auto distances = blocks[k].empty()
                           ? std::nullopt
                           : rowDistances(blocks[k], indices[k], task.random(), task, failure);
        if (!distances || !standardize(*distances)) {
            task.fail(failure);
            return {};
        }
        matrices.push_back(std::move(*distances));
    }

    const num::TarrayI objects = num::numbersUpTo(matrices[0].rows());
    const std::span<const num::TarrayDD> all = matrices;
    const double r23 = matrixcorr(matrices[1], objects, all.subspan(2))[0]; // 0 without a third matrix
    const auto correlation = [&](const num::TarrayI &order) {
        const auto [r12, r13] = matrixcorr(matrices[0], order, all.subspan(1));
        return partialCorrelation(r12, r13, r23);
    };
    const auto mix = [&](num::TarrayI &order) { exchangeAtRandom(order, order.size(), task.random()); };
    const double observed = correlation(objects);
    return {observed, permutationP(permutedStatistics(permutations, objects, task, mix, correlation),
                                   observed, rounding)};
}

num::TarrayDD mantelBlock(const num::TarrayDD &data, const num::TarrayI &groupnums, int group) {
    const num::TarrayI rows = rowsOfGroups(groupnums, {group});
    int used = 0;
    for (const int row : rows)
        for (int column = used + 1; column <= data.columns(); ++column)
            if (!num::isMissing(data[row][column])) used = column;
    num::TarrayDD block(rows.size(), used);
    for (int i = 1; i <= rows.size(); ++i) std::ranges::copy(data[rows[i]].head(used), block[i].begin());
    return block;
}

} // namespace multivariate
