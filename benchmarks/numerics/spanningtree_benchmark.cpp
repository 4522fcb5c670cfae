/*
 * Times the spanning tree of random points in the unit square, once as drawn and once rounded to a
 * coarse lattice. The points are made before the loop.
 */
#include "numerics/geometry/spanningtree.h"
#include "numerics/resampling/random.h"

#include <benchmark/benchmark.h>

#include <cmath>

namespace {

// Rounded coordinates have many equal distances, among which the order of all pairs decides.
void spanningTree(benchmark::State &state, bool rounded) {
    num::Random random;
    std::vector<num::Point> points(state.range(0));
    for (num::Point &p : points) {
        p = {random.ran1(), random.ran1()};
        // Leaves 101 x 101 = 10,201 possible places, so that among 10,000 points some also
        // coincide, with a distance of 0.
        if (rounded) p = {std::round(p.x * 100), std::round(p.y * 100)};
    }
    for (auto _ : state) benchmark::DoNotOptimize(num::spanningtree(points));
}

BENCHMARK_CAPTURE(spanningTree, scattered, false)
    ->Arg(1000)
    ->Arg(10000)
    ->Arg(100000)
    ->Unit(benchmark::kMillisecond);
// Ends at 10,000 points, which already have 49,995,000 pairs; the scattered points go on to
// 100,000.
BENCHMARK_CAPTURE(spanningTree, rounded, true)
    ->Arg(1000)
    ->Arg(3000)
    ->Arg(10000)
    ->Unit(benchmark::kMillisecond);

} // namespace
