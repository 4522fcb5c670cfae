// Work that falls into independent pieces, spread over the processors.
#pragma once

#include "numerics/resampling/repetition.h"

namespace num {

// Calls work(k) for k = 1..n, several at a time, and reports the progress. False when stopped.
// Handing out a piece takes about a microsecond; work must leave the context alone.
template <class Work> bool inParallel(int n, Context &context, Work work) {
    struct Nothing {};
    return repeatInParallel(
        n, Nothing{}, context, [](Nothing) {}, [&work](int k, Nothing) { work(k); });
}

// The same for the numbers 1..n in blocks of the given size: work(first, last).
template <class Work> bool inParallelBlocks(int n, int size, Context &context, Work work) {
    const int blocks = n / size + (n % size != 0);
    return inParallel(blocks, context, [&](int block) {
        const int before = (block - 1) * size;
        work(before + 1, before + std::min(size, n - before));
    });
}

// For inner routines, which are also called for small matrices from within other threads: the blocks are
// spread only when that many floating-point operations pay for starting threads.
template <class Work> void inBlocks(int n, int size, double operations, Work work) {
    if (Context unwatched; operations > 4e6) {
        inParallelBlocks(n, size, unwatched, work);
        return;
    }
    for (int first = 1; first <= n; first += size) work(first, std::min(first + size - 1, n));
}

} // namespace num
