#include "numerics/statistics/anosim.h"

#include "numerics/nearties.h"
#include "numerics/sorting.h"

namespace num {

void rankdist(TarrayDD &dist) {
    std::vector<std::pair<double, double *>> cells;
    cells.reserve(dist.rows() * (dist.rows() - 1LL) / 2);
    for (int i = 2; i <= dist.rows(); ++i)
        for (double &cell : dist[i].head(i - 1)) cells.emplace_back(cell, &cell);
    std::sort(cells.begin(), cells.end(), [](const auto &a, const auto &b) { return a.first < b.first; });

    TarrayD sorted;
    sorted.reserve(static_cast<int>(cells.size()));
    for (const auto &[distance, cell] : cells) sorted.push_back(distance);
    equateNearTies(sorted);
    crank(sorted);
    for (int k = 1; k <= sorted.size(); ++k) *cells[k - 1].second = sorted[k];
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
