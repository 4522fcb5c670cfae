// A shape is a row of landmarks: x1, y1, x2, y2, ... or x1, y1, z1, x2, ... Values behind the last whole
// landmark are left aside.
#pragma once

#include "numerics/arrays.h"

namespace morphometrics {

// The x (axis 1), y or z of each landmark.
inline num::TarrayD landmarkCoordinates(num::Values shape, int dimensions, int axis) {
    num::TarrayD values(shape.size() / dimensions);
    for (int l = 1; l <= values.size(); ++l) values[l] = shape[(l - 1) * dimensions + axis];
    return values;
}

inline constexpr int coordinateDigits = 7; // in the sheet

} // namespace morphometrics
