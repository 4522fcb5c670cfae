// One item of a graph. Points and lines are by far the most, so what only other kinds need lies apart.
#pragma once

#include "document/argb.h"
#include "numerics/arrays.h"

#include <QImage>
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

enum class TStrokeDash : std::uint8_t { Solid, Dash, Dot, DashDot, DashDotDot, Custom };

// Never changed once an item has it, so copies of the item share it.
struct grdetail {
    double z1 = 0, z2 = 0; // z1 of a Bubble: the value that selects its colour
    double x1r = 0, x2r = 0, y1r = 0, y2r = 0, z1r = 0, z2r = 0;
    double r = 0;          // radius; rotation of an Ellipse in radians
    double a1 = 0, a2 = 0; // angles of an Arc (radians) or a Sector (degrees); a1 of an Ellipse: sample size
    double fillValue = 0;
    Argb fillColor = 0;
    int symbol = 0; // number of an Image, MatrixMask of a Matrix
    QString text{};
    std::vector<double> pointlistx{}, pointlisty{};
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
