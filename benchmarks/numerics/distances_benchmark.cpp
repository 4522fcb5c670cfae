// Beside R on the same machine:
//   x <- matrix(rnorm(1e5), 1000); system.time(dist(x)); system.time(cor(t(x)))
//   system.time(cor(t(x), method = "spearman")); system.time(vegan::vegdist(abs(x), "bray"))
//   x[cbind(1:1000, 1:1000 %% 100 + 1)] <- NA; system.time(cor(t(x), method = "spearman", use = "pairwise"))
#include "numerics/distances/similarity.h"

#include <benchmark/benchmark.h>

namespace {

// Normally distributed values, with one missing cell in every row if gaps is set.
num::TarrayDD normalData(int rows, int columns, bool gaps) {
    num::Random random;
    num::TarrayDD data(rows, columns);
    for (int i = 1; i <= rows; ++i)
        for (double &x : data[i]) x = random.gasdev();
    // The missing cell moves one column to the right with each row and wraps round: with 100
    // columns, row 1 loses column 2, row 99 column 100 and row 100 column 1. In 1000 rows every
    // column has ten gaps.
    for (int i = 1; i <= rows && gaps; ++i) data[i][i % columns + 1] = num::missing;
    return data;
}

void distances(benchmark::State &state, num::SimilarityIndex id, int rows, int columns, bool gaps) {
    const num::TarrayDD data = normalData(rows, columns, gaps);
    num::TarrayDD dist;
    num::Random random;
    for (auto _ : state) {
        num::Context context;
        if (!num::indexMatrix(id, num::MatrixForm::Distance, data, dist, {random, {}, {}}, context))
            state.SkipWithError(context.message().c_str());
    }
}

const bool registered = [] {
    using enum num::SimilarityIndex;
    for (const auto &entry : num::similarityIndices()) {
        // Ends the registration at the first index beyond Hamming, so it relies on the list being
        // in the order of the enumeration.
        if (entry.id > Hamming) break;
        // 50 rows make 1225 pairs, 1000 rows 499,500.
        const int rows = entry.id == RaupCrick ? 50 : 1000;
        for (bool gaps : {false, true})
            benchmark::RegisterBenchmark((std::string(entry.text) + (gaps ? ", cells missing" : "")).c_str(),
                                         distances, entry.id, rows, 100, gaps)
                ->Unit(benchmark::kMillisecond);
    }
    return true;
}();

} // namespace
