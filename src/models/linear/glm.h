// The generalized linear model link(mean y) = a x + b, by iteratively reweighted least squares (McCullagh and
// Nelder 1989). The dispersion is estimated from Pearson's residuals; a binomial y is a proportion of one
// trial.
#pragma once

#include "models/points.h"
#include "numerics/context.h"

namespace models {

enum class Distribution { normal, gamma, binomial, poisson };
enum class Link { identity, reciprocal, log, logit };

struct GlmFit {
    Distribution distribution = Distribution::normal;
    Link link = Link::identity;
    double slope = 0, intercept = 0, slopeError = 0, interceptError = 0;
    double dispersion = 1;
    double logLikelihood = 0; // less that of the saturated model
    double G = 0, p = 1;      // the likelihood ratio test of the slope

    bool dispersionAssumed() const {
        return distribution == Distribution::binomial || distribution == Distribution::poisson;
    }
    double operator()(double x) const;
};

// Why a model can't have these values; null when it can.
const char *unfitValues(Values y, Distribution distribution, Link link);

GlmFit fitGlm(const Points &points, Distribution distribution, Link link, num::Context &context);

} // namespace models
