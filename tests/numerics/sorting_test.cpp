/*
 * Tests sorting, selection and ranking, with emphasis on ties and NaN. The order of equal keys is
 * part of what is checked, since a heapsort is not stable.
 */
#include "numerics/sorting.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

using num::TarrayD;

namespace {

// Scattered whole numbers with many ties.
TarrayD scattered(int n, int different) {
    TarrayD x(n);
    for (int i = 1; i <= n; ++i) x[i] = (i * 7919L) % 10007 % different;
    return x;
}

TEST(Sorting, SortsAndSelects) {
    for (int n : {1, 2, 3, 10, 1000}) {
        const TarrayD x = scattered(n, 97);
        TarrayD expected = x;
        std::stable_sort(expected.begin(), expected.end());
        TarrayD sorted = x;
        num::heapsort(sorted);
        EXPECT_EQ(sorted, expected);
        // Steps of 1 + n / 7 sample the ranks: for n = 1000, k is 1, 144, 287 and so on. select
        // may reorder its argument, so each call gets a new copy.
        for (int k = 1; k <= n; k += 1 + n / 7) {
            TarrayD work = x;
            EXPECT_EQ(num::select(k, work), expected[k]);
        }
        TarrayD keys = x, companions = x;
        num::sort2(keys, companions);
        EXPECT_EQ(keys, expected);
        // The companions started as copies of the keys and so must end up equal to them.
        EXPECT_EQ(companions, expected);
    }
}

TEST(Sorting, EqualKeysKeepTheOrderOfTheHeapsort) {
    // Worked by hand through the published algorithm.
    TarrayD x{1, 1, 1, 1};
    num::TarrayI places{1, 2, 3, 4};
    num::sort2(x, places);
    EXPECT_EQ(places, (num::TarrayI{2, 3, 4, 1}));
}

TEST(Sorting, NotANumberComesLast) {
    const double nan = std::nan("");
    TarrayD x(200, nan);
    // Odd places get 199 down to 1 and even places stay NaN, 100 of each.
    for (int i = 1; i <= 200; i += 2) x[i] = 200 - i;
    num::heapsort(x);
    EXPECT_TRUE(std::is_sorted(x.begin(), x.begin() + 100));
    EXPECT_TRUE(std::all_of(x.begin() + 100, x.end(), [](double value) { return std::isnan(value); }));
    EXPECT_EQ(num::ranks(TarrayD{nan, 5, nan, 4}).rank[2], 2);
}

TEST(Sorting, RanksShareTies) {
    TarrayD w{1, 2, 2, 3};
    // crank takes sorted values, replaces them by ranks and returns the sum of t^3 - t over ties:
    // 8 - 2 = 6 for a pair, 27 - 3 = 24 for three.
    EXPECT_EQ(num::crank(w), 6);
    EXPECT_EQ(w, (TarrayD{1, 2.5, 2.5, 4}));
    TarrayD equal{5, 5, 5};
    EXPECT_EQ(num::crank(equal), 24);
    EXPECT_EQ(equal, (TarrayD{2, 2, 2}));

    const num::Ranks ranks = num::ranks(TarrayD{7, 3, 7, 1, 7});
    // ranks accepts any order; the three sevens share (3 + 4 + 5) / 3 = 4.
    EXPECT_EQ(ranks.rank, (TarrayD{4, 2, 4, 1, 4}));
    EXPECT_EQ(ranks.ties, 24);
}

} // namespace
