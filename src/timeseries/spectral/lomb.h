// Least-squares sinusoids through unevenly spaced values (Lomb 1976, Scargle 1982).
#pragma once

#include "numerics/arrays.h"

#include <utility>

namespace timeseries {

// The cosine and sine of one frequency, shifted in phase so that they are orthogonal over the sample times.
struct LombBasis {
    // Takes the sums of cos^2, cos sin and sin^2 before the shift.
    LombBasis(double cosCos, double cosSin, double sinSin);

    // The sum of squares that the sinusoid explains, from the sums of x cos and x sin before the shift.
    // A term whose divisor is 0 counts 0.
    double explained(double xCos, double xSin) const;

    // Of the fitted cosine and sine, from the same sums.
    std::pair<double, double> coefficients(double xCos, double xSin) const;

    double cosShift, sinShift;
    double cosSquares, sinSquares; // the latter is 0 when the sine vanishes at all times but for rounding
};

// Cosines and sines at the sample times for the frequencies first, first + step, ... in turn.
class Phasors {
public:
    Phasors(num::Values times, double first, double step);

    void advance();
    LombBasis basis() const;

    num::TarrayD cosines, sines;

private:
    num::TarrayD stepCosines, stepSines;
};

} // namespace timeseries
