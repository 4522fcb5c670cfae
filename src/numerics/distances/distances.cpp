#include "numerics/distances/distances.h"

#include "numerics/distances/pairs.h"
#include "numerics/linearalgebra/cholesky.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"

#include <cmath>
#include <vector>

namespace num {

namespace {

bool fail(Context &context, const char *message) {
    context.fail(message);
    return false;
}

void centre(MutableValues x) {
    const double centre = mean(x);
    for (double &value : x) value -= centre;
}

// A row of zeros has no direction and becomes NaN.
void normalize(MutableValues x) {
    double squares = 0;
    for (double value : x) squares += value * value;
    const double norm = std::sqrt(squares);
    for (double &value : x) value /= norm;
}

// 1 - the cosine of the angle between each two rows, which prepare may change before.
template <class Prepare>
bool angleDistances(TarrayDD rows, TarrayDD &dist, Context &context, Prepare prepare) {
    const auto angle = [](double xy, double xx, double yy) { // rounding must not take it below 0
        return xx * yy > 0 ? std::max(1 - xy / std::sqrt(xx * yy), 0.0) : 1;
    };

    if (hasMissing(rows)) {
        struct Sums {
            double xx = 0, yy = 0, xy = 0;
        };
        return sumPairs<Sums>(
            rows, dist, context,
            [](Sums &sums, double x, double y, int) {
                sums.xx += x * x;
                sums.yy += y * y;
                sums.xy += x * y;
            },
            [&](const Sums &sums, int, int, int) { return angle(sums.xy, sums.xx, sums.yy); }, prepare);
    }

    TarrayD squares(rows.rows());
    for (int i = 1; i <= rows.rows(); ++i) {
        prepare(rows[i]);
        for (double x : rows[i]) squares[i] += x * x;
    }
    return sumPairs<double>(
        rows, dist, context, [](double &products, double x, double y, int) { products += x * y; },
        [&](double products, int, int i, int j) { return angle(products, squares[i], squares[j]); });
}

} // namespace

bool euclideandist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    const double m = data.columns();
    return everyPairShares(data, context)
        && sumPairs<double>(
               data, dist, context,
               [](double &squares, double x, double y, int) { squares += (x - y) * (x - y); },
               [m](double squares, int known, int, int) { return std::sqrt(squares * (m / known)); });
}

bool manhattandist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    const double m = data.columns();
    return everyPairShares(data, context)
        && sumPairs<double>(
               data, dist, context, [](double &sum, double x, double y, int) { sum += std::abs(x - y); },
               [m](double sum, int known, int, int) { return sum * (m / known); });
}

bool gowerdist(const TarrayDD &data, TarrayDD &dist, Context &context, DisjointRows disjoint) {
    if (disjoint == DisjointRows::Fail && !everyPairShares(data, context)) return false;

    // A constant column counts, but adds nothing: its range is taken as infinite.
    const int m = data.columns();
    TarrayD lowest(m, HUGE_VAL), highest(m, -HUGE_VAL), range(m);
    for (int i = 1; i <= data.rows(); ++i)
        for (int k = 1; k <= m; ++k) {
            const double x = data[i][k];
            if (isMissing(x)) continue;
            lowest[k] = std::min(lowest[k], x);
            highest[k] = std::max(highest[k], x);
        }
    for (int k = 1; k <= m; ++k) range[k] = highest[k] > lowest[k] ? highest[k] - lowest[k] : HUGE_VAL;

    return sumPairs<double>(
        data, dist, context,
        [&range](double &sum, double x, double y, int k) { sum += std::abs(x - y) / range[k]; },
        [](double sum, int known, int, int) { return sum / known; });
}

bool braycurtisdist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    struct Sums {
        double difference = 0, total = 0;
    };
    return sumPairs<Sums>(
        data, dist, context,
        [](Sums &sums, double x, double y, int) {
            sums.difference += std::abs(x - y);
            sums.total += x + y;
        },
        [](const Sums &sums, int, int, int) {
            return sums.total == 0 ? 0 : std::min(sums.difference / sums.total, 1.0);
        });
}

bool cosinedist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    if (!angleDistances(data, dist, context, [](MutableValues) {})) return false;
    for (int i = 1; i <= dist.rows(); ++i)
        for (double &value : dist[i]) value = std::min(value, 1.0);
    return true;
}

bool chorddist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    return sumPairs<double>(
        data, dist, context, [](double &squares, double x, double y, int) { squares += (x - y) * (x - y); },
        [](double squares, int known, int, int) {
            return known == 0 || std::isnan(squares) ? 1 : std::sqrt(squares);
        },
        normalize);
}

bool morisitadist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    struct Sums {
        double total = 0, squares = 0;
    };
    const auto commonSums = [&](int row, int other) {
        Sums sums;
        for (int k = 1; k <= data.columns(); ++k) {
            const double x = data[row][k];
            if (isMissing(x) || isMissing(data[other][k])) continue;
            sums.total += x;
            sums.squares += x * x;
        }
        return sums;
    };
    Vector<Sums> whole(data.rows());
    for (int i = 1; i <= data.rows(); ++i) whole[i] = commonSums(i, i);

    return sumPairs<double>(
        data, dist, context, [](double &products, double x, double y, int) { products += x * y; },
        [&](double products, int known, int i, int j) {
            const bool complete = known == data.columns();
            const Sums x = complete ? whole[i] : commonSums(i, j), y = complete ? whole[j] : commonSums(j, i);
            if (x.total == 0 || y.total == 0) return 1.0;
            const double scale = x.squares * (y.total / x.total) + y.squares * (x.total / y.total);
            return scale == 0 ? 1 : std::max(1 - 2 * products / scale, 0.0);
        });
}

bool horndist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    const auto entropy = [](double x) { return x > 0 ? x * std::log(x) : 0; };
    const int n = data.rows(), m = data.columns();
    TarrayDD entropies(n, m);
    for (int i = 1; i <= n; ++i)
        for (int k = 1; k <= m; ++k) entropies[i][k] = entropy(data[i][k]);

    return fillPairs(n, dist, context, [&](int i, int j) {
        const Values x = data[i], y = data[j];
        const Values entropyX = entropies[i], entropyY = entropies[j];
        double totalX = 0, totalY = 0, overlap = 0;
        for (int k = 1; k <= m; ++k) {
            if (isMissing(x[k]) || isMissing(y[k])) continue;
            totalX += std::max(x[k], 0.0);
            totalY += std::max(y[k], 0.0);
            if (x[k] != 0 && y[k] != 0) overlap += entropy(x[k] + y[k]) - entropyX[k] - entropyY[k];
        }
        const double largest = entropy(totalX + totalY) - entropy(totalX) - entropy(totalY);
        if (totalX == 0 || totalY == 0 || largest <= 0) return 1.0;
        const double distance = 1 - overlap / largest;
        return std::abs(distance) < 1e-12 ? 0 : distance; // equal rows up to rounding
    });
}

bool checkAbundances(const TarrayDD &data, Context &context) {
    for (int i = 1; i <= data.rows(); ++i)
        if (std::ranges::any_of(data[i], [](double x) { return x < 0; }))
            return fail(context, "Bray-Curtis, Morisita and Horn need counts, not negative values");
    return true;
}

// By how much the squared distance x' W x falls when these columns, in which x is 0, leave the covariances
// whose inverse W is: by x' W_u inverse(W_uu) W_u' x.
static double excessOfColumns(const TarrayDD &inverse, const TarrayI &columns, Values x) {
    const int n = columns.size();
    TarrayDD block(n, n);
    TarrayD products(n);
    for (int i = 1; i <= n; ++i) {
        const Values row = inverse[columns[i]];
        for (int j = 1; j <= i; ++j) block[i][j] = row[columns[j]];
        products[i] = dot(row, x);
    }
    cholesky(block);
    forwardSubstitute(block, products);
    return dot(products, products);
}

bool mahalanobisdist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    if (!everyPairShares(data, context)) return false;
    const int n = data.rows(), m = data.columns();

    TarrayDD columns(m, n); // centred
    for (int k = 1; k <= m; ++k) {
        const double centre = mean(data.column(k));
        for (int i = 1; i <= n; ++i) columns[k][i] = isMissing(data[i][k]) ? missing : data[i][k] - centre;
    }
    TarrayDD factor;
    const bool covariances = sumPairs<double>(
        columns, factor, context, [](double &products, double x, double y, int) { products += x * y; },
        [](double products, int known, int, int) { return products / (known - 1); });
    if (!covariances) return false;
    // With gaps they rest on fewer rows than the variances and need not fit them, which would make complete
    // rows more or less distant than others. The correlations in those rows fit any variances.
    if (TarrayDD apart; hasMissing(data)) {
        if (!correlationdist(columns, apart, context)) return false;
        for (int k = 1; k <= m; ++k)
            for (int l = 1; l < k; ++l)
                factor[k][l] = factor[l][k] = (1 - apart[k][l]) * std::sqrt(factor[k][k] * factor[l][l]);
    }
    TarrayDD inverse = factor;
    if (!Gauss(inverse, context)) return false;
    // Unknown cells can lead to covariances that no complete data have.
    if (!cholesky(factor)) return fail(context, "Error in Gauss - singular matrix");

    // Uncorrelated scores of variance 1, whose Euclidean distances are the Mahalanobis distances.
    TarrayDD scores(n, m);
    std::vector<int> incomplete;
    for (int i = 1; i <= n; ++i) {
        if (hasMissing(data[i])) {
            incomplete.push_back(i);
            continue;
        }
        for (int k = 1; k <= m; ++k) scores[i][k] = columns[k][i];
        forwardSubstitute(factor, scores[i]);
    }
    const bool filled = sumPairs<double>(
        scores, dist, context, [](double &squares, double x, double y, int) { squares += (x - y) * (x - y); },
        [](double squares, int known, int, int) { return std::sqrt(squares / known); });
    if (!filled) return false;

    TarrayD difference(m);
    for (int i : incomplete)
        for (int j = 1; j <= n; ++j) {
            if (context.stopAsked()) return false;
            if (j < i && std::ranges::binary_search(incomplete, j)) continue; // done in that row's turn
            TarrayI unknown;
            for (int k = 1; k <= m; ++k) {
                const double x = data[i][k], y = data[j][k];
                const bool common = !isMissing(x) && !isMissing(y);
                if (!common) unknown.push_back(k);
                difference[k] = common ? x - y : 0;
            }
            const double excess = excessOfColumns(inverse, unknown, difference);
            forwardSubstitute(factor, difference);
            const double squares = std::max(dot(difference, difference) - excess, 0.0);
            dist[i][j] = dist[j][i] = std::sqrt(squares / (m - unknown.size()));
        }
    return true;
}

bool correlationdist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    return angleDistances(data, dist, context, centre);
}

bool rhodist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    return angleDistances(data, dist, context, [](MutableValues x) {
        std::ranges::copy(ranks(x).rank, x.begin());
        centre(x);
    });
}

static bool suppliedMatrix(const TarrayDD &data, TarrayDD &dist, Context &context) {
    const int n = data.rows();
    if (data.columns() < n) return fail(context, "User-supplied matrix must have as many columns as rows");
    dist = TarrayDD(n, n);
    for (int i = 1; i <= n; ++i) {
        const Values row = data[i].head(n);
        std::copy(row.begin(), row.end(), dist[i].begin());
    }
    if (hasMissing(dist)) return fail(context, "User-supplied matrix can not contain unknown values");
    return true;
}

// What rounding may have left of a 0 on the diagonal.
static double roundingOf(const TarrayDD &matrix) {
    double largest = 0;
    for (int i = 1; i <= matrix.rows(); ++i)
        for (const double value : matrix[i]) largest = std::max(largest, std::abs(value));
    return 1e-9 * largest;
}

bool userdist(const TarrayDD &data, TarrayDD &dist, Context &context) {
    if (!suppliedMatrix(data, dist, context)) return false;
    const double rounding = roundingOf(dist);
    for (int i = 1; i <= dist.rows(); ++i)
        if (std::abs(dist[i][i]) > rounding)
            return fail(context, "User-supplied distances must be 0 on the diagonal");
    return true;
}

bool usersim(const TarrayDD &data, TarrayDD &dist, Context &context) {
    if (!suppliedMatrix(data, dist, context)) return false;
    const double same = data[1][1], rounding = roundingOf(dist);
    for (int i = 1; i <= dist.rows(); ++i) {
        for (double &value : dist[i]) value = same - value;
        if (dist[i][i] > rounding || std::ranges::min(dist[i]) < -rounding)
            return fail(context, "User-supplied similarities must have their highest value, the same for all "
                                 "rows, on the diagonal");
    }
    return true;
}

// With the same value all along the diagonal.
static bool isSymmetric(const TarrayDD &data, double rounding) {
    const int n = data.rows();
    if (n < 3 || data.columns() != n || hasMissing(data)) return false;
    const double asPrinted = 1000 * rounding; // R gives each column its own decimals
    for (int i = 1; i <= n; ++i) {
        if (std::abs(data[i][i] - data[1][1]) > rounding) return false;
        for (int j = 1; j < i; ++j)
            if (std::abs(data[i][j] - data[j][i]) > asPrinted) return false;
    }
    return rounding > 0; // not all are 0
}

bool areDistances(const TarrayDD &data) {
    const double rounding = roundingOf(data);
    return isSymmetric(data, rounding) && std::abs(data[1][1]) <= rounding
        && std::ranges::min(allValues(data)) >= -rounding;
}

bool areSimilarities(const TarrayDD &data) {
    if (!isSymmetric(data, roundingOf(data)) || data[1][1] <= 0) return false;
    const auto [lowest, highest] = std::ranges::minmax(allValues(data));
    return lowest < data[1][1] && highest <= data[1][1];
}

} // namespace num
