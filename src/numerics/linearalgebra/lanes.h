// Four doubles that the processor works on at once. Fixes the order of every sum, so that all processors
// give the same results. Functions that use them are marked [[gnu::target_clones("avx2", "default")]].
#pragma once

namespace num {

// GCC would align them to 16 bytes outside such functions, and expect 32 within.
using Four = double __attribute__((vector_size(32), aligned(32)));

// Four neighbours in an array, which lie at any element and so are rarely aligned as a Four is.
struct [[gnu::packed, gnu::may_alias]] Neighbours {
    double __attribute__((vector_size(32))) lanes;
};
inline const Neighbours &four(const double *x) { return *reinterpret_cast<const Neighbours *>(x); }
inline Neighbours &four(double *x) { return *reinterpret_cast<Neighbours *>(x); }

inline double sumOfFour(const Four &x) { return (x[0] + x[2]) + (x[1] + x[3]); }

} // namespace num
