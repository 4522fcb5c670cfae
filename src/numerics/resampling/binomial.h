// Binomial deviates: by inversion up to a mean of 30, above it by BTPE (Kachitvichyanukul and Schmeiser
// 1988).
#pragma once

#include "numerics/resampling/random.h"

namespace num {

// For many draws with one probability. A probability of 0 or 1, or n = 0, takes nothing from the generator.
class BinomialDeviates {
public:
    explicit BinomialDeviates(double probability);

    std::int64_t draw(std::int64_t n, Random &random) const;

private:
    std::int64_t byInversion(std::int64_t n, Random &random) const;

    bool reflected; // the failures are drawn, as they are fewer
    double p, odds, logq;
};

// One draw: the successes in n trials of probability pp.
inline std::int64_t Random_Binomial2(std::int64_t n, double pp, Random &random) {
    return BinomialDeviates(pp).draw(n, random);
}

} // namespace num
