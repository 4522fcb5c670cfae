#include "models/smoothing/splinevalidation.h"

#include "numerics/parallel.h"
#include "numerics/resampling/replicates.h"

#include <cmath>

namespace models {

namespace {

constexpr int lastFactor = 400;
constexpr double failed = std::numeric_limits<double>::infinity();

struct Trial {
    int number = 0;
    double score = 0;

    double factor() const { return number / 40.0; }
    double chosen() const { return score < failed ? factor() : -1; }
    bool operator<(const Trial &other) const {
        return std::pair(score, number) < std::pair(other.score, other.number);
    }
};

WeightedPoints without(const WeightedPoints &points, int left) {
    WeightedPoints others = points;
    for (TarrayD *values : {&others.x, &others.y, &others.dy}) {
        std::copy(values->begin() + left, values->end(), values->begin() + left - 1);
        values->resize(points.size() - 1);
    }
    return others;
}

// About what each factor will score, from one fit each: leaving out one of many points hardly changes the
// smoothing weight. The best come first. forEach(n, work) calls work(1..n), here and below.
template <class ForEach>
std::vector<Trial> estimatedTrials(const WeightedPoints &points, const num::Context &context, int shares,
                                   ForEach forEach) {
    std::vector<Trial> trials(lastFactor + 1);
    forEach(shares, [&](int k) {
        SplineSmoother smoother(points);
        for (int number = k - 1; number <= lastFactor; number += shares) {
            Trial &trial = trials[std::size_t(number)] = {number, failed};
            if (context.stopAsked() || !smoother.smooth(trial.factor())) continue;
            const double squares = smoother.leftOutSquares();
            if (std::isfinite(squares)) trial.score = squares;
        }
    });
    std::sort(trials.begin(), trials.end());
    return trials;
}

// The best of the trials and `best`; a trial is dropped as soon as it scores worse than that.
Trial bestOf(std::vector<Trial> trials, Trial best, const WeightedPoints &points, bool monotone,
             const num::Context &context) {
    for (int left = 2; left < points.size() && !trials.empty() && !context.stopAsked(); ++left) {
        SplineSmoother smoother(without(points, left));
        for (Trial &trial : trials) {
            const bool usable = smoother.smooth(trial.factor()) && (!monotone || smoother.monotone());
            trial.score +=
                usable ? std::pow(smoother.piece(left - 1)(points.x[left]) - points.y[left], 2) : failed;
        }
        std::erase_if(trials,
                      [&](const Trial &trial) { return !std::isfinite(trial.score) || best < trial; });
    }
    for (const Trial &trial : trials) best = std::min(best, trial);
    return best;
}

template <class ForEach>
double bestFactor(const WeightedPoints &points, bool monotone, const num::Context &context, int shares,
                  ForEach forEach) {
    constexpr int several = 50, many = 100, atOnce = 8;
    const int n = points.size();
    const std::vector<Trial> trials = estimatedTrials(points, context, shares, forEach);
    if (!monotone && n > many) return trials.front().chosen();

    const double mostError = n < several ? failed : 1 + 6.0 / n; // what an estimate can be off
    Trial best{0, failed};
    auto next = trials.begin();
    const auto hasNext = [&] { return next != trials.end() && !(next->score > mostError * best.score); };
    while (hasNext()) {
        num::Vector<std::vector<Trial>> batch(shares);
        for (int count = 0; count < atOnce && hasNext(); ++count, ++next)
            batch[1 + count % shares].push_back({next->number});
        num::Vector<Trial> winners(shares, best);
        forEach(shares, [&](int k) { winners[k] = bestOf(batch[k], best, points, monotone, context); });
        best = *std::min_element(winners.begin(), winners.end());
    }
    return best.chosen();
}

WeightedPoints simulated(const SplineData &data, num::ClockRandom &random) {
    WeightedPoints points = data.points;
    for (int i = 1; i <= points.size(); ++i) {
        if (!data.dx1.empty())
            points.x[i] = data.dx2[i] == 0 ? points.x[i] + random.gasdev() * data.dx1[i]
                                           : std::lerp(data.dx1[i], data.dx2[i], random.uniform());
        points.y[i] += random.gasdev() * data.dy2[i];
    }
    return points;
}

template <class Evaluate> Band bandOf(const std::vector<Spline> &splines, Evaluate evaluate) {
    std::vector<TarrayD> replicates;
    for (const Spline &spline : splines) replicates.push_back(evaluate(std::cref(spline)));
    return percentileBand(replicates);
}

} // namespace

double crossvalidate(const WeightedPoints &points, bool monotone, num::Context &context) {
    return bestFactor(points, monotone, context, 16,
                      [&](int shares, auto work) { num::inParallel(shares, context, work); });
}

std::optional<SplineIntervals> bootstrapSpline(const SplineData &data, bool monotone, num::Task &task) {
    const auto splines = num::acceptedReplicates(
        1000, 2000, task, [&] { return simulated(data, task.clockRandom()); },
        [&](const WeightedPoints &drawn) -> std::optional<Spline> {
            const WeightedPoints points = mergedByX(drawn);
            if (points.size() < 2) return {};
            const double factor = bestFactor(points, monotone, task, 1, [](int, auto work) { work(1); });
            SplineSmoother smoother(points);
            if (factor < 0 || !smoother.smooth(factor)) return {};
            return smoother.spline();
        });
    if (splines.empty()) return {};
    const num::CurveSteps confx = num::withLogSteps(evenlySpaced(rangeOf(data.points.x), 50));
    return SplineIntervals{
        confx, bandOf(splines, [&](auto spline) { return mapped(confx, spline); }),
        bandOf(splines, [&](auto spline) { return mapped(data.interpx, spline); }),
        bandOf(splines, [&](auto spline) { return differences(mapped(data.interpx, spline)); })};
}

} // namespace models
