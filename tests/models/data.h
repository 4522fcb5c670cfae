// Data sets of R and its packages, and the comparison with what R computes from them.
#pragma once

#include "models/points.h"
#include "testdata.h"

#include <gtest/gtest.h>

#include <cmath>

// Column `number`, from 1, of a file in tests/data.
inline num::TarrayD dataColumn(const std::string &name, int number) {
    return testColumn(name + ".txt", number);
}

inline models::Points dataPoints(const std::string &name, int x = 1, int y = 2) {
    return {dataColumn(name, x), dataColumn(name, y)};
}

inline models::Points rescaled(const models::Points &points, double xFactor, double yFactor) {
    return {num::mapped(points.x, [&](double x) { return x * xFactor; }),
            num::mapped(points.y, [&](double y) { return y * yFactor; })};
}

// Each to within a share of its size.
inline testing::AssertionResult agree(const num::TarrayD &values, const num::TarrayD &expected,
                                      double share = 1e-6) {
    if (values.size() != expected.size()) return testing::AssertionFailure() << values.size() << " values";
    for (int i = 1; i <= values.size(); ++i)
        if (!(std::abs(values[i] - expected[i]) <= share * std::abs(expected[i])))
            return testing::AssertionFailure()
                << "value " << i << " is " << values[i] << ", not " << expected[i];
    return testing::AssertionSuccess();
}
