/*
 * Computes the probability that a studentized range stays below q, in two independent ways. ptukey
 * integrates wprob, the probability for a known standard deviation, over the distribution of the
 * estimated variance with Gauss-Legendre rules. prtrng adds up a grid of equally spaced points
 * over the largest value and the standard deviation, taking its normal areas from alnorm, and
 * leaves out what is negligible. The two disagree on bad arguments: ptukey answers NaN for too few
 * groups or degrees of freedom, prtrng 0.
 */
#include "numerics/distributions/studentizedrange.h"

#include "numerics/distributions/distributions.h"
#include "numerics/distributions/special.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <numbers>

namespace num {

namespace {

// Half of a symmetric Gauss-Legendre rule on -1..1.
struct Node {
    // Each node is used twice with the same weight, at x and at -x.
    double x, weight;
};
constexpr Node rule12[] = {
    {0.9815606342467192, 0.04717533638651183}, {0.9041172563704749, 0.1069393259953184},
    {0.7699026741943047, 0.1600783285433462},  {0.5873179542866175, 0.2031674267230659},
    {0.3678314989981802, 0.2334925365383548},  {0.1252334085114689, 0.2491470458134028}};
constexpr Node rule16[] = {
    {0.9894009349916499, 0.0271524594117541},  {0.9445750230732326, 0.06225352393864789},
    {0.8656312023878318, 0.09515851168249279}, {0.755404408355003, 0.1246289712555339},
    {0.6178762444026438, 0.1495959888165767},  {0.4580167776572274, 0.1691565193950025},
    {0.2816035507792589, 0.1826034150449236},  {0.09501250983763744, 0.1894506104550685}};

double normalProbability(double z) { return (2 - erfcc(z / std::numbers::sqrt2)) / 2; }

} // namespace

// The probability that the range of cc standard normal values is below w, raised to the power rr.
// cc must be above 1 because of the division by cc - 1; ptukey sees to that.
double wprob(double w, double rr, double cc) {
    constexpr double end = 8;
    const double start = w / 2;
    if (start >= end) return 1;

    // All values within w/2 of the middle, then the cases with the largest value beyond.
    const double inner = 1 - erfcc(start / std::numbers::sqrt2);
    // Powers below exp(-50) count as 0, tested before the power is taken.
    double result = inner >= std::exp(-50 / cc) ? std::pow(inner, cc) : 0;

    // A wide w leaves a shorter stretch up to 8: for w = 4 it is 2 to 8, two intervals with a half
    // width of 1.5.
    const int intervals = w > 3 ? 2 : 3;
    const double half = (end - start) / intervals / 2;
    const double smallest = std::exp(-30 / (cc - 1));
    for (int i = 0; i < intervals; ++i) {
        const double middle = start + (2 * i + 1) * half;
        double sum = 0;
        const auto add = [&](double x, double weight) {
            // The chance that one other value lies within w below the largest, x.
            const double within = normalProbability(x) - normalProbability(x - w);
            if (x * x <= 60 && within >= smallest)
                sum += weight * std::exp(-x * x / 2) * std::pow(within, cc - 1);
        };
        for (const auto &[x, weight] : rule12) {
            add(middle - half * x, weight);
            add(middle + half * x, weight);
        }
        // half scales the rule to the interval, and cc counts which value is the largest. The 2
        // adds the mirrored cases with the smallest value below -w/2; both can't happen at once in
        // a range below w.
        result += sum * 2 * half * cc / std::sqrt(2 * std::numbers::pi);
    }
    if (result <= std::exp(-30 / rr)) return 0;
    return std::min(std::pow(result, rr), 1.0);
}

double ptukey(double q, double rr, double cc, double df) {
    if (q <= 0) return 0;
    if (std::isnan(q) || df < 2 || rr < 1 || cc < 2) return std::numeric_limits<double>::quiet_NaN();
    // With so many degrees of freedom, the standard deviation counts as known.
    if (df > 25000) return wprob(q, rr, cc);

    // Half the width of an interval. It shrinks as df grows because the density of u narrows
    // around 2, and u / 2 is the variance ratio.
    const double length = df <= 100 ? 1 : df <= 800 ? 0.5 : df <= 5000 ? 0.25 : 0.125;
    // Logarithm of the density's constant factor; it includes the half width, so the sums need no
    // further scaling.
    const double constant =
        df / 2 * std::log(df) - df * std::numbers::ln2 - num::lgamma(df / 2) + std::log(length);
    double result = 0;
    for (int i = 1; i <= 50; ++i) {
        const double middle = (2 * i - 1) * length;
        double sum = 0;
        const auto add = [&](double u, double weight) {
            const double density = constant + (df / 2 - 1) * std::log(u) - u * df / 4;
            if (density >= -30) sum += wprob(q * std::sqrt(u / 2), rr, cc) * weight * std::exp(density);
        };
        for (const auto &[x, weight] : rule16) {
            add(middle - x * length, weight);
            add(middle + x * length, weight);
        }
        // A negligible sum ends the integral only once the intervals have reached u = 2. With df =
        // 10000 the first seven end before that, and an empty one there just means the peak is
        // still ahead.
        if (i * length >= 1 && sum <= 1e-14) return std::min(result, 1.0);
        result += sum;
    }
    return 1;
}

double prtrng(double q, double v, double r) {
    if (!(v >= 1 && r >= 2 && q > 0)) return 0;
    constexpr double smallestTerm = 0.00003, smallestRow = 0.0001;
    constexpr double step = 0.45;
    constexpr int leastTerms = 3, leastRows = 7, rows = 15;
    constexpr std::size_t terms = 15;
    const bool infinite = v > 120;

    // More groups call for finer rows: for r = 32 the step is halved to 0.225.
    const double rowStep = step * std::pow(r, -0.2);
    double constant = std::log(r * rowStep * 0.39894228);

    // The nodes over the standard deviation, above and below 1.
    struct Scale {
        double q, weight;
    };
    std::array<std::array<Scale, terms>, 2> scales{};
    if (!infinite) {
        const double h = step / std::sqrt(v);
        const double n = v / 2;
        double c =
            std::sqrt(n) * 0.318309886 / (1 + ((-0.00268132716 / n + 0.00347222222) / n + 0.0833333333) / n);
        // For one and two degrees of freedom, fixed values replace the approximation in 1 / n.
        if (v == 1) c = 0.193064705;
        if (v == 2) c = 0.293525326;
        constant = std::log(c * r * rowStep * h);
        for (std::size_t j = 0; j < terms; ++j) {
            for (const int side : {0, 1}) {
                // The nodes are equally spaced in the logarithm of the standard deviation. The
                // weight exponent is 0 at x = 0 and negative elsewhere, so the middle node is the
                // plain term({q, 0}).
                const double x = (side == 0 ? h : -h) * static_cast<double>(j + 1);
                scales[side][j] = {q * std::exp(x), v * (x + 0.5 - std::exp(2 * x) / 2)};
            }
        }
    }

    const auto rowSum = [&](double middle, bool late) {
        const double weight = constant - middle * middle / 2;
        const double beyond = alnorm(middle, true);
        const auto term = [&](const Scale &scale) {
            // middle plays the largest value: this is the area between middle - q and middle, as a
            // difference of upper tails. Where rounding leaves nothing of it, the logarithm is
            // avoided.
            const double within = alnorm(middle - scale.q, true) - beyond;
            return within > 0 ? std::exp(weight + scale.weight + (r - 1) * std::log(within)) : 0;
        };
        double sum = term({q, 0});
        if (infinite) return sum;
        for (const int side : {0, 1}) {
            for (std::size_t j = 0; j < terms; ++j) {
                const double value = term(scales[side][j]);
                sum += value;
                // Ends one side of the scale nodes. In the early rows, the side above 1 isn't cut
                // off before its fourth term.
                if (value <= smallestTerm && (late || side == 1 || j >= leastTerms)) break;
            }
        }
        return sum;
    };

    // Rows outwards from the middle, the one above before the one below.
    double result = 0, last = 1, beforeLast = 1;
    for (int k = 0; k < rows; ++k) {
        const bool late = k >= leastRows;
        for (const int side : {1, -1}) {
            if (k == 0 && side < 0) break;
            // Rows alternate between the two sides, so beforeLast is the neighbour on the same
            // side, one step nearer to the middle. If that was small, this one is taken as 0.
            const bool negligible = late && beforeLast <= smallestRow;
            const double row = negligible ? 0 : rowSum(std::log(r) / 2 + side * k * rowStep, late);
            result += row;
            // Two small rows in a row mean that both sides have died out. The first seven values
            // of k are computed in any case.
            if (late && row <= smallestRow && last <= smallestRow) return result;
            beforeLast = last;
            last = row;
        }
    }
    return result;
}

} // namespace num
