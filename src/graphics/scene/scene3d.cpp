/*
 * Turns angles into the camera's place and the light's direction, and builds surfaces and grids
 * from plain points. The functions share no state: gridMesh returns a new mesh, while addGrid
 * appends to the group it is given.
 */
#include "graphics/scene/scene3d.h"

#include <array>
#include <cmath>
#include <numbers>
#include <utility>

namespace scene3d {

namespace {

constexpr double degree = std::numbers::pi / 180;

bool isFinite(const QVector3D &p) {
    return std::isfinite(p.x()) && std::isfinite(p.y()) && std::isfinite(p.z());
}

} // namespace

QVector3D Camera::position() const {
    // Azimuth -90 and elevation 0 at distance 4 give (0, 0, -4), in front of the scene. Elevation
    // 90 gives (0, -4, 0), above it, since y runs down.
    const double a = azimuth * degree, e = elevation * degree;
    return QVector3D(static_cast<float>(-distance * std::cos(e) * std::cos(a)),
                     static_cast<float>(-distance * std::sin(e)),
                     static_cast<float>(distance * std::cos(e) * std::sin(a)));
}

QVector3D lightFrom(double elevation) {
    // A little from one side, so that faces turned to the left and to the right differ.
    const QVector3D behind(0.5F, 0, 0.866F);
    // Both directions have length 1 and are at right angles, so the result has length 1 too. At
    // 180 the cosine is -1 and the light comes from the front left.
    const double e = elevation * degree;
    return behind * static_cast<float>(std::cos(e)) + QVector3D(0, -1, 0) * static_cast<float>(std::sin(e));
}

Mesh gridMesh(int rows, int columns, std::vector<QVector3D> points, std::vector<float> values) {
    Mesh mesh;
    mesh.points = std::move(points);
    mesh.values = std::move(values);
    const auto cells =
        static_cast<std::size_t>(std::max(0, rows - 1)) * static_cast<std::size_t>(std::max(0, columns - 1));
    mesh.corners.reserve(cells * 6);
    for (int i = 0; i + 1 < rows; ++i)
        for (int j = 0; j + 1 < columns; ++j) {
            // Points are numbered row by row, so `points` needs rows * columns entries. With 3
            // columns the first cell has a = 0 and b = 3 and becomes the triangles 3, 4, 1 and 1,
            // 0, 3. Points that are not finite stay in the list, which keeps these numbers right.
            const auto a = static_cast<std::uint32_t>(i) * static_cast<std::uint32_t>(columns)
                         + static_cast<std::uint32_t>(j);
            const auto b = a + static_cast<std::uint32_t>(columns);
            const std::array quad{a, b, b + 1, a + 1};
            if (std::all_of(quad.begin(), quad.end(),
                            [&](auto corner) { return isFinite(mesh.points[corner]); }))
                mesh.corners.insert(mesh.corners.end(),
                                    {quad[1], quad[2], quad[3], quad[3], quad[0], quad[1]});
        }
    return mesh;
}

// Lines stand on both borders, so 4 cells give 5 lines each way. `cells` must be positive, as it
// is the divisor.
void addGrid(Group &group, QVector3D corner, QVector3D side1, QVector3D side2, int cells, Argb color) {
    for (int k = 0; k <= cells; ++k) {
        const float share = static_cast<float>(k) / static_cast<float>(cells);
        group.lines.push_back({corner + side1 * share, corner + side1 * share + side2, color});
        group.lines.push_back({corner + side2 * share, corner + side2 * share + side1, color});
    }
}

} // namespace scene3d
