#include "graphics/charts/charts.h"
#include "graphics/render/picture.h"

#include <QGuiApplication>

#include <benchmark/benchmark.h>

#include <cmath>
#include <random>

namespace {

void scatter(benchmark::State &state, otype kind) {
    std::mt19937 random(1);
    std::normal_distribution<double> normal;
    grcontext g;
    for (int i = 0; i < 100'000; ++i) addpoint(g, kind, 2, 0xFF0000FF, normal(random), normal(random));
    autoscale(g, true, true);
    for (auto _ : state) benchmark::DoNotOptimize(drawpicture(g));
}
BENCHMARK_CAPTURE(scatter, dots, otype::Dot)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(scatter, stars, otype::Star)->Unit(benchmark::kMillisecond);

double wave(int i) { return std::sin(i * 0.0001) + 2 * std::fabs(std::sin(i * 1234.567)); }

void series(benchmark::State &state) {
    num::TarrayD y(1'000'000);
    for (int i = 1; i <= y.size(); ++i) y[i] = wave(i);
    for (auto _ : state) {
        grcontext g;
        addindexline(g, y, 1, black, TStrokeDash::Solid, false);
        autoscale(g, true, true);
        benchmark::DoNotOptimize(drawpicture(g));
    }
}
BENCHMARK(series)->Unit(benchmark::kMillisecond);

void matrix(benchmark::State &state) {
    num::TarrayDD values(1000, 1000);
    for (int i = 1; i <= 1000; ++i)
        for (int j = 1; j <= 1000; ++j) values[i][j] = wave(i * j);
    grcontext g;
    addmatrix(g, values, 0, 0, 0, 1, 1, 0, true);
    g.colorscalemin = -1;
    g.colorscalemax = 1;
    autoscale(g, false, false);
    for (auto _ : state) benchmark::DoNotOptimize(drawpicture(g));
}
BENCHMARK(matrix)->Unit(benchmark::kMillisecond);

} // namespace

int main(int argc, char **argv) {
    const QGuiApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
