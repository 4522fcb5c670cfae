// Four doubles that the processor works on at once. Fixes the order of every sum, so that all processors
// give the same results. Functions that use them are marked [[gnu::target_clones("avx2", "default")]].
#pragma once

namespace num {

using Four = double __attribute__((vector_size(32), aligned(8), may_alias));

inline const Four &four(const double *x) { return *reinterpret_cast<const Four *>(x); }
inline Four &four(double *x) { return *reinterpret_cast<Four *>(x); }

inline double sumOfFour(const Four &x) { return (x[0] + x[2]) + (x[1] + x[3]); }

} // namespace num
