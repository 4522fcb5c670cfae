// The selection as a table with one value in each cell.
#pragma once

#include "windows/shared/totals.h"
#include "windows/unfitselection.h"

namespace univariate {

inline std::optional<Tmyarray> getcompletetable() {
    auto arr = getarray();
    if (!arr) return std::nullopt;
    if (arr->numrows < 2 || arr->numcolumns < 2)
        return refuse(unfitColumns("At least 2 rows and 2 columns required"));
    if (num::hasMissing(arr->arr)) return refuse("Missing values not supported");
    warnOfTotals(arr->arr);
    return arr;
}

} // namespace univariate
