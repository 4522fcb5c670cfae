#include "ordination/discriminant.h"

#include "numerics/linearalgebra/crossproducts.h"
#include "numerics/linearalgebra/eigen.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/centring.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"
#include "ordination/axes.h"
#include "ordination/matrices.h"

#include <cmath>
#include <limits>

namespace ordination {

using num::TarrayD;
using num::TarrayDD;
using num::TarrayI;
using GroupNumbers = num::View<const int>;

namespace {

constexpr double singular = 1e-10; // of the largest eigenvalue of W
constexpr double tie = 1e-9;       // of a squared distance; of groups as near as that, the first is taken

void subtract(TarrayDD &a, const TarrayD &mean) {
    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j <= a.columns(); ++j) a[i][j] -= mean[j];
}

// The roots of the diagonal of W; 0 where the values differ within the groups by no more than rounding.
TarrayD spreads(const num::GroupSquares &squares, const TarrayD &roundingErrors) {
    TarrayD result(roundingErrors.size());
    for (int j = 1; j <= result.size(); ++j) {
        const double root = std::sqrt(squares.within[j][j]);
        result[j] = root > roundingErrors[j] * std::sqrt(squares.rows) ? root : 0;
    }
    return result;
}

// T with T'WT = I, a column for each direction in which the groups vary within.
TarrayDD whitening(const TarrayDD &within, const TarrayD &spread, num::Context &context) {
    const TarrayD factors = reciprocals(spread);
    TarrayD values;
    TarrayDD vectors;
    const TarrayDD correlations = scaledRows(scaledColumns(within, factors), factors);
    if (!num::eigenleading(correlations, within.rows(), values, vectors, context)) return {};
    clearRoundingNoise(values, singular);
    vectors = num::columnsFrom(vectors, 1, countPositive(values));
    return scaledRows(scaledColumns(vectors, reciprocals(squareRoots(values))), factors);
}

// Rows and means in the coordinates in which W is the identity, about the mean of all groups.
class Classifier {
public:
    Classifier(TarrayDD rows, TarrayDD means, const num::GroupSquares &squares)
        : rows(std::move(rows)), means(std::move(means)), counts(squares.counts), total(squares.rows) {}

    int nearest(int row) const {
        return nearestBy([&](int g) { return square(difference(row, g)); });
    }
    int nearestWithout(int row, int group) const; // 0 when W is singular without the row

private:
    template <class Distance> int nearestBy(Distance distance) const {
        int best = 1;
        double least = std::numeric_limits<double>::infinity();
        for (int g = 1; g <= means.rows(); ++g)
            if (const double d = distance(g); d + tie * (d + 1 / total) < least) {
                least = d;
                best = g;
            }
        return best;
    }
    TarrayD difference(int row, int group) const {
        TarrayD d(rows[row]);
        for (int j = 1; j <= d.size(); ++j) d[j] -= means[group][j];
        return d;
    }
    static double square(num::Values x) { return num::dot(x, x); }

    TarrayDD rows, means;
    TarrayI counts;
    double total;
};

// Without the row W is I - c dd', whose inverse is known (Sherman and Morrison), and the row lies c d from
// the mean of its group. A group that is left empty takes the mean of all other rows.
int Classifier::nearestWithout(int row, int group) const {
    if (counts[group] == 1)
        return nearestBy([&](int g) {
            return g == group ? std::pow(total / (total - 1), 2) * square(rows[row])
                              : square(difference(row, g));
        });

    const TarrayD d = difference(row, group);
    const double c = counts[group] / (counts[group] - 1.0), left = 1 - c * square(d);
    if (left < singular) return 0;
    return nearestBy([&](int g) {
        const TarrayD e = difference(row, g);
        return (g == group ? c * c : 1) * (square(e) + c * std::pow(num::dot(d, e), 2) / left);
    });
}

void classify(const Classifier &classifier, GroupNumbers groupnums, int ngroups, Discriminants &result,
              num::Context &context) {
    for (int i = 1; i <= groupnums.size(); ++i) result.classified.push_back(classifier.nearest(i));
    TarrayI jackknifed(groupnums.size());
    for (int i = 1; i <= groupnums.size(); ++i) {
        if (groupnums[i] < 1 || groupnums[i] > ngroups) continue;
        jackknifed[i] = classifier.nearestWithout(i, groupnums[i]);
        if (jackknifed[i] == 0)
            return context.notice("Cross-validation failed, singular within-groups covar matrix");
    }
    result.jackknifed = std::move(jackknifed);
}

} // namespace

Discriminants cva(TarrayDD data, GroupNumbers groupnums, int ngroups, num::Context &context) {
    const int variables = data.columns(), naxes = std::min(ngroups - 1, variables);
    const num::GroupSquares squares = num::groupSquares(data, groupnums, ngroups);
    const TarrayD spread = spreads(squares, num::roundingErrors(data));
    const TarrayDD T = whitening(squares.within, spread, context);
    if (context.failed() || context.stopAsked()) return {};

    TarrayD values;
    TarrayDD vectors;
    const int found = std::min(naxes, T.columns());
    const TarrayDD between = num::crossProducts(T, num::product(squares.between, T));
    if (!num::eigenleading(between, found, values, vectors, context)) return {};
    clearRoundingNoise(values);

    Discriminants result;
    result.eigenvalues = TarrayD(naxes);
    TarrayDD axes(variables, naxes); // those that the dropped directions would have given stay 0
    for (int k = 1; k <= found; ++k) {
        result.eigenvalues[k] = std::max(values[k], 0.0);
        const TarrayD vector = vectors.column(k);
        for (int j = 1; j <= variables; ++j) axes[j][k] = num::dot(T[j], vector);
    }
    num::scaleColumns(axes, signsOfLargest(scaledRows(axes, spread)));
    const TarrayD rootFreedom(naxes, std::sqrt(squares.rows - ngroups));
    subtract(data, squares.mean);
    result.scores = scaledColumns(num::product(data, axes), rootFreedom);
    result.loadings = scaledColumns(num::product(squares.within, axes), reciprocals(rootFreedom));

    if (T.columns() < variables) {
        context.notice("Classification failed, singular within-groups covar matrix");
        return result;
    }
    TarrayDD means = squares.means;
    subtract(means, squares.mean);
    classify(Classifier(num::product(data, T), num::product(means, T), squares), groupnums, ngroups, result,
             context);
    return result;
}

num::TarrayII confusionMatrix(GroupNumbers groupnums, const TarrayI &predicted, int ngroups) {
    const int total = ngroups + 1;
    num::TarrayII counts(total, total);
    for (int i = 1; i <= predicted.size(); ++i) {
        if (groupnums[i] < 1 || groupnums[i] > ngroups) continue;
        for (const int row : {groupnums[i], total})
            for (const int column : {predicted[i], total}) ++counts[row][column];
    }
    return counts;
}

double percentCorrect(const num::TarrayII &confusion) {
    const int total = confusion.rows();
    double correct = 0;
    for (int g = 1; g < total; ++g) correct += confusion[g][g];
    return 100 * correct / confusion[total][total];
}

} // namespace ordination
