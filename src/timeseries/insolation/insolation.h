// Solar radiation at the top of the atmosphere in W/m2 (Berger 1978; Laskar, Joutel and Boudin 1993), for a
// solar constant of 1368. Longitudes count from the vernal equinox; a month is 30 degrees of mean longitude.
#pragma once

#include "numerics/arrays.h"
#include "timeseries/insolation/orbit.h"

namespace timeseries {

enum class InsolationKind { TrueLongitude, MeanLongitude, Month, Annual };

struct InsolationOptions {
    InsolationKind kind = InsolationKind::Month;
    double start = -2, end = 0;         // in millions of years, in either order
    double step = 1000;                 // years
    double latitude = 0, longitude = 0; // degrees
    int month = 1;                      // 1 begins on 21 December
};

struct InsolationSeries {
    num::TarrayD kyr, w; // the time in thousands of years, the insolation
};

InsolationSeries insola(const OrbitTable &orbit, const InsolationOptions &options, num::Context &context);

} // namespace timeseries
