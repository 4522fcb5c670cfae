// A number in a table or text of results. What is missing or not finite shows as a word.
#pragma once

#include "document/numbertext.h"
#include "numerics/arrays.h"

#include <cmath>

inline constexpr int allDigits = 15; // for counts that are kept in doubles

inline QString resultNumber(double value, int digits = 5, const QString &undefined = "NA") {
    return std::isfinite(value) && !num::isMissing(value) ? generalNumber(value, digits) : undefined;
}
