// A number in a table or text of results. What is missing or not finite shows as a word.
#pragma once

#include "document/numbertext.h"
#include "numerics/arrays.h"

#include <cmath>

inline constexpr int allDigits = 15;    // for the user's own values, and counts that are kept in doubles
inline constexpr int seriesDigits = 10; // for what is copied to be worked on: fitted, smoothed, residuals

inline QString resultNumber(double value, int digits = 5, const QString &undefined = "NA") {
    return std::isfinite(value) && !num::isMissing(value) ? generalNumber(value, digits) : undefined;
}

// At least `digits`, and enough to reach the second digit of the estimate's error: 7 for 251.903 ± 0.0014.
// An error that is unknown or no more than rounding asks for nothing.
int estimateDigits(double estimate, double error, int digits = 5);

inline QString estimateNumber(double estimate, double error, int digits = 5,
                              const QString &undefined = "NA") {
    return resultNumber(estimate, estimateDigits(estimate, error, digits), undefined);
}

// A log likelihood or Akaike's criterion, of which only differences count: at least one decimal.
inline QString criterionNumber(double value, int digits = 5) { return estimateNumber(value, 1, digits); }
