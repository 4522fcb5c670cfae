// Tests whether two samples differ in mean, variance or distribution.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"
#include "numerics/resampling/random.h"

namespace num {

TarrayD pooled(Values x, Values y); // the values of x, then those of y

// The same as differences from the median of their sample: shuffled for a test of the variances, different
// positions would pass for different variances. Centred on the means, skewed samples differ far too often.
TarrayD pooledDeviations(Values x, Values y);

struct TTest {
    double t = 0;
    double df = 0;
    double p = 1;
};
TTest ttest(int n1, int n2, double var1, double var2, double mean1, double mean2);  // equal variances
TTest tutest(int n1, int n2, double var1, double var2, double mean1, double mean2); // Welch

struct FTest {
    double f = 1; // the larger variance by the smaller
    double p = 1;
    double df1 = 0;
    double df2 = 0;
};
FTest ftest(int n1, int n2, double var1, double var2);

// Permutation p of an observed absolute difference of means, and of a variance ratio as from ftest.
double ttestperm(Values x, Values y, double observed, int nperm, Random &random, Context &context);
double ftestperm(Values x, Values y, double observed, int nperm, Random &random, Context &context);

struct KolmogorovSmirnov {
    double d = 0;
    double p = 1;
};
KolmogorovSmirnov kstwo(MutableValues x, MutableValues y); // the test of two samples; sorts both

// The largest difference between the cumulative distributions of two sorted samples.
double ksdistance(Values x, Values y);

} // namespace num
