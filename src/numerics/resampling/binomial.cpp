/*
 * Draws binomial deviates for a probability of at most a half, as larger ones are mirrored and the
 * result is turned back at the end. The mean decides the method: byInversion walks up the
 * probabilities from 0 successes, while btpe proposes a value under a simple envelope and lets
 * isAccepted judge it. Both may try again, so the number of values taken from the generator varies
 * from draw to draw.
 */
#include "numerics/resampling/binomial.h"

namespace num {

namespace {

// The error of Stirling's formula for ln Gamma(t).
double stirlingError(double t) {
    const double t2 = t * t;
    return (13860 - (462 - (132 - (99 - 140 / t2) / t2) / t2) / t2) / t / 166320;
}

// Whether v is at most the probability of x divided by that of the mode m.
bool isAccepted(double v, double x, double m, double n, double p) {
    const double q = 1 - p, npq = n * p * q, k = std::abs(x - m);
    if (k <= 20 || k >= npq / 2 - 1) {
        const double r = p / q, g = (n + 1) * r;
        double f = 1;
        // Each factor is the probability of i over that of i - 1: for n = 100, p = 0.4 and m = 40,
        // i = 41 gives 67.33 / 41 - 0.667 = 0.976.
        for (double i = m + 1; i <= x; ++i) f *= g / i - r;
        for (double i = x + 1; i <= m; ++i) f /= g / i - r;
        return v <= f;
    }
    const double normal = -k * k / (2 * npq), logv = std::log(v);
    const double squeeze = (k / npq) * ((k * (k / 3 + 0.625) + 1.0 / 6) / npq + 0.5);
    // Outside the squeeze the normal approximation settles the matter, which saves the logarithms
    // below.
    if (std::abs(logv - normal) > squeeze) return logv < normal;
    const double x1 = x + 1, f1 = m + 1, z = n + 1 - m, w = n - x + 1;
    return logv <= (m + 0.5) * std::log(f1 / x1) + (n - m + 0.5) * std::log(z / w)
                       + (x - m) * std::log(w * p / (x1 * q)) + stirlingError(f1) + stirlingError(z)
                       + stirlingError(x1) + stirlingError(w);
}

// Rejection under a triangle, two parallelograms and two exponential tails, whose areas add up to p1 .. p4.
double btpe(double n, double p, Random &random) {
    const double q = 1 - p, ffm = n * p + p, m = std::trunc(ffm);
    const double p1 = std::trunc(2.195 * std::sqrt(n * p * q) - 4.6 * q) + 0.5;
    const double middle = m + 0.5, left = middle - p1, right = middle + p1;
    const double c = 0.134 + 20.5 / (15.3 + m);
    const auto rate = [](double a) { return a * (1 + 0.5 * a); };
    const double leftRate = rate((ffm - left) / (ffm - left * p)),
                 rightRate = rate((right - ffm) / (right * q));
    const double p2 = p1 * (1 + 2 * c), p3 = p2 + c / leftRate, p4 = p3 + c / rightRate;
    for (;;) {
        const double u = random.ran1() * p4;
        double v = random.ran1(), x;
        // The triangle lies wholly under the scaled binomial probabilities, so its points need no
        // test.
        if (u <= p1) return std::trunc(middle - p1 * v + u);
        if (u <= p2) {
            x = left + (u - p1) / c;
            v = v * c + 1 - std::abs(middle - x) / p1;
            if (v > 1 || v <= 0) continue;
        } else if (u <= p3) {
            x = left + std::log(v) / leftRate;
            // v was spent on x, and now becomes a height that is uniform between 0 and the
            // envelope at x.
            v *= (u - p2) * leftRate;
        } else {
            x = right - std::log(v) / rightRate;
            v *= (u - p3) * rightRate;
        }
        x = std::trunc(x);
        if (x >= 0 && x <= n && isAccepted(v, x, m, n, p)) return x;
    }
}

} // namespace

BinomialDeviates::BinomialDeviates(double probability)
    : reflected(probability > 0.5),
      p(reflected ? 1 - probability : probability),
      odds(p / (1 - p)),
      logq(std::log1p(-p)) {}

std::int64_t BinomialDeviates::draw(std::int64_t n, Random &random) const {
    const auto trials = static_cast<double>(n);
    std::int64_t x = 0;
    if (n > 0 && p > 0)
        x = trials * p <= 30 ? byInversion(n, random) : static_cast<std::int64_t>(btpe(trials, p, random));
    // For 10 trials of 0.8, failures are drawn with 0.2, and 3 of them mean 7 successes.
    return reflected ? n - x : x;
}

std::int64_t BinomialDeviates::byInversion(std::int64_t n, Random &random) const {
    const auto trials = static_cast<double>(n);
    const double none = std::exp(trials * logq), g = odds * (trials + 1);
    // A mean of at most 30 makes more than 110 practically impossible; a u left over after the
    // last term is drawn anew.
    const int most = static_cast<int>(std::min<std::int64_t>(n, 110));
    for (;;) {
        double u = random.ran1(), f = none;
        for (int x = 0; x <= most; ++x) {
            if (u < f) return x;
            u -= f;
            f *= g / (x + 1) - odds;
        }
    }
}

} // namespace num
