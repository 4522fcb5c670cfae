#include "models/linear/glm.h"

#include "numerics/distributions/distributions.h"
#include "numerics/resampling/repetition.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>

namespace models {

namespace {

using enum Distribution;

constexpr double EPS = 1e-9;

double nonzero(double value) { return value == 0 ? EPS : value; }
double positive(double value) { return value <= 0 ? EPS : value; }
double proportion(double value) { return value >= 1 ? 1 - EPS : positive(value); }

double linkfun(Link link, double mu) {
    if (link == Link::reciprocal) return 1 / mu;
    if (link == Link::log) return std::log(nonzero(mu));
    if (link == Link::logit) return std::log(proportion(mu) / (1 - proportion(mu)));
    return mu;
}

double linkinvfun(Link link, double eta) {
    if (link == Link::reciprocal) return 1 / eta;
    if (link == Link::log) return std::exp(eta);
    if (link == Link::logit) return 1 / (1 + std::exp(-eta));
    return eta;
}

double linkderivfun(Link link, double mu) {
    mu = nonzero(mu);
    if (link == Link::reciprocal) return -1 / (mu * mu);
    if (link == Link::log) return 1 / mu;
    if (link == Link::logit) return 1 / (nonzero(1 - mu) * mu);
    return 1;
}

double varfun(Distribution distribution, double mu) {
    if (distribution == Distribution::gamma) return nonzero(mu * mu);
    if (distribution == binomial) return nonzero(mu * (1 - mu));
    if (distribution == poisson) return nonzero(mu);
    return 1;
}

double devfun(Distribution distribution, double y, double mu) {
    const auto term = [](double observed, double expected) {
        return observed > 0 ? observed * std::log(observed / expected) : 0;
    };
    if (distribution == Distribution::gamma) return 2 * (y / nonzero(mu) - 1 - std::log(y / nonzero(mu)));
    if (distribution == binomial) return 2 * (term(y, proportion(mu)) + term(1 - y, 1 - proportion(mu)));
    if (distribution == poisson) return 2 * (term(y, positive(mu)) - (y - positive(mu)));
    return (y - mu) * (y - mu);
}

double sqresidfun(Distribution distribution, double y, double mu) {
    return (y - mu) * (y - mu) / varfun(distribution, mu);
}

// The logits of 0 and 1 are infinite. A Poisson mean of 0 has no variance, and its weight would pin a
// straight line to that point.
double initfun(Distribution distribution, Link link, double y, double meany) {
    if (distribution == binomial || link == Link::logit) return (y + 0.5) / 2;
    return distribution == poisson ? (y + meany) / 2 : y;
}

double deviance(Distribution distribution, Values y, Values mu) {
    double sum = 0;
    for (int i = 1; i <= y.size(); ++i) sum += devfun(distribution, y[i], mu[i]);
    return sum;
}

// Without a slope, the mean of y is the fit under every link.
double dev_interceptonly(Distribution distribution, Link link, Values y) {
    return deviance(distribution, y, TarrayD(y.size(), linkinvfun(link, linkfun(link, num::mean(y)))));
}

// One weighted fit to the working response; the errors are those of the dispersion 1.
void reweight(GlmFit &fit, const Points &points, TarrayD &eta, TarrayD &mu) {
    const int n = points.size();
    TarrayD w(n), z(n);
    double total = 0, meanx = 0, meanz = 0, sxx = 0, sxz = 0;
    for (int i = 1; i <= n; ++i) {
        const double derivative = linkderivfun(fit.link, mu[i]);
        total += w[i] = 1 / (varfun(fit.distribution, mu[i]) * derivative * derivative);
        z[i] = (points.y[i] - mu[i]) * derivative + eta[i];
        meanx += w[i] * points.x[i];
        meanz += w[i] * z[i];
    }
    meanx /= total;
    meanz /= total;
    for (int i = 1; i <= n; ++i) {
        sxx += w[i] * (points.x[i] - meanx) * (points.x[i] - meanx);
        sxz += w[i] * (points.x[i] - meanx) * (z[i] - meanz);
    }
    fit.slope = sxz / sxx;
    fit.intercept = meanz - fit.slope * meanx;
    fit.slopeError = std::sqrt(1 / sxx);
    fit.interceptError = std::sqrt(1 / total + meanx * meanx / sxx);
    for (int i = 1; i <= n; ++i) {
        eta[i] = meanz + fit.slope * (points.x[i] - meanx);
        mu[i] = linkinvfun(fit.link, eta[i]);
    }
}

// Deviances that differ by less count as equal.
double toleranceOf(Distribution distribution, Values y) {
    if (distribution != normal) return 1e-6;
    return 1e-12 * (y.size() - 1) * num::variance(y) + y.size() * std::pow(num::roundingError(y), 2);
}

// The fitted means; none when the iteration fails.
TarrayD iterate(GlmFit &fit, const Points &points) {
    constexpr int mostIterations = 100;
    const double tolerance = toleranceOf(fit.distribution, points.y);
    const double meany = num::mean(points.y);
    TarrayD mu = mapped(points.y, [&](double y) { return initfun(fit.distribution, fit.link, y, meany); });
    TarrayD eta = mapped(mu, [&](double mean) { return linkfun(fit.link, mean); });
    double previous = notAvailable;
    bool converged = false;
    for (int iteration = 1; iteration < mostIterations; ++iteration) {
        reweight(fit, points, eta, mu);
        const double current = deviance(fit.distribution, points.y, mu);
        const double gain = std::exchange(previous, current) - current;
        converged = std::abs(gain) <= tolerance;
        if (converged && gain <= 1e-5 * tolerance) return mu; // the last digits need some steps more
    }
    return converged ? mu : TarrayD{};
}

// Whether the steeper curve always fits better: on one side of some x all y are 0, on the other all are the
// highest value of the link, which under a logarithm is infinite.
bool hasNoFiniteSlope(const Points &points, Link link) {
    if (link != Link::logit && link != Link::log) return false;
    if (num::allEqual(points.y)) return false;
    const double highest = link == Link::logit ? 1 : HUGE_VAL;
    TarrayD aboveLowest, belowHighest;
    for (int i = 1; i <= points.size(); ++i) {
        if (points.y[i] > 0) aboveLowest.push_back(points.x[i]);
        if (points.y[i] < highest) belowHighest.push_back(points.x[i]);
    }
    const num::Interval above = rangeOf(aboveLowest), below = rangeOf(belowHighest);
    return above.lower >= below.upper || below.lower >= above.upper;
}

void noticeOverdispersion(double pearson, int df, num::Context &context) {
    const double dispersion = pearson / df;
    if (dispersion < 2 || num::pChiSquare(pearson, df) > 0.01) return;
    context.notice("The values vary " + std::to_string(std::lround(dispersion))
                   + " times as much as a Poisson distribution allows, so the errors and p are too small");
}

} // namespace

double GlmFit::operator()(double x) const { return linkinvfun(link, slope * x + intercept); }

const char *unfitValues(Values y, Distribution distribution, Link link) {
    for (double value : y) {
        if (distribution == Distribution::gamma && value <= 0)
            return "Gamma distribution requires positive, non-zero y values";
        if (distribution == binomial && (value < 0 || value > 1))
            return "Binomial distribution requires values between 0 and 1 inclusive";
        if (distribution == poisson && value < 0)
            return "Poisson distribution requires non-negative y values";
        if (link == Link::reciprocal && value == 0) return "Reciprocal link requires non-zero values";
        if (link == Link::logit && (value < 0 || value > 1))
            return "Logit link requires values between 0 and 1 inclusive";
    }
    return nullptr;
}

GlmFit fitGlm(const Points &points, Distribution distribution, Link link, num::Context &context) {
    GlmFit fit{distribution, link};
    if (const char *message = unfitValues(points.y, distribution, link)) {
        context.fail(message);
        return fit;
    }
    const TarrayD mu = iterate(fit, points);
    if (mu.empty() || !allFinite(TarrayD{fit.slope, fit.intercept, fit.slopeError, fit.interceptError})
        || (distribution != normal && rangeOf(mu).lower < 0)) {
        context.fail("IRLS did not converge within maximum number of iterations");
        return fit;
    }

    const double residual = deviance(distribution, points.y, mu);
    const double explained = dev_interceptonly(distribution, link, points.y) - residual;
    if (explained < -100 * toleranceOf(distribution, points.y)) { // a slow iteration stops some steps short
        context.fail("IRLS found no fit as good as the mean alone");
        return fit;
    }

    if (hasNoFiniteSlope(points, link))
        context.notice("No finite slope fits: the steeper the curve, the better");

    const int n = points.size();
    double pearson = 0;
    for (int i = 1; i <= n; ++i) pearson += sqresidfun(distribution, points.y[i], mu[i]);
    if (distribution == poisson) noticeOverdispersion(pearson, n - 2, context);
    if (!fit.dispersionAssumed()) {
        const double rounding = distribution == normal ? num::roundingError(points.y) : 1e-14;
        fit.dispersion = std::sqrt(pearson / n) <= rounding ? 0 : pearson / (n - 2);
    }
    fit.slopeError *= std::sqrt(fit.dispersion);
    fit.interceptError *= std::sqrt(fit.dispersion);

    fit.logLikelihood = -0.5 * residual / fit.dispersion;
    fit.G = std::max(explained, 0.0) / fit.dispersion;
    fit.p = num::pChiSquare(fit.G, 1);
    return fit;
}

} // namespace models
