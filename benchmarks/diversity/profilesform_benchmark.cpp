// "95% confidence" of the profile of 15 million individuals, from the click to the filled window; R's job is
// profileOfMillions.
#include "diversity/profilesform.h"
#include "windowjobs.h"

#include <QApplication>
#include <QCheckBox>

#include <benchmark/benchmark.h>

static void profileOfMillions(benchmark::State &state) {
    int argc = 0;
    const QApplication application(argc, nullptr);
    num::TarrayDD taxa(300, 1);
    for (int i = 1; i <= taxa.rows(); ++i) taxa[i][1] = std::ceil(2.4e6 / i);
    Workspace workspace;
    select(workspace, taxa);

    diversity::TdivfamilyForm window;
    window.execute();
    fill(window);
    for (auto _ : state) {
        window.findChild<QCheckBox *>()->click();
        fill(window);
    }
}
BENCHMARK(profileOfMillions)->Iterations(1)->Unit(benchmark::kSecond)->UseRealTime();
