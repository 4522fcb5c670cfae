// The permutation test of several statistics at once, such as one for each axis.
#pragma once

#include "numerics/resampling/repetition.h"

namespace ordination {

// The p value of each statistic. draw() gives the next order of the rows; statistics(order), which runs on
// all processors, gives theirs, or none when it fails: that permutation is left out.
template <class Draw, class Statistics>
num::TarrayD testAxes(int permutations, const num::TarrayD &observed, double roundingError,
                      num::Context &context, Draw draw, Statistics statistics) {
    num::Vector<num::RepetitionCount> counts;
    for (const double statistic : observed) counts.push_back({statistic, roundingError});
    std::mutex counting;
    num::repeatInParallel(
        permutations, num::TarrayI(), context, [&](num::TarrayI &order) { order = draw(); },
        [&](int, const num::TarrayI &order) {
            const num::TarrayD permuted = statistics(order);
            const std::lock_guard lock(counting);
            for (int k = 1; k <= permuted.size(); ++k) counts[k].add(permuted[k]);
        });
    num::TarrayD p;
    for (const num::RepetitionCount &count : counts) p.push_back(count.p());
    return p;
}

} // namespace ordination
