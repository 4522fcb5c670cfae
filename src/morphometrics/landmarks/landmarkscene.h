// A 3D shape as spheres, with an arrow from each to its place in another shape.
#pragma once

#include "graphics/scene/scene3d.h"
#include "numerics/arrays.h"

namespace morphometrics {

// The reference alone decides the scale.
void plotpoints(scene3d::Scene &scene, num::Values reference, num::Values target);

} // namespace morphometrics
