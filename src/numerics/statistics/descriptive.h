// Descriptive statistics. mean, total, variance, stdev and covariance skip missing values;
// the others take every element as a value. What cannot be computed is 0.
#pragma once

#include "numerics/arrays.h"

namespace num {

double mean(Values x);
double total(Values x);
double variance(Values x);
double stdev(Values x);
double standardError(Values x); // of the mean

// Taken over the pairs in which neither value is missing.
double covariance(Values x, Values y);

struct Moments {
    double mean = 0, variance = 0, skewness = 0, kurtosis = 0;
};
Moments moments(Values x); // in the time of one
double skewness(Values x);
double kurtosis(Values x);

double geomean(Values x);
double median(Values x);

// The value at rank (n + 1) p of ascending values: interpolated, or that of the nearest rank.
// Ranks outside 1..n give the end value.
double percentile(Values sorted, double p);
double nearestPercentile(Values sorted, double p);

// Replaces missing elements by the mean of their column. A column without any known value stays
// as it is: the number of the first such column is returned, else 0.
[[nodiscard]] int fillmissing(TarrayDD &a);

} // namespace num
