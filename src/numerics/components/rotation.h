// Rotations of point configurations and of factor loadings.
#pragma once

#include "numerics/arrays.h"

namespace num {

// Rotates the points about the origin so that their first principal axis lies along the x axis.
void principalaxes2d(MutableValues x, MutableValues y);

// Replaces the points by their coordinates on their three principal axes, possibly mirrored.
void principalaxes3d(MutableValues x, MutableValues y, MutableValues z);

struct Varimax {
    TarrayEE T; // the rotation made
    TarrayE h;  // the communality of each variable
};

// Rotates the first nfactors columns of the loadings A (variables x factors).
Varimax varimax(int nfactors, TarrayEE &A);

} // namespace num
