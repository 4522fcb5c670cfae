// Draws a 3D scene into an image, on all cores and without a graphics card.
#pragma once

#include "graphics/scene/scene3d.h"

#include <QImage>

#include <memory>

namespace scene3d {

struct Frame;

enum class Quality { Moving, Still }; // 4 or 16 samples a pixel

class Renderer {
public:
    Renderer();
    ~Renderer();

    // `size` in logical pixels; the image has size x pixelRatio of its own.
    QImage render(const Scene &scene, const Camera &camera, QSize size, qreal pixelRatio, Quality quality);

private:
    std::unique_ptr<Frame> frame; // kept for its memory
};

} // namespace scene3d
