#include "spatial/surfaces/moran.h"

#include "numerics/fitting/semivariogram.h"
#include "numerics/statistics/descriptive.h"

namespace spatial {

namespace {

// The two points farthest apart are corners of the convex hull, so only those are compared. Fewer
// than two points give 0.
double diameter(const PointPattern &points) {
    const PointPattern hull = hullOf(points);
    double largest = 0;
    for (std::size_t i = 1; i < hull.size(); ++i)
        for (std::size_t j = 0; j < i; ++j) largest = std::max(largest, distanceBetween(hull[i], hull[j]));
    return largest;
}

// Classes count from 0.
std::size_t classOf(double distance, double width) {
    // The 0.5 centres the classes on multiples of the width: with a width of 10, class 0 ends at 5
    // and class 1 runs from 5 to 15. The tolerance lifts a distance that rounding left just below
    // a limit.
    return static_cast<std::size_t>(distance / width + 0.5 + num::classLimitTolerance);
}

struct ClassSums {
    double pairs = 0, distances = 0, products = 0; // over both orders of each pair
    double squaredPartners = 0;                    // over the points
};

// The variance is that of Cliff and Ord (1981), b2 the kurtosis. Without a variance the value is 1.
double criticalValue(const ClassSums &sums, double n, double b2) {
    // Each pair counts in both orders with weight 1, which is why S1 and S2 reduce to multiples of
    // the two tallies.
    const double S0 = sums.pairs, S1 = 2 * S0, S2 = 4 * sums.squaredPartners;
    const double A = n * ((n * n - 3 * n + 3) * S1 - n * S2 + 3 * S0 * S0);
    const double B = b2 * ((n * n - n) * S1 - 2 * n * S2 + 6 * S0 * S0);
    const double variance = (A - B) / ((n - 1) * (n - 2) * (n - 3) * S0 * S0) - 1 / ((n - 1) * (n - 1));
    const bool sparse = 4 * (n - std::sqrt(n)) < S0 && S0 <= 4 * (2 * n - 3 * std::sqrt(n) + 1);
    constexpr double normalQuantile = 1.6452; // of 5%, one-sided
    const double critical = normalQuantile * std::sqrt(variance) - (sparse ? std::sqrt(0.5) : 1) / (n - 1);
    // A NaN, from a negative variance or a division by zero, fails this comparison and so gives 1
    // too.
    return critical < 1 ? critical : 1;
}

// The values with a mean of 0 and a mean square of 1; NaN when they are equal.
std::vector<double> standardized(num::Values z) {
    const auto [lowest, highest] = std::minmax_element(z.begin(), z.end());
    const double mean = num::mean(z);
    const double deviation =
        *lowest < *highest ? std::sqrt(num::variance(z) * (z.size() - 1) / z.size()) : NAN;
    std::vector<double> scores;
    for (const double value : z) scores.push_back((value - mean) / deviation);
    return scores;
}

} // namespace

MoranCorrelogram moranCorrelogram(const PointPattern &points, num::Values values, int numbins,
                                  num::Context &context) {
    const double dmax = diameter(points), width = dmax / numbins;
    MoranCorrelogram result{dmax, std::vector<LagClass>(numbins), -width / 2, num::TarrayD(numbins)};
    // Negated so that NaN returns here as well. Coinciding points or fewer than two leave the
    // classes at their zeros.
    if (!(width > 0) || std::isinf(width)) return result;

    const std::size_t n = points.size();
    const std::vector<double> z = standardized(values);
    const double binsPerUnit = numbins / (dmax + width / 2);
    // The largest distance is numbins widths, so classOf gives numbins for it, the last index
    // here.
    std::vector<ClassSums> sums(numbins + 1); // the last takes the pairs beyond all classes
    std::vector<double> partners(sums.size());
    double kurtosis = 0;
    for (std::size_t i = 0; i < n && !context.stopAsked(); ++i) {
        for (std::size_t j = 0; j < n; ++j) {
            if (j == i) continue;
            const double d = distanceBetween(points[i], points[j]);
            const std::size_t k = classOf(d, width);
            ++partners[k];
            sums[k].distances += d;
            sums[k].products += z[i] * z[j];
            const double place = (d + width / 2) * binsPerUnit + num::classLimitTolerance;
            // Counted once per pair, unlike the class sums. The largest distance would fall one
            // bin too far and is held in the last.
            if (j < i) ++result.histogram[std::min(static_cast<int>(place) + 1, numbins)];
        }
        for (std::size_t k = 0; k < sums.size(); ++k) {
            sums[k].pairs += partners[k];
            // The exchange also empties the tally for the next point.
            sums[k].squaredPartners += std::pow(std::exchange(partners[k], 0), 2);
        }
        kurtosis += std::pow(z[i], 4) / double(n);
        context.progress(double(i) / double(n));
    }

    // Both orders were added, so the pairs are halved, while in the averages the doubling cancels
    // out.
    for (int k = 0; k < numbins; ++k)
        if (const ClassSums &s = sums[k]; s.pairs > 0)
            result.classes[k] = {s.pairs / 2, s.distances / s.pairs, s.products / s.pairs,
                                 std::isnan(kurtosis) ? NAN : criticalValue(s, double(n), kurtosis)};
    return result;
}

} // namespace spatial
