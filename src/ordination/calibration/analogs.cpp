/*
 * Compares samples by the proportions of their taxa and estimates a sample's environment from its
 * nearest modern samples. analogDissimilarities transforms the proportions where the measure asks
 * for it, then fills the matrix that the functions after it only read. compute_threshold derives a
 * cut-off from the modern pairs; reconstructByAnalogs and lacksAnalog both rank through nearest
 * and widen the threshold alike, so they agree on what lies beyond it. Modern samples must be the
 * first rows, because column j of the matrix stands for row j.
 */
#include "ordination/calibration/analogs.h"

#include "numerics/distances/pairs.h"
#include "numerics/memory.h"
#include "numerics/nearties.h"
#include "numerics/parallel.h"
#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"

#include <atomic>
#include <cmath>

namespace ordination {

using num::TarrayD;
using num::TarrayDD;
using num::Values;
using enum AnalogMeasure;

namespace {

template <class Term> double sumOf(Values x, Values y, Term term) {
    double sum = 0;
    for (int k = 1; k <= x.size(); ++k) sum += term(x[k], y[k]);
    return sum;
}

// Makes the chord and the standardised distance plain squared ones.
void prepare(TarrayDD &proportions, int modern, AnalogMeasure measure) {
    if (measure != SquaredChord && measure != SquaredStandardised) return;
    for (int j = 1; j <= proportions.columns(); ++j) {
        const TarrayD taxon = proportions.column(j);
        const double deviation = num::stdev(taxon.head(modern));
        // The factor is squared later with the difference, which divides it by the deviation: 0.04
        // gives a factor of 5, and 25 = 1 / 0.04. A taxon that varies among the modern samples by
        // no more than rounding gets 0 and drops out.
        const double factor =
            deviation > num::roundingError(taxon.head(modern)) ? 1 / std::sqrt(deviation) : 0;
        for (int i = 1; i <= taxon.size(); ++i)
            if (!num::isMissing(taxon[i]))
                proportions[i][j] = measure == SquaredChord ? std::sqrt(taxon[i]) : factor * taxon[i];
    }
}

double mat_manhattan(Values x, Values y) {
    return sumOf(x, y, [](double a, double b) { return std::abs(a - b); });
}

double mat_sqrdeuclid(Values x, Values y) {
    return sumOf(x, y, [](double a, double b) { return (a - b) * (a - b); });
}

// A taxon absent from both samples adds 0 in place of 0 / 0; one present in a single sample adds
// 1.
double mat_canberra(Values x, Values y) {
    return sumOf(x, y, [](double a, double b) { return a + b > 0 ? std::abs(a - b) / (a + b) : 0; });
}

double mat_sqrdchi2(Values x, Values y) {
    return sumOf(x, y, [](double a, double b) { return a + b > 0 ? (a - b) * ((a - b) / (a + b)) : 0; });
}

// Samples without a common taxon have a ratio of 1, which rounding could exceed but for the min.
double mat_braycurtis(Values x, Values y) {
    const double total = sumOf(x, y, std::plus());
    return total > 0 ? std::min(mat_manhattan(x, y) / total, 1.0) : 0;
}

// The squared distance between the samples brought to length 1. A sample can have length 0 here
// when the taxa known in both are all zero in it; it has no direction then, and the result is 0.
double mat_sqrdcosine(Values x, Values y) {
    const double xLength = std::sqrt(num::dot(x, x)), yLength = std::sqrt(num::dot(y, y));
    if (xLength == 0 || yLength == 0) return 0;
    return sumOf(x, y, [&](double a, double b) { return std::pow(a / xLength - b / yLength, 2); });
}

// The dissimilarity of prepared samples without missing values; sums are scaled up to all `taxa`.
double dissimilarity(Values x, Values y, int taxa, AnalogMeasure measure) {
    // With 20 taxa, 16 of them known in both, sums are multiplied by 1.25. Bray-Curtis divides two
    // sums over the same taxa and needs no scaling.
    const double scale = double(taxa) / x.size();
    switch (measure) {
    case Manhattan:
        return scale * mat_manhattan(x, y);
    case SquaredCosine:
        return scale * mat_sqrdcosine(x, y);
    case Canberra:
        return scale * mat_canberra(x, y);
    case SquaredChi2:
        return scale * mat_sqrdchi2(x, y);
    case BrayCurtis:
        return mat_braycurtis(x, y);
    case SquaredEuclidean:
    case SquaredStandardised:
    case SquaredChord:
        break;
    }
    return scale * mat_sqrdeuclid(x, y);
}

// Drops a taxon unknown in either sample from both, so that the values stay paired.
std::pair<TarrayD, TarrayD> knownInBoth(Values x, Values y) {
    std::pair<TarrayD, TarrayD> known;
    for (int k = 1; k <= x.size(); ++k) {
        if (num::isMissing(x[k]) || num::isMissing(y[k])) continue;
        known.first.push_back(x[k]);
        known.second.push_back(y[k]);
    }
    return known;
}

struct Analog {
    double dissimilarity;
    int sample;
    auto operator<=>(const Analog &) const = default;
};

// Of analogs that differ only by rounding, the earlier sample comes first.
num::Vector<Analog> nearest(Values dissimilarities, int leftOut, int count) {
    std::vector<Analog> analogs;
    for (int j = 1; j <= dissimilarities.size(); ++j)
        if (j != leftOut) analogs.push_back({dissimilarities[j], j});
    count = std::min<int>(count, analogs.size());
    std::partial_sort(analogs.begin(), analogs.begin() + count, analogs.end());
    // Keeps more than count for now: an analog just beyond the last may be an earlier sample that
    // is farther only by rounding, and it must still be able to take the place.
    const double limit = analogs[count - 1].dissimilarity * (1 + num::tieTolerance);
    std::erase_if(analogs, [&](const Analog &analog) { return analog.dissimilarity > limit; });
    std::ranges::sort(analogs);

    TarrayD values;
    for (const Analog &analog : analogs) values.push_back(analog.dissimilarity);
    num::equateNearTies(values);
    num::Vector<Analog> result;
    for (int k = 1; k <= values.size(); ++k) result.push_back({values[k], analogs[k - 1].sample});
    // Equal values are now ordered by sample. With a count of 1, sample 7 at 0.3 and sample 2 a
    // rounding error above it, sample 2 is returned.
    std::ranges::sort(result);
    result.resize(count);
    return result;
}

double butForRounding(double threshold) { return threshold * (1 + num::tieTolerance); }

double recon(const num::Vector<Analog> &analogs, Values env, const AnalogRule &rule) {
    using enum AnalogWeights;
    const double threshold = butForRounding(rule.dist_threshold);
    const double least = analogs[1].dissimilarity;
    // An exact match would make the inverse dissimilarity 0 / 0, so its value is taken alone
    // unless weights are equal. When no analog is within the threshold the nearest stands in; past
    // this line the loop has at least one term, and weights isn't 0.
    if ((least == 0 && rule.weights != Equal) || least > threshold) return env[analogs[1].sample];

    double sum = 0, weights = 0;
    for (int k = 1; k <= analogs.size() && analogs[k].dissimilarity <= threshold; ++k) {
        const double d = analogs[k].dissimilarity;
        // Dissimilarities of 0.2 and 0.4 weigh 1 and 0.5, by inverse dissimilarity as by rank;
        // environments of 10 and 16 then give 18 / 1.5 = 12.
        const double weight = rule.weights == Equal ? 1 : rule.weights == InverseRank ? 1.0 / k : least / d;
        sum += weight * env[analogs[k].sample];
        weights += weight;
        if (!rule.jumps || k == 1) continue;
        const double before = analogs[k - 1].dissimilarity;
        // Tested after the analog was added, so the one across the jump still counts. A step from
        // 0.2 to 0.3 is one of 50 percent; a step from 0 has no ratio and is taken as 100.
        if ((before == 0 ? 100 : 100 * (d / before - 1)) >= rule.jump_threshold) break;
    }
    return sum / weights;
}

} // namespace

TarrayDD analogDissimilarities(TarrayDD proportions, int modern, AnalogMeasure measure,
                               num::Context &context) {
    if (!num::checkMemory(3.0 * proportions.rows() * modern, context)) return {};
    prepare(proportions, modern, measure);
    const int taxa = proportions.columns();
    num::Vector<char> complete;
    for (int i = 1; i <= proportions.rows(); ++i) complete.push_back(!num::hasMissing(proportions[i]));

    TarrayDD result(proportions.rows(), modern);
    // Raised from several threads, hence atomic; the rows of the result need no guard, as each is
    // written by its own call.
    std::atomic<bool> nothingInCommon = false;
    num::inParallel(result.rows(), context, [&](int i) {
        for (int j = 1; j <= modern; ++j)
            if (complete[i] && complete[j])
                result[i][j] = dissimilarity(proportions[i], proportions[j], taxa, measure);
            else if (const auto [x, y] = knownInBoth(proportions[i], proportions[j]); !x.empty())
                result[i][j] = dissimilarity(x, y, taxa, measure);
            else
                nothingInCommon = true;
    });
    if (nothingInCommon) context.fail(num::nothingSharedOfTaxa);
    return result;
}

// Takes each modern pair once, from below the diagonal. Ten modern samples make 45 pairs, and the
// 4th smallest is the threshold; fewer than ten pairs would ask for the 0th.
double compute_threshold(const TarrayDD &dissimilarities) {
    TarrayD pairs;
    for (int i = 2; i <= dissimilarities.columns(); ++i)
        for (const double value : dissimilarities[i].head(i - 1)) pairs.push_back(value);
    return pairs.size() < 10 ? 0 : num::select(pairs.size() / 10, pairs);
}

// Leaving out column i makes the modern values a leave-one-out validation. A downcore sample has
// no column of its own, so for it nothing is left out.
TarrayD reconstructByAnalogs(const TarrayDD &dissimilarities, Values env, const AnalogRule &rule) {
    TarrayD values(dissimilarities.rows());
    for (int i = 1; i <= values.size(); ++i)
        values[i] = recon(nearest(dissimilarities[i], i, rule.nretain), env, rule);
    return values;
}

bool lacksAnalog(const TarrayDD &dissimilarities, int sample, double threshold) {
    return nearest(dissimilarities[sample], sample, 1)[1].dissimilarity > butForRounding(threshold);
}

} // namespace ordination
