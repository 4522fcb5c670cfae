#include "spatial/directional/circulartwosamples.h"

#include "numerics/distributions/distributions.h"
#include "numerics/sorting.h"
#include "spatial/directional/directions.h"

namespace spatial {

namespace {

// F from the sum of the two resultant lengths and that of all N angles, corrected by their concentration.
double watsonWilliams(double within, double overall, double N, double kappa) {
    if (N - within < 1e-14 * N) return NAN;
    const double F = (N - 2) * std::max(0.0, within - overall) / (N - within);
    if (within / N < 0.45) return F / (1 - kappa * kappa / 8 + 1 / (N * kappa * kappa));
    return overall / N < 0.95 ? F * (1 + 3 / (8 * kappa)) : F;
}

// Equal angles share their mean rank. The scores of all then no longer cancel, so they are centred.
double uniformScores(num::Values first, num::Values second, int factor) {
    constexpr double steps = 1e9; // in a degree: 10.1 and 370.1 are equal, whatever their rounding
    num::TarrayD angles;
    for (const num::Values sample : {first, second})
        for (const double angle : sample)
            angles.push_back(
                std::fmod(std::round(steps * reducedAngle(factor * reducedAngle(angle))), steps * 360));
    const num::TarrayD rank = num::ranks(angles).rank;
    const double n1 = first.size(), n2 = second.size(), N = n1 + n2;
    Resultant one, other;
    for (int i = 1; i <= rank.size(); ++i) (i <= n1 ? one : other) += Resultant::of(360 * rank[i] / N);
    const double apart = std::hypot(one.C / n1 - other.C / n2, one.S / n1 - other.S / n2);
    return 2 * n1 * n2 / N * apart * apart;
}

} // namespace

CircularComparison compareDirections(num::Values first, num::Values second, bool axial,
                                     num::Context &context) {
    const int factor = angleFactor(axial);
    const double N = first.size() + second.size();
    const Resultant one = Resultant::of(first, factor), other = Resultant::of(second, factor);
    Resultant both = one;
    both += other;

    CircularComparison c;
    c.mean1 = meanDirection(one, first.size(), factor);
    c.mean2 = meanDirection(other, second.size(), factor);
    c.R1 = one.length();
    c.R2 = other.length();
    c.R = both.length();
    c.kappa = smallSampleKappa(vonMisesKappa((c.R1 + c.R2) / N), N / 2);
    c.F = watsonWilliams(c.R1 + c.R2, c.R, N, c.kappa);
    c.meanP = num::pFisher(c.F, 1, N - 2);
    if (c.kappa < 0.75) // of samples without any direction, up to a half have p < 0.05
        context.notice("Watson-Williams: p is too small, as kappa is below 0.75");
    c.W = uniformScores(first, second, factor);
    c.sameP = num::pChiSquare(c.W, 2);
    return c;
}

CircularCorrelation correlateDirections(num::Values first, num::Values second, bool axial) {
    const int n = first.size(), factor = angleFactor(axial);
    const double mean1 = meanDirection(Resultant::of(first, factor), n, factor),
                 mean2 = meanDirection(Resultant::of(second, factor), n, factor);
    if (std::isnan(mean1) || std::isnan(mean2)) return {mean1, mean2, NAN, NAN, NAN};
    double ss = 0, tt = 0, st = 0, sstt = 0;
    for (int i = 1; i <= n; ++i) {
        const double s = Resultant::of(factor * (reducedAngle(first[i]) - mean1)).S;
        const double t = Resultant::of(factor * (reducedAngle(second[i]) - mean2)).S;
        ss += s * s;
        tt += t * t;
        st += s * t;
        sstt += s * s * t * t;
    }
    const double rounding = 1e-24 * n; // what equal angles leave in a sum of squared sines
    const double R = ss > rounding && tt > rounding ? st / std::sqrt(ss * tt) : NAN;
    const double T = sstt > rounding * ss * tt ? std::sqrt(ss * tt / sstt) * R : NAN;
    return {mean1, mean2, R, T, num::pNormal(T)};
}

} // namespace spatial
