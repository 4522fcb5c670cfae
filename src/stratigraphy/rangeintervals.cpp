#include "stratigraphy/rangeintervals.h"

#include "numerics/distributions/special.h"
#include "numerics/fitting/minimize.h"
#include "numerics/sorting.h"

#include <cmath>

namespace stratigraphy {

namespace {

double LnPermute(int n, int r) {
    return num::gammln(n + 1.0) - num::gammln(n - r + 1.0) - num::gammln(r + 1.0);
}

// The smallest counts at which the binomial distribution function reaches gamma, and exceeds 1 - gamma.
std::pair<int, int> computeranks(double C, double gamma, int N) {
    int lower = 0, upper = 0;
    double F = 0;
    for (int k = 0; k < N; ++k) {
        F += std::exp(LnPermute(N, k) + k * std::log(C) + (N - k) * std::log1p(-C));
        lower += F < gamma;
        upper += F <= 1 - gamma;
    }
    return {lower, upper};
}

// A difference has no more true digits than the levels it was taken of.
double rounded(double gap, double largestLevel) {
    const double unit = std::pow(10.0, 11 - std::floor(std::log10(largestLevel)));
    return std::isfinite(unit) ? std::round(gap * unit) / unit : gap;
}

} // namespace

double oneEndExtension(int H, double C) { return std::expm1(-std::log1p(-C) / (H - 1)); }

double bothEndsExtension(int H, double C) {
    const auto beyond = [H](double alpha) { return std::exp((1 - H) * std::log1p(alpha)); };
    const auto fx = [&](double alpha) { return 1 - 2 * beyond(alpha) + beyond(2 * alpha) - C; };
    const double largest = oneEndExtension(H, (1 + C) / 2); // each end with half the risk
    return num::rtbis(0, largest, 1e-12 * std::min(1.0, largest), fx);
}

GapInterval gapInterval(num::TarrayD levels, double C) {
    num::heapsort(levels);
    const int N = levels.size() - 1;
    num::TarrayD gaps(N);
    for (int i = 1; i <= N; ++i) gaps[i] = levels[i + 1] - levels[i];
    num::heapsort(gaps);

    const auto bound = [&](int rank) -> std::optional<GapBound> {
        if (rank < 1 || rank > N) return std::nullopt;
        return GapBound{rank, rounded(gaps[rank], std::max(-levels[1], levels[N + 1]))};
    };
    const auto [lower, upper] = computeranks(C, 0.025, N);
    return {bound(lower), bound(upper + 1)};
}

} // namespace stratigraphy
