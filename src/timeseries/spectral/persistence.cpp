/*
 * Estimates how long a series remembers its past, as the decay time of a first-order
 * autoregression with uneven spacing. Each segment gets a rough coefficient from neighbouring
 * values, which scales the time for a least-squares search. The best coefficients are averaged
 * over the segments, corrected for bias and turned into a time. A failed search ends the whole
 * estimate with 0.
 */
#include "timeseries/spectral/persistence.h"

#include "numerics/fitting/minimize.h"

namespace timeseries {

namespace {

constexpr auto rhoAboveOne = "Warning: rho estimation: > 1";

// Any earlier notice in the context silences the warning, also one about something else.
void warnOnce(const char *text, num::Context &context) {
    if (context.notices().empty()) context.notice(text);
}

double rhoest(num::Values x, num::Context &context) {
    double products = 0, squares = 0;
    for (int i = 1; i < x.size(); ++i) { // backwards in time, as the times are ages
        products += x[i] * x[i + 1];
        squares += x[i] * x[i];
    }
    const double rho = products / squares;
    // The result must lie strictly between 0 and 1, as its logarithm becomes the time scale. A
    // segment of zeros gives 0/0, fails both comparisons and ends at 0.05.
    if (rho > 0 && rho < 1) return rho;
    warnOnce(rho > 0 ? rhoAboveOne : "Warning: rho estimation: < 0", context);
    return rho > 0 ? 0.95 : 0.05;
}

// The squared errors of predicting each value from the one after it, a being the coefficient over a time of
// 1/scale.
double ls(double a, const TimeSeries &segment, double scale) {
    const auto &[t, x] = segment;
    double sum = 0;
    for (int i = 1; i < x.size(); ++i) {
        // The search also tries negative coefficients, whose fractional powers do not exist. So
        // the power is taken of the size, and the sign is put back.
        const double error =
            x[i] - x[i + 1] * std::copysign(std::pow(std::abs(a), (t[i + 1] - t[i]) * scale), a);
        sum += error * error;
    }
    return sum;
}

// The coefficient with the least squared errors, which the scale puts near 1/e.
double minls(const TimeSeries &segment, double scale, num::Context &context) {
    constexpr double a1 = 0.367879441;
    const auto search = [&](double low, double start, double high) {
        return num::brent(
            low, start, high, 3e-8, [&](double a) { return ls(a, segment, scale); }, 1e-18);
    };
    // One search covers the whole range, and two cover the sides of 1/e, to find a second minimum
    // that the first may miss.
    const num::Minimum whole = search(-2, a1, 2), upper = search(a1, (1 + a1) / 2, 2),
                       lower = search(-2, (a1 - 1) / 2, a1);
    if (!whole.converged || !upper.converged || !lower.converged) {
        context.notice(" brent: exceed maximum iterations");
        context.notice("Error in MINLS (call to brent)");
        context.notice(" Error in MNILS");
        context.fail(" Error in GETTAU");
        return a1;
    }
    const auto isAnother = [&](const num::Minimum &other) {
        // A minimum at 1/e is merely the border of a partial search and does not count as another.
        return std::abs(other.xmin - whole.xmin) > 1e-6 && std::abs(other.xmin - a1) > 1e-6;
    };
    if (isAnother(upper) || isAnother(lower))
        warnOnce(" Estimation problem: LS function has > 1 minima", context);
    return std::ranges::min({upper, lower, whole}, {}, &num::Minimum::fmin).xmin;
}

// The segment's coefficient over its average spacing.
double tauest(const TimeSeries &segment, num::Context &context) {
    const int n = segment.t.size();
    const double rho = rhoest(segment.x, context);
    const double spacing = (segment.t[n] - segment.t[1]) / (n - 1);
    // With rho = 0.5 and a spacing of 2 the scale is 0.347. A coefficient of 1/e then decays to
    // 0.5 over one spacing, so the search starts at the rough estimate.
    const double amin = minls(segment, -std::log(rho) / spacing, context);
    // Undoes the scaling: for rho = 0.5 a minimum at 0.3 becomes 0.3^0.693 = 0.43 per average
    // spacing.
    if (amin > 0 && amin < 1) return std::pow(amin, -std::log(rho));
    warnOnce(amin <= 0 ? " Estimation problem: a_min =< 0" : " Estimation problem: a_min >= 1", context);
    return rho;
}

} // namespace

double gettau(const std::vector<TimeSeries> &segments, double avgdt, num::Context &context) {
    double rho = 0;
    for (const TimeSeries &segment : segments) {
        rho += tauest(segment, context) / double(segments.size());
        if (context.failed()) return 0;
    }
    // The first segment's length stands for all of them, and must exceed 4 for the correction
    // below.
    const int nseg = segments.front().t.size();
    // For 50 values, 0.6 becomes (49 * 0.6 + 1) / 46 = 0.66. Near 1 the correction can pass 1,
    // where the logarithm would give no positive time, so the uncorrected mean is used.
    const double corrected = ((nseg - 1) * rho + 1) / (nseg - 4);
    if (corrected >= 1) warnOnce(rhoAboveOne, context);
    return -avgdt / std::log(corrected < 1 ? corrected : rho);
}

} // namespace timeseries
