// One picture in the making: what the scene's groups hold, projected, and the colours it has.
#pragma once

#include "graphics/scene/sceneprojection.h"

#include <QImage>
#include <QPolygonF>

namespace scene3d {

inline QVector3D toVector(Argb color) {
    return {static_cast<float>(qRed(color)), static_cast<float>(qGreen(color)),
            static_cast<float>(qBlue(color))};
}

inline QRgb toRgb(const QVector3D &color) {
    const auto channel = [](float value) { return static_cast<int>(std::clamp(value + 0.5F, 0.0F, 255.0F)); };
    return qRgb(channel(color.x()), channel(color.y()), channel(color.z()));
}

struct Surface {
    static constexpr std::size_t blockLength = 32; // triangles that share a bounding box

    const Mesh *mesh = nullptr;
    QVector3D stretch;
    std::uint32_t firstOwner = 0;
    std::vector<Corner> corners;
    std::vector<Box> blocks;

    std::size_t triangles() const { return mesh->corners.size() / 3; }
    QVector3D point(std::uint32_t corner, const Eye &eye) const {
        return mesh->points[corner] * stretch - eye.position;
    }
    // One of several equal parts of the work.
    void project(const Eye &eye, std::size_t part, std::size_t parts);
    void findBlocks(std::size_t part, std::size_t parts);
};

struct Shape : Solid {
    Box box;
    float nearest = 0; // nearness of its nearest point, or more
    Corner middle;
    std::array<Slope, 2> band; // along a cone
    Argb color = black;
    bool isSphere = false;
};

struct Stroke {
    Corner from, to;
    float halfWidth = 0;
    Argb color = black;
};

struct Label {
    QPolygonF outline;
    QImage mask;
    QPoint place;
    float nearness = 0;
    Argb color = black;
};

struct Frame {
    Eye eye;
    QSize pixels;
    std::vector<Surface> surfaces;
    std::vector<Shape> shapes; // the nearest first
    std::vector<Stroke> strokes;
    std::vector<Label> labels;
    QVector3D light;
    QVector3D background;

    // Owners of samples: 0 the background, then strokes, shapes and the triangles of each surface.
    static constexpr std::uint32_t strokeOwner = 1;
    std::uint32_t shapeOwner = 1, surfaceOwner = 1;

    // Sets all but the projected points of the surfaces.
    void begin(const Scene &scene, const Camera &camera, QSize pixels, float pixelRatio);
    QVector3D color(std::uint32_t owner, const QVector3D &ray) const;

private:
    void addSphere(const Group &group, const Sphere &sphere);
    void addCone(const Group &group, const Cone &cone);
    void addStroke(const Group &group, const Line &line, float pixelRatio);
    void addLabel(const Group &group, const Text &text);
    QVector3D surfaceColor(const Surface &surface, std::uint32_t triangle, const QVector3D &ray) const;
};

} // namespace scene3d
