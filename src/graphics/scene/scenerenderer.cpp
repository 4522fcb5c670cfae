/*
 * Draws a scene in two stages that both run in parallel. The frame is first filled for this camera
 * and each surface's points are projected, then its blocks are found. After that the image is cut
 * into square tiles, each with samples of its own. Since tiles don't overlap, the threads share
 * the frame for reading and write to separate pixels without a lock.
 */
#include "graphics/scene/scenerenderer.h"

#include "graphics/scene/scenetile.h"
#include "numerics/parallel.h"

namespace scene3d {

namespace {

template <int Quads> void drawTile(const Frame &frame, const QRect &area, const Pixels &image) {
    Tile<Quads> tile(area, frame.eye);
    std::uint32_t owner = Frame::strokeOwner;
    // Owner numbers run on from strokes to shapes in the order of the frame's lists; surfaces
    // bring their own `firstOwner`.
    for (const Stroke &stroke : frame.strokes) tile.drawStroke(stroke, owner++);
    for (const Shape &shape : frame.shapes) tile.drawShape(shape, owner++);
    for (const Surface &surface : frame.surfaces) tile.drawSurface(surface);
    tile.paint(frame, image);
    for (const Label &label : frame.labels) tile.paintLabel(label, image);
}

} // namespace

Renderer::Renderer() : frame(std::make_unique<Frame>()) {}

Renderer::~Renderer() = default;

QImage Renderer::render(const Scene &scene, const Camera &camera, QSize size, qreal pixelRatio,
                        Quality quality) {
    QImage image((QSizeF(size) * pixelRatio).toSize().expandedTo({1, 1}), QImage::Format_RGB32);
    frame->begin(scene, camera, image.size(), static_cast<float>(pixelRatio));
    num::Context unwatched;
    for (Surface &surface : frame->surfaces) {
        constexpr int parts = 64;
        num::inParallel(parts, unwatched,
                        [&](int k) { surface.project(frame->eye, std::size_t(k) - 1, parts); });
        num::inParallel(parts, unwatched, [&](int k) { surface.findBlocks(std::size_t(k) - 1, parts); });
    }

    const Pixels pixels{reinterpret_cast<QRgb *>(image.bits()),
                        image.bytesPerLine() / qsizetype{sizeof(QRgb)}};
    constexpr int side = 64;
    // Rounded up: a width of 130 gives 3 tiles, the last cut to 2 pixels by `intersected`.
    const int across = (image.width() + side - 1) / side, down = (image.height() + side - 1) / side;
    num::inParallel(across * down, unwatched, [&](int k) {
        const QPoint corner((k - 1) % across * side, (k - 1) / across * side);
        const QRect area = QRect(corner, QSize(side, side)).intersected(image.rect());
        if (quality == Quality::Moving)
            drawTile<1>(*frame, area, pixels);
        else
            drawTile<4>(*frame, area, pixels);
    });
    image.setDevicePixelRatio(pixelRatio);
    return image;
}

} // namespace scene3d
