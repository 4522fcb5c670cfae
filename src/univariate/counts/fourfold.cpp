/*
 * Turns 2 x 2 counts into risk and odds estimates, and combines several such tables in one test.
 * The estimates of compareRisks go through wald, the ratios by way of their logarithms.
 */
#include "univariate/counts/fourfold.h"

#include "numerics/distributions/distributions.h"

#include <cmath>

namespace univariate {

namespace {

// A variance that is zero, infinite or NaN makes the error NaN, which carries on into the limits,
// z and p; the value itself is kept.
WaldEstimate wald(double value, double variance) {
    const double error = variance > 0 && std::isfinite(variance) ? std::sqrt(variance) : NAN;
    return {value, {value - 1.96 * error, value + 1.96 * error}, value / error, num::pNormal(value / error)};
}

WaldEstimate waldOfRatio(double ratio, double varianceOfLog) {
    const WaldEstimate log = wald(std::log(ratio), varianceOfLog);
    return {ratio, {std::exp(log.interval.lower), std::exp(log.interval.upper)}, log.z, log.p};
}

} // namespace

RiskAndOdds compareRisks(const FourfoldTable &table) {
    const auto [a, b, c, d] = table;
    const double n1 = a + b, n2 = c + d, risk1 = a / n1, risk2 = c / n2, risk = (a + c) / (n1 + n2);
    const WaldEstimate pooled = wald(risk1 - risk2, (1 / n1 + 1 / n2) * risk * (1 - risk));
    return {wald(risk1 - risk2, risk1 * (1 - risk1) / n1 + risk2 * (1 - risk2) / n2), pooled.z, pooled.p,
            waldOfRatio(risk1 / risk2, 1 / a - 1 / n1 + 1 / c - 1 / n2),
            waldOfRatio(a * d / (b * c), 1 / a + 1 / b + 1 / c + 1 / d)};
}

MantelHaenszel testStrata(const num::Vector<FourfoldTable> &strata) {
    double excess = 0, variance = 0, concordant = 0, discordant = 0;
    for (const auto &[a, b, c, d] : strata) {
        const double n = a + b + c + d;
        // A total of 1 would divide by n - 1 = 0.
        if (n < 2) continue;
        excess += (a * d - b * c) / n;
        variance += (a + b) * (a + c) * (b + d) * (c + d) / (n * n * (n - 1));
        concordant += a * d / n;
        discordant += b * c / n;
    }
    // The floor at 0 matters for small differences: 0.3 gives 0, not (0.3 - 0.5) squared.
    const double chi2 = std::pow(std::max(std::abs(excess) - 0.5, 0.0), 2) / variance;
    return {chi2, num::pChiSquare(chi2, 1), concordant / discordant};
}

} // namespace univariate
