// Statistics of labels that are mixed again and again, each time from where the last mixing left them.
#pragma once

#include "numerics/resampling/random.h"
#include "numerics/resampling/repetition.h"

namespace multivariate {

// Exchanges two positions drawn at random, so many times.
inline void exchangeAtRandom(num::View<int> labels, int exchanges, num::Random &random) {
    for (int k = 0; k < exchanges; ++k) {
        const int a = random.upTo(labels.size());
        std::swap(labels[a], labels[random.upTo(labels.size())]);
    }
}

// statistic(labels) after each of n calls of mix(labels). The mixing is done in order; every processor gets a
// copy of `statistic`, which may therefore hold work space.
template <class Mix, class Statistic>
auto permutedStatistics(int n, num::TarrayI labels, num::Context &context, Mix mix, Statistic statistic) {
    constexpr int batch = 16; // handed to a processor at a time
    struct Own {
        Statistic statistic;
        std::vector<num::TarrayI> arrangements;
    };
    std::vector<std::decay_t<decltype(statistic(labels))>> results(n);
    int drawn = 0;
    num::repeatInParallel((n + batch - 1) / batch, Own{statistic, {}}, context,
                          [&](Own &own) {
                              own.arrangements.resize(std::min(batch, n - drawn));
                              for (num::TarrayI &arrangement : own.arrangements) {
                                  mix(labels);
                                  arrangement = labels;
                                  ++drawn;
                              }
                          },
                          [&](int k, Own &own) {
                              auto result = results.begin() + (k - 1) * batch;
                              for (const num::TarrayI &arrangement : own.arrangements)
                                  *result++ = own.statistic(arrangement);
                          });
    return results;
}

// The share of arrangements that reach the observed statistic, the observed one included.
inline double permutationP(const std::vector<double> &permuted, double observed, double roundingError) {
    num::RepetitionCount count(observed, roundingError);
    for (const double statistic : permuted) count.add(statistic);
    return count.p();
}

} // namespace multivariate
