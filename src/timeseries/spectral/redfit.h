// The spectrum of an unevenly spaced series against first-order autoregressive noise: REDFIT (Schulz and
// Mudelsee 2002). Spectra are scaled to the area of that of the data.
#pragma once

#include "numerics/task.h"
#include "timeseries/spectral/wosa.h"

#include <array>
#include <optional>

namespace timeseries {

struct RedfitOptions {
    WosaWindow window = WosaWindow::Rectangle;
    int ofac = 2, n50 = 2;
    bool mctest = false;
};

inline constexpr std::array redfitPercents{80, 90, 95, 99};

struct Redfit {
    num::TarrayD freq;
    num::TarrayD power;               // corrected for its bias when noise was simulated
    num::TarrayD gredth;              // of the fitted process
    std::array<num::TarrayD, 5> chi2; // the levels of redfitPercents, then the critical one
    std::array<num::TarrayD, 4> ci;   // the levels of the simulations; empty without them
    double tau = 0, bandwidth = 0;
    double falseAlarm = 0; // the critical level in percent

    struct Runs {
        int count, lower, upper; // with its 5% acceptance interval
    };
    std::optional<Runs> runs; // only where the spectrum's values are independent

    bool isSimulated() const { return !ci.front().empty(); }
};

// Why it can't take a series, or null.
const char *redfitRefusal(const TimeSeries &series);

Redfit redfit(const TimeSeries &series, const RedfitOptions &options, num::Task &task);

} // namespace timeseries
