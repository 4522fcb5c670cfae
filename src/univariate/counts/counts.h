// The check of a block of counts.
#pragma once

#include "windows/selecteddata.h"

namespace univariate {

// Nothing, after an error box, when a value is missing or negative.
inline std::optional<Tmyarray> ascounts(const Tmyarray &arr,
                                        const QString &missing = "Missing values not supported") {
    if (num::hasMissing(arr.arr)) return refuse(missing);
    for (int row = 1; row <= arr.numrows; ++row)
        if (std::ranges::min(arr.arr[row]) < 0) return refuse("Negative values not allowed");
    return arr;
}

} // namespace univariate
