// One step of the zoom, to the painted map. The places of the path are in no order, so that it crosses
// itself.
#include "numerics/resampling/random.h"
#include "spatial/maps/webmap.h"

#include <QApplication>
#include <QKeyEvent>

#include <benchmark/benchmark.h>

using namespace spatial;

namespace {

void zoomStep(benchmark::State &state) {
    int argc = 0;
    const QApplication application(argc, nullptr);
    num::Random random;
    MapPath path{{}, 0xFF0000FF, true};
    for (int i = 0; i < state.range(0); ++i)
        path.places.append({40 + 20 * random.ran1(), 30 * random.ran1()});
    WebMap map; // not shown, so it asks for no tiles
    map.resize(800, 600);
    map.setContent({{}, {path}});
    map.grab();
    const auto press = [&map](Qt::Key key) {
        QKeyEvent event(QEvent::KeyPress, key, {});
        QApplication::sendEvent(&map, &event);
    };
    for (int step = 0; step < state.range(1); ++step) press(Qt::Key_Plus);

    for (auto _ : state) {
        press(Qt::Key_Minus);
        press(Qt::Key_Plus);
        benchmark::DoNotOptimize(map.grab());
    }
}
BENCHMARK(zoomStep)->ArgsProduct({{30, 1000}, {0, 2, 4, 14}})->Unit(benchmark::kMillisecond);

} // namespace
