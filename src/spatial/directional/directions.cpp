#include "spatial/directional/directions.h"

#include "numerics/decimals.h"
#include "numerics/distributions/special.h"
#include "numerics/fitting/minimize.h"
#include "numerics/vectors.h"
#include "spatial/maps/clenshaw.h"

namespace spatial {

double reducedAngle(double angle, double period) {
    const double rest = std::fmod(angle, period);
    return rest < 0 || (rest == 0 && angle > 0) ? rest + period : std::abs(rest);
}

Resultant Resultant::of(double angle) {
    const double radians = std::fmod(angle, 360) * radiansPerDegree;
    return {std::cos(radians), std::sin(radians)};
}

Resultant Resultant::of(num::Values angles, int factor) {
    Resultant sum;
    for (const double angle : angles) sum += of(factor * std::fmod(angle, 360));
    return sum;
}

double Resultant::direction() const {
    const double angle = std::atan2(S, C) / radiansPerDegree;
    if (std::abs(angle) < 1e-12) return 0; // rounding would choose between 0 and 360
    return angle < 0 ? angle + 360 : angle;
}

double meanDirection(const Resultant &resultant, int n, int factor) {
    // The direction of such a short vector is only that of its rounding errors.
    return resultant.length() < 1e-12 * n ? NAN : resultant.direction() / factor;
}

static bool allWithin(std::initializer_list<num::Values> samples, double least, double greatest) {
    return std::ranges::all_of(samples, [=](num::Values angles) {
        const auto [low, high] = num::rangeOf(angles);
        return low >= least && high <= greatest;
    });
}

void warnOfRadians(std::initializer_list<num::Values> samples, num::Context &context) {
    constexpr double turn = 6.29;
    const auto hasFractions = [](num::Values angles) { return num::stepsIn1(angles) > 1; };
    if (allWithin(samples, -turn, turn) && std::ranges::any_of(samples, hasFractions))
        context.notice("No angle exceeds 6.29. Radians need Transform > Evaluate expression with "
                       "x * 57.29578 first");
}

// Directions around 90 have hardly any at both ends and none beyond: of von Mises samples at most 3%, where
// the mean is 90, and 0.3% with means all around the circle.
void warnOfAxes(std::initializer_list<num::Values> samples, num::Context &context) {
    const auto reachBothEnds = [](num::Values angles) {
        const auto enough = std::max(3.0, angles.size() / 20.0);
        return std::ranges::count_if(angles, [](double angle) { return angle <= 30; }) >= enough
            && std::ranges::count_if(angles, [](double angle) { return angle >= 150; }) >= enough;
    };
    if (allWithin(samples, 0, 180) && std::ranges::any_of(samples, reachBothEnds))
        context.notice("No angle exceeds 180. Strikes and other axes need \"Axial (orientations)\"");
}

double vonMisesKappa(double meanLength) {
    constexpr double largest = 10000;
    if (meanLength > 0.9999) return largest;
    return num::rtbis(0.0001, largest, 0.0001, [meanLength](double kappa) {
        return meanLength - std::exp(num::bessi1(kappa) - num::bessi0(kappa));
    });
}

double smallSampleKappa(double kappa, double n) {
    return n <= 15 && kappa >= 2 ? std::pow(n - 1, 3) * kappa / (std::pow(n, 3) + 1) : kappa;
}

// Term k is I_k(kappa) / (pi k I_0(kappa)); the ratios of neighbouring I_k come from a continued fraction.
VonMises::VonMises(double mean, double kappa)
    : mean(mean), terms(static_cast<std::size_t>(20 + 8 * std::sqrt(kappa))) {
    double ratio = 0;
    for (std::size_t k = terms.size(); k >= 1; --k) terms[k - 1] = ratio = kappa / (2 * k + kappa * ratio);
    double product = 1;
    for (std::size_t k = 1; k <= terms.size(); ++k) {
        product *= terms[k - 1];
        terms[k - 1] = product / (std::numbers::pi * k);
    }
}

double VonMises::fromMean(double angle) const {
    return (angle - mean) / 360 + clenshawSin(terms, (angle - mean) * radiansPerDegree);
}

double VonMises::vonmises_cdf(double angle) const { return fromMean(angle) - fromMean(0); }

} // namespace spatial
