// MacArthur's (1957) broken stick: what chance leads to expect of abundances, or of eigenvalues.
#pragma once

#include "numerics/arrays.h"

namespace num {

// The expected lengths of the pieces of a stick that is broken at random places, the longest first.
inline TarrayD brokenStick(double length, int pieces) {
    TarrayD expected(pieces);
    double harmonic = 0;
    for (int rank = pieces; rank >= 1; --rank) {
        harmonic += 1.0 / rank;
        expected[rank] = length / pieces * harmonic;
    }
    return expected;
}

} // namespace num
