// The diversity indices of one sample, with natural logarithms (Magurran 2004). "Unbiased" takes Simpson's
// (1949) dominance without replacement, and adds Miller's (1955) term to Shannon's H. What can't be computed
// is NaN.
#pragma once

#include "numerics/arrays.h"

#include <array>

namespace diversity {

enum Index {
    Taxa,
    Individuals,
    Dominance,
    Simpson,
    Shannon,
    Evenness,
    Brillouin,
    Menhinick,
    Margalef,
    Equitability,
    FisherAlpha,
    BergerParker,
    Chao1,
    IndexCount
};
using Indices = std::array<double, IndexCount>;
inline constexpr auto allIndices = [] {
    std::array<Index, IndexCount> all;
    for (std::size_t i = 0; i < all.size(); ++i) all[i] = static_cast<Index>(i);
    return all;
}();

// For abundances that need not be whole: Individuals, Brillouin and Margalef then go by the truncated ones.
Indices indicesOf(num::Values abundances, bool unbiased = false);

double menhinick(double taxa, double individuals);
double margalef(double taxa, double individuals);
double fisherAlpha(double taxa, double individuals);

// What a taxon adds to the sums from which the indices follow.
struct TaxonTerms {
    double square = 0, entropy = 0; // p^2 and -p ln p
    double pairs = 0;               // x (x - 1)
    double logFactorial = 0;
};

// The indices of many samples of one size, in whole counts. An Equitability that is undefined is 0 here.
class ReplicateIndices {
public:
    ReplicateIndices(double individuals, int taxa, bool unbiased);

    Indices of(num::Values counts);

private:
    double individuals;
    bool unbiased;
    std::vector<TaxonTerms> terms; // by count
    std::vector<double> alphas;    // by number of taxa; 0 until it is needed
};

} // namespace diversity
