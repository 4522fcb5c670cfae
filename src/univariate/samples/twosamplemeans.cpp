/*
 * Compares two samples in mean, variance and coefficient of variation. The first two share a
 * pattern: basic statistics, an early return on zero variance, then parametric and permutation
 * tests, and for few values an exact test that goes through the divisions of the pooled values.
 * Intervals for the mean difference and for the coefficients come from resampling with
 * replacement, sorted before the limits are taken. The coefficients are compared through log
 * deviations turned into normal scores. Arrays count from 1.
 */
#include "numerics/distributions/distributions.h"
#include "numerics/distributions/quantiles.h"
#include "numerics/resampling/repetition.h"
#include "numerics/statistics/descriptive.h"
#include "univariate/samples/twosampletests.h"

#include <algorithm>
#include <cmath>

namespace univariate {

namespace {

using num::Interval;
using num::MutableValues;
using num::TarrayD;
using num::Values;

void resample(Values x, num::Random &random, MutableValues drawn) {
    for (double &value : drawn) value = x[random.upTo(x.size())];
}

// ---- Exact tests ----

// Some of the pooled values.
struct Choice {
    // Bit 0 stays empty, and the 26 values of the largest exact test use bits 1 to 26 of the 32.
    std::uint32_t members = 0; // a bit for each place
    double sum = 0, squares = 0;

    Choice with(int place, double value) const {
        return {members | 1u << place, sum + value, squares + value * value};
    }
};

// Calls visit(choice) for every way to add k of the values from place `from` on.
template <class Visit>
void everyChoice(Values pool, int k, int from, const Choice &chosen, const Visit &visit) {
    if (k == 0) return visit(chosen);
    // The upper bound leaves k - 1 values after place i to complete the choice: with 6 values and
    // k = 3 the first place goes up to 4.
    for (int i = from; i <= pool.size() - k + 1; ++i)
        everyChoice(pool, k - 1, i + 1, chosen.with(i, pool[i]), visit);
}

Choice everything(Values pool) {
    Choice all;
    for (int i = 1; i <= pool.size(); ++i) all = all.with(i, pool[i]);
    return all;
}

double roundingError(Values vec1, Values vec2) {
    return std::max(num::roundingError(vec1), num::roundingError(vec2));
}

// Takes each choice of k pooled values as the smaller sample and returns the share whose absolute
// mean difference reaches the observed one. Two samples of 3 give 20 choices; if the samples do
// not overlap, just the observed choice and its mirror image reach it, so p = 2/20 = 0.1.
double exactMeansp(Values vec1, Values vec2, double observed) {
    TarrayD pool = num::pooled(vec1, vec2);
    const double mean = num::mean(pool);
    for (double &value : pool) value -= mean; // keeps the digits of the sums
    const int k = std::min(vec1.size(), vec2.size()), others = pool.size() - k;
    const double total = everything(pool).sum, error = roundingError(vec1, vec2);
    int sets = 0, reached = 0;
    everyChoice(pool, k, 1, {}, [&](const Choice &chosen) {
        const double difference = chosen.sum / k - (total - chosen.sum) / others;
        ++sets;
        // The tolerance is for choices whose difference equals the observed one but for rounding,
        // as their sums are added in another way.
        if (num::reaches(std::abs(difference), observed, error)) ++reached;
    });
    return double(reached) / sets;
}

double exactVariancesp(Values vec1, Values vec2, double observed) {
    const TarrayD pool = num::pooledDeviations(vec1, vec2);
    const Choice all = everything(pool);
    const auto variance = [&](const Choice &chosen, int n) {
        // The squares about the mean come from the running sums: 1, 2, 3 give 14 - 36/3 = 2 and a
        // variance of 2/2 = 1.
        const double squares = chosen.squares - chosen.sum * chosen.sum / n;
        if (squares > 1e-4 * all.squares) return squares / (n - 1);
        TarrayD values; // the difference above has lost too many digits
        for (int i = 1; i <= pool.size(); ++i)
            if (chosen.members >> i & 1) values.push_back(pool[i]);
        return num::variance(values);
    };

    const int k = std::min(vec1.size(), vec2.size());
    // Variances up to this size are taken as zero. Such divisions are left out of both counts
    // below, as their ratio would be infinite or mere rounding noise.
    const double error = roundingError(vec1, vec2), nothing = error * error;
    const auto [least, greatest] = std::ranges::minmax(pool);
    const double varianceError = error * (greatest - least);
    int sets = 0, reached = 0;
    everyChoice(pool, k, 1, {}, [&](const Choice &chosen) {
        const Choice rest{all.members & ~chosen.members, all.sum - chosen.sum, all.squares - chosen.squares};
        const double a = variance(chosen, k), b = variance(rest, pool.size() - k);
        if (a <= nothing || b <= nothing) return;
        ++sets;
        const double smaller = std::min(a, b), ratio = std::max(a, b) / smaller;
        // If both variances are off by e, the ratio moves by about e * (1 + ratio) / smaller: 4/2
        // with e = 0.01 can become 4.01/1.99 = 2.015, which is 2 + 0.01 * 3 / 2.
        if (num::reaches(ratio, observed, 1e-10 * observed + varianceError * (1 + ratio) / smaller))
            ++reached;
    });
    return double(reached) / sets;
}

// ---- Means ----

Interval bootstrapDifference(Values vec1, Values vec2, int replicates, num::Task &task) {
    // The sign turns the replicates in the direction of the observed difference, so those that
    // fall the other way come out negative: observed means 5 and 3 give sign -1, and drawn means 4
    // and 5 then give -1.
    const double difference = num::mean(vec2) - num::mean(vec1), sign = difference >= 0 ? 1 : -1;
    TarrayD differences(replicates);
    num::repeatInParallel(replicates, vec1.size() + vec2.size(), task.random(),
                          std::pair{TarrayD(vec1.size()), TarrayD(vec2.size())}, task,
                          [&](int k, num::Random &random, std::pair<TarrayD, TarrayD> &drawn) {
                              resample(vec1, random, drawn.first);
                              resample(vec2, random, drawn.second);
                              differences[k] = sign * (num::mean(drawn.second) - num::mean(drawn.first));
                          });
    num::heapsort(differences);
    return num::simpleInterval(std::abs(difference), differences);
}

// ---- Coefficients of variation ----

double variationCoefficient(Values x) { return 100 * num::stdev(x) / num::mean(x); }

Interval bootstrapVariation(Values vec, int replicates, num::Task &task) {
    TarrayD coefficients(replicates);
    num::repeatInParallel(replicates, vec.size(), task.random(), TarrayD(vec.size()), task,
                          [&](int k, num::Random &random, TarrayD &drawn) {
                              resample(vec, random, drawn);
                              coefficients[k] = variationCoefficient(drawn);
                          });
    num::heapsort(coefficients);
    return num::simpleInterval(variationCoefficient(vec), coefficients);
}

// Distances of the logarithms from their median, without the value in the middle.
void addDeviations(Values sorted, int sample, TarrayD &deviations, num::TarrayI &samples) {
    const double median =
        (std::log(sorted[(sorted.size() + 1) / 2]) + std::log(sorted[sorted.size() / 2 + 1])) / 2;
    for (int i = 1; i <= sorted.size(); ++i) {
        // Each sample loses one deviation: for 5 values that of the median itself, which is 0, for
        // 4 values that of place 3, the upper middle one. testvariation counts on size - 1
        // deviations from each sample.
        if (i == sorted.size() / 2 + 1) continue;
        deviations.push_back(std::abs(std::log(sorted[i]) - median));
        samples.push_back(sample);
    }
}

// Normal scores of ascending values; equal ones share their mean score.
TarrayD normalScores(Values sorted) {
    const int n = sorted.size();
    TarrayD scores(n);
    for (int first = 1, last; first <= n; first = last + 1) {
        double sum = 0;
        for (last = first;; ++last) {
            // The probability lies between 1/2 and 1, so z is positive: for n = 3 the first place
            // gives (4 + 1) / 8 = 0.625. The score is the square of z.
            const double z = num::invnorm((n + 1.0 + last) / (2 * (n + 1.0)));
            sum += z * z;
            // Testing for the last place first keeps the comparison from reading beyond the end.
            if (last == n || sorted[last + 1] - sorted[last] > 1e-12) break;
        }
        for (int i = first; i <= last; ++i) scores[i] = sum / (last - first + 1);
    }
    return scores;
}

} // namespace

MeanTests testmeans(Values vec1, Values vec2, int permutations, int replicates, num::Task &task) {
    const int n1 = vec1.size(), n2 = vec2.size();
    MeanTests result;
    const auto describe = [](Values vec, auto &sample) {
        sample.mean = num::mean(vec);
        sample.variance = num::variance(vec);
        const double halfWidth = num::invt(vec.size() - 1, 0.975) * std::sqrt(sample.variance / vec.size());
        sample.interval = {sample.mean - halfWidth, sample.mean + halfWidth};
    };
    describe(vec1, result.sample1);
    describe(vec2, result.sample2);
    const double mean1 = result.sample1.mean, mean2 = result.sample2.mean;
    const double variance1 = result.sample1.variance, variance2 = result.sample2.variance;
    result.zerovariance = variance1 == 0 || variance2 == 0;
    if (result.zerovariance) return result;

    const double pooled = ((n1 - 1) * variance1 + (n2 - 1) * variance2) / (n1 + n2 - 2);
    result.difference = std::abs(mean1 - mean2);
    result.critical = num::invt(n1 + n2 - 2, 0.975);
    const double halfWidth = result.critical * std::sqrt(pooled * (1.0 / n1 + 1.0 / n2));
    result.parametric = {result.difference - halfWidth, result.difference + halfWidth};
    result.bootstrap = bootstrapDifference(vec1, vec2, replicates, task);
    result.t = num::ttest(n1, n2, variance1, variance2, mean1, mean2);
    result.welch = num::tutest(n1, n2, variance1, variance2, mean1, mean2);
    result.permutationp = num::ttestperm(vec1, vec2, result.difference, permutations, task.random(), task);
    if (n1 + n2 <= largestExactTest) result.exactp = exactMeansp(vec1, vec2, result.difference);
    return result;
}

VarianceTests testvariances(Values vec1, Values vec2, int permutations, num::Task &task) {
    VarianceTests result;
    result.variance1 = num::variance(vec1);
    result.variance2 = num::variance(vec2);
    result.zerovariance = result.variance1 == 0 || result.variance2 == 0;
    if (result.zerovariance) return result;

    result.f = num::ftest(vec1.size(), vec2.size(), result.variance1, result.variance2);
    result.critical = num::finv(result.f.df1, result.f.df2, 0.025);
    result.permutationp = num::ftestperm(vec1, vec2, result.f.f, permutations, task.random(), task);
    if (vec1.size() + vec2.size() <= largestExactTest)
        result.exactp = exactVariancesp(vec1, vec2, result.f.f);
    return result;
}

VariationTest testvariation(TarrayD vec1, TarrayD vec2, int replicates, num::Task &task) {
    // Sorting puts the smallest value at place 1, so the check for positive values needs one look
    // at each sample, and addDeviations can find the medians by place.
    num::heapsort(vec1);
    num::heapsort(vec2);
    VariationTest result;
    result.notpositive = vec1[1] <= 0 ? 1 : vec2[1] <= 0 ? 2 : 0;
    if (result.notpositive) return result;

    result.cv1 = variationCoefficient(vec1);
    result.cv2 = variationCoefficient(vec2);
    result.interval1 = bootstrapVariation(vec1, replicates, task);
    result.interval2 = bootstrapVariation(vec2, replicates, task);

    TarrayD deviations;
    num::TarrayI samples;
    addDeviations(vec1, 1, deviations, samples);
    addDeviations(vec2, 2, deviations, samples);
    // The sample numbers move with their deviations, so samples[i] still tells whose score stands
    // at i.
    num::sort2(deviations, samples);
    const TarrayD scores = normalScores(deviations);

    const int smaller = vec2.size() <= vec1.size() ? 2 : 1, K = scores.size();
    const double n1 = vec1.size() - 1, n2 = vec2.size() - 1;
    for (int i = 1; i <= K; ++i)
        if (samples[i] == smaller) result.T += scores[i];
    result.expectedT = std::min(n1, n2) * num::mean(scores);
    // This is the variance of a sum of scores drawn without replacement: with n1 = 4, n2 = 5 and a
    // score variance of 0.45 it is 20 * 0.45 / 9 = 1. It is 0 when all scores are tied, and then z
    // stays empty.
    const double variance = n1 * n2 * num::variance(scores) / K;
    if (variance > 0) {
        result.z = (result.T - result.expectedT) / std::sqrt(variance);
        result.p = num::pNormal(*result.z);
    }
    return result;
}

} // namespace univariate
