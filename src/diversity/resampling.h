// Bootstrap samples: as many individuals as a sample has, drawn from it with replacement.
#pragma once

#include "numerics/context.h"
#include "numerics/resampling/binomial.h"

#include <vector>

namespace diversity {

// Draws taxon by taxon, each among the individuals that are left.
class Multinomial {
public:
    explicit Multinomial(num::Values abundances);

    // The counts of the taxa present, until the next draw.
    num::Values draw(std::int64_t individuals, num::Random &random);

private:
    std::vector<num::BinomialDeviates> shares;
    num::TarrayD counts;
};

struct Estimate {
    double value, lower, upper;
};
struct SampleLimits {
    Estimate taxa, shannon;
};
// Resampling makes samples poorer and less even, never the reverse: says when that puts limits too low.
void warnOfLowLimits(const std::vector<SampleLimits> &samples, num::Context &context);

} // namespace diversity
