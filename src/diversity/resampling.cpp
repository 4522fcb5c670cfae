#include "diversity/resampling.h"

namespace diversity {

Multinomial::Multinomial(num::Values abundances) {
    double rest = 0;
    for (int i = abundances.size(); i >= 1; --i) {
        rest += abundances[i];
        if (abundances[i] > 0) shares.emplace_back(abundances[i] / rest);
    }
    std::ranges::reverse(shares);
    counts.resize(static_cast<int>(shares.size()));
}

num::Values Multinomial::draw(std::int64_t individuals, num::Random &random) {
    double *count = counts.begin();
    for (const num::BinomialDeviates &share : shares) {
        const std::int64_t drawn = share.draw(individuals, random);
        individuals -= drawn;
        *count++ = static_cast<double>(drawn);
    }
    return counts;
}

void warnOfLowLimits(const std::vector<SampleLimits> &samples, num::Context &context) {
    bool tooLow = false, loseTaxa = false;
    for (const auto &[taxa, shannon] : samples) {
        // Of limits beyond this, fewer than 5 in 6 hold the H of the community.
        const double highest = (shannon.lower + shannon.upper) / 2 + (shannon.upper - shannon.lower) / 8;
        if (!(shannon.value > highest || taxa.value > taxa.upper)) continue;
        tooLow = true;
        loseTaxa |= taxa.lower < taxa.value;
    }
    if (tooLow)
        context.notice(loseTaxa ? "The limits lie too low, as resampling loses rare taxa"
                                : "The limits lie too low");
}

} // namespace diversity
