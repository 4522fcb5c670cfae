#include "models/linear/residualstats.h"

#include "numerics/distributions/distributions.h"
#include "numerics/fitting/minimize.h"
#include "numerics/resampling/repetition.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>
#include <complex>
#include <numbers>

namespace models {

namespace {

using std::numbers::pi;

// The n - 2 eigenvalues of the Durbin-Watson matrix among the residuals of a line. Its own eigenvectors are
// cosines, the first of them the constant; taking x out leaves one eigenvalue between each two of the others.
TarrayD durbinWatsonEigenvalues(Values x) {
    const int n = x.size();
    const double mean = num::mean(x);
    TarrayD own(n - 1), alongX(n - 1), eigenvalues(n - 2);
    for (int k = 1; k < n; ++k) {
        own[k] = 2 - 2 * std::cos(pi * k / n);
        for (int i = 1; i <= n; ++i) alongX[k] += (x[i] - mean) * std::cos(pi * k * (i - 0.5) / n);
    }
    for (int j = 1; j <= n - 2; ++j) {
        double low = own[j], high = own[j + 1];
        while (high - low > 1e-14) {
            const double middle = (low + high) / 2;
            double secular = 0;
            for (int k = 1; k < n; ++k) secular += alongX[k] * alongX[k] / (own[k] - middle);
            (secular < 0 ? low : high) = middle;
        }
        eigenvalues[j] = low;
    }
    return eigenvalues;
}

// P(sum(w z^2) < 0) by inverting the moment generating function along a line through its saddle point, where
// the smallest probabilities keep their digits (Rice 1980). The sum of the w is not negative.
double lowerTail(Values w) {
    const double smallest = rangeOf(w).lower;
    if (smallest >= 0) return 0;
    const double edge = 0.5 / smallest;
    const double saddle = num::rtbis(edge * (1 - 1e-9), edge * 1e-30, 1e-12, [&](double s) {
        double slope = -1 / s;
        for (double weight : w) slope += weight / (1 - 2 * s * weight);
        return slope;
    });
    double curvature = 1 / (saddle * saddle);
    for (double weight : w) curvature += 2 * std::pow(weight / (1 - 2 * saddle * weight), 2);

    constexpr double step = 0.05, last = 80;
    const double width = 1 / std::sqrt(curvature);
    double sum = 0;
    for (double u = step / 2; u < last; u += step) {
        const std::complex s(saddle, width * std::sinh(u));
        std::complex<double> logarithm;
        for (double weight : w) logarithm -= 0.5 * std::log(1.0 - 2 * weight * s);
        const std::complex term = -std::exp(logarithm) / s * std::cosh(u);
        sum += term.real();
        if (std::abs(term) <= 1e-14 * std::abs(sum)) break;
    }
    return std::clamp(sum * width * step / pi, 0.0, 1.0);
}

} // namespace

double GRADSOL(Values w, double limit) {
    if (num::mean(w) >= limit) return lowerTail(less(w, limit));
    return 1 - lowerTail(mapped(w, [&](double weight) { return limit - weight; }));
}

ResidualStatistics residualstats(Values x, Values residuals) {
    constexpr int fewestForP = 4, mostForP = 400;
    const int n = x.size();
    const TarrayD squares = mapped(residuals, [](double e) { return e * e; });
    const double sum = num::total(squares);
    ResidualStatistics result;
    result.standardError = std::sqrt(sum / n);
    if (!(sum > 0) || !std::isfinite(sum)) return result;

    result.durbinWatson = 0;
    for (int i = 2; i <= n; ++i) result.durbinWatson += std::pow(residuals[i] - residuals[i - 1], 2) / sum;
    if (n >= fewestForP && n <= mostForP)
        result.durbinWatsonP = GRADSOL(durbinWatsonEigenvalues(x), result.durbinWatson);

    const double spread = num::stdev(squares);
    if (spread > 1e-10 * sum / n) {
        const double r = num::covariance(x, squares) / (num::stdev(x) * spread);
        result.breuschPagan = n * std::min(r * r, 1.0);
        result.breuschPaganP = num::pChiSquare(result.breuschPagan, 1);
    }
    return result;
}

} // namespace models
