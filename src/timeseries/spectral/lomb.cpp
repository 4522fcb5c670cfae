/*
 * Fits a cosine and a sine at many frequencies without calling the trigonometric functions for
 * each. Phasors holds both at every sample time and reaches the next frequency by a rotation. Its
 * basis() sums their squares and products, from which LombBasis finds the phase shift that makes
 * the two orthogonal. Power and coefficients then follow from two separate divisions.
 */
#include "timeseries/spectral/lomb.h"

#include "numerics/linearalgebra/lanes.h"
#include "numerics/vectors.h"

#include <cmath>
#include <numbers>

namespace timeseries {

namespace {

// Applies the addition theorems to each pair, four at a time and the rest singly. Old cosine and
// sine are both read before either is overwritten.
[[gnu::target_clones("avx2", "default")]] void turn(double *c, double *s, const double *byC,
                                                    const double *byS, int n) {
    using num::four;
    int i = 0;
    for (; i + 4 <= n; i += 4) {
        const num::Four cosine = four(c + i).lanes, sine = four(s + i).lanes;
        four(c + i).lanes = cosine * four(byC + i).lanes - sine * four(byS + i).lanes;
        four(s + i).lanes = sine * four(byC + i).lanes + cosine * four(byS + i).lanes;
    }
    for (; i < n; ++i) {
        const double cosine = c[i], sine = s[i];
        c[i] = cosine * byC[i] - sine * byS[i];
        s[i] = sine * byC[i] + cosine * byS[i];
    }
}

} // namespace

LombBasis::LombBasis(double cosCos, double cosSin, double sinSin) {
    // This shift makes the sum of cos sin vanish. Sums of 3, 1 and 1 give pi/8, and squares of
    // 3.41 and 0.59, which still add up to 4.
    const double shift = std::atan2(2 * cosSin, cosCos - sinSin) / 2;
    const double sum = cosCos + sinSin, difference = std::hypot(2 * cosSin, cosCos - sinSin);
    cosShift = std::cos(shift);
    sinShift = std::sin(shift);
    cosSquares = (sum + difference) / 2;
    // The difference of two nearly equal sums is mere rounding, and dividing by it would give a
    // huge false power.
    sinSquares = sum - difference > 1e-11 * sum ? (sum - difference) / 2 : 0;
}

double LombBasis::explained(double xCos, double xSin) const {
    const auto term = [](double products, double squares) {
        return squares > 0 ? products * products / squares : 0;
    };
    return term(xCos * cosShift + xSin * sinShift, cosSquares)
         + term(xSin * cosShift - xCos * sinShift, sinSquares);
}

std::pair<double, double> LombBasis::coefficients(double xCos, double xSin) const {
    // The cosine has at least half of the total, which is the number of samples, so one sample is
    // enough for this division.
    const double c = (xCos * cosShift + xSin * sinShift) / cosSquares;
    const double s = sinSquares > 0 ? (xSin * cosShift - xCos * sinShift) / sinSquares : 0;
    // Turns the pair back, so that it applies to the unshifted cosine and sine.
    return {c * cosShift - s * sinShift, c * sinShift + s * cosShift};
}

// Starts at the first frequency itself, so advance() is called after a frequency is used, not
// before.
Phasors::Phasors(num::Values times, double first, double step)
    : cosines(times.size()), sines(times.size()), stepCosines(times.size()), stepSines(times.size()) {
    for (int i = 1; i <= times.size(); ++i) {
        const double angle = 2 * std::numbers::pi * times[i];
        cosines[i] = std::cos(angle * first);
        sines[i] = std::sin(angle * first);
        stepCosines[i] = std::cos(angle * step);
        stepSines[i] = std::sin(angle * step);
    }
}

void Phasors::advance() {
    turn(cosines.begin(), sines.begin(), stepCosines.begin(), stepSines.begin(), cosines.size());
}

LombBasis Phasors::basis() const {
    return {num::dot(cosines, cosines), num::dot(cosines, sines), num::dot(sines, sines)};
}

} // namespace timeseries
