/*
 * Times five stratigraphic jobs on synthetic data from fixed seeds, so that each run works on the
 * same numbers. basin() makes a matrix of finds, samples by taxa, with the sections stacked below
 * each other; associations and sectionSimilarities take it as it is. events() boils such a matrix
 * down to first and last finds, the input of the ranking and the annealing. The chart makes its
 * own columns. Data are prepared before the timed loops, and the benchmarks that fill grids or
 * draw call startQt() first.
 */
#include "graphics/render/picture.h"
#include "stratigraphy/chart/chartdrawing.h"
#include "stratigraphy/conop/annealing.h"
#include "stratigraphy/rasc/scaling.h"
#include "stratigraphy/unitary/tables.h"

#include <QApplication>

#include <benchmark/benchmark.h>

#include <random>

using namespace stratigraphy;

namespace {

// Later calls do nothing, as the application is a static that is never deleted. QApplication keeps
// references to argc and argv, so these must live as long as it does and are static too.
void startQt() {
    static int argc = 1;
    static char name[] = "benchmark", *argv[] = {name};
    static const auto *const application = new QApplication(argc, argv);
    benchmark::DoNotOptimize(application);
}

// Sections of 40 samples; the taxa live for about a quarter of the time and are found in half the samples.
Tmyarray basin(int taxa, int sections, double strays = 0) {
    constexpr int samples = 40;
    std::mt19937 random(1);
    std::uniform_real_distribution<double> uniform;
    Tmyarray arr;
    // The counts are set while the matrix is sized by them: 50 sections give 2000 rows. All later
    // loops rely on numrows and numcolumns.
    arr.arr = num::TarrayDD(arr.numrows = sections * samples, arr.numcolumns = taxa);
    arr.numgroups1 = sections;
    num::TarrayD times;
    for (int s = 1; s <= sections; ++s) {
        arr.group1names.append(QString::number(s));
        for (int i = 0; i < samples; ++i) {
            // Time falls down the rows of a section: the first sample lies between 0.975 and 1,
            // the last between 0 and 0.025. Each section covers the same span, so a taxon has one
            // lifetime for all of them. After the push, times.size() is the number of the row.
            times.push_back(1 - (i + uniform(random)) / samples);
            arr.group1nums.push_back(s);
            arr.rownames.append(QString::number(times.size()));
        }
    }
    for (int t = 1; t <= taxa; ++t) {
        arr.colnames.append(QString::number(t));
        // The half width lies between 0.05 and 0.2. A lifetime whose middle is near 0 or 1 is cut
        // off by the end of the sections.
        const double middle = uniform(random), half = 0.05 + 0.15 * uniform(random);
        // Outside its lifetime a taxon is found with the chance `strays`; at 0 the comparison
        // can't be true. With 0.001 and 1200 rows that makes about one stray find per taxon.
        for (int row = 1; row <= arr.numrows; ++row)
            arr.arr[row][t] = uniform(random) < (std::abs(times[row] - middle) < half ? 0.5 : strays);
    }
    return arr;
}

// The levels, counted upwards, of each taxon's first and last find in each section.
num::TarrayDD events(int taxa, int sections) {
    const Tmyarray arr = basin(taxa, sections);
    num::TarrayDD levels(sections, 2 * taxa);
    for (int row = 1; row <= arr.numrows; ++row)
        for (int t = 1; t <= taxa; ++t) {
            // Rows run downwards and levels upwards, so each further find in a section is lower.
            // The odd column is overwritten until it holds the lowest find, the even one keeps the
            // highest. With 80 rows and finds in rows 3 and 10, the levels are 78 and 71: first
            // find 71, last find 78. Two zeros mean that the taxon isn't in the section.
            if (arr.arr[row][t] == 0) continue;
            const auto section = levels[arr.group1nums[row]];
            section[2 * t - 1] = arr.numrows + 1 - row;
            if (section[2 * t] == 0) section[2 * t] = section[2 * t - 1];
        }
    return levels;
}

// One iteration is the whole analysis: the computation and then every grid and table made from its
// result.
void associations(benchmark::State &state, int taxa, int sections, double strays) {
    startQt();
    const Tmyarray arr = basin(taxa, sections, strays);
    unitary::Options options;
    options.skipMaxCliques = state.range(0); // which leaves far more cliques
    for (int s = 1; s <= sections; ++s) options.seclist.push_back(s);
    ResultGrid grid;
    unitary::MarkGrid marks;
    for (auto _ : state) {
        num::Task task;
        // Shared, because the first group of fill functions takes the pointer itself; the others
        // take a plain reference.
        const auto result = std::make_shared<const unitary::Result>(unitary::compute(arr, options, task));
        for (const auto fill :
             {unitary::cooccurfillgrid, unitary::fillvirtualedges, unitary::fillcontrasgrid})
            fill(grid, result);
        for (const auto fill : {unitary::filldiachrongrid, unitary::fillstatsgrid, unitary::longestfillgrid,
                                unitary::fillrealarcsgrid})
            fill(grid, *result);
        unitary::fillcorrtable(grid, *result, arr.group1names);
        unitary::filltaxfreqgrid(grid, *result, {});
        marks.setMarks(unitary::uaTable(*result, arr.colnames, true, false));
        marks.setMarks(unitary::cliqueTable(*result, arr.colnames));
        marks.setMarks(unitary::sectionTable(*result, result->BGL));
        // Overwritten in each iteration, so the report shows the counts of the last one.
        state.counters["cliques"] = result->BGE.size();
        state.counters["contradictions"] = static_cast<double>(result->cliques.contralist.size());
    }
}
// 1000 taxa in 50 sections, without strays. The CPU time is that of the whole process, so work on
// other threads counts too.
BENCHMARK_CAPTURE(associations, clean, 1000, 50, 0)
    ->Arg(false)
    ->Arg(true)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(associations, strays, 500, 30, 0.001)
    ->Arg(false)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime();

void sectionSimilarities(benchmark::State &state) {
    startQt();
    // 6000 sections are 240,000 rows and 17,997,000 possible pairs of sections.
    const Tmyarray arr = basin(30, static_cast<int>(state.range(0)));
    ResultGrid grid;
    for (auto _ : state) {
        num::Task task;
        const auto pairs = std::make_shared<const std::vector<unitary::SectionPair>>(
            unitary::sectionSimilarities(arr, task));
        unitary::fillsecsimgrid(grid, pairs, arr.group1names);
    }
}
BENCHMARK(sectionSimilarities)->Arg(6000)->Unit(benchmark::kMillisecond);

void rankingScaling(benchmark::State &state) {
    // The argument counts events, two for each taxon: 300 stands for 150 taxa.
    const num::TarrayDD wells = events(static_cast<int>(state.range(0)) / 2, 30);
    for (auto _ : state) {
        num::Task task;
        benchmark::DoNotOptimize(rasc::scale(wells, rasc::rank(wells, {}, task), {}));
    }
}
BENCHMARK(rankingScaling)->Arg(300)->Arg(600)->Unit(benchmark::kMillisecond);

void optimization(benchmark::State &state) {
    const num::TarrayDD levels = events(100, 20);
    for (auto _ : state) {
        // Each iteration builds its own generators, so none goes on from the random state that the
        // last one left.
        num::Task task({num::Random(), num::ClockRandom(1)});
        benchmark::DoNotOptimize(conop::simana(levels, {.trials = 100}, task));
    }
}
BENCHMARK(optimization)->Unit(benchmark::kMillisecond);

void chart(benchmark::State &state) {
    startQt();
    constexpr int levels = 20000;
    std::mt19937 random(1);
    std::normal_distribution<double> normal;
    Tcolumns columns;
    StratChart lines{.toplevel = levels, .panels = {}};
    // Column 0 holds the levels 0 to 19,999, columns 1 to 8 hold noise, and each of these eight
    // gets a panel. `nall` is both the loop counter and the finished length of the column.
    for (int c = 0; c <= 8; ++c) {
        Tcolumn &column = columns.columnlist.emplace_back();
        for (column.nall = 0; column.nall < levels; ++column.nall)
            column.vec.push_back(c ? normal(random) : column.nall);
        if (c) lines.panels.append({"100", "", 0, c, c});
    }
    lines.columns = std::make_shared<const Tcolumns>(columns);
    // Drawing is all that is timed; the columns are shared with the chart beforehand.
    for (auto _ : state)
        benchmark::DoNotOptimize(
            drawpicture({860, 375}, [&](GraphBackend &out) { redrawchart(lines, out); }));
}
BENCHMARK(chart)->Unit(benchmark::kMillisecond);

} // namespace
