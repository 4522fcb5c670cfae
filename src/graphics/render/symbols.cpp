/*
 * Holds the drawing data of the point symbols in one constant table and hands out the entry for a
 * symbol's kind. An outlined symbol and its filled twin can refer to the same points, and a
 * returned reference stays valid for the whole run.
 */
#include "graphics/render/symbols.h"

#include <array>

namespace {

using Form = SymbolShape::Form;

// With t the triangle's sides are all about 4 long, as 2 * 2 + 3.464 * 3.464 is nearly 16. With a
// the slanted strokes of the star reach 2 from the centre, like its upright ones.
constexpr double t = 1.732, a = 1.414;
constexpr QPointF plus[]{{-2, 0}, {2, 0}, {0, -2}, {0, 2}};
constexpr QPointF x[]{{-2, -2}, {2, 2}, {-2, 2}, {2, -2}};
constexpr QPointF star[]{{-a, -a}, {a, a}, {-a, a}, {a, -a}, {0, -2}, {0, 2}, {-2, 0}, {2, 0}};
constexpr QPointF triangle[]{{0, -t}, {-2, t}, {2, t}};
constexpr QPointF inverted[]{{0, t}, {-2, -t}, {2, -t}};
constexpr QPointF diamond[]{{0, -2}, {-2, 0}, {0, 2}, {2, 0}};

constexpr SymbolShape shapes[]{
    {Form::Circle, true, 2, 2},             // Dot
    {Form::Strokes, false, 0, 0, plus},     // Cross
    {Form::Rectangle, false, 2, 2},         // Square
    {Form::Strokes, false, 0, 0, x},        // Crossx
    {Form::Polygon, false, 0, 0, triangle}, // Triangle
    {Form::Circle, false, 2, 2},            // Circle
    {Form::Polygon, false, 0, 0, diamond},  // Diamond
    {Form::Rectangle, true, 2, 1},          // Linesymbol
    {Form::Rectangle, true, 1, 2},          // Bar
    {Form::Rectangle, true, 2, 2},          // Filledsq
    {Form::Strokes, false, 0, 0, star},     // Star
    {Form::Oval, false, 2, 1},              // Oval
    {Form::Polygon, true, 0, 0, triangle},  // Filledtri
    {Form::Polygon, false, 0, 0, inverted}, // Invtri
    {Form::Polygon, true, 0, 0, inverted},  // Fillinvtri
    {Form::Polygon, true, 0, 0, diamond},   // Filldiamond
};

} // namespace

// Expects a kind that ispointsymbol accepts. Dot to Oval take entries 0 to 11 and Filledtri to
// Filldiamond 12 to 15, so the table has to keep the order of otype.
const SymbolShape &symbolshape(otype pointsymbol) {
    const int index = pointsymbol >= otype::Filledtri
                        ? static_cast<int>(pointsymbol) - static_cast<int>(otype::Filledtri) + 12
                        : static_cast<int>(pointsymbol) - static_cast<int>(otype::Dot);
    return shapes[index];
}
