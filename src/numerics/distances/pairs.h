// Visits all pairs of rows of a data matrix, for the distance routines.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <algorithm>
#include <array>

namespace num {

// Copies the lower triangle to the upper one.
void mirror(TarrayDD &dist);

// dist[i][j] and dist[j][i] become distance(i, j), i >= j. False when asked to stop.
template <class Distance> bool fillPairs(int n, TarrayDD &dist, Context &context, Distance distance) {
    dist = TarrayDD(n, n);
    for (int i = 1; i <= n; ++i)
        for (int j = 1; j <= i; ++j) {
            if (context.stopAsked()) return false;
            dist[i][j] = distance(i, j);
        }
    mirror(dist);
    return true;
}

// Distances made of sums over the columns known in both rows. add(sums, x, y, k) adds the cells of
// column k to Sums, which starts at zero; finish(sums, known, i, j) is the distance. Before that,
// prepare may change each row, of which it sees the common known cells only.
template <class Sums, class Add, class Finish, class Prepare>
bool sumPairs(const TarrayDD &data, TarrayDD &dist, Context &context, Add add, Finish finish,
              Prepare prepare) {
    const int n = data.rows(), m = data.columns();
    dist = TarrayDD(n, n);

    TarrayI complete, incomplete; // in ascending order
    for (int i = 1; i <= n; ++i) (hasMissing(data[i]) ? incomplete : complete).push_back(i);

    TarrayDD rows = data;
    for (int i : complete) prepare(rows[i]);
    constexpr int width = 4; // rows at a time, whose sums need not wait for each other
    Vector<std::array<double, width>> block(m);
    for (int first = 1; first <= complete.size(); first += width) {
        if (context.stopAsked()) return false;
        std::array<int, width> others;
        for (int r = 0; r < width; ++r) { // the last row fills an incomplete block
            others[r] = complete[std::min(first + r, complete.size())];
            const Values y = rows[others[r]];
            for (int k = 1; k <= m; ++k) block[k][r] = y[k];
        }
        for (int p = first; p <= complete.size(); ++p) {
            const int i = complete[p];
            const Values x = rows[i];
            std::array<Sums, width> sums{};
            for (int k = 1; k <= m; ++k)
                for (int r = 0; r < width; ++r) add(sums[r], x[k], block[k][r], k);
            for (int r = 0; r < width; ++r) dist[i][others[r]] = finish(sums[r], m, i, others[r]);
        }
    }

    TarrayD x(m), y(m);
    TarrayI columns(m);
    for (int i : incomplete)
        for (int j = 1; j <= n; ++j) {
            if (context.stopAsked()) return false;
            if (j > i && std::ranges::binary_search(incomplete, j)) continue; // that row's turn comes
            int known = 0;
            for (int k = 1; k <= m; ++k) {
                if (isMissing(data[i][k]) || isMissing(data[j][k])) continue;
                ++known;
                columns[known] = k;
                x[known] = data[i][k];
                y[known] = data[j][k];
            }
            prepare(x.head(known));
            prepare(y.head(known));
            Sums sums{};
            for (int k = 1; k <= known; ++k) add(sums, x[k], y[k], columns[k]);
            dist[std::max(i, j)][std::min(i, j)] = finish(sums, known, i, j);
        }
    mirror(dist);
    return true;
}

template <class Sums, class Add, class Finish>
bool sumPairs(const TarrayDD &data, TarrayDD &dist, Context &context, Add add, Finish finish) {
    return sumPairs<Sums>(data, dist, context, add, finish, [](MutableValues) {});
}

inline constexpr char nothingShared[] = "Matrix contains pairs of rows with no common known values";
inline constexpr char nothingSharedOfTaxa[] = "Matrix contains pairs of rows with no common known values. An "
                                              "empty cell is unknown, not 0";

// Fails when two rows have no column in which both are known, as when blanks stand for absent taxa.
bool everyPairShares(const TarrayDD &data, Context &context, const char *message = nothingSharedOfTaxa);

} // namespace num
