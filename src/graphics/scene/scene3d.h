// What a 3D view shows. Positions are as a viewer in front of the scene sees them: x to the right,
// y down, z into the depth.
#pragma once

#include "document/argb.h"

#include <QString>
#include <QVector3D>

#include <cstdint>
#include <map>
#include <vector>

namespace scene3d {

// Triangles. The texture colours them by the values of their points: 0 is its first entry, 1 its last.
struct Mesh {
    std::vector<QVector3D> points;
    std::vector<float> values;
    std::vector<std::uint32_t> corners; // three points a triangle
    std::vector<Argb> texture;          // empty: `color`
    Argb color = 0xFFA8A8A8;
    bool lit = true;
};

struct Sphere {
    QVector3D centre;
    float width = 0;
    Argb color = black;
};

// A cylinder when both widths are equal.
struct Cone {
    QVector3D from, to;
    float fromWidth = 0, toWidth = 0;
    Argb color = black;
};

// A line of constant width on the screen.
struct Line {
    QVector3D from, to;
    Argb color = black;
    float width = 1; // pixels
};

// Text that faces the viewer. Where texts would cover each other, the first one is drawn.
struct Text {
    QString text;
    QVector3D position; // its middle, or its edge when it stands off to a side
    float size = 0;     // of the font
    QVector3D side{};
    QVector3D along{}; // runs parallel to this; horizontal without
    Argb color = black;
};

struct Group {
    bool visible = true;
    QVector3D stretch{1, 1, 1}; // of all positions
    float size = 1;             // of the widths of spheres and cones
    std::vector<Mesh> meshes;
    std::vector<Sphere> spheres;
    std::vector<Cone> cones;
    std::vector<Line> lines;
    std::vector<Text> texts;
};

struct Scene {
    std::map<QString, Group> groups;
    Argb background = white;
    QVector3D light{0, -1, 0}; // points to where the light comes from
};

// Stands on a sphere around the origin and looks at it. Angles in degrees; azimuth -90 is in front.
struct Camera {
    double azimuth = -90;
    double elevation = 20;
    double distance = 4;
    double middle = 0.5; // where the origin stands in the picture's height; 0 at the top

    QVector3D position() const;
};

// The light's direction for an elevation of 0 (from behind) over 90 (from the zenith) to 180 (from the
// front).
QVector3D lightFrom(double elevation);

// A surface through rows x columns points given row by row. Cells with a corner that is not finite are left
// out.
Mesh gridMesh(int rows, int columns, std::vector<QVector3D> points, std::vector<float> values);

// A rectangle of grid lines that begins at `corner`, with `cells` cells along each side.
void addGrid(Group &group, QVector3D corner, QVector3D side1, QVector3D side2, int cells, Argb color);

} // namespace scene3d
