#include "ordination/dca.h"

#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"
#include "ordination/dcarescaling.h"

#include <array>
#include <cmath>
#include <numeric>
#include <optional>

namespace ordination {

using num::TarrayD;
using num::TarrayDD;
using num::TarrayI;

namespace {

constexpr int computedAxes = 4, scoredAxes = 3, rescalings = 4;
constexpr int mostCells = 1'000'000, mostIterations = 1000;
constexpr double tolerance = 5e-6;
constexpr double negligible = 1e-12; // an eigenvalue up to this is rounding noise
constexpr double disjunct = 0.999;   // an eigenvalue above this parts samples that share no species

void divide(TarrayD &a, double divisor) {
    for (double &value : a) value /= divisor;
}
double weightedProduct(const TarrayD &weights, const TarrayD &a, const TarrayD &b) {
    double sum = 0;
    for (int i = 1; i <= a.size(); ++i) sum += weights[i] * a[i] * b[i];
    return sum;
}

// Reciprocal averaging within the space of four Lanczos vectors.
struct Tridiagonal {
    using Vector = std::array<double, 4>;
    Vector diagonal{}, beside{}; // beside[k] joins k and k + 1

    Vector times(const Vector &v) const {
        Vector result;
        for (int k = 0; k < 4; ++k)
            result[k] = (k > 0 ? beside[k - 1] * v[k - 1] : 0) + diagonal[k] * v[k]
                      + (k < 3 ? beside[k] * v[k + 1] : 0);
        return result;
    }
    std::optional<Vector> dominantVector() const;
};

// Found by power iteration, with the start and the stopping rule of Hill's method.
std::optional<Tridiagonal::Vector> Tridiagonal::dominantVector() const {
    Vector v{1, 0.1, 0.01, 0.001};
    for (int step = 1; step <= 100; ++step) {
        const Vector once = times(v);
        v = times(once);
        const double length = std::sqrt(std::inner_product(v.begin(), v.end(), v.begin(), 0.0));
        if (!(length > 0)) return {};
        double change = 0;
        for (int k = 0; k < 4; ++k) {
            v[k] /= length;
            change += std::pow(v[k] - once[k] / std::sqrt(length), 2);
        }
        if (step % 5 != 0 && std::sqrt(change) < 0.05 * tolerance) break;
    }
    return v;
}

// The segment of each score, when their range is cut into `count`.
TarrayI CUTUP(const TarrayD &x, int count) {
    const auto [lowest, highest] = std::ranges::minmax(x);
    TarrayI segments;
    for (const double score : x)
        segments.push_back(segmentOf(score - lowest, (highest - lowest) / count, count));
    return segments;
}

struct Axis {
    double eigenvalue = 0;
    TarrayD x, y;     // the scores of the samples and of the species, here and below
    TarrayI segments; // of the samples
};

// Finds the axes one after the other, each freed from the earlier ones.
class ReciprocalAveraging {
public:
    ReciprocalAveraging(const SparseTable &table, const DetrendOptions &options, const num::Context &context)
        : table(table),
          detrending(options.detrending),
          segmentCount(std::clamp(options.segments, 10, 46)),
          context(context) {}

    std::optional<Axis> EIGY(); // the next axis: its eigenvalue and scores; nothing when none is found

private:
    void DETRND(TarrayD &x, const TarrayI &segments) const;
    TarrayD TRANS(const TarrayD &y) const;
    double extend(std::vector<TarrayD> &basis, double &diagonal) const;
    std::optional<Axis> iterate() const;
    void scaleLinearly(Axis &axis) const;

    double norm(const TarrayD &y) const { return std::sqrt(weightedProduct(table.speciesTotals, y, y)); }

    const SparseTable &table;
    bool detrending;
    int segmentCount;
    const num::Context &context;
    std::vector<Axis> earlier;
};

// Detrending: takes from each sample the mean of the three blocks of three segments that it lies in.
void ReciprocalAveraging::DETRND(TarrayD &x, const TarrayI &segments) const {
    constexpr int margin = 2; // of empty segments at either end
    const int n = segmentCount + 2 * margin;
    TarrayD weights(n), sums(n), means(n);
    for (int i = 1; i <= x.size(); ++i) {
        weights[segments[i] + margin] += table.sampleTotals[i];
        sums[segments[i] + margin] += table.sampleTotals[i] * x[i];
    }
    const auto block = [](const TarrayD &z, int k) { return z[k - 1] + z[k] + z[k + 1]; };
    for (int k = 2; k < n; ++k) means[k] = block(sums, k) / (block(weights, k) + 1e-12);
    for (int i = 1; i <= x.size(); ++i) x[i] -= block(means, segments[i] + margin) / 3;
}

// One round of reciprocal averaging: from species scores by way of the samples, which are freed from the
// earlier axes, to the species' weighted sums.
TarrayD ReciprocalAveraging::TRANS(const TarrayD &y) const {
    TarrayD x = table.weightedAverages(y);
    if (detrending) { // forwards and back again, which keeps the operation symmetric
        for (const Axis &axis : earlier) DETRND(x, axis.segments);
        for (auto k = std::ssize(earlier) - 2; k >= 0; --k) DETRND(x, earlier[k].segments);
    } else {
        for (const Axis &axis : earlier)
            addScaled(x, -weightedProduct(table.sampleTotals, x, axis.x), axis.x);
    }
    return table.XYMULT(x);
}

// A step of Lanczos: appends the average of the last vector, made orthogonal to all, and gives its length.
// `diagonal` gets the last vector's element of the tridiagonal matrix.
double ReciprocalAveraging::extend(std::vector<TarrayD> &basis, double &diagonal) const {
    const TarrayD sums = TRANS(basis.back());
    const double mean = num::total(sums) / table.total;
    TarrayD next(sums.size());
    for (int j = 1; j <= next.size(); ++j) next[j] = sums[j] / table.speciesTotals[j] - mean;
    for (const TarrayD &vector : basis) num::addScaled(next, -num::dot(sums, vector), vector);
    diagonal = num::dot(sums, basis.back());
    const double length = norm(next);
    if (length > 0) divide(next, length);
    basis.push_back(std::move(next));
    return length;
}

// The eigenvalue and the species scores, by rounds of four Lanczos steps until the scores no longer change.
std::optional<Axis> ReciprocalAveraging::iterate() const {
    TarrayD y = num::evenSteps(1, table.species());
    y[1] = 1.1; // lest a symmetric table starts on a later axis
    y = TRANS(y);
    for (int iteration = 0; !context.stopAsked(); ++iteration) {
        const double mean = num::dot(table.speciesTotals, y) / table.total;
        for (double &score : y) score -= mean;
        const double length = norm(y);
        if (!(length > 0 && std::isfinite(length))) return {};
        divide(y, length);

        std::vector<TarrayD> basis{y};
        Tridiagonal matrix;
        matrix.beside[0] = extend(basis, matrix.diagonal[0]);
        if (matrix.beside[0] < tolerance || iteration == mostIterations)
            return Axis{matrix.diagonal[0], {}, std::move(y), {}};
        for (int k = 1; k < 4; ++k) {
            const double beside = extend(basis, matrix.diagonal[k]);
            if (k == 3 || beside <= tolerance) break;
            matrix.beside[k] = beside;
        }
        const auto weights = matrix.dominantVector();
        if (!weights) return {};
        y = TarrayD(y.size());
        for (std::size_t k = 0; k < std::min(basis.size(), weights->size()); ++k)
            addScaled(y, (*weights)[k], basis[k]);
    }
    return {};
}

// The samples get length 1, for the later axes; the species deviation 1 within the samples.
void ReciprocalAveraging::scaleLinearly(Axis &axis) const {
    const double length = std::sqrt(weightedProduct(table.sampleTotals, axis.x, axis.x));
    divide(axis.x, length);
    divide(axis.y, length);
    double squares = 0;
    for (int i = 1; i <= table.samples(); ++i) squares += table.squaredDeviations(i, axis.x[i], axis.y);
    divide(axis.y, axis.eigenvalue > disjunct ? std::ranges::max(axis.y) : std::sqrt(squares / table.total));
}

std::optional<Axis> ReciprocalAveraging::EIGY() {
    if (table.samples() == 0) return {};
    std::optional<Axis> axis = iterate();
    if (!axis || !(axis->eigenvalue > negligible)) return {};
    auto &[eigenvalue, x, y, segments] = *axis;
    if (-std::ranges::min(y) > std::ranges::max(y)) divide(y, -1);
    x = table.weightedAverages(y);
    if (detrending && eigenvalue <= disjunct)
        for (int cycle = 1; cycle <= rescalings; ++cycle) STRTCH(table, x, y);
    else
        scaleLinearly(*axis);
    if (!num::allFinite(y)) return {};

    segments = CUTUP(x, segmentCount);
    earlier.push_back(*axis);
    return axis;
}

void writeScores(const SparseTable &table, const TarrayD &y, int k, DetrendedCorrespondence &result) {
    const TarrayD x = table.weightedAverages(y);
    for (int i = 1; i <= table.samples(); ++i) result.samples[table.rows[i]][k] = std::trunc(100 * x[i]);
    for (int j = 1; j <= table.species(); ++j)
        if (table.speciesTotals[j] > SparseTable::absent) result.species[j][k] = std::trunc(100 * y[j]);
}

TarrayDD withoutScores(int rows) {
    TarrayDD scores(rows, scoredAxes);
    std::fill_n(scores.data(), rows * scoredAxes, num::missing);
    return scores;
}

} // namespace

DetrendedCorrespondence analyseDetrended(const TarrayDD &values, const DetrendOptions &options,
                                         num::Context &context) {
    std::ptrdiff_t cells = 0;
    for (int i = 1; i <= values.rows(); ++i)
        cells += std::ranges::count_if(values[i], [](double value) { return value > 0; });
    if (cells > mostCells) {
        context.fail("No more space for data");
        return {};
    }

    const SparseTable table(values);
    DetrendedCorrespondence result{TarrayD(computedAxes), withoutScores(values.rows()),
                                   withoutScores(values.columns())};
    for (int k = 1; k <= scoredAxes; ++k) writeScores(table, TarrayD(table.species()), k, result);
    ReciprocalAveraging averaging(table, options, context);
    for (int k = 1; k <= computedAxes; ++k) {
        const std::optional<Axis> axis = averaging.EIGY();
        if (!axis) {
            context.notice("Eigenanalysis failed for axis " + std::to_string(k));
            break;
        }
        result.eigenvalues[k] = axis->eigenvalue;
        if (k <= scoredAxes) writeScores(table, axis->y, k, result);
    }
    return result;
}

} // namespace ordination
