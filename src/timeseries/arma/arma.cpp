#include "timeseries/arma/arma.h"

#include "numerics/linearalgebra/kernels.h"
#include "numerics/parallel.h"
#include "numerics/statistics/descriptive.h"
#include "timeseries/arma/armamodel.h"
#include "timeseries/arma/oneillsimplex.h"
#include "timeseries/series.h"

namespace {

num::TarrayD minus(num::Values x, double mean) {
    num::TarrayD result(x);
    for (double &value : result) value -= mean;
    return result;
}

num::TarrayD negated(num::TarrayD x) {
    for (double &value : x) value = 0 - value;
    return x;
}

ArmaModel dtarma(num::Values y, int p, int q, num::Context &context) {
    const auto armalk = [&](num::Values parameters) {
        const auto likelihood = lkhood(armaModelOf(parameters, p), y);
        return likelihood ? likelihood->am2ll : NAN;
    };
    return armaModelOf(oneillMinimum(armalk, num::TarrayD(p + q), 0.001, 1'000'000, context), p);
}

// Regresses the residuals e from sample `start` on, on those of an intervention.
struct InterventionRegression {
    const ArmaModel &model;
    InterventionShape shape;
    int start;
    num::TarrayD e;

    num::TarrayD indicator(double delta) const {
        num::TarrayD series(e.size());
        series[start] = 1;
        for (int i = start + 1; i <= e.size(); ++i) {
            series[i] = (shape == InterventionShape::Step) + delta * series[i - 1];
            if (series[i] < 1e-100) break;
        }
        return series;
    }

    struct Fit {
        double omega, sxx, rss;
    };
    Fit at(double delta) const {
        const num::TarrayD w = lkhood(model, indicator(delta))->e;
        const int m = e.size() - start + 1;
        const double sxx = num::dot(&w[start], &w[start], m);
        Fit fit{num::dot(&e[start], &w[start], m) / sxx, sxx, 0};
        for (int i = start; i <= e.size(); ++i)
            fit.rss += (e[i] - fit.omega * w[i]) * (e[i] - fit.omega * w[i]);
        return fit;
    }
};

Intervention interventionAt(int start, num::Values x, const ArmaModel &model, InterventionShape shape,
                            num::Context &context) {
    constexpr int deltas = 1001;
    Intervention result{.effect = num::TarrayD(x.size()),
                        .deltavec = evenSteps(0, deltas, 0.001),
                        .sevec = num::TarrayD(deltas)};
    if (start > x.size()) return result;

    const InterventionRegression regression{model, shape, start,
                                            lkhood(model, minus(x, num::mean(x.head(start - 1))))->e};
    std::vector<InterventionRegression::Fit> fits(deltas);
    num::inParallel(deltas, context, [&](int k) { fits[k - 1] = regression.at(result.deltavec[k]); });

    const int df = x.size() - start + 1 - 3;
    for (int k = 1; k <= deltas; ++k)
        result.sevec[k] = df > 0 ? std::sqrt(fits[k - 1].rss / df) : num::missing;
    const auto best = std::ranges::min_element(fits, {}, &InterventionRegression::Fit::rss);
    result.magnitude = best->omega;
    result.delta = result.deltavec[static_cast<int>(best - fits.begin()) + 1];
    if (df > 0) result.standardError = std::sqrt(best->rss / df / best->sxx);
    num::addScaled(result.effect.begin(), best->omega, regression.indicator(result.delta).begin(), x.size());
    return result;
}

} // namespace

ArmaAnalysis armaAnalysis(num::Values x, const ArmaOptions &options, num::Context &context) {
    const auto [p, q, firstsamp, lastsamp, shape] = options;
    if (p + q == 0) context.fail("p and q can not both be zero");
    if (firstsamp > 1 && lastsamp < x.size()) context.fail("Analyzed range must include one end point");
    if (context.failed()) return {};
    const num::Values range(&x[firstsamp], lastsamp - firstsamp + 1);
    if (isConstantSeries(range)) context.fail(zeroVarianceInColumn);
    if (context.failed()) return {};

    const double mean = num::mean(range);
    const num::TarrayD y = minus(range, mean);
    const ArmaModel model = dtarma(y, p, q, context);
    const auto fitted = lkhood(model, y), whole = lkhood(model, minus(x, mean));
    if (!fitted || !whole) context.fail("Error in optimization");
    if (context.failed()) return {};

    return {.alpha = negated(model.phi),
            .beta = negated(model.theta),
            .logLikelihood = -fitted->am2ll / 2,
            .aic = fitted->am2ll + 2 * (p + q),
            .e = whole->e,
            .intervention =
                interventionAt(firstsamp == 1 ? lastsamp + 1 : firstsamp, x, model, shape, context)};
}
