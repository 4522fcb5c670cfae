// Generalized Procrustes analysis: in 2D after Rohlf and Slice (1990), in 3D with the scaling of ten Berge
// (1977). A specimen that fits better as its mirror image is reflected onto the others.
#pragma once

#include "document/edit.h"
#include "numerics/context.h"

namespace morphometrics {

struct ProcrustesOptions {
    int dimensions = 2;
    bool majorAxis = true; // turns the whole sample onto the principal axes of all its points
    bool keepSize = false;
    bool sizeColumn = false;
};

// Centres each row, scales it to centroid size 1, and gives the sizes that the rows had.
num::TarrayD standardiseShapes(num::TarrayDD &shapes, int dimensions);

// Fits at least two standardised shapes to each other.
bool superimpose(num::TarrayDD &shapes, int dimensions, bool majorAxis, num::Context &context);

EditResult procrustes(const Sheet &sheet, const Tmyarray &selected, const ProcrustesOptions &options);

} // namespace morphometrics
