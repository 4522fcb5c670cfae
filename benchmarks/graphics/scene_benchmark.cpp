/*
 * Renders a wavy surface and a cloud of spheres at 900 x 800. The scenes are built before the
 * clock starts, and one renderer serves all frames of a run, so whatever it keeps between frames
 * is reused. The surface turns under the camera in both qualities; the spheres are seen from the
 * default camera.
 */
#include "graphics/scene/scenerenderer.h"

#include <benchmark/benchmark.h>

#include <cmath>

using namespace scene3d;

namespace {

Scene waves(int side) {
    std::vector<QVector3D> points;
    std::vector<float> heights;
    for (int i = 0; i < side; ++i)
        for (int j = 0; j < side; ++j) {
            const float x = static_cast<float>(i) / static_cast<float>(side) - 0.5F;
            const float z = static_cast<float>(j) / static_cast<float>(side) - 0.5F;
            // The height lies between 0 and 1 and has to be stored first, as the point takes it
            // from the end of the list: 0 becomes y = 10, and 1 becomes y = -10.
            heights.push_back(0.5F + 0.5F * std::sin(20 * std::hypot(x, z)));
            points.emplace_back(40 * x, 10 - 20 * heights.back(), 40 * z);
        }
    Mesh mesh = gridMesh(side, side, points, heights);
    mesh.texture = {0xFF0000FF, 0xFF00FFFF, 0xFF00FF00, 0xFFFFFF00, 0xFFFF0000};
    Scene scene;
    scene.groups["surface"].meshes.push_back(std::move(mesh));
    return scene;
}

// One frame while the user turns the surface, and the finer one when it rests.
void surface(benchmark::State &state, Quality quality) {
    const Scene scene = waves(1001);
    Renderer renderer;
    Camera camera{180, 45, 80};
    for (auto _ : state) {
        // One degree a frame makes each view differ from the one before.
        camera.azimuth += 1;
        benchmark::DoNotOptimize(renderer.render(scene, camera, {900, 800}, 1, quality));
    }
}
BENCHMARK_CAPTURE(surface, moving, Quality::Moving)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(surface, still, Quality::Still)->Unit(benchmark::kMillisecond)->UseRealTime();

void spheres(benchmark::State &state) {
    Scene scene;
    for (int i = 0; i < 10'000; ++i) {
        // x runs from -1 to 0.98 and starts again after 100 spheres, while z climbs steadily from
        // -1 to almost 1.
        const auto x = static_cast<float>(i % 100) / 50 - 1, z = static_cast<float>(i) / 5000 - 1;
        scene.groups["points"].spheres.push_back({{x, std::sin(9 * x * z) / 2, z}, 0.04F, 0xFFD62728});
    }
    Renderer renderer;
    for (auto _ : state) benchmark::DoNotOptimize(renderer.render(scene, {}, {900, 800}, 1, Quality::Moving));
}
BENCHMARK(spheres)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
