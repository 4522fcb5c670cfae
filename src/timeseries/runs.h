// The runs test of Wald and Wolfowitz (1940), and that of runs up and down (Wallis and Moore 1941), both
// two-sided and without continuity correction. The Monte Carlo test shuffles the values 9999 times.
#pragma once

#include "numerics/task.h"

namespace timeseries {

enum class RunsOf { Signs, Deviations, Differences };

struct RunsTest {
    int N1 = 0, N2 = 0; // terms at most 0, above 0
    int runs = 0;
    double expected = 0;
    double Z = num::missing, p = num::missing; // when the number of runs can't vary
    double pShuffled = 1;
};

RunsTest runsTest(num::Values x, RunsOf terms, num::Task &task);

} // namespace timeseries
