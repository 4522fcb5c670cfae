// Elliptic Fourier analysis of closed outlines (Kuhl and Giardina).
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"
#include "numerics/geometry/planegeometry.h"

#include <vector>

namespace num {

struct EllipticFourier {
    // The coefficients of harmonics 1..harmonics(): cosine and sine in the x direction, cosine and sine in
    // the y direction.
    TarrayD a, b, c, d;
    double A0 = 0, C0 = 0; // the centre along the outline
    double T = 0;          // the perimeter

    int harmonics() const { return a.size(); }
};

// An outline as the steps from each point to the next, the last one back to the first point.
struct OutlineSteps {
    TarrayD dx, dy;
    double cx = 0, cy = 0; // the mean of the points
    double x0 = 0, y0 = 0; // the first point
};
OutlineSteps efasetup(Values x, Values y); // efa: elliptic Fourier analysis

// The coefficients of harmonics 1..nharm; A0 and C0 are counted from where x0 and y0 are. Fails when two
// consecutive points are the same.
bool efacoeffs(const OutlineSteps &steps, int nharm, EllipticFourier &result, Context &context);

struct EfaNormalization {
    double E = 1;     // size: the semi-major axis of the first harmonic's ellipse
    double psi = 0;   // direction of that axis
    double theta = 0; // phase of the starting point
};

// Frees the coefficients of what is asked for, and returns what was taken out.
EfaNormalization efanormalize(EllipticFourier &outline, bool size, bool rotation, bool start);

// npts points along the outline that the harmonics describe around a centre.
std::vector<Point> efareconstruct(const EllipticFourier &outline, double cx, double cy, int npts);

} // namespace num
