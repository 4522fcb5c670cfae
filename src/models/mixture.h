// Mixtures of normal, exponential or Poisson distributions by the EM iteration (Agha and Ibrahim 1984, AS
// 203), from five random starts that end in a fit. The log likelihood leaves out sqrt(2 pi) and the
// factorials.
#pragma once

#include "models/points.h"
#include "numerics/distributions/normalcurves.h"
#include "numerics/task.h"

namespace models {

enum class MixtureModel { normal, exponential, poisson };

struct MixtureGroup {
    double proportion = 0, mean = 0, stdev = 0;
};

struct MixtureFit {
    MixtureModel model = MixtureModel::normal;
    std::vector<MixtureGroup> groups; // none when no start gave a fit
    double logLikelihood = notAvailable, akaike = notAvailable;

    double weightedDensity(const MixtureGroup &group, double value) const;
    int likeliestGroup(double value) const;                 // from 1
    num::NormalCurve peak(const MixtureGroup &group) const; // as narrow as the group's density
};

// Only the normal model takes negative values.
MixtureFit fitMixture(Values values, MixtureModel model, int groups, num::Task &task);

} // namespace models
