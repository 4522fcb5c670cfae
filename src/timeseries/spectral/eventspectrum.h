// Circular spectral analysis of event times (Lutz 1985): the mean resultant length of their phases for 500
// periods from the mean interval to a third of the span, and its 95% level in 1000 simulated series.
#pragma once

#include "numerics/task.h"

namespace timeseries {

struct EventSpectrumOptions {
    int shape = 1;        // of the gamma distribution of the simulated intervals
    bool wrapping = true; // phases that the incomplete last cycle covers once more weigh less
};

struct EventSpectrum {
    num::TarrayD periodvec, Rvec;
    num::TarrayD sigvec;   // the 95% level of R
    num::TarrayD phasevec; // of the mean direction, as a time near the first event
};

// The times are ascending.
EventSpectrum eventSpectrum(num::Values times, const EventSpectrumOptions &options, num::Task &task);

} // namespace timeseries
