// Uniform points in the unit square; peers.R does the same jobs.
#include "spatial/patterns/kerneldensity.h"
#include "spatial/patterns/patternlengths.h"
#include "spatial/patterns/ripley.h"
#include "spatial/surfaces/gridding.h"

#include <benchmark/benchmark.h>

using namespace spatial;

namespace {

// Scatters as many points as the argument says and calls the job with them, the generator and the
// context. Points and generator are made once, so the iterations share the pattern but go on in
// the sequence of random numbers. A failure stays in the context and is reported after the loop.
template <class Job> void measure(benchmark::State &state, Job job) {
    num::Random random;
    num::Context context;
    PointPattern points(static_cast<std::size_t>(state.range(0)));
    scatterPoints(points, {0, 1, 0, 1}, random);
    for (auto _ : state) benchmark::DoNotOptimize(job(points, random, context));
    if (context.failed()) state.SkipWithError(context.message().c_str());
}

void ripley(benchmark::State &state) {
    measure(state,
            [](auto &points, auto &random, auto &context) { return ripleyK(points, 1, random, context); });
}

// 2000 points have 1,999,000 pairs, which give the lengths here.
void correlationLength(benchmark::State &state) {
    measure(state, [](auto &points, auto &random, auto &context) {
        return lengthDistribution(points, PatternLengths::Pairs, 100, random, context);
    });
}

// A tree on 1000 points has 999 edges, far fewer lengths than there are pairs.
void spanningTree(benchmark::State &state) {
    measure(state, [](auto &points, auto &random, auto &context) {
        return lengthDistribution(points, PatternLengths::TreeEdges, 10, random, context);
    });
}

// One normally distributed value for each point. The jobs call this themselves, so the drawing
// counts in their time and every iteration has a new surface.
num::TarrayD randomValues(const PointPattern &points, num::Random &random) {
    num::TarrayD z(static_cast<int>(points.size()));
    for (double &value : z) value = random.gasdev();
    return z;
}

void inverseDistances(benchmark::State &state) {
    measure(state, [](auto &points, auto &random, auto &context) {
        return gridSurface(points, randomValues(points, random), {}, context);
    });
}

void semivariogram(benchmark::State &state) {
    measure(state, [](auto &points, auto &random, auto &context) {
        return residualSemivariogram(points, randomValues(points, random), 10, context);
    });
}

void kriging(benchmark::State &state) {
    measure(state, [](auto &points, auto &random, auto &context) {
        // The model is given, with a scale of 1, and cross-validation is switched on, so it counts
        // in the time along with the grid.
        return gridSurface(points, randomValues(points, random),
                           {.method = GriddingMethod::Kriging, .crossValidate = true, .model = {.scale = 1}},
                           context);
    });
}

void gaussianDensity(benchmark::State &state) {
    // The generator is not needed, but measure passes three arguments to every job, so the
    // parameter stays without a name. The bounds are found from the points again in each
    // iteration.
    measure(state, [](auto &points, auto &, auto &context) {
        return kerneldens(points, {boundgridding(points), 500, 500}, DensityKernel::Gaussian, 0.05, context);
    });
}

// Wall-clock time and the processor time of the whole process, so that the work of further threads
// is counted too.
void inSeconds(benchmark::internal::Benchmark *job) {
    job->Unit(benchmark::kSecond)->MeasureProcessCPUTime()->UseRealTime();
}

} // namespace

BENCHMARK(ripley)->Arg(2000)->Apply(inSeconds);
BENCHMARK(correlationLength)->Arg(2000)->Apply(inSeconds);
BENCHMARK(spanningTree)->Arg(1000)->Apply(inSeconds);
BENCHMARK(inverseDistances)->Arg(100'000)->Apply(inSeconds);
// 20,000 points have 199,990,000 pairs, 100,000 have 4,999,950,000, more than 32 bits can count. A
// time that grows 25-fold between the two sizes would mean work in proportion to the pairs.
BENCHMARK(semivariogram)->Arg(20'000)->Arg(100'000)->Apply(inSeconds);
BENCHMARK(kriging)->Arg(1000)->Apply(inSeconds);
BENCHMARK(gaussianDensity)->Arg(10'000)->Apply(inSeconds);
