// Bootstraps in which an attempt can fail and is then replaced by another.
#pragma once

#include "numerics/resampling/repetition.h"

#include <optional>
#include <type_traits>
#include <vector>

namespace num {

// The results of the first `wanted` attempts that succeed; none when `attempts` are not enough, or when
// stopped. draw() is called in order, and compute, which returns an optional, with each draw on all
// processors.
template <class Draw, class Compute>
auto acceptedReplicates(int wanted, int attempts, Context &context, Draw draw, Compute compute) {
    using Drawn = std::invoke_result_t<Draw>;
    using Result = typename std::invoke_result_t<Compute, Drawn &>::value_type;
    std::vector<Result> accepted;
    for (int needed = wanted; needed > 0; needed = wanted - static_cast<int>(accepted.size())) {
        if (needed > attempts) return std::vector<Result>();
        attempts -= needed;
        Vector<std::optional<Result>> results(needed);
        const bool finished = repeatInParallel(
            needed, std::optional<Drawn>(), context, [&](std::optional<Drawn> &drawn) { drawn = draw(); },
            [&](int k, std::optional<Drawn> &drawn) { results[k] = compute(*drawn); });
        if (!finished) return std::vector<Result>();
        for (std::optional<Result> &result : results)
            if (result) accepted.push_back(std::move(*result));
    }
    return accepted;
}

// A copy of the generator for a replicate's next draws, which the generator itself leaves out.
template <class Generator> Generator takeDraws(Generator &random, std::int64_t draws) {
    const Generator taken = random;
    random.skip(draws);
    return taken;
}

} // namespace num
