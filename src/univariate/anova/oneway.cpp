/*
 * Splits the variation of several samples into parts between and within them and derives the
 * tests, effect sizes and pairwise comparisons from that. partition() is the core, used for the
 * analysis itself, for Levene's tests on distances from the centres, and for finding samples
 * without variance. analyseOneWay() expects samples for which anovaObstacle() returned null. The
 * permutation test works apart from the partition, on pooled values and shuffled sample labels.
 */
#include "univariate/anova/oneway.h"

#include "numerics/distributions/distributions.h"
#include "numerics/resampling/blocks.h"
#include "numerics/statistics/descriptive.h"

#include <atomic>

namespace univariate {

namespace {

using num::TarrayD;

struct Partition {
    VarianceSource between, within;
};

// Samples {1, 3} and {5, 7} have means 2 and 6 around 4: between is 2 * 4 + 2 * 4 = 16 with 1
// degree of freedom, within is 4 with 2, and F = 16 / 2 = 8.
Partition partition(const SampleValues &samples, double roundingError) {
    const TarrayD all = pooledSamples(samples);
    const double grandMean = num::mean(all);
    SquareSum between(roundingError), within(roundingError);
    for (const TarrayD &sample : samples) {
        const double mean = num::mean(sample);
        between.add(mean - grandMean, sample.size());
        for (double value : sample) within.add(value - mean);
    }
    Partition result{{between.value(), samples.size() - 1}, {within.value(), all.size() - samples.size()}};
    result.between.testAgainst(result.within);
    return result;
}

double levenep(SampleValues samples, double (*centreOf)(num::Values)) {
    // Taken from the values before they become distances, because the distances inherit the
    // rounding of the larger originals. The samples are a copy, so overwriting them leaves the
    // caller's data alone.
    const double rounding = num::roundingError(pooledSamples(samples));
    for (TarrayD &sample : samples) {
        const double centre = centreOf(sample);
        for (double &value : sample) value = std::abs(value - centre);
    }
    return partition(samples, rounding).between.p;
}

WelchAnova testWelch(const SampleValues &samples) {
    // Only differences between means matter to F, so taking off a common origin loses nothing and
    // avoids cancellation among large, nearly equal means.
    const double k = samples.size(), origin = samples[1][1];
    TarrayD weights, means;
    for (const TarrayD &sample : samples) {
        // A sample without variance would get an infinite weight, and one with a single value
        // would divide by zero below.
        weights.push_back(sample.size() / num::variance(sample));
        means.push_back(num::mean(sample) - origin);
    }
    const double allWeights = num::total(weights);
    const double mean = std::inner_product(weights.begin(), weights.end(), means.begin(), 0.0) / allWeights;
    double squares = 0, imbalance = 0;
    for (int g = 1; g <= samples.size(); ++g) {
        squares += weights[g] * std::pow(means[g] - mean, 2);
        imbalance += std::pow(1 - weights[g] / allWeights, 2) / (samples[g].size() - 1);
    }
    // For two samples the correction is 1. With {1, 3} and {5, 7} both weights are 1, squares are
    // 8 and imbalance is 0.5, so F = 8 and df = 3 / 1.5 = 2.
    const double f = squares / (k - 1) / (1 + 2 * (k - 2) * imbalance / (k * k - 1));
    const double df = (k * k - 1) / (3 * imbalance);
    return {f, df, num::pFisher(f, k - 1, df)};
}

// F grows with the sum of squares between the samples, as the total one stays the same.
double permtest(const SampleValues &samples, num::Task &task) {
    TarrayD values = pooledSamples(samples);
    const double rounding = num::roundingError(values), grandMean = num::mean(values);
    // With the grand mean taken off, the squares between samples reduce to the sum of squared
    // totals over sample sizes, with no mean to subtract in each shuffle.
    for (double &value : values) value -= grandMean;
    num::TarrayI labels;
    for (int g = 1; g <= samples.size(); ++g)
        for (int i = 1; i <= samples[g].size(); ++i) labels.push_back(g);

    // Shuffling moves labels between values but keeps how often each occurs, so the original
    // sample sizes stay valid as divisors.
    const auto spreadOfMeans = [&](const num::TarrayI &order) {
        TarrayD totals(samples.size());
        for (int i = 1; i <= values.size(); ++i) totals[order[i]] += values[i];
        double squares = 0;
        for (int g = 1; g <= samples.size(); ++g) squares += totals[g] * totals[g] / samples[g].size();
        return std::sqrt(squares / values.size()); // in the unit of the data, as the rounding error is
    };
    const double observed = spreadOfMeans(labels);
    // Atomic, so that shuffles evaluated on several threads can count together.
    std::atomic<int> reached = 0;
    num::everyShuffle(labels, anovaPermutations, 3, task.random(), task, [&](int, const num::TarrayI &order) {
        if (num::reaches(spreadOfMeans(order), observed, rounding)) ++reached;
    });
    // The observed arrangement counts as one of the permutations, so p is at least 1 / 100000 and
    // not zero.
    return (reached + 1.0) / (anovaPermutations + 1.0);
}

void addEffectSizes(OneWayAnova &anova, const SampleValues &samples) {
    const VarianceSource total = anova.between + anova.within;
    const double n = total.df + 1, error = anova.within.meanSquare();
    double squaredSizes = 0;
    for (const TarrayD &sample : samples) squaredSizes += std::pow(sample.size(), 2);
    // Equals the common size when all samples are alike, and is smaller than the average
    // otherwise: sizes 2 and 6 give 8 - 40 / 8 = 3.
    const double typicalSize = (n - squaredSizes / n) / anova.between.df;
    // This estimate turns negative when the mean square between samples is below the error, and
    // the intraclass correlation with it; only omega squared is cut off at zero.
    anova.groupVariance = (anova.between.meanSquare() - error) / typicalSize;
    anova.icc = anova.groupVariance / (anova.groupVariance + error);
    anova.omega2 =
        std::max((anova.between.squares - anova.between.df * error) / (total.squares + error), 0.0);
}

} // namespace

// The order, sample after sample, is relied on by the labels of the permutation test and by the
// rank slices in kruskal().
TarrayD pooledSamples(const SampleValues &samples) {
    TarrayD all;
    for (const TarrayD &sample : samples)
        for (double value : sample) all.push_back(value);
    return all;
}

LeveneTests testLevene(const SampleValues &samples) {
    return {levenep(samples, num::mean), levenep(samples, num::median)};
}

const char *anovaObstacle(const SampleValues &samples) {
    for (const TarrayD &sample : samples) {
        if (sample.size() < 2) return "More than one value must be given in each column";
        // With a single sample only the part within is of use, since no degrees of freedom are
        // left between samples.
        if (partition({sample}, num::roundingError(sample)).within.squares == 0)
            return "Column contains all equal values (no variance)";
    }
    return nullptr;
}

OneWayAnova analyseOneWay(const SampleValues &samples, num::Task &task) {
    OneWayAnova anova;
    const Partition sources = partition(samples, num::roundingError(pooledSamples(samples)));
    anova.between = sources.between;
    anova.within = sources.within;
    addEffectSizes(anova, samples);
    anova.levene = testLevene(samples);
    anova.welch = testWelch(samples);
    anova.permutationp = permtest(samples, task);

    num::Vector<SizedMean> means;
    for (const TarrayD &sample : samples) {
        const double mean = num::mean(sample);
        means.push_back({mean, sample.size()});
        for (double value : sample) {
            anova.residuals.push_back(value - mean);
            anova.resmeans.push_back(mean);
        }
    }
    anova.tukey = compareAllMeans(means, anova.within, task);
    // Needs the Q values from the comparison just above, so the two steps cannot be exchanged.
    anova.lundP = lundProbabilities(anova.tukey.q, anova.within.df, task);
    return anova;
}

} // namespace univariate
