#include "numerics/anosim.h"

#include "numerics/sorting.h"

namespace num {

void rankdist(TarrayDD &dist) {
    const int n = dist.rows();
    TarrayD distances;
    distances.reserve(n * (n - 1) / 2);
    for (int i = 2; i <= n; ++i)
        for (int j = 1; j < i; ++j) distances.push_back(dist[i][j]);

    const TarrayD rank = ranks(distances).rank;
    const double *next = rank.begin();
    for (int i = 2; i <= n; ++i)
        for (int j = 1; j < i; ++j) dist[i][j] = *next++;
}

MeanRanks anosimr(const TarrayDD &ranks, const TarrayI &groups, int nw, int nb, double ranktotal) {
    double rwsum = 0;
    for (int i = 2; i <= groups.size(); ++i) {
        const Values row = ranks[i];
        for (int j = 1; j < i; ++j) rwsum += groups[j] == groups[i] ? row[j] : 0;
    }
    return {(ranktotal - rwsum) / nb, nw ? rwsum / nw : 0};
}

} // namespace num
