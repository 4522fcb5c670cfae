#include "univariate/correlation/polyserial.h"

#include "numerics/distributions/distributions.h"
#include "numerics/distributions/quantiles.h"
#include "numerics/fitting/minimize.h"
#include "numerics/statistics/descriptive.h"

namespace univariate {

namespace {

// A standardised value, and the limits of its category on the normal scale.
struct Case {
    double z, lower, upper;
};

std::vector<Case> casesOf(num::Values x, num::Values codes) {
    const double n = x.size(), mean = num::mean(x), deviation = num::stdev(x) * std::sqrt((n - 1) / n);
    std::vector<double> sorted(codes.begin(), codes.end());
    std::sort(sorted.begin(), sorted.end());
    const auto threshold = [&](auto end) {
        const double below = double(end - sorted.begin());
        return below == 0 ? -HUGE_VAL : below == n ? HUGE_VAL : num::ndtri(below / n);
    };
    std::vector<Case> cases;
    for (int i = 1; i <= x.size(); ++i) {
        const auto [first, end] = std::equal_range(sorted.begin(), sorted.end(), codes[i]);
        cases.push_back({(x[i] - mean) / deviation, threshold(first), threshold(end)});
    }
    return cases;
}

// The probability between two limits, from the nearer tail, which keeps the digits.
double normalBetween(double lower, double upper) {
    const bool above = lower > 0;
    return std::abs(num::alnorm(upper, above) - num::alnorm(lower, above));
}

double clipln(double probability) { return std::log(std::max(probability, 1e-200)); }

double negativeLogLikelihood(const std::vector<Case> &cases, double rho) {
    if (std::abs(rho) >= 1) return 1e100;
    const double spread = std::sqrt(1 - rho * rho);
    double sum = 0;
    for (const auto &[z, lower, upper] : cases)
        sum -= clipln(normalBetween((lower - rho * z) / spread, (upper - rho * z) / spread));
    return sum;
}

} // namespace

std::optional<Polyserial> polyser(num::Values x, num::Values codes) {
    const auto [least, greatest] = std::minmax_element(codes.begin(), codes.end());
    const bool whole =
        std::all_of(codes.begin(), codes.end(), [](double code) { return code == std::trunc(code); });
    if (!whole || *greatest == *least || *greatest - *least > 100 || num::variance(x) == 0)
        return std::nullopt;

    const std::vector<Case> cases = casesOf(x, codes);
    const auto func = [&](double rho) { return negativeLogLikelihood(cases, rho); };
    const num::Bracket bracket = num::mnbrak(-1, 0, func);
    const num::Minimum best = num::brent(bracket.ax, bracket.bx, bracket.cx, 1e-6, func);
    if (!best.converged) return std::nullopt;
    return Polyserial{best.xmin, num::pChiSquare(std::max(2 * (func(0) - best.fmin), 1e-10), 1)};
}

} // namespace univariate
