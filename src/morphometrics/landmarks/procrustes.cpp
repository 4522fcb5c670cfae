#include "morphometrics/landmarks/procrustes.h"

#include "document/transform.h"
#include "morphometrics/landmarks.h"
#include "numerics/components/rotation.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/linearalgebra/svd.h"
#include "numerics/statistics/centring.h"
#include "numerics/vectors.h"

#include <cmath>

namespace morphometrics {

using num::MutableValues;
using num::TarrayD;
using num::TarrayDD;
using num::Values;

namespace {

constexpr int maximumIterations = 1000;

double squares(Values a) { return num::dot(a, a); }

void multiply(MutableValues shape, double factor) {
    for (double &x : shape) x *= factor;
}

TarrayD weightedSum(const TarrayDD &shapes, Values weights) {
    TarrayD sum(shapes.columns());
    for (int i = 1; i <= shapes.rows(); ++i) num::addScaled(sum, weights[i], shapes[i]);
    return sum;
}

TarrayD sumOfShapes(const TarrayDD &shapes) { return weightedSum(shapes, TarrayD(shapes.rows(), 1)); }

// ---- The rotation ----

template <int d> TarrayDD crossProduct(Values target, Values shape) {
    double sums[d][d] = {};
    for (int l = 0; l < shape.size(); l += d)
        for (int p = 0; p < d; ++p)
            for (int q = 0; q < d; ++q) sums[p][q] += target[l + p + 1] * shape[l + q + 1];
    TarrayDD result(d, d);
    std::copy_n(&sums[0][0], d * d, result.data());
    return result;
}

// Turns or reflects the shape to lie closest to the target, whose size doesn't matter. Gives the largest
// change of a coordinate.
template <int d> double rotateOnto(Values target, MutableValues shape, num::Context &context) {
    TarrayDD U = crossProduct<d>(target, shape), V;
    TarrayD w;
    if (!num::svdcmp(U, w, V, context)) return 0;
    double H[d][d];
    for (int p = 0; p < d; ++p)
        for (int q = 0; q < d; ++q) H[p][q] = num::dot(V[p + 1], U[q + 1]);

    double moved = 0;
    for (double *point = shape.begin(); point != shape.end(); point += d) {
        double turned[d] = {};
        for (int p = 0; p < d; ++p)
            for (int q = 0; q < d; ++q) turned[q] += point[p] * H[p][q];
        for (int q = 0; q < d; ++q) {
            moved = std::max(moved, std::abs(turned[q] - point[q]));
            point[q] = turned[q];
        }
    }
    return moved;
}

// ---- 2D ----

void RohlfSliceLs2D(TarrayDD &shapes, num::Context &context) {
    constexpr double tolerance = 0.0001;
    const int n = shapes.rows();
    for (int i = 2; i <= n; ++i) rotateOnto<2>(shapes[1], shapes[i], context);
    TarrayD consensus = num::columnMeans(shapes), cumulativeScales(n, 1), scales(n);
    double residual = n * (1 - squares(consensus));

    for (int iteration = 1; iteration <= maximumIterations; ++iteration) {
        for (int i = 1; i <= n; ++i) {
            rotateOnto<2>(consensus, shapes[i], context);
            multiply(shapes[i], cumulativeScales[i]);
        }
        consensus = num::columnMeans(shapes);
        double total = 0;
        for (int i = 1; i <= n; ++i) {
            const double agreement = num::dot(shapes[i], consensus);
            if (!(agreement > 0)) return context.fail("The specimens are too unlike to be fitted");
            scales[i] = std::sqrt(agreement / (squares(shapes[i]) * squares(consensus)));
            multiply(shapes[i], scales[i]);
            cumulativeScales[i] *= scales[i];
            total += scales[i];
        }
        consensus = weightedSum(shapes, scales);
        multiply(consensus, 1 / total);
        const double previous = std::exchange(residual, n * (1 - squares(consensus)));
        if (!(std::abs(previous - residual) > tolerance)) return;
    }
}

// ---- 3D ----

// Turns each shape onto the mean of the others as they stand. Gives the largest change of a coordinate.
double rotationPass(TarrayDD &shapes, num::Context &context) {
    TarrayD sum = sumOfShapes(shapes);
    double moved = 0;
    for (int i = 1; i <= shapes.rows(); ++i) {
        num::addScaled(sum, -1, shapes[i]);
        moved = std::max(moved, rotateOnto<3>(sum, shapes[i], context));
        num::addScaled(sum, 1, shapes[i]);
    }
    return moved;
}

// Repeats a step until the sum of the squared distances of all pairs of shapes has stopped falling.
template <class Step> void whileImproving(TarrayDD &shapes, Step step) {
    constexpr double worthwhile = 0.1;
    double distances = HUGE_VAL, previous = 0;
    do {
        step();
        previous = std::exchange(distances, shapes.rows() * squares(num::allValues(shapes))
                                                - squares(sumOfShapes(shapes)));
    } while (previous - distances >= worthwhile);
}

// Found by power iteration. The shapes have size 1 and mean 0, so that their correlations are their products.
TarrayD firstEigenvector(const TarrayDD &unitShapes) {
    const int n = unitShapes.rows();
    TarrayD e(n, std::sqrt(1.0 / n));
    for (int iteration = 1; iteration <= 100; ++iteration) {
        const TarrayD combined = weightedSum(unitShapes, e);
        TarrayD next(n);
        for (int i = 1; i <= n; ++i) next[i] = num::dot(unitShapes[i], combined);
        multiply(next, 1 / std::sqrt(squares(next)));
        TarrayD change = std::exchange(e, next);
        num::addScaled(change, -1, e);
        if (std::sqrt(squares(change)) < 0.01) break;
    }
    return e;
}

// Keeps the total sum of squares.
void rescale(TarrayDD &shapes) {
    const double total = std::sqrt(squares(num::allValues(shapes)));
    for (int i = 1; i <= shapes.rows(); ++i) multiply(shapes[i], 1 / std::sqrt(squares(shapes[i])));
    const TarrayD e = firstEigenvector(shapes);
    for (int i = 1; i <= shapes.rows(); ++i) multiply(shapes[i], total * e[i]);
}

void procrustes3d(TarrayDD &shapes, num::Context &context) {
    whileImproving(shapes, [&] {
        whileImproving(shapes, [&] { rotationPass(shapes, context); });
        rescale(shapes);
    });
    // What rotation is left follows the order of the rows, and a regression on sorted rows would find it.
    for (int pass = 1; pass <= maximumIterations; ++pass)
        if (rotationPass(shapes, context) <= 1e-10) break;
}

// ---- The whole sample ----

void turnToMajorAxes(MutableValues points, int dimensions) {
    num::Vector<TarrayD> axes;
    for (int a = 1; a <= dimensions; ++a) axes.push_back(landmarkCoordinates(points, dimensions, a));
    if (dimensions == 2)
        num::principalaxes2d(axes[1], axes[2]);
    else
        num::principalaxes3d(axes[1], axes[2], axes[3]);
    for (int j = 0; j < points.size(); ++j) points[j + 1] = axes[j % dimensions + 1][j / dimensions + 1];
}

// A flat shape is never mirrored: it can be turned over.
bool isMirrored(Values shape, Values original) {
    return num::determinant(crossProduct<3>(shape, original)) < -1e-15;
}

double standardise(MutableValues shape, int dimensions) {
    const int landmarks = shape.size() / dimensions;
    double largest = 0;
    for (int axis = 1; axis <= dimensions; ++axis) {
        const double first = shape[axis]; // taken out first, so that coinciding landmarks become exactly 0
        double mean = 0;
        for (int j = axis; j <= shape.size(); j += dimensions) mean += (shape[j] - first) / landmarks;
        for (int j = axis; j <= shape.size(); j += dimensions) {
            shape[j] = (shape[j] - first) - mean;
            largest = std::max(largest, std::abs(shape[j]));
        }
    }
    if (largest == 0) return 0;
    for (double &x : shape) x /= largest; // so that no square overflows
    const double size = std::sqrt(squares(shape));
    multiply(shape, 1 / size);
    return size * largest;
}

void addSizeColumn(Sheet &sheet, int firstrow, const TarrayD &sizes) {
    sheet.insertColumns(firstDataColumn, 1, [](int) { return QString("Size"); });
    for (int i = 1; i <= sizes.size(); ++i)
        sheet.setCell(firstrow + i - 1, firstDataColumn, generalNumber(sizes[i], coordinateDigits));
}

QString objection(const Sheet &sheet, const Tmyarray &selected, const ProcrustesOptions &options) {
    if (selected.numrows < 2 || selected.numcolumns < 2) return "At least 2 rows and columns required";
    if (QString message = unfilledLandmark(selected, options.dimensions); !message.isEmpty()) return message;
    if (options.sizeColumn && !Sheet::fits(sheet.rowCount(), sheet.columnCount() + 1)) return Sheet::tooLarge;
    return missingCoordinate(selected);
}

} // namespace

TarrayD standardiseShapes(TarrayDD &shapes, int dimensions) {
    TarrayD sizes(shapes.rows());
    for (int i = 1; i <= shapes.rows(); ++i) sizes[i] = standardise(shapes[i], dimensions);
    return sizes;
}

bool superimpose(TarrayDD &shapes, int dimensions, bool majorAxis, num::Context &context) {
    const TarrayD first(shapes[1]);
    if (dimensions == 2)
        RohlfSliceLs2D(shapes, context);
    else
        procrustes3d(shapes, context);
    const MutableValues points = num::allValues(shapes);
    if (majorAxis) turnToMajorAxes(points, dimensions);
    if (dimensions == 3 && isMirrored(shapes[1], first))
        for (int z = 3; z <= points.size(); z += 3) points[z] = -points[z];
    return !context.failed();
}

EditResult procrustes(const Sheet &sheet, const Tmyarray &selected, const ProcrustesOptions &options) {
    if (const QString message = objection(sheet, selected, options); !message.isEmpty())
        return EditResult::refused(message);

    TarrayDD shapes = selected.arr;
    const TarrayD sizes = standardiseShapes(shapes, options.dimensions);
    for (int i = 1; i <= sizes.size(); ++i) {
        if (sizes[i] == 0)
            return EditResult::refused("Zero centroid size in row " + selected.rownames[i - 1]);
        if (!std::isfinite(sizes[i])) return EditResult::refused(beyondNumbers);
    }
    if (num::Context context; !superimpose(shapes, options.dimensions, options.majorAxis, context))
        return EditResult::refused(QString::fromStdString(context.message()));
    if (options.keepSize)
        for (int i = 1; i <= sizes.size(); ++i) multiply(shapes[i], sizes[i] / std::sqrt(squares(shapes[i])));

    EditResult result = writeBack(sheet, selected, shapes, coordinateDigits);
    if (result.sheet && options.sizeColumn) addSizeColumn(*result.sheet, selected.firstrow, sizes);
    return result;
}

} // namespace morphometrics
