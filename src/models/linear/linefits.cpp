#include "models/linear/linefits.h"

#include "models/linear/trimmedsquares.h"
#include "numerics/distributions/distributions.h"
#include "numerics/distributions/quantiles.h"
#include "numerics/resampling/blocks.h"
#include "numerics/resampling/replicates.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/statistics/pearson.h"

#include <cmath>

namespace models {

double PairMoments::reducedMajorAxisSlope() const {
    return xy < 0 ? -std::sqrt(yy / xx) : std::sqrt(yy / xx);
}

double PairMoments::majorAxisSlope() const {
    const double root = std::hypot(yy - xx, 2 * xy);
    return yy >= xx ? (yy - xx + root) / (2 * xy) : 2 * xy / (xx - yy + root);
}

namespace {

using num::Line;
using enum LineMethod;

int residualDf(int n, bool zeroIntercept) { return n - (zeroIntercept ? 1 : 2); }

PairMoments momentsOf(const Points &points, bool zeroIntercept) {
    const int n = points.size();
    const double meanx = zeroIntercept ? 0 : num::mean(points.x),
                 meany = zeroIntercept ? 0 : num::mean(points.y);
    const TarrayD x = less(points.x, meanx), y = less(points.y, meany);
    return {n, meanx, meany, dot(x, x) / (n - 1), dot(y, y) / (n - 1), dot(x, y) / (n - 1)};
}

// All 0 when they are no more than rounding.
TarrayD residualsOf(const Points &points, const Line &line) {
    TarrayD residuals(points.size());
    for (int i = 1; i <= points.size(); ++i) residuals[i] = points.y[i] - line.b * points.x[i] - line.a;
    const double rounding = num::roundingError(points.y) + std::abs(line.b) * num::roundingError(points.x);
    const auto [lowest, highest] = rangeOf(residuals);
    return std::max(-lowest, highest) <= rounding ? TarrayD(points.size()) : residuals;
}

std::optional<Line> axis(const Points &points, const LineOptions &options) {
    if (!options.zeroIntercept && (allEqual(points.x) || allEqual(points.y))) return {};
    const PairMoments m = momentsOf(points, options.zeroIntercept);
    if (m.xx == 0 || m.yy == 0) return {};
    if (options.method == majorAxis && std::abs(m.xy) <= 1e-14 * std::sqrt(m.xx * m.yy)) return {};
    const double slope = options.method == majorAxis ? m.majorAxisSlope() : m.reducedMajorAxisSlope();
    return Line{.a = m.meany - slope * m.meanx, .b = slope};
}

void addAxisErrors(LineFit &fit, const LineOptions &options) {
    const PairMoments &m = fit.moments;
    const double b = fit.slope, df = residualDf(m.n, options.zeroIntercept);
    const double across = dot(fit.residuals, fit.residuals) / (m.n - 1);
    if (options.method == majorAxis) {
        const double along = b * b * m.yy + 2 * b * m.xy + m.xx;
        fit.slopeError = (1 + b * b) / std::sqrt(df * (along / across + across / along - 2));
    } else {
        const double unexplained = across > 0 ? std::max(0.0, 1 - m.xy / m.xx * m.xy / m.yy) : 0;
        fit.slopeError = std::abs(b) * std::sqrt(unexplained / df);
    }
    fit.interceptError =
        options.zeroIntercept ? 0 : std::hypot(std::sqrt(across / m.n), m.meanx * fit.slopeError);
}

// Least squares after rho times its predecessor is taken from each point.
std::optional<Line> praislinreg(const Points &points, double rho, bool zeroIntercept) {
    const auto transformed = [&](Values v) {
        TarrayD result(v);
        result[1] *= std::sqrt(1 - rho * rho);
        for (int i = 2; i <= v.size(); ++i) result[i] -= rho * v[i - 1];
        return result;
    };
    const int n = points.size();
    TarrayD x = transformed(points.x), y = transformed(points.y);
    if (zeroIntercept) return num::linfit(x, y, true);

    const TarrayD constant = transformed(TarrayD(n, 1));
    const double meanx = takeOut(x, constant), meany = takeOut(y, constant), slope = takeOut(y, x);
    const double variance = dot(y, y) / (n - 2);
    return Line{.a = meany - slope * meanx,
                .b = slope,
                .siga = std::sqrt(variance * (1 / dot(constant, constant) + meanx * meanx / dot(x, x))),
                .sigb = std::sqrt(variance / dot(x, x))};
}

std::optional<Line> praisWinstenLine(const Points &points, bool zeroIntercept, double &rho) {
    constexpr int mostPasses = 10;
    constexpr double tolerance = 0.001;
    std::optional<Line> line = num::linfit(points.x, points.y, zeroIntercept);
    rho = 0;
    for (int pass = 1; line && pass <= mostPasses; ++pass) {
        const TarrayD e = residualsOf(points, *line);
        const Values before = e.head(e.size() - 1), after(&e[2], e.size() - 1);
        if (dot(before, before) == 0) break;
        const double previous = std::exchange(rho, dot(before, after) / dot(before, before));
        if (!(std::abs(rho) < 1)) return {};
        line = praislinreg(points, rho, zeroIntercept);
        if (std::abs(rho - previous) <= tolerance) break;
    }
    return line;
}

// The line by one of the methods that can be bootstrapped.
std::optional<Line> lineOf(const Points &points, const LineOptions &options, num::ClockRandom &random) {
    if (options.method == ordinary) return num::linfit(points.x, points.y, options.zeroIntercept);
    if (options.method == robust) return fastlts(points, options.zeroIntercept, random);
    return axis(points, options);
}

void addErrors(LineFit &fit, Line line, const LineOptions &options) {
    if (options.method == robust) return;
    const int df = residualDf(fit.points.size(), options.zeroIntercept);
    if (df < 1) return;
    const bool exact = dot(fit.residuals, fit.residuals) == 0;
    fit.slopeError = exact ? 0 : line.sigb;
    fit.interceptError = exact ? 0 : line.siga;
    if (options.method == reducedMajorAxis || options.method == majorAxis) {
        addAxisErrors(fit, options);
        line = num::linfit(fit.points.x, fit.points.y, options.zeroIntercept).value_or(Line());
    }
    if (exact) return;
    fit.slopeT = std::abs(line.b) / line.sigb;
    const int testDf = options.method == praisWinsten ? df - 1 : df;
    if (testDf > 0) fit.slopeP = num::pStudent(fit.slopeT, testDf);
}

// Of the trends in series with fewer independent points, 6% to 45% differ from 0 by chance, most often where
// rho is underestimated: one below 0 adds no points.
bool tooShortForTest(const LineFit &fit) {
    return std::isfinite(fit.slopeT) && fit.points.size() * (1 - std::max(fit.rho, 0.0)) < 50;
}

void bootstrap(LineFit &fit, const LineOptions &options, num::Task &task) {
    const auto replicates = num::acceptedReplicates(
        1999, 9998, task,
        [&] {
            return num::Generators{num::takeDraws(task.random(), fit.points.size()),
                                   task.clockRandom().branch()};
        },
        [&](num::Generators &own) -> std::optional<TarrayD> {
            const auto line = lineOf(resampled(fit.points, own.random), options, own.clock);
            if (!line) return {};
            return TarrayD{line->b, line->a};
        });
    if (replicates.empty()) return task.notice("Bootstrapping failed");
    Band band = percentileBand(replicates);
    // Mirrored, those of trimmed squares would hold the true line far too seldom.
    if (options.method != robust) band = mirrored(std::move(band), TarrayD{fit.slope, fit.intercept});
    fit.slopeInterval = {band.lower[1], band.upper[1]};
    fit.interceptInterval = {band.lower[2], band.upper[2]};
}

void addCorrelation(LineFit &fit) {
    const num::Pearson test = num::pearson(fit.points.x, fit.points.y);
    fit.r = test.r;
    if (1 - std::abs(test.r) < 1e-15) return;
    fit.t = test.t;
    fit.p = test.p;
}

double permutationP(const Points &points, num::Task &task) {
    constexpr int permutations = 9999;
    const TarrayD x = less(points.x, num::mean(points.x)), y = less(points.y, num::mean(points.y));
    TarrayD products(permutations);
    num::everyShuffle(y, permutations, 2, task.random(), task,
                      [&](int k, const TarrayD &shuffled) { products[k] = std::abs(dot(x, shuffled)); });
    const double rounding = num::roundingError(points.x) * std::sqrt(y.size() * dot(y, y))
                          + num::roundingError(points.y) * std::sqrt(x.size() * dot(x, x));
    num::RepetitionCount count(std::abs(dot(x, y)), rounding);
    for (double product : products) count.add(product);
    return count.p();
}

// Puts the points on the scale of the fit; returns why there is no fit, if so.
const char *prepare(Points &points, const LineOptions &options) {
    if (options.logLog) {
        for (TarrayD *values : {&points.x, &points.y})
            *values =
                mapped(*values, [](double value) { return value > 0 ? std::log10(value) : notAvailable; });
        if (!allFinite(points.x) || !allFinite(points.y)) return "Cannot logplot zero or negative values";
    }
    if (allEqual(points.x)) return "Zero standard deviation on X";
    if (allEqual(points.y)) return "Zero standard deviation on Y";
    return nullptr;
}

} // namespace

LineFit oneregress(Points points, const LineOptions &options, num::Task &task) {
    const char *refusal = prepare(points, options);
    LineFit fit;
    fit.points = points;
    double rho = notAvailable;
    const auto line = refusal                        ? std::nullopt
                    : options.method == praisWinsten ? praisWinstenLine(points, options.zeroIntercept, rho)
                                                     : lineOf(points, options, task.clockRandom());
    if (!line || !std::isfinite(line->a) || !std::isfinite(line->b)) {
        if (!refusal && options.method == robust
            && points.size() < fewestTrimmedPoints(options.zeroIntercept))
            task.notice("The number of rows must be at least 5");
        task.notice(refusal ? refusal : "Error in regression");
        return fit;
    }
    fit.fitted = true;
    fit.slope = line->b;
    fit.intercept = line->a;
    fit.rho = rho;
    fit.moments = momentsOf(points, options.zeroIntercept);
    fit.residuals = residualsOf(points, *line);
    fit.residualStatistics = residualstats(points.x, fit.residuals);
    addErrors(fit, *line, options);
    if (options.method == praisWinsten)
        fit.errorsTooSmall = tooShortForTest(fit);
    else
        bootstrap(fit, options, task);

    addCorrelation(fit);
    fit.permutationP = permutationP(points, task);
    return fit;
}

Band confidenceBand(const LineFit &fit, bool zeroIntercept, Values x) {
    const PairMoments &m = fit.moments;
    const int df = residualDf(m.n, zeroIntercept);
    if (!fit.fitted || df < 1) return {};
    const double scale = num::invt(df, 0.975) * std::sqrt(dot(fit.residuals, fit.residuals) / df);
    const auto halfWidth = [&](double at) {
        return scale
             * std::sqrt((zeroIntercept ? 0 : 1.0 / m.n) + std::pow(at - m.meanx, 2) / ((m.n - 1) * m.xx));
    };
    return {mapped(x, [&](double at) { return fit(at) - halfWidth(at); }),
            mapped(x, [&](double at) { return fit(at) + halfWidth(at); })};
}

} // namespace models
