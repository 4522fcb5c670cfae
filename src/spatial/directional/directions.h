// What the analyses of directions share: resultants and the von Mises distribution, after Fisher (1993),
// Statistical Analysis of Circular Data. Angles are degrees; those of axes are doubled for all sums.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <cmath>
#include <initializer_list>
#include <numbers>
#include <vector>

namespace spatial {

inline constexpr double radiansPerDegree = std::numbers::pi / 180;

// Into 0..period; positive multiples of the period give the period, not 0.
double reducedAngle(double angle, double period = 360);

inline int angleFactor(bool axial) { return axial ? 2 : 1; }

// A sum of unit vectors.
struct Resultant {
    double C = 0, S = 0;

    static Resultant of(double angle);
    static Resultant of(num::Values angles, int factor); // each angle times the factor

    Resultant &operator+=(const Resultant &other) {
        C += other.C;
        S += other.S;
        return *this;
    }
    double length() const { return std::hypot(C, S); }
    double direction() const; // 0..360
};

// The mean of n angles with this resultant; NaN when they cancel.
double meanDirection(const Resultant &resultant, int n, int factor);

// Say so when the samples of a window look like radians, or like axes though they are taken for directions:
// those lie all over 0 to 180.
void warnOfRadians(std::initializer_list<num::Values> samples, num::Context &context);
void warnOfAxes(std::initializer_list<num::Values> samples, num::Context &context);

// The maximum likelihood estimate of kappa from a mean resultant length: 0 to 10000.
double vonMisesKappa(double meanLength);
// Takes off the bias that a kappa of at least 2 has in samples of up to 15.
double smallSampleKappa(double kappa, double n);

class VonMises {
public:
    VonMises(double mean, double kappa);

    double vonmises_cdf(double angle) const; // the probability of 0..angle

private:
    double fromMean(double angle) const;

    double mean;
    std::vector<double> terms; // of the Fourier series
};

} // namespace spatial
