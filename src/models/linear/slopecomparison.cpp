/*
 * Tests whether several lines share one slope, working from their moments alone. Least-squares
 * slopes are compared by an F test of the spread between slopes against the scatter within lines.
 * For the two axes a common slope is iterated first, and a chi-squared then measures how far
 * scores across and along it are still correlated in each line.
 */
#include "models/linear/slopecomparison.h"

#include "numerics/distributions/distributions.h"

#include <cmath>

namespace models {

namespace {

// Variances and covariance of the scores across and along an axis of slope b.
struct AxisScores {
    double across, along, covariance;
};

AxisScores axisScores(const PairMoments &m, double b, bool major) {
    // Changes the divisor of the moments from n - 1 to n - 2, so n must be above 2.
    const double factor = (m.n - 1.0) / (m.n - 2);
    // For the reduced major axis the covariance vanishes at the line's own slope: yy = 4, xx = 1
    // and b = 2 give 4 - 4 * 1 = 0.
    return {factor * (m.yy - 2 * b * m.xy + b * b * m.xx),
            factor * (major ? b * b * m.yy + 2 * b * m.xy + m.xx : m.yy + 2 * b * m.xy + b * b * m.xx),
            factor * (major ? b * (m.yy - m.xx) + (1 - b * b) * m.xy : m.yy - b * b * m.xx)};
}

template <class Weight> PairMoments pooled(const std::vector<PairMoments> &lines, Weight weight) {
    PairMoments sum;
    for (const PairMoments &line : lines) {
        const double w = weight(line);
        sum.n += line.n;
        sum.xx += w * line.xx;
        sum.yy += w * line.yy;
        sum.xy += w * line.xy;
    }
    return sum;
}

// Used as a weight, this turns the moments back into sums of squares and products.
double degreesOfFreedom(const PairMoments &line) { return line.n - 1; }

double likelihoodRatio(const std::vector<PairMoments> &lines, double b, bool major) {
    double chi2 = 0;
    for (const PairMoments &line : lines) {
        if (line.n < 3) return notAvailable;
        const auto [across, along, covariance] = axisScores(line, b, major);
        const bool onTheAxis = across <= 1e-13 * line.yy;
        // Points exactly on the axis would give 0 / 0; they count as uncorrelated. The cap below
        // keeps the logarithm finite. With n = 22 and r2 = 0.1 a line adds 19.5 * 0.105 = 2.05.
        const double r2 = onTheAxis ? 0 : covariance / across * covariance / along;
        chi2 -= (line.n - 2.5) * std::log1p(-std::min(r2, 0.999999999999999));
    }
    return chi2;
}

} // namespace

SlopeTest compareLeastSquaresSlopes(const std::vector<PairMoments> &lines) {
    const PairMoments all = pooled(lines, degreesOfFreedom);
    double between = 0, within = 0;
    for (const PairMoments &line : lines) {
        between += (line.n - 1) * line.xx * std::pow(line.xy / line.xx - all.xy / all.xx, 2);
        within += (line.n - 1) * (line.yy - line.xy / line.xx * line.xy);
    }
    // Each line uses up a slope and an intercept: three lines of 10 points give df1 = 2 and df2 =
    // 30 - 6 = 24.
    const int df1 = static_cast<int>(lines.size()) - 1, df2 = all.n - 2 * (df1 + 1);
    SlopeTest test;
    // Without scatter about the lines F has no denominator, so the test is returned unset.
    if (df2 < 1 || within <= 1e-14 * all.yy) return test;
    test.statistic = between / df1 / (within / df2);
    test.p = num::pFisher(test.statistic, df1, df2);
    return test;
}

SlopeTest compareAxisSlopes(const std::vector<PairMoments> &lines, LineMethod method) {
    constexpr int iterations = 500;
    constexpr double tolerance = 0.0001;
    const bool major = method == LineMethod::majorAxis;
    const auto slopeOf = [&](const PairMoments &m) {
        return major ? m.majorAxisSlope() : m.reducedMajorAxisSlope();
    };
    SlopeTest test;
    double b = test.initialSlope = slopeOf(pooled(lines, degreesOfFreedom)), previous = b;
    for (int i = 0; i < iterations; ++i) {
        previous = b;
        // The weights depend on the slope and the slope on the weights, so each round weights the
        // lines by the previous slope.
        b = slopeOf(pooled(lines, [&](const PairMoments &line) {
            const AxisScores scores = axisScores(line, previous, major);
            return line.n * (1 / scores.across + (major ? -1 : 1) / scores.along);
        }));
    }
    // All 500 rounds are run, and only the last step decides on convergence. A NaN slope fails the
    // comparison too, which leaves the initial slope for the test.
    if (std::abs(b - previous) <= tolerance) test.commonSlope = b;
    test.statistic = likelihoodRatio(lines, test.commonSlope.value_or(test.initialSlope), major);
    test.p = num::pChiSquare(test.statistic, static_cast<double>(lines.size() - 1));
    return test;
}

} // namespace models
