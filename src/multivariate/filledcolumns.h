#pragma once

#include "document/handover.h"
#include "numerics/context.h"
#include "numerics/descriptive.h"

// The selection with each column's mean in its missing cells. Fails for a column without values.
inline std::optional<num::TarrayDD> filledColumns(const Tmyarray &array, num::Context &context) {
    num::TarrayDD filled = array.arr;
    const int empty = num::fillmissing(filled);
    if (empty == 0) return filled;
    context.fail("No values for variable " + array.colnames[empty - 1].toStdString());
    return std::nullopt;
}
