/*
 * Fits an ARMA model to one end of a series and measures what changed at the border of that range.
 * armaAnalysis() checks the options, takes off the range's mean and lets dtarma() search for the
 * coefficients. lkhood() then turns the whole series into residuals, and interventionAt()
 * regresses residuals on the filtered shape of an intervention, once for each delta of a grid.
 * Errors go into the context, which has to be asked before the next stage starts. The num arrays
 * count from 1 and std::vector from 0, hence the shifts by one.
 */
#include "timeseries/arma/arma.h"

#include "numerics/linearalgebra/kernels.h"
#include "numerics/parallel.h"
#include "numerics/partcontext.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"
#include "timeseries/arma/armamodel.h"
#include "timeseries/arma/quasinewton.h"
#include "timeseries/series.h"

namespace timeseries {

namespace {

num::TarrayD negated(num::TarrayD x) {
    // Subtracting from 0 keeps a zero positive, where a plain minus would make it -0.
    for (double &value : x) value = 0 - value;
    return x;
}

// Place counts from 1 and may be one past the end: place 2 in (a, b) gives (a, 0, b). A parameter
// of 0 is a partial autocorrelation of 0, so the longer model starts out equal to the shorter one.
num::TarrayD withZeroAt(int place, const num::TarrayD &parameters) {
    num::TarrayD result(parameters.head(place - 1));
    result.push_back(0);
    for (int i = place; i <= parameters.size(); ++i) result.push_back(parameters[i]);
    return result;
}

// A search may end in a mere local maximum of the likelihood. So each model is sought from white noise and
// from the fits of the two with one coefficient less, and none fits worse than one that it contains.
ArmaModel dtarma(num::Values y, int p, int q, num::Context &context) {
    std::vector<std::vector<LocalMinimum>> fits(p + 1, std::vector<LocalMinimum>(q + 1));
    const auto fit = [&](int ar, int ma) {
        const auto armalk = [&](num::Values parameters) {
            // A model without a finite likelihood counts as infinitely bad, which turns the search
            // away from it.
            const auto likelihood = lkhood(armaModelOf(parameters, ar), y);
            return likelihood && std::isfinite(likelihood->am2ll) ? likelihood->am2ll : HUGE_VAL;
        };
        std::vector<num::TarrayD> starts{num::TarrayD(ar + ma)};
        // With a single coefficient the smaller model has none, and the start from zeros already
        // stands for it.
        if (ar > 0 && ar + ma > 1) starts.push_back(withZeroAt(ar, fits[ar - 1][ma].point));
        if (ma > 0 && ar + ma > 1) starts.push_back(withZeroAt(ar + ma, fits[ar][ma - 1].point));
        // Set first, so that the point has the right length even when no search finds a finite
        // value.
        LocalMinimum &best = fits[ar][ma] = {starts.front(), HUGE_VAL};
        for (const num::TarrayD &start : starts) {
            LocalMinimum found = quasiNewtonMinimum(armalk, start, context);
            if (found.value < best.value) best = std::move(found);
        }
    };
    // A fit needs only those of the order below, so the models of one order can run side by side,
    // each writing its own cell. For p = 2, q = 1 and order 2, least is 1 and most is 2, which
    // gives the models (1, 1) and (2, 0).
    for (int order = 1; order <= p + q; ++order) {
        const int least = std::max(0, order - q), most = std::min(order, p); // of AR coefficients
        num::PartContext part(context);
        if (!num::inParallel(most - least + 1, part,
                             [&](int k) { fit(least + k - 1, order - least - k + 1); }))
            return {};
    }
    return armaModelOf(fits[p][q].point, p);
}

// Regresses the residuals e from sample `start` on, on those of an intervention.
struct InterventionRegression {
    const ArmaModel &model;
    InterventionShape shape;
    // Must be at least 2, as the mean comes from the samples before it, and at most e.size().
    int start;
    num::TarrayD e;

    // The response to a unit intervention. With delta 0.5 a step gives 1, 1.5, 1.75 and a pulse 1,
    // 0.5, 0.25.
    num::TarrayD indicator(double delta) const {
        num::TarrayD series(e.size());
        series[start] = 1;
        if (shape == InterventionShape::Step) std::fill(&series[start], series.end(), 1);
        return carriedOn(std::move(series), delta);
    }
    // The response s follows s(t) = input(t) + delta s(t-1), so its derivative obeys the same
    // recursion with s(t-1) as input: hence the shift by one and the second pass.
    num::TarrayD derivativeByDelta(double delta) const {
        num::TarrayD series = indicator(delta);
        std::shift_right(series.begin(), series.end(), 1);
        return carriedOn(std::move(series), delta);
    }
    num::TarrayD carriedOn(num::TarrayD series, double delta) const {
        for (int i = start + 1; i <= e.size(); ++i) {
            series[i] += delta * series[i - 1];
            if (series[i] < 1e-100) break;
        }
        return series;
    }

    double product(const num::TarrayD &x, const num::TarrayD &y) const {
        return num::dot(&x[start], &y[start], e.size() - start + 1);
    }

    struct Fit {
        double omega, rss;
    };
    Fit at(double delta) const {
        // Whether lkhood() gives a value depends on the model and the length, not on the numbers,
        // and armaAnalysis() has already had one for both. The filter is linear, so w is what a
        // unit intervention adds to the residuals.
        const num::TarrayD w = lkhood(model, indicator(delta))->e;
        Fit fit{product(e, w) / product(w, w), 0};
        for (int i = start; i <= e.size(); ++i)
            fit.rss += (e[i] - fit.omega * w[i]) * (e[i] - fit.omega * w[i]);
        return fit;
    }

    // The standard error of omega when the residuals have this variance. Delta, too, is estimated, and so is
    // the mean before the intervention, whose error shifts all values after it.
    double standardError(double delta, double variance) const {
        num::TarrayD w = lkhood(model, indicator(delta))->e;
        if (delta > 0 && delta < 1) { // only what another delta can't explain tells of omega
            const num::TarrayD v = lkhood(model, derivativeByDelta(delta))->e;
            num::addScaled(w, -product(w, v) / product(v, v), v);
        }
        // What an error of 1 in the mean adds to each residual. Bias is the change of omega that
        // it causes, and the samples before start tell how large that error may be.
        const num::TarrayD shift = lkhood(model, num::TarrayD(e.size(), 1))->e;
        const double sxx = product(w, w), bias = product(w, shift) / sxx;
        return std::sqrt(variance * (1 / sxx + bias * bias / num::dot(&shift[1], &shift[1], start - 1)));
    }
};

Intervention interventionAt(int start, num::Values x, const ArmaModel &model, InterventionShape shape,
                            num::Context &context) {
    constexpr int deltas = 1001;
    Intervention result{.effect = num::TarrayD(x.size()),
                        .deltavec = num::evenSteps(0, deltas, 0.001),
                        .sevec = num::TarrayD(deltas)};
    if (start > x.size()) return result;

    const InterventionRegression regression{model, shape, start,
                                            lkhood(model, num::less(x, num::mean(x.head(start - 1))))->e};
    std::vector<InterventionRegression::Fit> fits(deltas);
    num::inParallel(deltas, context, [&](int k) { fits[k - 1] = regression.at(result.deltavec[k]); });

    // Ten values from start on leave 7 degrees of freedom. With three or fewer the errors stay
    // missing, but omega and delta are still given.
    const int df = x.size() - start + 1 - 3;
    for (int k = 1; k <= deltas; ++k)
        result.sevec[k] = df > 0 ? std::sqrt(fits[k - 1].rss / df) : num::missing;
    // Among equal sums the first wins, so the smallest delta.
    const auto best = std::ranges::min_element(fits, {}, &InterventionRegression::Fit::rss);
    result.magnitude = best->omega;
    result.delta = result.deltavec[static_cast<int>(best - fits.begin()) + 1];
    if (df > 0) result.standardError = regression.standardError(result.delta, best->rss / df);
    num::addScaled(result.effect, best->omega, regression.indicator(result.delta));
    return result;
}

} // namespace

ArmaAnalysis armaAnalysis(num::Values x, const ArmaOptions &options, num::Context &context) {
    // The names bind by position and must follow the order of the fields in ArmaOptions.
    const auto [p, q, firstsamp, lastsamp, shape] = options;
    if (p + q == 0) context.fail("p and q can not both be zero");
    if (firstsamp > 1 && lastsamp < x.size()) context.fail("Analyzed range must include one end point");
    if (context.failed()) return {};
    const num::Values range(&x[firstsamp], lastsamp - firstsamp + 1);
    // A constant range has variance 0, whose logarithm the likelihood would need.
    if (num::allEqual(range)) context.fail(zeroVarianceInColumn);
    if (context.failed()) return {};

    const double mean = num::mean(range);
    const num::TarrayD y = num::less(range, mean);
    const ArmaModel model = dtarma(y, p, q, context);
    const auto fitted = lkhood(model, y), whole = lkhood(model, num::less(x, mean));
    if (!fitted || !whole || !std::isfinite(fitted->am2ll)) context.fail("Error in optimization");
    if (context.failed()) return {};

    // The table has the AR terms on the left side, so phi1 = 0.5 becomes alpha1 = -0.5. A range
    // that starts at 1 puts the intervention right after its end; for the whole series that lies
    // past the last sample, and interventionAt() returns early.
    return {.alpha = negated(model.phi),
            .beta = negated(model.theta),
            .logLikelihood = -fitted->am2ll / 2,
            .aic = fitted->am2ll + 2 * (p + q),
            .e = whole->e,
            .intervention =
                interventionAt(firstsamp == 1 ? lastsamp + 1 : firstsamp, x, model, shape, context)};
}

} // namespace timeseries
