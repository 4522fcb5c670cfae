#include "morphometrics/landmarks/superimposed.h"

#include "morphometrics/landmarks.h"
#include "morphometrics/landmarks/procrustes.h"
#include "numerics/geometry/fittedshapes.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"

namespace morphometrics {

namespace {

// Bookstein's shape coordinates have two landmarks at the same place in all specimens.
bool hasBaseline(const num::TarrayDD &shapes, int dimensions) {
    int fixed = 0;
    for (int first = 1; first < shapes.columns(); first += dimensions) {
        bool moves = false;
        for (int j = first; j < first + dimensions; ++j) moves = moves || !num::allEqual(shapes.column(j));
        fixed += !moves;
    }
    return fixed >= 2;
}

} // namespace

QString notSuperimposed(const num::TarrayDD &shapes, int dimensions) {
    num::TarrayDD complete = num::columnsFrom(shapes, 1, shapes.columns() / dimensions * dimensions);
    complete = num::rowsInOrder(complete, num::completeRows(complete));
    if (complete.rows() < 2 || hasBaseline(complete, dimensions)) return {};

    double moved = 0;
    for (int axis = 1; axis <= dimensions; ++axis) {
        num::TarrayD centres;
        for (int i = 1; i <= complete.rows(); ++i)
            centres.push_back(num::mean(landmarkCoordinates(complete[i], dimensions, axis)));
        const auto [least, greatest] = num::rangeOf(centres);
        moved = std::max(moved, greatest - least);
    }
    const num::TarrayD sizes = standardiseShapes(complete, dimensions);
    QStringList differences;
    if (moved > 0.02 * num::mean(sizes)) differences.append("position"); // a fit leaves less
    if (!num::areFittedSizes(sizes, complete)) differences.append("size");
    if (differences.isEmpty()) return {};
    return "The specimens differ in " + differences.join(" and ")
         + ", not only in shape. Transform > Landmarks > Procrustes (2D+3D)"
         + (dimensions == 3 ? " with \"3D\"" : "") + " leaves only the shape";
}

} // namespace morphometrics
