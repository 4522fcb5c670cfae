// A table with one value in each cell, and its analysis of variance by rows and columns.
#pragma once

#include "numerics/task.h"
#include "univariate/anova/squares.h"
#include "windows/selecteddata.h"

namespace univariate {

inline std::optional<Tmyarray> getcompletetable() {
    auto arr = getarray();
    if (!arr) return std::nullopt;
    if (arr->numrows < 2 || arr->numcolumns < 2) return refuse("At least 2 rows and 2 columns required");
    if (num::hasMissing(arr->arr)) return refuse("Missing values not supported");
    return arr;
}

inline RowsByColumns analyseCompleteTable(const Tmyarray &arr, num::Task &task) {
    const RowsByColumns anova = analyseRowsByColumns(arr.arr);
    if (anova.error.squares == 0) task.fail("Zero error sum-of-squares, can not continue");
    return anova;
}

} // namespace univariate
