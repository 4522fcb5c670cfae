// From a lower to an upper value.
#pragma once

namespace num {

struct Interval {
    double lower = 0;
    double upper = 0;
};

} // namespace num
