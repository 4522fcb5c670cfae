#include "univariate/samples/signedrank.h"

#include "numerics/distributions/distributions.h"
#include "numerics/resampling/blocks.h"
#include "numerics/sorting.h"

#include <atomic>

namespace univariate {

namespace {

// Whether signs with that doubled sum of the positive ranks are as extreme as those observed.
bool reachesW(const SignedRankTest &test, std::int64_t doubledSum) {
    return double(std::max(doubledSum, test.n * (test.n + std::int64_t(1)) - doubledSum)) >= 2 * test.w;
}

} // namespace

SignedRankTest testSignedRanks(num::Values x, num::Values y) {
    const double roundingError = std::max(num::roundingError(x), num::roundingError(y));
    num::TarrayD nonzero, ranks;
    for (double difference : pairedDifferences(x, y))
        if (std::abs(difference) > roundingError) nonzero.push_back(difference);
    std::sort(nonzero.begin(), nonzero.end(), [](double a, double b) { return std::abs(a) < std::abs(b); });
    for (double difference : nonzero) {
        const bool tied = !ranks.empty() && std::abs(difference) - ranks[ranks.size()] <= roundingError;
        ranks.push_back(tied ? ranks[ranks.size()] : std::abs(difference));
    }
    const double ties = num::crank(ranks), n = ranks.size();

    SignedRankTest test;
    test.n = ranks.size();
    double positiveSum = 0;
    for (int i = 1; i <= test.n; ++i) {
        test.doubledRanks.push_back(static_cast<int>(2 * ranks[i]));
        if (nonzero[i] < 0) continue;
        ++test.positive;
        positiveSum += ranks[i];
    }
    test.w = std::max(positiveSum, n * (n + 1) / 2 - positiveSum);
    test.z = (test.w - n * (n + 1) / 4) / std::sqrt(n * (n + 1) * (2 * n + 1) / 24 - ties / 48);
    test.p = num::pNormal(test.z);
    return test;
}

double exactSignedRankp(const SignedRankTest &test) {
    const int largest = test.n * (test.n + 1);
    num::TarrayD ways(largest + 1); // to the doubled sum that is one less
    ways[1] = 1;
    for (int rank : test.doubledRanks)
        for (int sum = largest; sum >= rank; --sum) ways[sum + 1] += ways[sum - rank + 1];
    double reached = 0;
    for (int sum = 0; sum <= largest; ++sum)
        if (reachesW(test, sum)) reached += ways[sum + 1];
    return std::ldexp(reached, -test.n);
}

double simulatedSignedRankp(const SignedRankTest &test, int repetitions, num::Task &task) {
    std::atomic<int> reached = 0;
    const auto simulate = [&](num::RepetitionBlock block, num::ClockRandom random) {
        for (int k = block.first; k <= block.last && !task.stopAsked(); ++k) {
            std::int64_t sum = 0;
            for (int rank : test.doubledRanks) sum += rank * (random.upTo(2) - 1);
            if (reachesW(test, sum)) ++reached;
        }
    };
    num::repeatInBlocks(repetitions, test.n, task.clockRandom(), task, simulate);
    return (reached + 1.0) / (repetitions + 1.0);
}

num::TarrayD pairedDifferences(num::Values x, num::Values y) {
    num::TarrayD differences(x);
    for (int i = 1; i <= y.size(); ++i) differences[i] -= y[i];
    return differences;
}

} // namespace univariate
