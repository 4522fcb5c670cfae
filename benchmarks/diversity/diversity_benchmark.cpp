// The resampling and rarefaction of the Diversity menu; peers.R does the same in R.
#include "diversity/bci.h"
#include "diversity/comparison.h"
#include "diversity/indexlimits.h"
#include "diversity/profiles.h"
#include "diversity/rarefaction.h"

#include <benchmark/benchmark.h>

using namespace diversity;

namespace {

// Each of 300 taxa and about 3,300 individuals.
Samples richSamples(int count) {
    Samples samples;
    // Sample j has the same abundances as the first, moved round by j taxa. The first runs 500,
    // 250, 167 and so on down to 2; the second starts with 250 and ends with 500.
    for (int j = 0; j < count; ++j) {
        samples.emplace_back();
        for (int i = 0; i < 300; ++i) samples.back().values.push_back(std::ceil(500.0 / ((i + j) % 300 + 1)));
    }
    return samples;
}

// The samples are built by the caller before the loop, so only the job is timed. One task serves
// all iterations of a run.
template <class Job> void measure(benchmark::State &state, const Samples &samples, Job job) {
    num::Task task;
    for (auto _ : state) benchmark::DoNotOptimize(job(samples, task));
}

void indexLimits(benchmark::State &state) {
    measure(state, bci(), [](const Samples &s, num::Task &task) { return estimateIndices(s, {}, task); });
}
void permutationTest(benchmark::State &state) {
    // The two samples hold the same set of counts, but the taxa differ by one place: taxon 1 has
    // 500 individuals in the first and 250 in the second.
    measure(state, richSamples(2), [](const Samples &s, num::Task &task) {
        return permuteIndices(s[0].values, s[1].values, false, task);
    });
}
void profileLimits(benchmark::State &state) {
    measure(state, richSamples(20),
            [](const Samples &s, num::Task &task) { return diversityProfiles(s, true, task); });
}
void rarefaction(benchmark::State &state) {
    measure(state, richSamples(1), [](const Samples &s, num::Task &task) {
        return rarefyIndividuals(s, RarefactionVariance::Conditional, true, task);
    });
}
void distinctness(benchmark::State &state) {
    measure(state, bci(),
            [](const Samples &s, num::Task &task) { return taxonomicDistinctness(s, bciLevels(), task); });
}

// Process CPU time includes the work of other threads, which the CPU time of the calling thread
// would miss; elapsed time stands beside it.
void inSeconds(benchmark::internal::Benchmark *job) {
    job->Unit(benchmark::kSecond)->UseRealTime()->MeasureProcessCPUTime();
}

} // namespace

BENCHMARK(indexLimits)->Apply(inSeconds);
BENCHMARK(permutationTest)->Apply(inSeconds);
BENCHMARK(profileLimits)->Apply(inSeconds);
BENCHMARK(rarefaction)->Apply(inSeconds);
BENCHMARK(distinctness)->Apply(inSeconds);
