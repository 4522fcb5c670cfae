// Straight-line fits by least squares.
#pragma once

#include "numerics/arrays.h"

#include <optional>

namespace num {

struct Line { // y = a + b x
    double a = 0;
    double b = 0;
    double siga = 0; // standard errors
    double sigb = 0;
    double chi2 = 0; // weighted sum of squared residuals
    double q = 1;    // goodness of a weighted fit: the p value of chi2
};

// Leaves out pairs with a missing value; nothing when all x are equal. With zerointercept the line goes
// through the origin. sig holds the standard deviation of each y.
std::optional<Line> linfit(Values x, Values y, bool zerointercept = false);
std::optional<Line> linfit(Values x, Values y, Values sig, bool zerointercept = false);

} // namespace num
