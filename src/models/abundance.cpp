/*
 * Fits one of four abundance models and tests it by chi-square. `fitAbundances` chooses the
 * routine; three of them compare abundances rank by rank through `byRank`, while `lognormal`
 * counts species in octaves. Parameters without a closed formula are found by bisection with
 * `num::rtbis`. Data that a model can't take are reported through the context, and an empty fit is
 * returned. Arrays are indexed from 1.
 */
#include "models/abundance.h"

#include "numerics/distributions/distributions.h"
#include "numerics/fitting/linefit.h"
#include "numerics/fitting/minimize.h"
#include "numerics/statistics/brokenstick.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>
#include <numbers>

namespace models {

namespace {

constexpr int octaves = 16;

// Through erfc, because one minus the lower tail would round to 0 far out.
double upperTail(double z) { return std::erfc(z / std::numbers::sqrt2) / 2; }

// The chi-square test against the expected numbers `ebins`, with `knstrn` constraints.
void chsone(AbundanceFit &fit, Values ebins, int knstrn) {
    // Each class used adds one degree of freedom: seven classes under two constraints leave 5.
    int df = -knstrn;
    double chsq = 0;
    for (int i = 1; i <= ebins.size(); ++i) {
        // The slack keeps an expectation of 2 that rounding has put just below it; the negated
        // form also skips NaN.
        if (!(ebins[i] >= 2 - 1e-12)) continue;
        chsq += std::pow(fit.observed[i] - ebins[i], 2) / ebins[i];
        ++df;
    }
    fit.tooFewBins = df < 1;
    // chi2 and p stay unavailable, and the caller reports the flag.
    if (fit.tooFewBins) return;
    fit.chi2 = chsq;
    fit.p = num::pChiSquare(chsq, df);
}

AbundanceFit byRank(Values abundances, const TarrayD &model, std::vector<double> parameters,
                    int constraints) {
    AbundanceFit fit{
        std::move(parameters), TarrayD(abundances), model, {num::evenSteps(1, abundances.size()), model}};
    chsone(fit, model, constraints);
    return fit;
}

AbundanceFit refused(num::Context &context, const char *message) {
    context.fail(message);
    return {};
}

AbundanceFit geometric(Values abundances, num::Context &context) {
    if (allEqual(abundances)) return refused(context, "Zero standard deviation on Y");
    const TarrayD ranks = num::evenSteps(1, abundances.size());
    const auto line = num::linfit(ranks, mapped(abundances, [](double a) { return std::log10(a); }));
    if (!line) return refused(context, "Error in regression");
    const TarrayD model = mapped(ranks, [&](double rank) { return std::pow(10, line->a + line->b * rank); });
    // The slope is the logarithm of the ratio between neighbouring ranks: -0.301 means a ratio of
    // 0.5, so k = 0.5.
    return byRank(abundances, model, {1 - std::pow(10, line->b)}, 2);
}

AbundanceFit brokenstick(Values abundances) {
    const double N = num::total(mapped(abundances, [](double a) { return std::trunc(a); }));
    return byRank(abundances, num::brokenStick(N, abundances.size()), {}, 1);
}

AbundanceFit logseries(Values abundances, num::Context &context) {
    const double N = num::total(abundances), S = abundances.size();
    // a * log1p(N / a) grows towards N but doesn't reach it, so the equation for alpha has a root
    // only while S is below N.
    if (N <= S) return refused(context, "Log series requires more individuals than species");
    const auto root = [](double low, double high, auto function) { // searched in logarithms
        // Limits and tolerance apply to the logarithm of the root, so the accuracy is relative and
        // alpha may be sought from exp(-50) to exp(100).
        return std::exp(num::rtbis(low, high, 1e-14, [&](double u) { return function(std::exp(u)); }));
    };
    const double alpha = root(-50, 100, [&](double a) { return a * std::log1p(N / a) - S; });

    // As many species as its rank are expected to be at least as abundant as each.
    const double L = std::log1p(alpha / N);
    // -expint(-t) is the exponential integral E1(t), so alpha * E1(t) = rank is solved for t, and
    // t / L is the abundance at that rank.
    TarrayD model = mapped(num::evenSteps(1, abundances.size()), [&](double rank) {
        return root(-700, 4.5, [&](double t) { return -alpha * std::expint(-t) - rank; }) / L;
    });
    // The continuous approximation doesn't add up to N, so the model is rescaled to the observed
    // total.
    const double scale = N / num::total(model);
    for (double &value : model) value *= scale;
    return byRank(abundances, model, {alpha, N / (N + alpha)}, 2);
}

AbundanceFit lognormal(Values abundances, num::Context &context) {
    AbundanceFit fit;
    fit.observed = fit.model = TarrayD(octaves);
    TarrayD logarithms;
    for (double abundance : abundances) {
        // Octave 1 holds 1, octave 2 holds 2 and 3, octave 3 holds 4 to 7. From 32768 on the
        // octave would be 16, which is left out, as are abundances below 1.
        const int octave = std::ilogb(abundance) + 1;
        if (octave < 1 || octave >= octaves) continue;
        ++fit.observed[octave];
        logarithms.push_back(std::log10(abundance));
    }
    if (allEqual(logarithms))
        return refused(context, "Log-normal model requires different abundances from 1 to 32767");
    const double x0 = std::log10(0.5), distance = num::mean(logarithms) - x0,
                 variance = num::variance(logarithms);
    const auto theta = THETA(variance / (distance * distance));
    if (!theta) return refused(context, "The abundances are too far from a log-normal distribution");
    // The mean moves from the observed one towards the truncation point x0 by theta times their
    // distance, and the variance grows to match; theta = 0 changes neither.
    const double mu = x0 + (1 - *theta) * distance, sigma2 = variance + *theta * distance * distance;
    fit.parameters = {mu, sigma2};

    // The species expected between two positions on the scale of octaves.
    const auto between = [&](double from, double to) {
        // Position 0 is the truncation point, 2^0 - 0.5 = 0.5. Octave 3 runs from position 2 to 3,
        // hence from 3.5 to 7.5. Dividing by the tail beyond position 0 spreads all counted
        // species over the part that can be seen.
        const auto z = [&](double at) { return (std::log10(std::exp2(at) - 0.5) - mu) / std::sqrt(sigma2); };
        return logarithms.size() * (upperTail(z(from)) - upperTail(z(to))) / upperTail(z(0));
    };
    fit.curve.x = num::evenlySpaced({1, octaves}, 2 * octaves - 1);
    fit.curve.y =
        mapped(fit.curve.x, [&](double at) { return at == 1 ? between(0, 1) : 2 * between(at - 0.5, at); });
    TarrayD expected(octaves);
    for (int octave = 1; octave <= octaves; ++octave) {
        // The curve has two points to an octave, so octave 3 is its fifth point. These heights are
        // for display; the test takes the whole-octave numbers in `expected`.
        fit.model[octave] = fit.curve.y[2 * octave - 1];
        expected[octave] = between(octave - 1, octave);
    }
    chsone(fit, expected, 2);
    return fit;
}

} // namespace

std::optional<double> THETA(double gamma) {
    constexpr double farthestTruncation = 37; // beyond it the normal tail underflows
    // So little spread hardly feels the truncation: theta is 0 and the observed mean and variance
    // are kept.
    if (gamma < 0.05) return 0;
    const auto hazard = [](double z) {
        return std::exp(-z * z / 2) / std::sqrt(2 * std::numbers::pi) / upperTail(z);
    };
    const auto excess = [&](double z) {
        const double Q = hazard(z);
        return (1 - Q * (Q - z)) / ((Q - z) * (Q - z)) - gamma;
    };
    // The ratio of variance to squared distance rises with z, so without a positive value at the
    // far end there is no root to bracket.
    if (!(excess(farthestTruncation) > 0)) return {};
    const double z = num::rtbis(-6, farthestTruncation, 1e-13, excess);
    return hazard(z) / (hazard(z) - z);
}

AbundanceFit fitAbundances(Values abundances, AbundanceModel model, num::Context &context) {
    if (model == AbundanceModel::geometric) return geometric(abundances, context);
    if (model == AbundanceModel::logSeries) return logseries(abundances, context);
    if (model == AbundanceModel::brokenStick) return brokenstick(abundances);
    return lognormal(abundances, context);
}

} // namespace models
