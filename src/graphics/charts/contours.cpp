/*
 * Finds lines of equal value by walking round the regions above a level and interpolating where
 * the walk's neighbours cross it. Tracer marks the cells of a doubled grid as wall or free and
 * gives one ring of crossings for each boundary. contourlines does this for each level, scales the
 * crossings to the area and hands them to one LineBuilder, which cuts the rings at missing values
 * and at the hull. The lines then go to the graph as polylines.
 */
#include "graphics/charts/contours.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>

namespace {

// Indexed by direction: 0 left, 1 up, 2 right, 3 down. Adding 1 modulo 4 turns clockwise, adding 3
// turns back, and the walk relies on this order.
constexpr int stepX[] = {-1, 0, 1, 0};
constexpr int stepY[] = {0, 1, 0, -1};

bool known(double value) { return !num::isMissing(value) && std::isfinite(value); }

// Follows the regions' boundaries on a grid where each node is a block of two by two cells, with one
// more node all round: so there is always room to walk between two regions.
class Tracer {
public:
    Tracer(const num::TarrayDD &matrix, double level)
        : matrix(matrix),
          level(level),
          nx(matrix.columns()),
          ny(matrix.rows()),
          cells(static_cast<std::size_t>(2 * nx + 4) * static_cast<std::size_t>(2 * ny + 4)) {
        for (int a = 0; a < 2 * nx + 4; ++a)
            for (int b = 0; b < 2 * ny + 4; ++b) {
                // Halving maps cells 2 and 3 to node 0, and cells 0 and 1 to node -1, which is the
                // margin. The margin has no value, so it is always free.
                const double z = value(a / 2 - 1, b / 2 - 1);
                cell(a, b) = known(z) && z > level ? Wall : Free;
            }
    }

    std::vector<TContourRing> rings() {
        std::vector<TContourRing> result;
        for (int a = 0; a < 2 * nx + 4; ++a)
            for (int b = 1; b < 2 * ny + 4; ++b) {
                // A wall with a free cell below it starts a boundary. Cells that a walk has passed
                // are Visited and no longer Free, so they start no second walk along it.
                if (cell(a, b) != Wall || cell(a, b - 1) != Free) continue;
                TContourRing ring = walk(a, b - 1);
                // A walk that starts with a wall on its left as well ends at once with one
                // crossing. This happens in the corner of a hole; as nodes are two cells wide, the
                // next column starts the full walk.
                if (ring.size() > 1) result.push_back(std::move(ring));
            }
        return result;
    }

private:
    enum Cell : char { Visited, Wall, Free };

    Cell &cell(int a, int b) {
        return cells[static_cast<std::size_t>(a) * static_cast<std::size_t>(2 * ny + 4)
                     + static_cast<std::size_t>(b)];
    }
    double value(int i, int j) const {
        // Nodes outside the matrix read as missing, so callers may ask for the margin.
        if (i < 0 || i >= nx || j < 0 || j >= ny) return num::missing;
        // Node rows count upwards from 0 and matrix rows downwards from 1: with ny = 3, j = 0 is
        // row 3 and j = 2 is row 1.
        return matrix[ny - j][i + 1];
    }
    TMoveRecord crossing(int a, int b, int direction) const {
        const int i = a / 2 - 1;
        const int j = b / 2 - 1;
        const double outer = value(i, j);
        const bool inner = known(outer);
        // Without a value at the outer node its height is set to the level, so the interpolation
        // gives the outer node itself.
        return {inner ? tmlInner : tmlBorder,
                direction,
                i,
                j,
                inner ? outer : level,
                value(i + stepX[direction], j + stepY[direction])};
    }

    // Keeps the region on the clockwise side until it is back at its first cell.
    TContourRing walk(const int startA, const int startB) {
        TContourRing ring{crossing(startA, startB, 1)};
        int a = startA;
        int b = startB;
        // Down, so that the first turn below makes the walk try left first.
        int direction = 3;
        for (;;) {
            // Tries the clockwise side first. While a wall is there, the loop records the crossing
            // and turns back by one step, so the walk hugs the region.
            direction = (direction + 1) % 4;
            while (cell(a + stepX[direction], b + stepY[direction]) == Wall) {
                // Back at the start with a wall ahead, the ring is complete. Its first crossing
                // was recorded before the loop and is not added again.
                if (a == startA && b == startB) return ring;
                ring.push_back(crossing(a, b, direction));
                direction = (direction + 3) % 4;
            }
            a += stepX[direction];
            b += stepY[direction];
            cell(a, b) = Visited;
        }
    }

    const num::TarrayDD &matrix;
    const double level;
    // These must stay declared before `cells`: members are initialised in order of declaration,
    // and its size is computed from them.
    const int nx, ny;
    std::vector<Cell> cells;
};

// Cuts the rings of one call into lines where they leave the data or the hull.
class LineBuilder {
public:
    explicit LineBuilder(const ContourArea &area) : area(area) {}

    void add(double x, double y) {
        if (!num::insideconvex(area.hull, x, y)) return endLine();
        if (x == lastX && y == lastY) return; // most crossings come twice
        line.x.push_back(lastX = x);
        line.y.push_back(lastY = y);
    }
    void endLine() {
        // A single point makes no line and is dropped.
        if (line.x.size() > 1) lines.push_back(std::move(line));
        line = {};
    }

    std::vector<ContourLine> lines;

private:
    const ContourArea &area;
    ContourLine line;
    // NaN equals nothing, so the first point is never taken for a repeat.
    double lastX = std::numeric_limits<double>::quiet_NaN();
    double lastY = std::numeric_limits<double>::quiet_NaN();
};

} // namespace

double TMoveRecord::CorrectX(double level) const {
    // The share of the way from the outer to the inner node: with heights 2 and 8 and level 5 it
    // is 0.5. For known nodes the outer height is at most the level and the inner one above it, so
    // the divisor is positive.
    return MovePosX + stepX[MoveDir] * (level - MoveHeight) / (DestHeight - MoveHeight);
}

double TMoveRecord::CorrectY(double level) const {
    return MovePosY + stepY[MoveDir] * (level - MoveHeight) / (DestHeight - MoveHeight);
}

std::vector<TContourRing> tracecontours(const num::TarrayDD &matrix, double level) {
    return Tracer(matrix, level).rings();
}

std::vector<ContourLine> contourlines(const num::TarrayDD &matrix, const ContourArea &area, int nlevels,
                                      double min, double max) {
    const int rows = matrix.rows();
    const int cols = matrix.columns();
    if (rows < 2 || cols < 2) return {};
    if (num::isMissing(min)) {
        min = std::numeric_limits<double>::infinity();
        max = -min;
        for (int i = 1; i <= rows; ++i)
            for (const double value : matrix[i])
                if (known(value)) {
                    min = std::min(min, value);
                    max = std::max(max, value);
                }
        // Still infinite, which means that no value is known.
        if (min > max) return {};
    }

    LineBuilder builder(area);
    for (int k = 1; k <= nlevels; ++k) {
        // From 0 to 10 with four levels this gives 2, 4, 6 and 8. When all values are equal,
        // nothing lies above the level and no line results.
        const double level = min + k * (max - min) / (nlevels + 1);
        for (TContourRing &ring : tracecontours(matrix, level)) {
            // Repeats the first crossing at the end to close the line.
            ring.push_back(TMoveRecord(ring.front()));
            for (const TMoveRecord &move : ring) {
                if (move.Location == tmlInner)
                    builder.add((move.CorrectX(level) + 0.5) * (area.x2 - area.x1) / cols + area.x1,
                                (move.CorrectY(level) + 0.5) * (area.y2 - area.y1) / rows + area.y1);
                else
                    builder.endLine();
            }
            builder.endLine();
        }
    }
    // A member of a local object is not moved on return by itself.
    return std::move(builder.lines);
}

void addcontours(grcontext &g, Argb color, const std::vector<ContourLine> &lines) {
    for (const ContourLine &line : lines) addpolyline(g, Layer::Over, color, line.x, line.y);
}

void addcontours(grcontext &g, Argb color, const num::TarrayDD &matrix, const ContourArea &area, int nlevels,
                 double min, double max) {
    addcontours(g, color, contourlines(matrix, area, nlevels, min, max));
}
