// One item of a graph. Points and lines are by far the most, so what only other kinds need lies apart.
#pragma once

#include "document/argb.h"
#include "numerics/arrays.h"

#include <QImage>
#include <QPointF>
#include <QString>

#include <cstdint>
#include <memory>
#include <vector>

// The order is that of the graphics basket's files.
// clang-format off
enum class otype : std::uint8_t {
    Line,
    Dot, Cross, Square, Crossx, Triangle, Circle, Diamond, Linesymbol, Bar, Filledsq, Star, Oval,
    Txt, TxtRot, Rec, Sector, Ellipse, Toplabel, Bbitmap, Horibarline, Vertbarline, Bubble,
    Filledtri, Invtri, Fillinvtri, Filldiamond,
    Line3D, Txt3D, Dot3D, Cross3D, Square3D, Crossx3D, Triangle3D, Circle3D, Diamond3D, Linesymbol3D,
    Bar3D, Filledsq3D, Star3D, Oval3D, Filledtri3D, Invtri3D, Fillinvtri3D, Filldiamond3D,
    Polybez, Polygon, Arc, Polyline, PolyCard, Matrix, TxtRight, Image, Colcircle, TxtCenter
};
// clang-format on

// Each is drawn over those before it, and the grid over the ground. The numbers are those of the basket's
// files.
enum class Layer {
    Ground,   // maps, shapes, hulls, and the circles and arcs of a net
    Data,     // lines, bars, points
    Over,     // what bars and lines would hide: points, curves, labels
    Top,      // names of groups and curves
    Edge = 10 // names above the plot area
};

enum class MatrixMask : std::uint8_t { None, Disc, Triangle }; // what is seen of it

enum class TStrokeDash : std::uint8_t {
    Solid,
    Dash,
    Dot,
    DashDot,
    DashDotDot,
    Custom,  // solid, of what a legend doesn't name (render/legenddashes.h)
    LongDash // only in drawings: the basket's files know none beyond Custom
};

// What the fields below mean for each kind of item; lengths are in data units where nothing else is said.
//   point symbols: x1, y1 the point
//   Image: x1, y1 the point; symbol the number of the picture
//   Line, Horibarline, Vertbarline: x1, y1 and x2, y2 the ends
//   Rec: x1, y1 and x2, y2 opposite corners
//   Matrix: x1, y1 and x2, y2 opposite corners; row 1 of matrix is at the top; symbol a MatrixMask
//   Polyline: pointlistx, pointlisty
//   Polygon: the same; fillColor, or if colormapped the colour of fillValue
//   Ellipse: x1, y1 the centre; x2, y2 the semi-axes; r the rotation in radians
//   Ellipse of a sample: a1 its size; x1r, y1r its variances, in place of the semi-axes
//   Arc: r the radius around the origin; a1 to a2 in radians; x1 to y2 for autoscale only
//   Sector: x1r, y1r the centre; r the radius; a1 to a2 in degrees; x1 to y2 for autoscale only
//   Colcircle: x1, y1 the centre; r the radius; the colour of fillValue
//   Bubble: x1, y1 the centre; r the radius; fillColor; if colormapped, r in pixels and the colour of z1
//   Txt: x1r, y1r the point that it names; x1, y1 its place, which moves out of others' way
//   Txt that stays at its point: r the distance in pixels, a1 the direction in radians
//   TxtRight, TxtCenter: x1r, y1r the point that it names
//   TxtRot: x1, y1 where it begins
//   Toplabel: x1 its place; x2 how many there are
//   3D kinds (basket files only): x1r / z1r, y1r / z1r and x2r / z2r, y2r / z2r the ends
//   hull or ellipse of a group (groupshapes.h): group the points
//   line, curve or area of a function (functioncurves.h): logvertices its vertices on logarithmic axes

// Never changed once an item has it, so copies of the item share it.
struct grdetail {
    double z1 = 0, z2 = 0;
    double x1r = 0, x2r = 0, y1r = 0, y2r = 0, z1r = 0, z2r = 0;
    double r = 0;
    double a1 = 0, a2 = 0;
    double fillValue = 0;
    Argb fillColor = 0;
    int symbol = 0;
    QString text{};
    std::vector<double> pointlistx{}, pointlisty{};
    std::vector<QPointF> group{}, logvertices{};
    num::TarrayDD matrix{};
    QImage bitmap{};

    bool operator==(const grdetail &) const = default;
    double span = 0; // of a text: the length of what it names, in data units
};

struct grobject {
    double x1 = 0, y1 = 0, x2 = 0, y2 = 0; // data coordinates
    Argb Color = 0;
    Layer layer = Layer::Ground; // a file may have others, which are not drawn
    otype otyp = otype::Line;
    TStrokeDash style = TStrokeDash::Solid;
    bool visible = false;
    bool colormapped = false;
    bool transparent = false;

    const grdetail &detail() const {
        static const grdetail none;
        return more ? *more : none;
    }
    void setDetail(grdetail detail) { more = std::make_shared<const grdetail>(std::move(detail)); }

private:
    std::shared_ptr<const grdetail> more;
};
