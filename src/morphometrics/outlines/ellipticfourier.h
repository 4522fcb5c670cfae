// The elliptic Fourier coefficients of many outlines (Kuhl and Giardina 1982), each divided by the outline's
// size: the semi-major axis of its first harmonic.
#pragma once

#include "numerics/context.h"
#include "numerics/geometry/planegeometry.h"

namespace morphometrics {

struct OutlineCoefficients {
    num::TarrayDD efacoeffs; // a row for each outline: a, b, c and d of harmonic 1, then of harmonic 2, ...
    num::TarrayD sizevec;
};

// Each row holds x1, y1, x2, y2, ... `rotinv` frees the coefficients of rotation and starting point, and
// starts all outlines at like ends unless these may differ; it needs at least 4 harmonics.
OutlineCoefficients computefourier(const num::TarrayDD &outlines, int harmonics, bool rotinv,
                                   num::Context &context);

// Whether rotation and starting points make four fifths of the variation of these coefficients, computed
// without `rotinv` for at least 4 harmonics.
bool varyMostlyInRotation(const num::TarrayDD &coefficients, const num::TarrayDD &outlines,
                          num::Context &context);

// The outline around the origin, from such a row of coefficients or its beginning.
std::vector<num::Point> fourierOutline(num::Values coefficients);

} // namespace morphometrics
