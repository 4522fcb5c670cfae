#pragma once

#include "numerics/resampling/random.h"

// Normal deviates, the same in every run.
inline num::TarrayDD measurements(int rows, int columns) {
    num::Random random;
    num::TarrayDD data(rows, columns);
    for (int i = 1; i <= rows; ++i)
        for (double &x : data[i]) x = random.gasdev();
    return data;
}
