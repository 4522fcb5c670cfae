// Seriation of presences (values above 0) by their mean positions (Brower and Kile 1988). The criterion is
// the share of presences within the rows' ranges, so it depends on the order of the columns alone.
#pragma once

#include "numerics/arrays.h"
#include "numerics/task.h"

#include <optional>

namespace ordination {

// The criteria of 30 tables with shuffled rows; z is negative for data that are more ordered than those.
struct SeriationTest {
    double mean = 0, stdev = 0, z = 0, p = 1;
};

struct Seriation {
    num::TarrayDD table;               // in the new order
    num::TarrayI rows, columns;        // where they stood before
    double dcrit = 0;                  // the criterion
    std::optional<SeriationTest> test; // when constrained
};

// Missing values are absences, and become 0. When constrained, the columns stay in their order.
Seriation seriate(num::TarrayDD table, bool constrained, num::Task &task);

} // namespace ordination
