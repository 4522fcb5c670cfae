// Sums of squares and products of columns. None of the values is missing.
#pragma once

#include "numerics/arrays.h"

namespace num {

TarrayDD crossProducts(const TarrayDD &a);                    // a'a, exactly symmetric
TarrayDD crossProducts(const TarrayDD &a, const TarrayDD &b); // a'b

// The same for rows, which is faster where the variables can be kept so.
TarrayDD rowProducts(const TarrayDD &a);                    // aa'
TarrayDD rowProducts(const TarrayDD &a, const TarrayDD &b); // ab'

struct GroupSquares {
    int rows = 0;     // that have a group
    TarrayI counts;   // of each group
    TarrayD mean;     // of the rows that have a group
    TarrayDD means;   // a row for each group
    TarrayDD within;  // W: of the rows about the means of their groups
    TarrayDD between; // B: of those means about `mean`, weighted by `counts`
};

// Groups are numbered from 1, and each has rows; rows with another number belong to none.
GroupSquares groupSquares(const TarrayDD &a, View<const int> groupnums, int ngroups);

} // namespace num
