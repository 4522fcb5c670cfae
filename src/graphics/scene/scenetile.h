// Decides sample by sample what is nearest to the viewer.
#pragma once

#include "graphics/scene/sceneframe.h"

#include <utility>

namespace scene3d {

// Samples are handled four at a time.
using Floats = float __attribute__((vector_size(16)));
using Owners = std::uint32_t __attribute__((vector_size(16)));
// Four samples side by side. They start with nearness 0, farther than whatever can be drawn, and
// with owner 0.
struct Quad {
    Floats nearness{};
    Owners owner{};
};

// An image that several threads write to.
struct Pixels {
    QRgb *first;
    qsizetype rowLength;
    QRgb *row(int y) const { return first + y * rowLength; }
};

// A square of the image: who owns each sample, then the colour of each pixel.
template <int Quads> class Tile {
public:
    // Keeps a reference to `eye`, which must outlive the tile.
    Tile(QRect area, const Eye &eye)
        : area(area), eye(eye), samples(static_cast<std::size_t>(area.width() * area.height() * Quads)) {
        // Each sample of a pixel has its own row and its own column.
        constexpr int n = Quads == 1 ? 2 : 4;
        for (int i = 0; i < n; ++i)
            for (int j = 0; j < n; ++j) {
                const int k = i * n + j;
                // With n = 2 the samples lie at (0.125, 0.375), (0.625, 0.125), (0.375, 0.875) and
                // (0.875, 0.625): four different columns and four different rows, so that upright
                // and level edges get as many shades as there are samples.
                placeX[k / 4][k % 4] = (static_cast<float>(j) + (static_cast<float>(i) + 0.5F) / n) / n;
                placeY[k / 4][k % 4] =
                    (static_cast<float>(i) + (static_cast<float>(n - 1 - j) + 0.5F) / n) / n;
            }
    }

    // The far sides are one past the last pixel, since a pixel reaches from x to x + 1. An
    // infinite box meets every tile, a default one none.
    bool meets(const Box &box) const {
        return box.left <= static_cast<float>(area.right() + 1)
            && box.right >= static_cast<float>(area.left())
            && box.top <= static_cast<float>(area.bottom() + 1)
            && box.bottom >= static_cast<float>(area.top());
    }

    // Passes over whole blocks whose box misses the tile, so a tile looks only at triangles that
    // may touch it. The last block may be shorter than the others.
    void drawSurface(const Surface &surface) {
        const std::vector<std::uint32_t> &corners = surface.mesh->corners;
        for (std::size_t block = 0; block < surface.blocks.size(); ++block) {
            if (!meets(surface.blocks[block])) continue;
            const std::size_t end = std::min((block + 1) * Surface::blockLength, surface.triangles());
            for (std::size_t k = block * Surface::blockLength; k < end; ++k) {
                const std::uint32_t *corner = &corners[3 * k];
                const Corner &a = surface.corners[corner[0]], &b = surface.corners[corner[1]],
                             &c = surface.corners[corner[2]];
                const auto owner = surface.firstOwner + static_cast<std::uint32_t>(k);
                // Nearness 0 marks a corner behind the near plane, which has no usable place on
                // the screen. A triangle with some such corners is cut first, one with nothing
                // else is dropped.
                if (a.nearness > 0 && b.nearness > 0 && c.nearness > 0)
                    drawTriangle(a, b, c, owner);
                else if (a.nearness > 0 || b.nearness > 0 || c.nearness > 0)
                    drawCut(surface, corner, owner);
            }
        }
    }

    // A stroke is a rectangle around the line, bounded by four values that turn negative outside
    // it: two for its ends, two for its long sides. From (0, 0) to (10, 0) with a half width of 2,
    // `across` is 0.05 and the sides are 1 + 0.5 y and 1 - 0.5 y, which reach zero at y = -2 and y
    // = 2.
    void drawStroke(const Stroke &stroke, std::uint32_t owner) {
        const Corner &a = stroke.from, &b = stroke.to;
        const float x = b.x - a.x, y = b.y - a.y, square = x * x + y * y;
        // Without a length there is no direction, and the divisions below would fail.
        if (!(square > 0)) return;
        const float half = stroke.halfWidth, across = 1 / (std::sqrt(square) * half);
        const Box box{std::min(a.x, b.x) - half, std::min(a.y, b.y) - half, std::max(a.x, b.x) + half,
                      std::max(a.y, b.y) + half};
        const Slope along{0, x / square, y / square};
        const float growth = b.nearness - a.nearness;
        fill(box, a,
             std::array{along, Slope{1, -along.x, -along.y}, Slope{1, -y * across, x * across},
                        Slope{1, y * across, -x * across}},
             {a.nearness, along.x * growth, along.y * growth}, owner);
    }

    // Casts a ray through each sample instead of using triangles, so outlines are round at any
    // size. Only cones have a band that narrows the rows.
    void drawShape(const Shape &shape, std::uint32_t owner) {
        if (!meets(shape.box)) return;
        const QRect pixels = pixelsOf(shape.box);
        for (int y = pixels.top(); y <= pixels.bottom(); ++y) {
            int first = pixels.left(), last = pixels.right();
            if (!shape.isSphere) narrow(shape.middle, shape.band, y, first, last);
            for (int x = first; x <= last; ++x)
                for (int s = 0; s < 4 * Quads; ++s) {
                    Quad &quad = quads(x, y)[s / 4];
                    // Spares the ray where the sample already holds something at least as near as
                    // `nearest`.
                    if (quad.nearness[s % 4] >= shape.nearest) continue;
                    const QVector3D ray = sampleRay(x, y, s);
                    const Hit hit =
                        shape.isSphere ? hitSphere(shape, ray) : hitCone(shape, ray, eye.nearPlane);
                    // The ray is one step deep, so a distance counted in its lengths is a depth,
                    // and its inverse compares directly with the nearness of strokes and
                    // triangles.
                    if (hit.distance > 0 && 1 / hit.distance > quad.nearness[s % 4]) {
                        quad.nearness[s % 4] = 1 / hit.distance;
                        quad.owner[s % 4] = owner;
                    }
                }
        }
    }

    // Averages the colours of a pixel's samples. The colour is worked out anew only where the
    // owner changes from one sample to the next: owners 5, 5, 7, 5 take three calls, and the
    // second sample reuses the colour at the first.
    void paint(const Frame &frame, const Pixels &image) const {
        for (int y = area.top(); y <= area.bottom(); ++y) {
            QRgb *row = image.row(y);
            for (int x = area.left(); x <= area.right(); ++x) {
                const Quad *pixel = quads(x, y);
                QVector3D sum, color;
                std::uint32_t last = 0;
                for (int s = 0; s < 4 * Quads; ++s) {
                    const std::uint32_t owner = pixel[s / 4].owner[s % 4];
                    if (s == 0 || owner != last) color = frame.color(owner, sampleRay(x, y, s));
                    last = owner;
                    sum += color;
                }
                row[x] = toRgb(sum / (4 * Quads));
            }
        }
    }

    // Blends a label over the finished pixels, so it must follow `paint`. It leaves the samples as
    // they are, hence later labels go over earlier ones.
    void paintLabel(const Label &label, const Pixels &image) const {
        const QRect part = QRect(label.place, label.mask.size()).intersected(area);
        const QVector3D color = toVector(label.color);
        // A little tolerance, so that what lies at the label's own depth doesn't hide it.
        const float here = 1.001F * label.nearness;
        for (int y = part.top(); y <= part.bottom(); ++y) {
            QRgb *row = image.row(y);
            const uchar *mask = label.mask.constScanLine(y - label.place.y());
            for (int x = part.left(); x <= part.right(); ++x) {
                const int cover = mask[x - label.place.x()];
                if (cover == 0) continue;
                int seen = 0;
                for (int s = 0; s < 4 * Quads; ++s) seen += quads(x, y)[s / 4].nearness[s % 4] < here;
                // The mask's cover times the share of samples not hidden: with a cover of 255 and
                // 2 of 4 samples seen, the label gets half of the pixel.
                const float share = static_cast<float>(cover * seen) / (255 * 4 * Quads);
                row[x] = toRgb(toVector(row[x]) * (1 - share) + color * share);
            }
        }
    }

private:
    // Quads lie pixel by pixel, row by row, from the tile's own corner. The place must be within
    // `area`; nothing checks it here.
    const Quad *quads(int x, int y) const {
        return &samples[static_cast<std::size_t>(((y - area.top()) * area.width() + x - area.left())
                                                 * Quads)];
    }
    Quad *quads(int x, int y) { return const_cast<Quad *>(std::as_const(*this).quads(x, y)); }

    QVector3D sampleRay(int x, int y, int s) const {
        return eye.ray(static_cast<float>(x) + placeX[s / 4][s % 4],
                       static_cast<float>(y) + placeY[s / 4][s % 4]);
    }
    // Limits before converting, because an infinite float has no int. A box beside the tile would
    // end up as its edge pixels, so callers ask `meets` first.
    QRect pixelsOf(const Box &box) const {
        const auto limit = [](float value, int low, int high) {
            return static_cast<int>(std::clamp(value, static_cast<float>(low), static_cast<float>(high)));
        };
        return QRect(
            QPoint(limit(box.left, area.left(), area.right()), limit(box.top, area.top(), area.bottom())),
            QPoint(limit(box.right, area.left(), area.right()),
                   limit(box.bottom, area.top(), area.bottom())));
    }

    // Corners may run either way round: dividing by the signed `size` makes the shares positive
    // inside in both cases. For (0, 0), (4, 0) and (0, 4), `size` is 16 and `shareB` grows by 0.25
    // a pixel to the right, reaching 1 at b.
    void drawTriangle(const Corner &a, const Corner &b, const Corner &c, std::uint32_t owner) {
        const Box box{std::min({a.x, b.x, c.x}), std::min({a.y, b.y, c.y}), std::max({a.x, b.x, c.x}),
                      std::max({a.y, b.y, c.y})};
        const float bx = b.x - a.x, by = b.y - a.y, cx = c.x - a.x, cy = c.y - a.y;
        const float size = bx * cy - cx * by;
        if (!(std::abs(size) > 1e-12F)) return;

        // The shares of the corners in a point of the triangle.
        const float unit = 1 / size;
        const Slope shareB{0, cy * unit, -cx * unit}, shareC{0, -by * unit, bx * unit};
        const Slope shareA{1, -shareB.x - shareC.x, -shareB.y - shareC.y};
        // Nearness, unlike depth, is linear on the screen, so the shares can mix it directly.
        const float nearB = b.nearness - a.nearness, nearC = c.nearness - a.nearness;
        fill(box, a, std::array{shareA, shareB, shareC},
             {a.nearness, shareB.x * nearB + shareC.x * nearC, shareB.y * nearB + shareC.y * nearC}, owner);
    }

    // Takes the samples where no value of `inside` is negative and nothing nearer has been drawn.
    template <std::size_t Count>
    void fill(const Box &box, const Corner &origin, const std::array<Slope, Count> &inside,
              const Slope &nearness, std::uint32_t owner) {
        if (!meets(box)) return;
        constexpr float slack = 3e-5F; // no gaps between neighbours
        const QRect pixels = pixelsOf(box);
        for (int y = pixels.top(); y <= pixels.bottom(); ++y) {
            int first = pixels.left(), last = pixels.right();
            // Rows of up to five pixels are tested whole. `narrow` may leave `first` beyond
            // `last`, and then the row is skipped.
            if (last - first > 4) narrow(origin, inside, y, first, last);
            Quad *quad = quads(first, y);
            for (int x = first; x <= last; ++x)
                for (int q = 0; q < Quads; ++q, ++quad) {
                    const Floats right = static_cast<float>(x) - origin.x + placeX[q];
                    const Floats down = static_cast<float>(y) - origin.y + placeY[q];
                    const auto at = [&](const Slope &value) {
                        return value.start + right * value.x + down * value.y;
                    };
                    const Floats here = at(nearness);
                    // Only a greater nearness wins, so at equal depth what was drawn first stays:
                    // strokes before shapes before surfaces.
                    auto seen = here > quad->nearness;
                    for (const Slope &value : inside) seen &= at(value) >= -slack;
                    quad->nearness = seen ? here : quad->nearness;
                    quad->owner = seen ? Owners{} + owner : quad->owner;
                }
        }
    }

    // The part of a triangle in front of the near plane: three or four corners.
    void drawCut(const Surface &surface, const std::uint32_t *corners, std::uint32_t owner) {
        // One corner in front gives itself and two cuts, two corners in front give themselves and
        // two cuts, so four places are enough.
        std::array<Corner, 4> part;
        std::size_t count = 0;
        for (std::size_t k = 0; k < 3; ++k) {
            const QVector3D p = surface.point(corners[k], eye),
                            next = surface.point(corners[(k + 1) % 3], eye);
            const bool seen = eye.depth(p) >= eye.nearPlane;
            if (seen) part[count++] = eye.project(p);
            // An edge that crosses the plane adds its crossing right after the corner it leaves,
            // which keeps the corners in order around the outline. `cut` aims slightly beyond the
            // plane, so that rounding doesn't make `project` reject the point.
            if (seen != (eye.depth(next) >= eye.nearPlane)) part[count++] = eye.project(eye.cut(p, next));
        }
        // A fan from the first corner: four corners make the triangles 0 1 2 and 0 2 3, both under
        // the same owner.
        for (std::size_t k = 2; k < count; ++k) drawTriangle(part[0], part[k - 1], part[k], owner);
    }

    QRect area;
    const Eye &eye;
    std::vector<Quad> samples;
    Floats placeX[Quads], placeY[Quads];
};

} // namespace scene3d
