// The codes of nucleotides: 1 = A, 2 = T or U, 3 = C, 4 = G.
#pragma once

namespace num {

inline bool isNucleotide(double x) { return x == 1 || x == 2 || x == 3 || x == 4; }

// A and G, or T and C: the two pairs whose codes add up to 5.
inline bool isTransition(double x, double y) { return x + y == 5 && isNucleotide(x); }

} // namespace num
