/*
 * Compares the samples with each other in one matrix, then reads that matrix along its diagonals.
 * The mean of a diagonal gives one lag of the correlogram, the correlogram gives the spectrum, and
 * the diagonals, smoothed one by one, give the rows of the scalogram. The arrays count from 1. At
 * least two samples are needed, since the colour range is sought in the first M - 1 columns.
 */
#include "timeseries/correlation/mantelcorrelogram.h"

#include "numerics/linearalgebra/kernels.h"
#include "numerics/memory.h"
#include "numerics/parallel.h"
#include "numerics/statistics/descriptive.h"

#include <numbers>

namespace timeseries {

namespace {

num::TarrayD atDistance(const num::TarrayDD &cmat, int distance) {
    num::TarrayD similarities(cmat.rows() - distance);
    for (int j = 1; j <= similarities.size(); ++j) similarities[j] = cmat[j + distance][j];
    return similarities;
}

num::TarrayD computespec(num::Values r) {
    const int n = r.size();
    const double mean = num::mean(r);
    std::vector<double> cosines;
    // The angle i * k * pi / n repeats after 2n steps, so this table serves every term; i * k is
    // formed in 64 bits before the remainder is taken.
    for (int k = 0; k < 2 * n; ++k) cosines.push_back(std::cos(k * std::numbers::pi / n));
    num::TarrayD spectrum(n - 1); // the term of frequency 0 is the mean, which is taken off
    for (int k = 1; k < n - 1; ++k) {
        double sum = 0;
        for (int i = 0; i < n; ++i) sum += cosines[std::int64_t(i) * k % (2 * n)] * (r[i + 1] - mean);
        spectrum[k + 1] = std::abs(sum) / n;
    }
    return spectrum;
}

// Gaussian means whose width grows with the distance; each stands midway between its two samples.
void smoothInto(num::MutableValues row, num::Values similarities, int distance) {
    // For distance 8 the reach is 2. At j = 1 just the offsets 0 to 2 exist, so skipped is 2 and
    // count is 3, and the sum is divided by those three weights alone. The mean goes to column 5,
    // midway between samples 1 and 9.
    const int reach = distance / 4, n = similarities.size();
    std::vector<double> weights, weightsBefore{0};
    for (int offset = -reach; offset <= reach; ++offset) {
        weights.push_back(std::exp(-std::pow(4.0 * offset / distance, 2)));
        weightsBefore.push_back(weightsBefore.back() + weights.back());
    }
    for (int j = 1; j <= n; ++j) {
        const int first = std::max(1, j - reach), count = std::min(n, j + reach) - first + 1,
                  skipped = first - j + reach;
        row[j + distance / 2] = num::dot(&weights[skipped], &similarities[first], count)
                              / (weightsBefore[skipped + count] - weightsBefore[skipped]);
    }
}

// The scalogram: in each row the similarities at one distance, smoothed over it.
PowerImage computearch(const num::TarrayDD &cmat, num::Context &context) {
    const int M = cmat.rows();
    PowerImage image{num::TarrayDD(M, M), cmat[1][1], cmat[1][1]};
    for (int i = 1; i <= M; ++i) {
        // These columns hold every pair that atDistance reads from distance 1 on, so the smoothed
        // means stay in this range but for rounding.
        const auto [lowest, highest] = std::ranges::minmax(cmat[i].head(M - 1));
        image.lowest = std::min(image.lowest, lowest);
        image.highest = std::max(image.highest, highest);
    }
    num::inParallel(M, context, [&](int distance) {
        const num::MutableValues row = image.cells[distance];
        std::ranges::fill(row, num::missing);
        smoothInto(row, atDistance(cmat, distance), distance);
        for (double &mean : row) // rounding must not push it off the colour scale
            if (!num::isMissing(mean)) mean = std::clamp(mean, image.lowest, image.highest);
    });
    return image;
}

} // namespace

MantelCorrelogram mantelCorrelogram(const num::TarrayDD &samples, const num::ChosenIndex &index,
                                    num::Random &random, num::Context &context) {
    const int M = samples.rows();
    const auto form =
        index.id == num::SimilarityIndex::Tamura ? num::MatrixForm::Distance : num::MatrixForm::Similarity;
    num::TarrayDD cmat;
    // The leading 3.0 makes the product a double, which a large M can not overflow.
    if (!num::checkMemory(3.0 * M * M, context) || !index.matrix(form, samples, cmat, random, context))
        return {};

    MantelCorrelogram result;
    for (int lag = 0; lag <= M / 2; ++lag) result.r.push_back(num::mean(atDistance(cmat, lag)));
    result.specy = computespec(result.r);
    result.scalogram = computearch(cmat, context);
    return result;
}

} // namespace timeseries
