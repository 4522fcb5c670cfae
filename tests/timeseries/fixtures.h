// R's data sets, and comparisons with numbers that R has printed.
#pragma once

#include "testdata.h"
#include "timeseries/series.h"

#include <gtest/gtest.h>

#include <cmath>

inline num::TarrayD sunspots() { return testColumn("sunspots.txt", 2); }

// The years whose number, squared, doesn't leave 2 when divided by 7.
inline timeseries::TimeSeries unevenSunspots() {
    const num::TarrayD years = testColumn("sunspots.txt", 1), counts = sunspots();
    timeseries::TimeSeries series;
    for (int i = 1; i <= years.size(); ++i) {
        if (i * i % 7 == 2) continue;
        series.t.push_back(years[i]);
        series.x.push_back(counts[i]);
    }
    return series;
}

#define EXPECT_DIGITS(actual, expected, digits)                                                              \
    EXPECT_NEAR(actual, expected, std::abs(expected) * 5 * std::pow(10, -(digits)))
