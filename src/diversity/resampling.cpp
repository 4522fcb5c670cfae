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

} // namespace diversity
