// Groups for the data sets in tests/data, and small tables.
#pragma once

#include "multivariate/grouptests/distancetests.h"
#include "testdata.h"

inline num::TarrayDD dune() { return testMatrix("dune.txt", 30); }

// SF, BF, HF and NM of vegan's dune.env.
inline const multivariate::GroupFactor management{
    {1, 2, 1, 1, 3, 3, 3, 3, 3, 2, 2, 1, 1, 4, 4, 1, 4, 4, 4, 4}, 4};

// `run` rows of level 1, then of level 2, ..., and from the start again.
inline multivariate::GroupFactor levelsInTurn(int rows, int levels, int run) {
    multivariate::GroupFactor factor{{}, levels};
    for (int row = 0; row < rows; ++row) factor.of.push_back(row / run % levels + 1);
    return factor;
}

inline num::TarrayDD asColumn(const num::TarrayD &values) {
    num::TarrayDD table(values.size(), 1);
    std::ranges::copy(values, table.data());
    return table;
}

inline num::TarrayDD block(const num::TarrayDD &table, int top, int bottom, int left, int right) {
    num::TarrayDD part(bottom - top + 1, right - left + 1);
    for (int i = top; i <= bottom; ++i)
        for (int j = left; j <= right; ++j) part[i - top + 1][j - left + 1] = table[i][j];
    return part;
}

inline num::TarrayDD normalTable(int rows, int columns, num::Random &random) {
    num::TarrayDD table(rows, columns);
    std::generate_n(table.data(), rows * columns, [&] { return random.gasdev(); });
    return table;
}
