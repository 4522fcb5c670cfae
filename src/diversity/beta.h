// The eight measures of beta diversity for presences that Koleff, Gaston and Lennon (2003) review, with
// logarithms to base 10. Gains and losses are counted from each sample to the next. All are NaN for samples
// without any taxon.
#pragma once

#include "diversity/abundances.h"

#include <array>

namespace diversity {

inline constexpr std::array betaIndexNames{"Whittaker",     "Harrison", "Cody",       "Routledge",
                                           "Wilson-Shmida", "Mourelle", "Harrison 2", "Williams"};
using BetaIndices = std::array<double, betaIndexNames.size()>;

class BetaDiversity {
public:
    explicit BetaDiversity(const Samples &samples);

    const BetaIndices &global() const { return ofAll; }
    BetaIndices ofPair(int i, int j) const; // samples are numbered from 1

private:
    int shared(int i, int j) const;

    num::Matrix<std::uint64_t> presences; // a row of bits for each sample
    num::TarrayD richness;
    BetaIndices ofAll;
};

} // namespace diversity
