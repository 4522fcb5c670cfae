// Where a ray from the eye (at the origin) meets a sphere or a cone.
#pragma once

#include <QVector3D>

#include <cmath>

namespace scene3d {

struct Hit {
    float distance = 0; // in lengths of the ray; 0: none
    QVector3D normal;   // of any length
};

struct Solid {
    QVector3D from; // centre of a sphere
    QVector3D axis; // unit vector
    float length = 0;
    float radius = 0; // at `from`
    float slope = 0;  // growth of the radius along the axis
};

inline float dot(const QVector3D &a, const QVector3D &b) { return QVector3D::dotProduct(a, b); }

// Qt's own takes short vectors for zero.
inline QVector3D unit(const QVector3D &v) { return v * (1 / std::sqrt(dot(v, v))); }

// All from the ray's point nearest to the solid: seen from the eye, a thin rod would drown in rounding.
inline Hit hitSphere(const Solid &sphere, const QVector3D &ray) {
    const float square = dot(ray, ray);
    const float nearest = dot(sphere.from, ray) / square;
    const QVector3D offset = ray * nearest - sphere.from;
    const float inside = sphere.radius * sphere.radius - dot(offset, offset);
    if (inside < 0) return {};
    const float back = std::sqrt(inside / square);
    return {nearest - back, offset - ray * back};
}

inline Hit hitCone(const Solid &cone, const QVector3D &ray, float nearPlane) {
    const float start = dot(cone.from + cone.axis * (cone.length / 2), ray) / dot(ray, ray);
    const QVector3D offset = ray * start - cone.from;
    const float along = dot(offset, cone.axis), alongStep = dot(ray, cone.axis);
    const QVector3D across = offset - cone.axis * along, acrossStep = ray - cone.axis * alongStep;
    const float radius = cone.radius + cone.slope * along, radiusStep = cone.slope * alongStep;

    Hit hit;
    const auto isNearest = [&](float t) {
        return start + t > nearPlane && (hit.distance == 0 || start + t < hit.distance);
    };

    const float a = dot(acrossStep, acrossStep) - radiusStep * radiusStep;
    const float b = dot(across, acrossStep) - radius * radiusStep;
    const float c = dot(across, across) - radius * radius;
    const float root = b * b - a * c;
    if (root < 0) return {};
    if (a != 0)
        for (const float sign : {-1.0F, 1.0F}) {
            const float t = (sign * std::sqrt(root) - b) / a;
            const float place = along + t * alongStep, width = radius + t * radiusStep;
            if (place >= 0 && place <= cone.length && width >= 0 && isNearest(t))
                hit = {start + t, across + acrossStep * t - cone.axis * (cone.slope * width)};
        }
    if (alongStep != 0)
        for (const float end : {0.0F, cone.length}) {
            const float t = (end - along) / alongStep, width = cone.radius + cone.slope * end;
            if ((across + acrossStep * t).lengthSquared() <= width * width && isNearest(t))
                hit = {start + t, end == 0 ? -cone.axis : cone.axis};
        }
    return hit;
}

} // namespace scene3d
