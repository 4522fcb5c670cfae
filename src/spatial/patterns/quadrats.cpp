#include "spatial/patterns/quadrats.h"

#include "numerics/distributions/distributions.h"
#include "numerics/distributions/quantiles.h"
#include "numerics/resampling/repetition.h"
#include "numerics/statistics/descriptive.h"

#include <random>

namespace spatial {

namespace {

double morisitaIndex(num::Values counts, double N) {
    double pairs = 0;
    for (const double count : counts) pairs += count * (count - 1);
    return counts.size() * pairs / (N * (N - 1));
}

double standardizedIndex(double I, double uniform, double clumped, double n) {
    if (I >= clumped) return 0.5 + 0.5 * (I - clumped) / (n - clumped);
    if (I >= 1) return 0.5 * (I - 1) / (clumped - 1);
    if (I > uniform) return -0.5 * (I - 1) / (uniform - 1);
    return -0.5 + 0.5 * (I - uniform) / uniform;
}

void scatterSingly(std::int64_t individuals, num::TarrayD &counts, num::ClockRandom &random) {
    std::fill(counts.begin(), counts.end(), 0);
    for (; individuals > 0; --individuals) ++counts[random.upTo(counts.size())];
}

// The same distribution, in a time that doesn't grow with the number of individuals.
void scatterInBulk(std::int64_t individuals, num::TarrayD &counts, std::mt19937 &engine) {
    for (int i = counts.size(); i > 1; --i) {
        const std::int64_t count = std::binomial_distribution(individuals, 1.0 / i)(engine);
        counts[i] = double(count);
        individuals -= count;
    }
    counts[1] = double(individuals);
}

double permutationP(int n, double N, double I, num::ClockRandom &random, num::Context &context) {
    if (N < 2 || N > 1e11) return NAN; // above that the index is 1 but for its rounding errors
    constexpr int replicates = 9999;
    const auto individuals = static_cast<std::int64_t>(N);
    const bool singly = N < 100.0 * n;
    num::TarrayD deviations(replicates);
    num::repeatInParallel(replicates, singly ? individuals : 1, random, num::TarrayD(n), context,
                          [&](int k, num::ClockRandom &own, num::TarrayD &counts) {
                              if (singly) {
                                  scatterSingly(individuals, counts, own);
                              } else {
                                  std::mt19937 engine(own.upTo(std::numeric_limits<int>::max()));
                                  scatterInBulk(individuals, counts, engine);
                              }
                              deviations[k] = std::abs(morisitaIndex(counts, double(individuals)) - 1);
                          });
    num::RepetitionCount count(std::abs(I - 1), 1e-14 * std::max(1.0, I));
    for (const double deviation : deviations) count.add(deviation);
    return count.p();
}

} // namespace

Dispersion quadratDispersion(num::Values counts, num::ClockRandom &random, num::Context &context) {
    const int n = counts.size();
    const double N = num::total(counts);
    if (!(N > 1)) return {};

    Dispersion d;
    d.morisita = morisitaIndex(counts, N);
    d.F = num::variance(counts) / (N / n);
    const double upper = num::pFisher(d.F, n - 1, 99999);
    d.p = 2 * std::min(upper, 1 - upper);
    d.uniformIndex = (num::GETCHI2(n - 1, 0.975, context) - n + N) / (N - 1);
    d.clumpedIndex = (num::GETCHI2(n - 1, 0.025, context) - n + N) / (N - 1);
    d.standardized = standardizedIndex(d.morisita, d.uniformIndex, d.clumpedIndex, n);
    d.permutationP = permutationP(n, N, d.morisita, random, context);
    return d;
}

} // namespace spatial
