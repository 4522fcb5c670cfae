// Orientations in space on a lower-hemisphere net: the vector mean, Bingham's test with the correction of
// Jupp (2001), and densities by the modified Kamb method of Vollmer (1995). Angles are degrees.
#pragma once

#include "numerics/context.h"
#include "numerics/geometry/planegeometry.h"

#include <optional>

namespace spatial {

enum class OrientationFormat { TrendPlunge, AzimuthDip, StrikeDip };
enum class NetProjection { EqualArea, EqualAngle };
enum class KambSmoothing { InverseArea, InverseAreaSquared, Exponential };

// The two angles of a row of the sheet.
struct AnglePair {
    double first, second;
};

// A line, or the upward normal of a plane.
struct Orientation {
    double trend = 0, plunge = 0;

    static Orientation from(const AnglePair &angles, OrientationFormat format);
    AnglePair as(OrientationFormat format) const;
};
using Orientations = std::vector<Orientation>;

// The mean of the vectors, each turned to the side of their principal axis if they clearly have one. Straight
// up when they cancel.
Orientation meanOrientation(const Orientations &data);

struct BinghamTest {
    double S;
    double corrected; // NaN where the correction no longer grows with S; p is then that of S
    double p;
};
BinghamTest binghamTest(const Orientations &data);

// The line's point on the net of radius 1, north up.
num::Point SphereProject(const Orientation &line, NetProjection projection);
// The plane normal to the line, as a circular arc in either projection.
std::vector<num::Point> greatCircle(const Orientation &normal, NetProjection projection);

// The density in standard deviations, at 70 by 70 nodes over the square around the net; row 1 is in the
// north.
num::TarrayDD GridKamb(const Orientations &data, NetProjection projection, KambSmoothing smoothing,
                       num::Context &context);

struct SphericalOptions {
    OrientationFormat format = OrientationFormat::TrendPlunge;
    NetProjection projection = NetProjection::EqualArea;
    std::optional<KambSmoothing> smoothing{}; // none: no density
};

struct SphericalSample {
    SphericalOptions options;
    Orientations data;
    Orientation mean;
    BinghamTest test{};
    num::TarrayDD density;
};
// Spherical statistics: all of the above for the orientations whose two angles are given.
SphericalSample sphstat(num::Values first, num::Values second, const SphericalOptions &options,
                        num::Context &context);

} // namespace spatial
