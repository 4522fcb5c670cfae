// A surface through values at scattered points: a least-squares plane, plus its residuals interpolated by
// inverse distance (weights 1/d), a spline or ordinary kriging. Cross-validation keeps the plane of all
// points; for splines and kriging it comes from the one inverse (Rippa 1999, Dubrule 1983).
#pragma once

#include "numerics/context.h"
#include "numerics/fitting/semivariogram.h"
#include "spatial/mapgrid.h"

namespace spatial {

// For points on one line it is level, at the mean of z.
class TrendPlane {
public:
    TrendPlane(const PointPattern &points, num::Values z);

    double operator()(const num::Point &at) const {
        return mean + slopeX * (at.x - centre.x) + slopeY * (at.y - centre.y);
    }
    num::TarrayD residuals(const PointPattern &points, num::Values z) const;

private:
    num::Point centre;
    double mean, slopeX = 0, slopeY = 0;
};

// The semivariogram of the residuals from the trend plane.
num::Semivariogram residualSemivariogram(const PointPattern &points, num::Values z, int numbins,
                                         num::Context &context);

enum class GriddingMethod { InverseDistance, ThinPlateSpline, Multiquadric, Kriging };

// Fails when the matrix of a spline or of kriging is too large to keep.
bool checkMatrix(int points, GriddingMethod method, num::Context &context);

struct GriddingOptions {
    GriddingMethod method = GriddingMethod::InverseDistance;
    int rows = 100, columns = 100;
    bool crossValidate = false;
    int neighbours = 10;         // inverse distance: 1 to the number of points
    num::VariogramModel model{}; // kriging
};

struct GriddedSurface {
    MapGrid grid;
    num::TarrayDD grd;
    num::TarrayDD varians;       // the standard errors of kriging, else empty
    num::TarrayD arrzjack;       // cross-validation: each z as the other points estimate it; else empty
    double meanSquaredError = 0; // of those estimates
};

// At least three points. Fails when a system of equations is singular.
GriddedSurface gridSurface(const PointPattern &points, num::Values z, const GriddingOptions &options,
                           num::Context &context);

} // namespace spatial
