/*
 * Counts visits to show that the blocks, inclusive ranges within 1 to n, neither overlap nor leave
 * gaps.
 */
#include "numerics/parallel.h"

#include <gtest/gtest.h>

TEST(Parallel, BlocksCoverEveryNumberOnce) {
    num::Context context;
    for (const int n : {0, 1, 10, 101}) {
        num::TarrayI visits(n);
        EXPECT_TRUE(num::inParallelBlocks(n, 10, context, [&](int first, int last) {
            for (int i = first; i <= last; ++i) ++visits[i];
        }));
        EXPECT_TRUE(visits == num::TarrayI(n, 1)) << n;
    }
}
