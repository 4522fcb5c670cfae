// Lines of equal value through gridded values.
#pragma once

#include "graphics/graphmodel.h"
#include "numerics/arrays.h"
#include "numerics/geometry/planegeometry.h"

#include <vector>

enum TMoveLocation { tmlInner, tmlBorder };

// Where a walk round a region above the level crosses from a node outside it to one inside.
// Nodes count from 0: x along the matrix's columns, y from its last row to its first.
struct TMoveRecord {
    TMoveLocation Location; // border: the outer node has no value
    int MoveDir;            // from the outer to the inner node: 0 left, 1 up, 2 right, 3 down
    int MovePosX, MovePosY; // the outer node
    double MoveHeight, DestHeight;

    double CorrectX(double level) const;
    double CorrectY(double level) const;
};
using TContourRing = std::vector<TMoveRecord>;

// The boundaries of all regions strictly above the level. Missing values lie outside the data.
std::vector<TContourRing> tracecontours(const num::TarrayDD &matrix, double level);

struct ContourArea {
    double x1, y1, x2, y2;          // the matrix's cells fill this rectangle, row 1 at y2
    std::vector<num::Point> hull{}; // only what lies inside is drawn; empty: everything
};
struct ContourLine {
    std::vector<double> x, y;
};

// Evenly spaced levels between min and max, both exclusive; a missing min takes both from the values.
std::vector<ContourLine> contourlines(const num::TarrayDD &matrix, const ContourArea &area, int nlevels,
                                      double min = num::missing, double max = num::missing);

// Adds lines of equal value to a graph.
void addcontours(grcontext &g, Argb color, const std::vector<ContourLine> &lines);
void addcontours(grcontext &g, Argb color, const num::TarrayDD &matrix, const ContourArea &area, int nlevels,
                 double min = num::missing, double max = num::missing);
