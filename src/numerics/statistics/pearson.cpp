/*
 * Reduces both variables to scaled deviations over their complete pairs, takes r from these, and
 * derives t and p from r and the number of pairs. pearson joins the two steps and counts the pairs
 * by the same rule as the deviations do.
 */
#include "numerics/statistics/pearson.h"

#include "numerics/distributions/distributions.h"

#include <cmath>

namespace num {

namespace {

bool isComplete(Values x, Values y, int i) { return !isMissing(x[i]) && !isMissing(y[i]); }

// The deviations of x from its mean in the complete pairs, scaled so that their squares neither overflow nor
// vanish. All 0 when x is constant.
TarrayD deviations(Values x, Values y) {
    TarrayD values;
    values.reserve(x.size());
    // Halving keeps highest - lowest finite even for values near both ends of the double range;
    // the scale cancels in r.
    for (int i = 1; i <= x.size(); ++i)
        if (isComplete(x, y, i)) values.push_back(x[i] / 2);
    if (values.empty()) return values;

    const auto [lowest, highest] = std::minmax_element(values.begin(), values.end());
    const double origin = *lowest, range = *highest - origin;
    double sum = 0;
    for (double &value : values) sum += value = range > 0 ? (value - origin) / range : 0;
    for (double &value : values) value -= sum / values.size();
    return values;
}

} // namespace

double pearsonr(Values x, Values y) {
    // Swapping the arguments drops the same pairs from both, so dx[i] and dy[i] belong together.
    const TarrayD dx = deviations(x, y), dy = deviations(y, x);
    double sxx = 0, syy = 0, sxy = 0;
    for (int i = 1; i <= dx.size(); ++i) {
        sxx += dx[i] * dx[i];
        syy += dy[i] * dy[i];
        sxy += dx[i] * dy[i];
    }
    return sxx > 0 && syy > 0 ? std::clamp(sxy / std::sqrt(sxx * syy), -1.0, 1.0) : NAN;
}

Pearson pearson(Values x, Values y) {
    int n = 0;
    for (int i = 1; i <= x.size(); ++i) n += isComplete(x, y, i);
    return testCorrelation(pearsonr(x, y), n);
}

Pearson testCorrelation(double r, int n) {
    if (n < 3) return {n, r, NAN, NAN};
    // For r = 0.5 and n = 5 this is 0.5 * sqrt(3 / 0.75) = 1; r = 1 divides by 0 and gives
    // infinity.
    const double t = r * std::sqrt((n - 2) / ((1 - r) * (1 + r)));
    return {n, r, t, std::isinf(t) ? 0 : pStudent(t, n - 2)};
}

} // namespace num
