// The thin-plate spline that carries one configuration of landmarks onto another.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"
#include "numerics/geometry/planegeometry.h"

#include <vector>

namespace num {

class ThinPlateSpline {
public:
    // Fails when the source landmarks are fewer than three, lie on one line or coincide.
    bool fit(Values x1, Values y1, Values x2, Values y2, Context &context);

    Point operator()(double x, double y) const;

    // The derivatives of the image with respect to x and to y.
    struct Jacobian {
        Point byX, byY;
        double determinant() const { return byX.x * byY.y - byX.y * byY.x; }
    };
    Jacobian jacobian(double x, double y) const;

    // How much a small area around a point of the source grows.
    double expansion(double x, double y) const;

private:
    struct Landmark {
        Point source;
        Point weight;
    };
    std::vector<Landmark> landmarks;
    Point constant, alongX, alongY; // the affine part
};

// A regular grid over a rectangle of the source, carried through a spline.
struct DeformationGrid {
    Matrix<Point> nodes;      // [column][row]
    TarrayDD expansion;       // at the centre of the cell that starts at each node
    double smallest, largest; // of these; equal when they differ by rounding only
};
DeformationGrid deformationgrid(const ThinPlateSpline &spline, double xlo, double ylo, double xhi, double yhi,
                                int gridsize);

} // namespace num
