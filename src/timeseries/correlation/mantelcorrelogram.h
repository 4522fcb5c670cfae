// The Mantel correlogram of a sequence of multivariate samples: their mean similarity at each lag, its cosine
// spectrum, and the scalogram of similarity by position and distance.
#pragma once

#include "numerics/distances/chosenindex.h"
#include "timeseries/spectral/powerimage.h"

namespace timeseries {

struct MantelCorrelogram {
    num::TarrayD r;       // from lag 0 to half the number of samples
    num::TarrayD specy;   // amplitudes, from frequency index 0 on
    PowerImage scalogram; // a row for each distance, a column for each position; missing outside the triangle
};

// Tamura's index gives distances.
MantelCorrelogram mantelCorrelogram(const num::TarrayDD &samples, const num::ChosenIndex &index,
                                    num::Random &random, num::Context &context);

} // namespace timeseries
