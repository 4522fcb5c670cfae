/*
 * Fits a mixture of distributions by repeatedly sharing each value among the groups and
 * recomputing the groups from their shares. Values are first gathered into distinct values with
 * counts, so that a step costs time by the number of distinct values. Random starts run in
 * parallel batches, each in its own groups, and the best is then iterated to a finer tolerance.
 * Failure travels as a log likelihood of minus infinity and ends as a fit without groups. Density
 * terms common to the groups are left out while fitting and put back when a density is asked for.
 */
#include "models/mixture.h"

#include "numerics/parallel.h"
#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>
#include <numbers>

namespace models {

namespace {

using enum MixtureModel;
using Groups = std::vector<MixtureGroup>;

// Marks a failed fit, and loses against any finite log likelihood.
constexpr double impossible = -std::numeric_limits<double>::infinity();

// The logarithm of a group's proportion times its density, without the terms that all groups share.
class LogDensity {
public:
    LogDensity(MixtureModel model, const MixtureGroup &group)
        : model(model),
          group(group),
          logMean(model == normal ? 0 : std::log(group.mean)),
          constant(std::log(group.proportion)
                   - (model == normal        ? std::log(group.stdev)
                      : model == exponential ? logMean
                                             : group.mean)) {}

    double operator()(double x) const {
        if (model == normal) return constant - std::pow((x - group.mean) / group.stdev, 2) / 2;
        if (model == exponential) return constant - x / group.mean;
        // A Poisson mean of 0 has the logarithm minus infinity, and 0 times that would be NaN.
        return x == 0 ? constant : constant + x * logMean;
    }

private:
    MixtureModel model;
    MixtureGroup group;
    // The constant is computed from logMean, so logMean must be declared before it.
    double logMean, constant;
};

// The values 3, 1, 3 become the values 1, 3 with counts 1, 2 and the total 3.
struct Classes {
    TarrayD value, count; // of the distinct values, ascending
    int total = 0;
    double stdev = 0;
};

Classes classesOf(Values values) {
    TarrayD sorted(values);
    num::heapsort(sorted);
    Classes classes{{}, {}, values.size(), num::stdev(values)};
    for (int i = 1; i <= sorted.size(); ++i) {
        if (i == 1 || sorted[i] != sorted[i - 1]) {
            classes.value.push_back(sorted[i]);
            classes.count.push_back(0);
        }
        ++classes.count[classes.count.size()];
    }
    return classes;
}

// One step of the iteration; returns the log likelihood of the groups as they were.
double improve(Groups &groups, MixtureModel model, const Classes &classes) {
    struct Sums {
        LogDensity density;
        double share = 0, count = 0, values = 0, squares = 0;
    };
    std::vector<Sums> sums;
    for (const MixtureGroup &group : groups) sums.push_back({LogDensity(model, group)});
    double logLikelihood = 0;
    for (int i = 1; i <= classes.value.size(); ++i) {
        const double x = classes.value[i];
        double largest = impossible, total = 0;
        // Dividing by the largest density keeps the shares from all vanishing in exp. Logarithms
        // -1000 and -1001 become 1 and 0.368, and the value's log likelihood is -1000 +
        // log(1.368). If each density is 0, the result is NaN, which the callers catch by
        // isfinite.
        for (Sums &group : sums) largest = std::max(largest, group.share = group.density(x));
        for (Sums &group : sums) total += group.share = std::exp(group.share - largest);
        logLikelihood += classes.count[i] * (largest + std::log(total));
        for (std::size_t j = 0; j < groups.size(); ++j) {
            const double weight = classes.count[i] * sums[j].share / total;
            sums[j].count += weight;
            sums[j].values += weight * x;
            // Squares are taken about the mean before this step, so one pass is enough; once the
            // means stand still, it makes no difference.
            sums[j].squares += weight * (x - groups[j].mean) * (x - groups[j].mean);
        }
    }
    for (std::size_t j = 0; j < groups.size(); ++j) {
        const double count = sums[j].count;
        // A group that receives nothing keeps its mean and stdev, which avoids 0 / 0. Its
        // proportion of 0 then keeps it out of later steps.
        groups[j].proportion = count / classes.total;
        if (count > 0)
            groups[j] = {groups[j].proportion, sums[j].values / count, std::sqrt(sums[j].squares / count)};
    }
    return logLikelihood;
}

// A group that shrinks onto one value makes the likelihood as large as one likes.
bool collapsed(const Groups &groups, MixtureModel model, const Classes &classes) {
    const double least = 1e-6 * classes.stdev;
    return std::any_of(groups.begin(), groups.end(), [&](const MixtureGroup &group) {
        if (model == normal) return classes.value.size() == 1 || !(group.stdev > least);
        return model == exponential && classes.value[1] == 0 && !(group.mean > least);
    });
}

// Changes the groups in place. The likelihood returned belongs to the groups before the last step,
// which differs little once converged. A stop request ends the loop with what has been reached.
double mixture(Groups &groups, MixtureModel model, const Classes &classes, const num::Context &context) {
    constexpr int mostIterations = 100000;
    constexpr double tolerance = 1e-5;
    double logLikelihood = impossible;
    for (int iteration = 1; iteration <= mostIterations && !context.stopAsked(); ++iteration) {
        const double previous = std::exchange(logLikelihood, improve(groups, model, classes));
        if (!std::isfinite(logLikelihood) || collapsed(groups, model, classes)) return impossible;
        if (std::abs(logLikelihood - previous) <= tolerance) break;
    }
    return logLikelihood;
}

// Steps that hardly raise the likelihood can still move the groups far. Of very many values they would take
// too long.
void settle(MixtureFit &fit, const Classes &classes, const num::Context &context) {
    constexpr double tolerance = 1e-10, mostDensities = 3e7;
    Groups groups = fit.groups;
    double logLikelihood = fit.logLikelihood;
    const double densities = static_cast<double>(classes.value.size()) * static_cast<double>(groups.size());
    for (double done = 0; done < mostDensities && !context.stopAsked(); done += densities) {
        const double previous = std::exchange(logLikelihood, improve(groups, fit.model, classes));
        if (!std::isfinite(logLikelihood) || collapsed(groups, fit.model, classes)) return;
        if (logLikelihood - previous > tolerance) continue;
        fit.groups = groups;
        fit.logLikelihood = logLikelihood;
        return;
    }
}

} // namespace

// The group's proportion is included, so the groups' results add up to the density of the mixture.
// One standard normal group gives exp(-0.919) = 0.399 at 0.
double MixtureFit::weightedDensity(const MixtureGroup &group, double value) const {
    if (model != normal && value < 0) return 0;
    const double shared = model == normal  ? std::log(2 * std::numbers::pi) / 2
                        : model == poisson ? std::lgamma(value + 1)
                                           : 0;
    return std::exp(LogDensity(model, group)(value) - shared);
}

// An exponential density is highest at 0 and falls off over a length of its mean; the spread of a
// Poisson group is the root of its mean.
num::NormalCurve MixtureFit::peak(const MixtureGroup &group) const {
    if (model == exponential) return {0, group.mean};
    return {group.mean, model == poisson ? std::sqrt(group.mean) : group.stdev};
}

// The terms left out are equal for the groups at a given value, so they cannot change the order.
// The first of equals wins. There must be a group.
int MixtureFit::likeliestGroup(double value) const {
    const auto likeliest = std::max_element(groups.begin(), groups.end(), [&](const auto &a, const auto &b) {
        return LogDensity(model, a)(value) < LogDensity(model, b)(value);
    });
    return 1 + static_cast<int>(likeliest - groups.begin());
}

MixtureFit fitMixture(Values values, MixtureModel model, int groups, num::Task &task) {
    constexpr int startCount = 5, mostStarts = 1000;
    const Classes classes = classesOf(values);
    const auto [smallest, largest] = rangeOf(values);
    // Of many starts some stop where all groups are still as one.
    Groups single{{1, num::mean(values), classes.stdev}};
    // The likelihood of one group is the mark that later batches must pass by 0.1. The first batch
    // takes any fit, or a request for one group would be refused.
    const double leastOfLater = mixture(single, model, classes, task) + 0.1;
    MixtureFit best{model, {}, impossible};
    for (int tried = 0, fitted = 0; fitted < startCount && tried < mostStarts; tried += startCount) {
        num::Vector<Groups> starts(startCount);
        // Starts are drawn here, before the parallel part, so the random generator is used in one
        // fixed order.
        for (Groups &start : starts)
            for (int j = 1; j <= groups; ++j)
                start.push_back({1.0 / groups, std::lerp(smallest, largest, task.clockRandom().uniform()),
                                 classes.stdev / groups});
        TarrayD likelihoods(startCount, impossible);
        num::inParallel(startCount, task,
                        [&](int k) { likelihoods[k] = mixture(starts[k], model, classes, task); });
        for (int k = 1; k <= startCount; ++k) {
            if (!(likelihoods[k] > (tried == 0 ? impossible : leastOfLater))) continue;
            ++fitted;
            // Going through the starts by number, with the first of equals kept, makes the choice
            // independent of which thread ended first.
            if (likelihoods[k] > best.logLikelihood) best = {model, starts[k], likelihoods[k]};
        }
    }
    if (best.groups.empty()) return {model, {}};
    settle(best, classes, task);
    // Comes after settle, which may raise the likelihood. Two normal groups count as 6 parameters,
    // and with 27 values the penalty is 12 + 84 / 20 = 16.2.
    best.akaike = akaikePenalty((model == normal ? 3 : 2) * groups, values.size()) - 2 * best.logLikelihood;
    return best;
}

} // namespace models
