/*
 * Times the drawing of large charts, as pictures in memory and as SVG and PDF output. Each job
 * fills a grcontext, sets its scale and then draws it repeatedly; series alone also builds the
 * context inside the time. Automatic scaling has to follow the data, from which it takes its
 * range, while the zoomed pie sets its limits by hand. Main creates the one QGuiApplication before
 * any benchmark runs, because Qt needs it for fonts.
 */
#include "graphics/charts/charts.h"
#include "graphics/render/drawgraph.h"
#include "graphics/render/pdfbackend.h"
#include "graphics/render/picture.h"
#include "graphics/render/svgbackend.h"
#include "graphics/viewport.h"

#include <QGuiApplication>

#include <benchmark/benchmark.h>

#include <cmath>
#include <random>

namespace {

void scatter(benchmark::State &state, otype kind) {
    // The fixed seed gives dots and stars the same cloud, so their times differ by the symbol
    // alone.
    std::mt19937 random(1);
    std::normal_distribution<double> normal;
    grcontext g;
    for (int i = 0; i < 100'000; ++i)
        addpoint(g, Layer::Over, 0xFF0000FF, normal(random), normal(random), kind);
    autoscale(g);
    for (auto _ : state) benchmark::DoNotOptimize(drawpicture(g));
}
BENCHMARK_CAPTURE(scatter, dots, otype::Dot)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(scatter, stars, otype::Star)->Unit(benchmark::kMillisecond);

template <class File> void save(benchmark::State &state, grcontext &g) {
    for (auto _ : state) {
        // Finishing ends a file, so each iteration needs a new one. Measuring the text edges is
        // thereby part of the time.
        File file(textedges(g));
        drawgraph(g, file);
        benchmark::DoNotOptimize(file.finished());
    }
}

template <class File> void saveScatter(benchmark::State &state) {
    std::mt19937 random(1);
    std::normal_distribution<double> normal;
    grcontext g;
    for (int i = 0; i < 100'000; ++i) addpoint(g, Layer::Over, blue, normal(random), normal(random));
    autoscale(g);
    save<File>(state, g);
}
BENCHMARK(saveScatter<SvgBackend>)->Unit(benchmark::kMillisecond);
BENCHMARK(saveScatter<PdfBackend>)->Unit(benchmark::kMillisecond);

// As 300 rarefaction curves in steps of one.
template <class File> void saveCurves(benchmark::State &state) {
    grcontext g;
    for (int sample = 1; sample <= 300; ++sample) {
        // The vectors are moved into the polyline below, so each curve needs new ones.
        std::vector<double> x(100'000), y(x.size());
        for (std::size_t i = 0; i < x.size(); ++i) {
            x[i] = static_cast<double>(i);
            // This is (50 + sample) * (1 - exp(-x / 5000)), with expm1 keeping the precision near
            // zero. The first curve reaches about 32 at x = 5,000 and levels off at 51.
            y[i] = (50 + sample) * -std::expm1(-x[i] / 5000);
        }
        addpolyline(g, Layer::Data, black, std::move(x), std::move(y));
    }
    autoscale(g);
    save<File>(state, g);
}
BENCHMARK(saveCurves<SvgBackend>)->Unit(benchmark::kMillisecond);
BENCHMARK(saveCurves<PdfBackend>)->Unit(benchmark::kMillisecond);

void zoomedPie(benchmark::State &state) {
    grcontext g;
    g.axes = g.frame = false;
    for (int i = 0; i < 5; ++i) addsector(g, i % 2 ? red : blue, 72 * i, 72 * (i + 1), 100);
    // An argument of 1 shows -150 to 210 on both axes, 1,000 shows 29.82 to 30.18. The sectors
    // stay the same, so a difference in time comes from the zoom.
    const double half = 180.0 / static_cast<double>(state.range(0));
    setlinearx(g, 30 - half, 30 + half);
    setlineary(g, 30 - half, 30 + half);
    for (auto _ : state) benchmark::DoNotOptimize(drawpicture(g));
}
BENCHMARK(zoomedPie)->Arg(1)->Arg(1000)->Arg(100'000)->Unit(benchmark::kMillisecond);

// A slow wave with a jagged one on top, within -1 and 3. Neighbouring values differ widely, so a
// line through them can't be thinned by dropping points that barely move.
double wave(int i) { return std::sin(i * 0.0001) + 2 * std::fabs(std::sin(i * 1234.567)); }

void series(benchmark::State &state) {
    num::TarrayD y(1'000'000);
    for (int i = 1; i <= y.size(); ++i) y[i] = wave(i);
    for (auto _ : state) {
        grcontext g;
        addindexline(g, black, y);
        autoscale(g);
        benchmark::DoNotOptimize(drawpicture(g));
    }
}
BENCHMARK(series)->Unit(benchmark::kMillisecond);

void matrix(benchmark::State &state) {
    num::TarrayDD values(1000, 1000);
    // The product i * j is at most a million and fits an int.
    for (int i = 1; i <= 1000; ++i)
        for (int j = 1; j <= 1000; ++j) values[i][j] = wave(i * j);
    grcontext g;
    addmatrix(g, 0, 0, 1, 1, values, true);
    g.colorscalemin = -1;
    g.colorscalemax = 1;
    autoscale(g, Rounded::None);
    for (auto _ : state) benchmark::DoNotOptimize(drawpicture(g));
}
BENCHMARK(matrix)->Unit(benchmark::kMillisecond);

} // namespace

int main(int argc, char **argv) {
    const QGuiApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
