// The six intraclass correlations of Shrout and Fleiss (1979) with their 95% limits. NaN where undefined.
#pragma once

#include "univariate/anova/squares.h"

#include <array>

namespace univariate {

struct IntraclassEstimate {
    double value = NAN, lower = NAN, upper = NAN;
};

struct IntraclassModel {
    IntraclassEstimate individual, mean; // one rater's score, and the mean of all raters
};

// Models 1 to 3, from the analysis of cases (rows) by raters (columns), which has an error.
std::array<IntraclassModel, 3> intraclassCorrelations(const RowsByColumns &anova);

} // namespace univariate
