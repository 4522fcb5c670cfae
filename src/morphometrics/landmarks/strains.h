// The principal strains of a deformation at a point (Bookstein 1991): the singular values of its Jacobian,
// here relative to the stretch of the x direction.
#pragma once

#include "numerics/geometry/thinplate.h"

#include <optional>

namespace morphometrics {

struct PrincipalStrains {
    double major, minor;
    double direction; // of the major one after the deformation, in radians
};

// Nothing where the x direction shrinks to a point.
std::optional<PrincipalStrains> principalStrains(const num::ThinPlateSpline::Jacobian &jacobian);

} // namespace morphometrics
