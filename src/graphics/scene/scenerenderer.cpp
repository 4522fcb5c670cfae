#include "graphics/scene/scenerenderer.h"

#include "graphics/scene/scenetile.h"

#include <atomic>

namespace scene3d {

namespace {

template <int Quads> void drawTile(const Frame &frame, const QRect &area, const Pixels &image) {
    Tile<Quads> tile(area, frame.eye);
    std::uint32_t owner = Frame::strokeOwner;
    for (const Stroke &stroke : frame.strokes) tile.drawStroke(stroke, owner++);
    for (const Shape &shape : frame.shapes) tile.drawShape(shape, owner++);
    for (const Surface &surface : frame.surfaces) tile.drawSurface(surface);
    tile.paint(frame, image);
    for (const Label &label : frame.labels) tile.paintLabel(label, image);
}

} // namespace

Renderer::Renderer() : frame(std::make_unique<Frame>()) {}

Renderer::~Renderer() = default;

void Renderer::parallel(int count, const std::function<void(int)> &body) {
    std::atomic<int> next = 0;
    const auto work = [&] {
        for (int k = next++; k < count; k = next++) body(k);
    };
    for (int k = 1; k < std::min(count, pool.maxThreadCount()); ++k) pool.start(work);
    work();
    pool.waitForDone();
}

QImage Renderer::render(const Scene &scene, const Camera &camera, QSize size, qreal pixelRatio,
                        Quality quality) {
    QImage image((QSizeF(size) * pixelRatio).toSize().expandedTo({1, 1}), QImage::Format_RGB32);
    frame->begin(scene, camera, image.size(), static_cast<float>(pixelRatio));
    for (Surface &surface : frame->surfaces) {
        constexpr int parts = 64;
        parallel(parts,
                 [&](int part) { surface.project(frame->eye, static_cast<std::size_t>(part), parts); });
        parallel(parts, [&](int part) { surface.findBlocks(static_cast<std::size_t>(part), parts); });
    }

    const Pixels pixels{reinterpret_cast<QRgb *>(image.bits()),
                        image.bytesPerLine() / qsizetype{sizeof(QRgb)}};
    constexpr int side = 64;
    const int across = (image.width() + side - 1) / side, down = (image.height() + side - 1) / side;
    parallel(across * down, [&](int k) {
        const QRect area = QRect(k % across * side, k / across * side, side, side).intersected(image.rect());
        if (quality == Quality::Moving)
            drawTile<1>(*frame, area, pixels);
        else
            drawTile<4>(*frame, area, pixels);
    });
    image.setDevicePixelRatio(pixelRatio);
    return image;
}

} // namespace scene3d
