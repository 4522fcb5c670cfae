// Analyses of variance of treatments measured on the same subjects, without correction for sphericity.
#pragma once

#include "univariate/anova/oneway.h"
#include "univariate/anova/twoway.h"

#include <optional>

namespace univariate {

struct RepeatedAnova {
    VarianceSource treatments, subjects, error;
    LeveneTests levene;
    TukeyTable tukey;
};

// A row for each subject, a column for each treatment.
RepeatedAnova analyseRepeated(const num::TarrayDD &table, num::Context &context);
SampleValues columnsAsSamples(const num::TarrayDD &table);

// Each effect is tested against its interaction with the subjects.
struct TwoWayRepeatedAnova {
    VarianceSource a, b, ab;
    VarianceSource aSubjects, bSubjects, abSubjects;
    VarianceSource total;
};

// Nothing unless each subject, numbered from 1, has each combination of levels once.
std::optional<TwoWayRepeatedAnova> analyseTwoWayRepeated(const TwoFactorData &data,
                                                         const num::TarrayI &subjects);

} // namespace univariate
