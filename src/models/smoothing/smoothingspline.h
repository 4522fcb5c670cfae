// The cubic smoothing spline of Reinsch (1967), after de Boor's (2001) SMOOTH: the smoothest curve whose
// weighted sum of squared residuals is, to 1%, no more than n times the square of the smoothing factor.
// Each fit is a Kalman smoother (Wecker and Ansley 1983): the banded equations lose all digits when thousands
// of x lie at random.
#pragma once

#include "models/points.h"

#include <optional>

namespace models {

struct WeightedPoints : Points {
    TarrayD dy; // the standard deviation of each y
};

// Sorted by x; points of equal x become their weighted mean. The deviation 0 of a constant y counts as 1.
WeightedPoints mergedByX(const WeightedPoints &points);

struct SplinePiece {
    double start = 0;
    double value = 0, first = 0, second = 0, third = 0; // the derivatives at the start

    double operator()(double x) const {
        const double h = x - start;
        return value + h * (first + h / 2 * (second + h / 3 * third));
    }
};

struct Spline {
    std::vector<SplinePiece> pieces;

    const SplinePiece &interv(double x) const; // the piece of x; beyond the ends, the end pieces go on
    double ppvalu(double x) const { return interv(x)(x); }
    double operator()(double x) const { return ppvalu(x); }
};

// Fits at least two points with ascending x for one smoothing factor after the other.
class SplineSmoother {
public:
    explicit SplineSmoother(WeightedPoints points);

    bool smooth(double factor); // false when the search stalls

    // Sums, over the inner points, the squares of their distances from the spline through the other points,
    // which has the smoothing weight of the last fit.
    double leftOutSquares();

    // These belong to the last fit.
    SplinePiece piece(int i) const; // from point i to the next
    Spline spline() const;
    bool monotone() const;

private:
    struct Row {
        double h = 0; // the step to the next x
        double precision = 0, innovation = 0, valueGain = 0, slopeGain = 0;
        double residual = 0, lineResidual = 0;
        double curvature = 0; // the second derivative over r
    };

    void fitLine();
    void filter(double noise);
    double solve(double noise); // 1, or 0 to interpolate; returns the weighted sum of squares

    const WeightedPoints points;
    const int n;
    num::Vector<Row> rows;
    double lineSquares = 0, lineRoughness = 0;
    double r = 0; // the weight of the residuals against roughness; 0 is the straight line
};

} // namespace models
