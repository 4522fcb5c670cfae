// One-way analysis of variance (Sokal and Rohlf 1995) with Levene's (1960) and Welch's (1951) tests.
#pragma once

#include "numerics/task.h"
#include "univariate/anova/tukey.h"

namespace univariate {

using SampleValues = num::Vector<num::TarrayD>;

inline constexpr int anovaPermutations = 99999;

// The p values of equal variances, from the distances of the values from the centres of their samples.
struct LeveneTests {
    double fromMeans = NAN, fromMedians = NAN;
};
LeveneTests testLevene(const SampleValues &samples);

struct WelchAnova {
    double f = 0, df = 0, p = 1;
};

struct OneWayAnova {
    VarianceSource between, within;
    double permutationp = 1;
    double groupVariance = 0, icc = 0; // for random effects
    double omega2 = 0;
    LeveneTests levene;
    WelchAnova welch;

    TukeyTable tukey;
    num::TarrayDD lundP;

    num::TarrayD residuals, resmeans; // sample after sample; resmeans: the mean of each value's sample
};

// Why the samples have no analysis of variance; null when they have one.
const char *anovaObstacle(const SampleValues &samples);
OneWayAnova analyseOneWay(const SampleValues &samples, num::Task &task);

num::TarrayD pooledSamples(const SampleValues &samples);

} // namespace univariate
