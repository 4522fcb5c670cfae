// Tests of event times against a Poisson process: Laplace's for a trend in their density, and the exp test
// (Prahl 1999) for their waiting times. All p values are two-sided; 9999 series are simulated.
#pragma once

#include "numerics/task.h"

namespace timeseries {

struct PointEventTests {
    double U = 0, pTrend = 1, pTrendSimulated = 1;
    double waitingTime = 0, M = 0, expectedM = 0;
    double Z = 0, pPoisson = 1, pPoissonSimulated = 1;
};

// The times are ascending.
PointEventTests pointEventTests(num::Values times, num::Task &task);

} // namespace timeseries
