// The same jobs in R: peers.R.
#include "document/numbertext.h"
#include "measurements.h"
#include "numerics/distances/similarity.h"
#include "numerics/vectors.h"
#include "ordination/calibration/cabfac.h"
#include "ordination/cca.h"
#include "ordination/discriminant.h"
#include "ordination/matrices.h"
#include "ordination/nmdsform.h"
#include "ordination/pcoa.h"
#include "ordination/pls.h"

#include <QApplication>
#include <QComboBox>
#include <QPushButton>

#include <benchmark/benchmark.h>

#include <cmath>

using namespace ordination;

namespace {

// Noisy counts of species with their optima on two gradients.
num::TarrayDD community(int sites, int species, double noise = 0.5) {
    num::Random random;
    num::TarrayDD counts(sites, species);
    for (int i = 1; i <= sites; ++i) {
        const double x = random.ran1(), y = random.ran1();
        for (int j = 1; j <= species; ++j) {
            // Species j has its optimum at j / species on the first gradient and at the fraction
            // of 0.618 * j on the second: 0.618, 0.236, 0.854 and so on. This scatters the second
            // optima instead of letting them rise with the first.
            const double dx = x - double(j) / species, dy = y - std::fmod(0.618 * j, 1);
            // Without noise the count is 30 at the optimum, 4 at a distance of 0.5 on the first
            // gradient and 0 at a distance of 1. The noise is in the exponent, so it multiplies
            // the count and cannot make it negative.
            counts[i][j] = std::round(30 * std::exp(-8 * dx * dx - 4 * dy * dy + noise * random.gasdev()));
        }
    }
    return counts;
}

num::TarrayDD brayCurtis(const num::TarrayDD &counts, num::Task &task) {
    num::TarrayDD distances;
    num::indexMatrix(num::SimilarityIndex::BrayCurtis, num::MatrixForm::Distance, counts, distances,
                     {task.random(), {}, {}}, task);
    return distances;
}

// Gives the job a new task, with newly made generators, in every iteration, so that neither a
// failure nor used random numbers carry over. Data that should not be timed are prepared before
// the call.
template <class Job> void measure(benchmark::State &state, Job job) {
    for (auto _ : state) {
        num::Task task({num::Random(), num::ClockRandom(1)});
        benchmark::DoNotOptimize(job(task));
    }
}

// From the click on "Compute" to the filled window. The argument is the noise in tenths.
void nmds(benchmark::State &state) {
    // QApplication keeps a reference to argc, which therefore has to be declared first and outlive
    // it.
    int argc = 0;
    const QApplication application(argc, nullptr);
    const num::TarrayDD counts = community(500, 60, state.range(0) / 10.0);
    Sheet sheet(counts.rows(), counts.columns());
    // The matrix counts from 1, the sheet from the first data row and column, hence the + 1 on one
    // side only.
    for (int i = 0; i < counts.rows(); ++i)
        for (int j = 0; j < counts.columns(); ++j)
            sheet.setCell(firstDataRow + i, firstDataColumn + j, generalNumber(counts[i + 1][j + 1], 6));
    Workspace workspace;
    workspace.document.commit(sheet);
    workspace.document.select(Selection::ofRows(sheet, firstDataRow, sheet.rowCount() - 1));

    TnmdsForm window;
    window.execute();
    // Tries every list of the window. A list that cannot be edited ignores a text it does not
    // contain, so the choice takes effect where "Bray-Curtis" is offered.
    for (QComboBox *list : window.findChildren<QComboBox *>()) list->setCurrentText("Bray-Curtis");
    QApplication::processEvents();
    for (auto _ : state) {
        // The click starts the job, and the loop after it handles events until the window has
        // finished, sleeping while there are none. Without it the iteration could end before the
        // result is there.
        for (QPushButton *button : window.findChildren<QPushButton *>())
            if (button->text() == "Compute") button->click();
        while (window.isProcessing()) QApplication::processEvents(QEventLoop::WaitForMoreEvents);
        // Handles what is still queued after the end of the job, such as repainting.
        QApplication::processEvents();
    }
}

void ccaPermutations(benchmark::State &state) {
    const SpeciesAndEnvironment data{measurements(200, 6), community(200, 150), {}, {}};
    // The canonical analysis is repeated in every iteration to get lambda, so its time counts
    // along with the 9999 permutations.
    measure(state, [&](num::Task &task) {
        return testCanonicalAxes(data, analyseCanonically(data, task).lambda, 9999, task);
    });
}

void plsPermutations(benchmark::State &state) {
    const num::TarrayDD data = measurements(200, 60);
    measure(state, [&](num::Task &task) { return analyseBlocks(data, {30, false, 9999}, task); });
}

void cabfacLeaveOneOut(benchmark::State &state) {
    // The rows are scaled once, before the loop, so the time is that of the cross-validation.
    const num::TarrayDD abund = unitRows(community(1000, 60));
    const num::TarrayD env = measurements(1000, 1).column(1);
    measure(state, [&](num::Task &task) { return crossValidate(abund, env, 4, leaveOneOut, task); });
}

void pcoa(benchmark::State &state) {
    const num::TarrayDD counts = community(1000, 60);
    measure(state,
            [&](num::Task &task) { return principalCoordinates(brayCurtis(counts, task), 2, 60, task); });
}

void ldaJackknife(benchmark::State &state) {
    const num::TarrayDD data = measurements(10'000, 50);
    num::TarrayI groups = num::numbersUpTo(data.rows());
    // Deals the rows out to groups 1 to 5 in turn: 4 becomes group 5, 5 becomes group 1. The
    // 10,000 rows give five groups of 2000, and the 5 passed to cva has to match.
    for (int &group : groups) group = group % 5 + 1;
    measure(state, [&](num::Task &task) { return cva(data, groups, 5, task); });
}

// For jobs that may use several threads: wall-clock time decides on the iterations, and the
// processor time is that of the whole process instead of the main thread. The ratio of the two
// shows how many cores were busy.
void onAllCores(benchmark::internal::Benchmark *job) {
    job->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();
}

BENCHMARK(nmds)->Arg(5)->Arg(15)->Apply(onAllCores);
BENCHMARK(ccaPermutations)->Apply(onAllCores);
BENCHMARK(plsPermutations)->Apply(onAllCores);
BENCHMARK(cabfacLeaveOneOut)->Apply(onAllCores);
BENCHMARK(pcoa)->Apply(onAllCores);
BENCHMARK(ldaJackknife)->Apply(onAllCores);

} // namespace
