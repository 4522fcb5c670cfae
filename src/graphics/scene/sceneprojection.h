// From the scene to the screen and back.
#pragma once

#include "graphics/scene/scene3d.h"
#include "graphics/scene/scenehits.h"

#include <QSize>

#include <algorithm>
#include <array>
#include <limits>
#include <numbers>
#include <optional>

namespace scene3d {

// A projected point: pixels, and 1 / depth, which is linear on the screen. 0: behind the viewer.
struct Corner {
    float x = 0, y = 0, nearness = 0;
};

struct Box {
    static constexpr float infinite = std::numeric_limits<float>::infinity();
    float left = infinite, top = infinite, right = -infinite, bottom = -infinite;

    static Box all() { return {-infinite, -infinite, infinite, infinite}; }
    Box united(const Box &other) const {
        return {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
                std::max(bottom, other.bottom)};
    }
    float diagonal() const { return std::hypot(right - left, bottom - top); }
};

// A value that grows evenly over the screen from `start` at some origin.
struct Slope {
    float start = 0, x = 0, y = 0;
};

// Leaves out the pixels at the ends of a row where one of the values is negative all over the pixel.
template <std::size_t Count>
void narrow(const Corner &origin, const std::array<Slope, Count> &values, int row, int &first, int &last) {
    const float y = static_cast<float>(row) - origin.y;
    const float low = static_cast<float>(first), high = static_cast<float>(last);
    for (const Slope &value : values) {
        const float best = value.start + std::max(value.y * y, value.y * (y + 1));
        const float zero = origin.x - best / value.x;
        if (value.x > 0) first = std::max(first, static_cast<int>(std::clamp(zero - 1, low, high)));
        if (value.x < 0) last = std::min(last, static_cast<int>(std::clamp(zero, low, high)));
    }
}

// The viewer's axes. Positions are relative to the eye.
struct Eye {
    static constexpr float angleOfView = 45;

    QVector3D position, right, down, forward;
    float scale = 1; // pixels for a step to the side at depth 1
    float centreX = 0, centreY = 0;
    float nearPlane = 0;

    Eye() = default;
    Eye(const Camera &camera, QSize pixels) : position(camera.position()) {
        const Camera below{camera.azimuth, camera.elevation - 90, 1};
        down = below.position();
        forward = -Camera{camera.azimuth, camera.elevation, 1}.position();
        right = QVector3D::crossProduct(down, forward);
        const float half = static_cast<float>(std::min(pixels.width(), pixels.height())) / 2;
        scale = half / std::tan(angleOfView / 2 * std::numbers::pi_v<float> / 180);
        centreX = static_cast<float>(pixels.width()) / 2;
        centreY = static_cast<float>(pixels.height() * camera.middle);
        nearPlane = static_cast<float>(camera.distance) / 200;
    }

    float depth(const QVector3D &p) const { return dot(p, forward); }
    Corner project(const QVector3D &p) const {
        const float z = depth(p);
        if (!(z >= nearPlane)) return {};
        return {centreX + scale * dot(p, right) / z, centreY + scale * dot(p, down) / z, 1 / z};
    }
    // The direction through a place on the screen, one step deep.
    QVector3D ray(float x, float y) const {
        return forward + right * ((x - centreX) / scale) + down * ((y - centreY) / scale);
    }
    // Where the line between two points meets the near plane.
    QVector3D cut(const QVector3D &a, const QVector3D &b) const {
        return a + (b - a) * ((nearPlane * 1.0001F - depth(a)) / (depth(b) - depth(a)));
    }
    Box boxOfSphere(const QVector3D &centre, float radius) const {
        const float z = depth(centre);
        const auto limits = [&](float side, float middle) -> std::optional<std::array<float, 2>> {
            const float away = std::hypot(side, z);
            if (away <= radius) return {};
            const float angle = std::atan2(side, z), spread = std::asin(radius / away);
            if (std::abs(angle) + spread > 1.57F) return {};
            return std::array{middle + scale * std::tan(angle - spread),
                              middle + scale * std::tan(angle + spread)};
        };
        const auto x = limits(dot(centre, right), centreX), y = limits(dot(centre, down), centreY);
        return x && y ? Box{(*x)[0], (*y)[0], (*x)[1], (*y)[1]} : Box::all();
    }
};

} // namespace scene3d
