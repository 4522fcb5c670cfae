#include "timeseries/mannkendall.h"

#include "numerics/distributions/distributions.h"
#include "numerics/statistics/rankcorrelation.h"
#include "numerics/vectors.h"
#include "timeseries/series.h"

#include <cmath>

namespace timeseries {

namespace {

// P(S >= s) for n distinct values in random order.
double upperTail(int n, std::int64_t s) {
    std::vector<double> shares{1}; // by the number of pairs in descending order
    for (int size = 2; size <= n; ++size) {
        std::vector<double> next(shares.size() + size - 1);
        for (std::size_t pairs = 0; pairs < shares.size(); ++pairs)
            for (int added = 0; added < size; ++added) next[pairs + added] += shares[pairs] / size;
        shares = std::move(next);
    }
    double p = 0;
    for (int pairs = 0; n * (n - 1) / 2 - 2 * pairs >= s; ++pairs) p += shares[pairs];
    const double scale = p >= 0.01 ? 1000 : 10000;
    return std::round(p * scale) / scale;
}

double varianceOfS(num::TarrayD x) {
    const auto term = [](double t) { return t * (t - 1) * (2 * t + 5) / 18; };
    std::ranges::sort(x);
    double variance = term(x.size());
    for (const double *tie = x.begin(); tie != x.end();) {
        const double *next = std::upper_bound<const double *>(tie, x.end(), *tie);
        variance -= term(double(next - tie));
        tie = next;
    }
    return variance;
}

} // namespace

MannKendall mannKendall(num::Values x, num::Context &context) {
    if (num::allEqual(x)) {
        context.fail(zeroVarianceInColumn);
        return {};
    }
    const std::int64_t S = num::kendl1(num::evenSteps(1, x.size()), x).score;
    if (x.size() <= 10) return {.S = S, .p = upperTail(x.size(), std::abs(S))};
    const double Z = double(std::abs(S) - 1) / std::sqrt(varianceOfS(num::TarrayD(x)));
    return {S, Z, num::pNormal(Z)};
}

} // namespace timeseries
