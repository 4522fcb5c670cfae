// The jobs of peers.R.
#include "graphics/render/picture.h"
#include "multivariate/clustering/treeplot.h"
#include "multivariate/grouptests/mantel.h"

#include <QGuiApplication>

#include <benchmark/benchmark.h>

using namespace multivariate;

namespace {

using enum ClusterAlgorithm;

// Different seeds give different tables of the same kind. The values are written in one sweep,
// which relies on the table lying in one block of memory.
num::TarrayDD table(int rows, int columns, int seed = 1) {
    num::Random random(seed);
    num::TarrayDD data(rows, columns);
    std::generate_n(data.data(), rows * columns, [&] { return random.gasdev(); });
    return data;
}

// 200 rows; `run` of them after another have the same level.
GroupFactor factor(int levels, int run) {
    GroupFactor result{{}, levels};
    // Levels count from 1. With 4 levels in runs of 50, rows 0 to 49 get 1 and rows 150 to 199 get
    // 4; with 2 levels in runs of 1 they alternate.
    for (int row = 0; row < 200; ++row) result.of.push_back(row / run % levels + 1);
    return result;
}

// One task serves all iterations. If it has failed, the benchmark reports the message as an error,
// so that the time of an aborted job isn't taken for a result.
template <class Job> void repeat(benchmark::State &state, Job job) {
    num::Task task;
    for (auto _ : state) benchmark::DoNotOptimize(job(task));
    if (task.failed()) state.SkipWithError(task.message().c_str());
}

void anosim(benchmark::State &state) {
    // The capture draws the table once, before the clock starts; the factor is built again in each
    // iteration, a trifle beside the 9,999 permutations.
    repeat(state, [data = table(200, 80)](num::Task &task) {
        return oneWayAnosim(data, factor(4, 50), {{}, 9999}, task);
    });
}

void permanova(benchmark::State &state) {
    repeat(state, [data = table(200, 80)](num::Task &task) {
        return oneWayPermanova(data, factor(4, 50), {{}, 9999}, task);
    });
}

void twoway_permanova(benchmark::State &state) {
    repeat(state, [data = table(200, 80)](num::Task &task) {
        // Long runs crossed with alternating rows give a balanced design: each of the 8
        // combinations has 25 rows.
        return twoWayPermanova(data, {factor(4, 50), factor(2, 1)}, {{}, 9999}, task);
    });
}

void mantel(benchmark::State &state) {
    // The second table needs a seed of its own, or both would be identical.
    repeat(state, [blocks = std::vector{table(200, 80), table(200, 80, 2)}](num::Task &task) {
        return mantelTest(blocks, std::vector<num::ChosenIndex>(2), 9999, task);
    });
}

// With the part of the picture that a window shows.
void dendrogram(benchmark::State &state, ClusterAlgorithm algorithm) {
    static int arguments = 0;
    // Drawing text needs the application. It is created once for all algorithms and sizes and
    // deliberately kept until the process ends.
    static const auto *fonts = new QGuiApplication(arguments, nullptr);
    benchmark::DoNotOptimize(fonts);
    Tmyarray array;
    array.arr = table(static_cast<int>(state.range(0)), 50);
    for (int row = 1; row <= array.arr.rows(); ++row) {
        array.rownames.append("Sample " + QString::number(row));
        array.rowcolors.push_back(black);
    }
    repeat(state, [&](num::Task &task) {
        grcontext g;
        const Dendrogram dendrogram = dendrogramOf(array.arr, {algorithm}, task);
        plotDendrogram(g, dendrogram, array);
        // The order matters: the width depends on the leaves of the finished tree, and the scale
        // on the size of the bitmap. Afterwards just the first 2,000 x 560 pixels are drawn,
        // however wide the whole picture is.
        g.bitmapsize = {roomForLeaves(g, dendrogram.rows).width(), 560};
        setscale(g);
        return drawpicturepart(g, {0, 0, 2000, 560}, 1, {});
    });
}

void neighbour_joining(benchmark::State &state) {
    // Times the tree alone, without a picture.
    repeat(state, [data = table(1500, 50)](num::Task &task) { return joiningTreeOf(data, {}, task); });
}

void dendrogram_bootstrap(benchmark::State &state) {
    // The table is small because the clustering is repeated for 1,000 bootstrap replicates.
    repeat(state,
           [data = table(100, 50)](num::Task &task) { return dendrogramOf(data, {.bootn = 1000}, task); });
}

void joining_bootstrap(benchmark::State &state) {
    repeat(state,
           [data = table(100, 50)](num::Task &task) { return joiningTreeOf(data, {.bootn = 1000}, task); });
}

void timed(benchmark::internal::Benchmark *job) {
    job->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
}

BENCHMARK(anosim)->Apply(timed);
BENCHMARK(permanova)->Apply(timed);
BENCHMARK(twoway_permanova)->Apply(timed);
BENCHMARK(mantel)->Apply(timed);
// The rows double between the sizes, so quadratic work takes about four times as long and cubic
// work eight times.
BENCHMARK_CAPTURE(dendrogram, average, PairedGroup)->Arg(1500)->Arg(3000)->Apply(timed);
BENCHMARK_CAPTURE(dendrogram, single, SingleLinkage)->Arg(1500)->Arg(3000)->Apply(timed);
BENCHMARK_CAPTURE(dendrogram, ward, Ward)->Arg(1500)->Arg(3000)->Apply(timed);
BENCHMARK(neighbour_joining)->Apply(timed);
BENCHMARK(dendrogram_bootstrap)->Apply(timed);
BENCHMARK(joining_bootstrap)->Apply(timed);

} // namespace
