// Tests whether two samples, of at least 3 values each, differ.
#pragma once

#include "numerics/resampling/bootstrap.h"
#include "numerics/sorting.h"
#include "numerics/statistics/twosample.h"
#include "numerics/task.h"

#include <optional>

namespace univariate {

// With more values in all, the exact tests are left out.
inline constexpr int largestExactTest = 26;

// ---- In mean, variance or coefficient of variation ----

struct MeanTests {
    struct {
        double mean = 0, variance = 0;
        num::Interval interval;
    } sample1, sample2;
    bool zerovariance = false; // of either sample: nothing below then

    double difference = 0;
    num::Interval parametric, bootstrap; // of the difference
    num::TTest t, welch;
    double critical = 0;
    double permutationp = 0;
    std::optional<double> exactp;
};
MeanTests testmeans(num::Values vec1, num::Values vec2, int permutations, int replicates, num::Task &task);

struct VarianceTests {
    double variance1 = 0, variance2 = 0;
    bool zerovariance = false;

    num::FTest f;
    double critical = 0;
    double permutationp = 0;
    std::optional<double> exactp;
};
VarianceTests testvariances(num::Values vec1, num::Values vec2, int permutations, num::Task &task);

struct VariationTest {
    int notpositive = 0; // the first sample with a value that is not positive: nothing below then

    double cv1 = 0, cv2 = 0;
    num::Interval interval1, interval2;
    double T = 0, expectedT = 0;
    std::optional<double> z; // nothing without a standard error
    double p = 0;            // two-tailed
};
VariationTest testvariation(num::TarrayD vec1, num::TarrayD vec2, int replicates, num::Task &task);

// ---- In median or distribution ----

// Mann and Whitney's U, the smaller of the two, with z corrected for ties and continuity.
struct RankSumTest {
    bool constant = false; // all values are equal
    double u = 0;
    double z = 0, p = 1;
};
RankSumTest testRankSum(const num::Ranks &pooled, int size1); // the first sample stands first

struct MannWhitney : RankSumTest {
    double meanrank1 = 0, meanrank2 = 0;
    double permutationp = 1;
    std::optional<double> exactp = {}; // for small samples
};
MannWhitney mannwhit(num::Values vec1, num::Values vec2, int permutations, num::Task &task);

struct MoodMedian {
    double chi2 = 0, p = 1;
    double falseAlarms = 0.05; // the share of equal samples with p < 0.05; not worked out for large ones
};
MoodMedian moodmedian(num::Values vec1, num::Values vec2);

struct KolmogorovSmirnovTests {
    double d = 0, p = 1;
    double permutationp = 1;
};
KolmogorovSmirnovTests kolmogorovsmirnov(num::TarrayD vec1, num::TarrayD vec2, int permutations,
                                         num::Task &task);

struct AndersonDarling {
    double a2 = 0;
    double z = 0, p = 1;
    double permutationp = 1;
};
inline constexpr int andersonPermutations = 999;
AndersonDarling andersondarling(num::TarrayD vec1, num::TarrayD vec2, num::Task &task);

} // namespace univariate
