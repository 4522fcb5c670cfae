// Data sets of R, and a check of many numbers at once.
#pragma once

#include "testdata.h"

#include <gtest/gtest.h>

#include <cmath>

// Of mtcars.
enum CarColumn { carMpg = 1, carWeight, carTime, carCylinders, carManual, carGears };
// The enumerator's value is passed on as the column number, so the order of CarColumn must be that
// of the columns in mtcars.txt.
inline num::TarrayD cars(CarColumn column) { return testColumn("mtcars.txt", column); }

// Relies on both columns having the same row order and no gaps between them. The exact comparison
// suits whole numbers such as 4, 6 and 8; any other number gives an empty array.
inline num::TarrayD carsWith(double cylinders, CarColumn column) {
    const num::TarrayD all = cars(column), kinds = cars(carCylinders);
    num::TarrayD chosen;
    for (int i = 1; i <= all.size(); ++i)
        if (kinds[i] == cylinders) chosen.push_back(all[i]);
    return chosen;
}

inline const num::TarrayDD deathRates{{11.7, 8.7, 15.4, 8.4}, // VADeaths
                                      {18.1, 11.7, 24.3, 13.6},
                                      {26.9, 20.3, 37.0, 19.3},
                                      {41.0, 30.9, 54.6, 35.1},
                                      {66.0, 54.3, 71.1, 50.0}};

inline constexpr double undefined = NAN;

// To that many significant digits.
inline testing::AssertionResult agree(const std::vector<double> &found, const std::vector<double> &expected,
                                      int digits = 5) {
    // Must come first, since the loop uses the index of found for expected too.
    if (found.size() != expected.size()) return testing::AssertionFailure() << found.size() << " numbers";
    for (std::size_t i = 0; i < found.size(); ++i) {
        // Half a unit of the last digit, relative to the expected value: with 5 digits an expected
        // 2 allows 0.0001. An expected 0 allows no difference at all.
        const double allowed = 0.5 * std::pow(10, 1 - digits) * std::abs(expected[i]);
        // The comparison is negated so that a NaN that was not expected fails. Where undefined is
        // expected, an infinite number passes as well as NaN.
        if (std::isnan(expected[i]) ? std::isfinite(found[i])
                                    : !(std::abs(found[i] - expected[i]) <= allowed))
            return testing::AssertionFailure() << "number " << i + 1 << " is "
                                               << testing::PrintToString(found[i]) << ", not " << expected[i];
    }
    return testing::AssertionSuccess();
}
