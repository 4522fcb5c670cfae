/*
 * Fits a plane to z by least squares, interpolates what is left over and adds the plane back, both
 * at the grid nodes and in the cross-validation. gridSurface leads the way: MovingAverage serves
 * inverse distance, while RadialBasis sets up one system of equations that radialInterpolation
 * solves for splines and kriging alike. Empty arrays in GriddedSurface mean that standard errors
 * or cross-validation were not asked for, and the later steps go by that. Rows of the grid are
 * computed in parallel, each writing only to its own row. Failures are reported through the
 * context.
 */
#include "spatial/surfaces/gridding.h"

#include "numerics/linearalgebra/kernels.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/memory.h"
#include "numerics/parallel.h"
#include "numerics/partcontext.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"

#include <iomanip>
#include <sstream>

namespace spatial {

namespace {

// ---- Inverse distance ----

class MovingAverage {
public:
    MovingAverage(const PointPattern &points, num::Values residuals, int neighbours)
        : residuals(residuals), neighbours(neighbours) {
        for (int k = 1; k <= residuals.size(); ++k) byX.push_back({points[k - 1], k});
        // nearestTo searches by x, so the places must stay in this order; `number` remembers where
        // each point stood, counted from 1 like the residuals.
        std::ranges::sort(byX, {}, [](const Place &place) { return place.at.x; });
    }

    // The mean without point `leftOut`. Of equally near points the first are taken.
    double operator()(const num::Point &at, int leftOut = 0) const {
        const std::vector<Neighbour> nearest = nearestTo(at, leftOut);
        // At a point itself the weight 1/d would be infinite, so its own residual is the answer.
        // This relies on the nearest neighbour coming first.
        if (nearest[0].first == 0) return residuals[nearest[0].second];
        double sum = 0, weights = 0;
        for (const auto &[distance, k] : nearest) {
            sum += residuals[k] / distance;
            weights += 1 / distance;
        }
        return sum / weights;
    }

private:
    struct Place {
        num::Point at;
        int number;
    };
    using Neighbour = std::pair<double, int>; // its distance and number

    // Goes left and right until x alone is farther than the neighbours found.
    std::vector<Neighbour> nearestTo(const num::Point &at, int leftOut) const {
        // A point that is left out can't be its own neighbour: with 10 points and 10 neighbours, a
        // node uses 10 and a cross-validation 9.
        const std::size_t count = std::min<std::size_t>(neighbours, byX.size() - (leftOut > 0));
        std::vector<Neighbour> nearest; // a heap
        nearest.reserve(count + 1);
        auto right = std::ranges::lower_bound(byX, at.x, {}, [](const Place &place) { return place.at.x; });
        // `right` is the next place to the right and `left` is one past the next to the left. Each
        // turn takes the one nearer in x, so the gaps in x only grow. If the two neighbours wanted
        // are found at distances 1 and 3, a gap of 3.5 ends the search, as nothing further out can
        // be nearer. A gap of exactly 3 goes on, since that point may tie and have a lower number.
        for (auto left = right; left != byX.begin() || right != byX.end();) {
            const bool goesRight =
                left == byX.begin() || (right != byX.end() && right->at.x - at.x < at.x - left[-1].at.x);
            const Place &place = goesRight ? *right++ : *--left;
            if (nearest.size() == count && std::abs(place.at.x - at.x) > nearest.front().first) break;
            if (place.number == leftOut) continue;
            nearest.emplace_back(distanceBetween(at, place.at), place.number);
            std::ranges::push_heap(nearest);
            if (nearest.size() <= count) continue;
            // The top of the heap is the farthest neighbour and, among equals, the one with the
            // highest number, so that one goes.
            std::ranges::pop_heap(nearest);
            nearest.pop_back();
        }
        std::ranges::sort_heap(nearest);
        return nearest;
    }

    std::vector<Place> byX;
    num::Values residuals;
    int neighbours;
};

void movingaverage(const MovingAverage &average, const PointPattern &points, GriddedSurface &surface,
                   num::Context &context) {
    const MapGrid &grid = surface.grid;
    num::inParallel(grid.rows, context, [&](int i) {
        for (int j = 1; j <= grid.columns; ++j) surface.grd[i][j] = average({grid.x(j), grid.y(i)});
    });
    // Does nothing without cross-validation, as arrzjack is then empty.
    num::inParallel(surface.arrzjack.size(), context,
                    [&](int k) { surface.arrzjack[k] = average(points[k - 1], k); });
}

// ---- Splines and kriging ----

// A function of the distance to each point, then 1, and for splines x and y.
class RadialBasis {
public:
    // Keeps references to the points and the options, so both must outlive it.
    RadialBasis(const PointPattern &points, const PatternBox &extent, const GriddingOptions &options)
        : points(points), centre(extent.centre()), unit(extent.width()), options(options) {}

    bool kriging() const { return options.method == GriddingMethod::Kriging; }
    int size() const { return static_cast<int>(points.size()) + (kriging() ? 1 : 3); }

    void evaluate(const num::Point &at, num::MutableValues values) const {
        int k = 0;
        for (const num::Point &point : points) values[++k] = radial(distanceBetween(at, point));
        values[++k] = 1;
        if (kriging()) return;
        // Centred and scaled so that map coordinates don't dwarf the other columns: with a centre
        // of 500 and a width of 200, x = 600 becomes 0.5.
        values[++k] = (at.x - centre.x) / unit;
        values[++k] = (at.y - centre.y) / unit;
    }

    // The interpolation of the points, and the conditions on their weights.
    num::TarrayDD system() const {
        const int n = static_cast<int>(points.size());
        num::TarrayDD a(size(), size());
        for (int i = 1; i <= n; ++i) {
            evaluate(points[i - 1], a[i]);
            // A node that falls on a point still gets radial(0) from evaluate, which is the nugget
            // if the model gives one there.
            a[i][i] = 0; // whatever the nugget
            // Mirrors the columns for 1, x and y into the rows below, which are the conditions on
            // the weights. The corner where they meet stays as it is in a new matrix.
            for (int j = n + 1; j <= size(); ++j) a[j][i] = a[i][j];
        }
        return a;
    }

    // Splines through such points have no single solution.
    bool hasLineOfPoints() const {
        num::TarrayD x, y;
        for (const num::Point &point : points) {
            x.push_back(point.x);
            y.push_back(point.y);
        }
        // On one line, the columns for 1, x and y depend on each other. Kriging has only the 1 and
        // is not affected.
        return !kriging() && num::areOnOneLine(x, y);
    }

    // Two points at one place give equal rows, unless a nugget sets them apart. Rounding can hide that from
    // the elimination.
    const num::Point *placeOfEqualRows() const {
        // With a nugget, two points at one place have 0 on their own diagonal but the nugget
        // across, so their rows differ.
        if (radial(0) != 0) return nullptr;
        for (auto point = points.begin(); point != points.end(); ++point)
            if (std::find(points.begin(), point, *point) != point) return &*point;
        return nullptr;
    }

private:
    double radial(double distance) const {
        if (kriging()) return options.model.semimodel(distance);
        const double r = distance / unit;
        // The multiquadric is the scaled distance itself, the thin plate r² log r. Zero is handled
        // apart because 0 times log 0 is not a number.
        return options.method == GriddingMethod::Multiquadric || r == 0 ? r : r * r * std::log(r);
    }

    const PointPattern &points;
    num::Point centre;
    double unit;
    const GriddingOptions &options;
};

// Puts below the diagonal what g' a g multiplies g_i g_j with.
void foldAtDiagonal(num::TarrayDD &a) {
    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j < i; ++j) a[i][j] += a[j][i];
}

// The square root of g' a g for each row g of the nodes.
void krigingErrors(const num::TarrayDD &folded, const num::TarrayDD &nodes, num::MutableValues errors) {
    constexpr int batch = 16; // so many nodes use a row of the matrix while it is in the cache
    for (int first = 1; first <= nodes.rows(); first += batch)
        for (int k = 1; k <= folded.rows(); ++k)
            for (int j = first; j < first + batch && j <= nodes.rows(); ++j)
                errors[j] += nodes[j][k] * num::dot(folded[k].begin(), nodes[j].begin(), k);
    // Without a nugget the sum is exactly 0 at a data point, where rounding can leave it slightly
    // negative.
    for (double &error : errors) error = error > 0 ? std::sqrt(error) : 0;
}

std::string twoPointsAt(const num::Point &place) {
    std::ostringstream text;
    text << std::setprecision(15) << "Two points lie at the same place (x = " << place.x
         << ", y = " << place.y << "): remove one, or use kriging with a nugget";
    return text.str();
}

void radialInterpolation(const RadialBasis &basis, num::Values residuals, GriddedSurface &surface,
                         num::Context &context) {
    constexpr char singular[] = "Error in Gauss - singular matrix";
    if (const num::Point *place = basis.placeOfEqualRows()) return context.fail(twoPointsAt(*place));
    if (basis.hasLineOfPoints()) return context.fail(singular);
    // Gauss turns `inverse` from the system into its inverse and `weights` from the residuals into
    // the solution. The rows of `weights` after the residuals belong to the conditions.
    num::TarrayDD inverse = basis.system(), weights(basis.size(), 1);
    std::copy(residuals.begin(), residuals.end(), weights.data());
    // Taken before the elimination overwrites the matrix. Elements of the inverse shrink as those
    // of the system grow, so the product tested below does not depend on the units of z.
    double kernelSize = 0;
    for (const double value : inverse[1].head(residuals.size()))
        kernelSize = std::max(kernelSize, std::abs(value));
    // The elimination reports to a context of its own, so that for kriging its message can give
    // way to advice on the nugget.
    num::PartContext solving(context);
    if (!num::Gauss(inverse, weights, solving))
        return context.fail(basis.kriging()
                                ? "The equations of this model can't be solved: set a larger nugget"
                                : solving.message());

    for (int k = 1; k <= surface.arrzjack.size(); ++k) {
        // The system without this point is singular, as when the others lie on one line.
        if (std::abs(inverse[k][k]) * kernelSize < 1e-10) return context.fail(singular);
        // The estimate without point k, with no smaller system to solve: a residual of 2, a weight
        // of 0.5 and a diagonal element of 0.25 give 2 - 0.5 / 0.25 = 0.
        surface.arrzjack[k] = residuals[k] - weights[k][1] / inverse[k][k];
    }

    const MapGrid &grid = surface.grid;
    foldAtDiagonal(inverse);
    num::inParallel(grid.rows, context, [&](int i) {
        // Holds the basis at a whole row of nodes, because krigingErrors works through them
        // together.
        num::TarrayDD nodes(grid.columns, basis.size());
        for (int j = 1; j <= grid.columns; ++j) {
            basis.evaluate({grid.x(j), grid.y(i)}, nodes[j]);
            surface.grd[i][j] = num::dot(nodes[j].begin(), weights.data(), basis.size());
        }
        if (!surface.varians.empty()) krigingErrors(inverse, nodes, surface.varians[i]);
    });
}

// Whether the surface between the points leaves the range of z by more than half of it.
bool overshoots(const GriddedSurface &surface, const PointPattern &points, num::Values z) {
    const PointPattern hull = hullOf(points);
    const num::Interval range = num::rangeOf(z);
    // For z from 10 to 20 this is 5, so values below 5 or above 25 count. Only those are tested
    // against the hull, and nodes outside it are ignored.
    const double most = (range.upper - range.lower) / 2;
    const MapGrid &grid = surface.grid;
    for (int i = 1; i <= grid.rows; ++i)
        for (int j = 1; j <= grid.columns; ++j)
            if (const double value = surface.grd[i][j];
                value < range.lower - most || value > range.upper + most)
                if (num::insideconvex(hull, grid.x(j), grid.y(i))) return true;
    return false;
}

} // namespace

TrendPlane::TrendPlane(const PointPattern &points, num::Values z) : mean(num::mean(z)) {
    num::Point shift; // from the first point, which spares the digits of map coordinates
    for (const num::Point &point : points) {
        shift.x += (point.x - points[0].x) / z.size();
        shift.y += (point.y - points[0].y) / z.size();
    }
    centre = {points[0].x + shift.x, points[0].y + shift.y};

    double xx = 0, xy = 0, yy = 0, xz = 0, yz = 0;
    for (int k = 1; k <= z.size(); ++k) {
        const double x = points[k - 1].x - centre.x, y = points[k - 1].y - centre.y;
        xx += x * x;
        xy += x * y;
        yy += y * y;
        xz += x * (z[k] - mean);
        yz += y * (z[k] - mean);
    }
    const double determinant = xx * yy - xy * xy;
    // For points on one line xy² equals xx * yy, so only rounding is left: (0, 0), (1, 2), (2, 4)
    // give 2 * 8 - 4² = 0. The limit is relative to fit any scale, and also catches level and
    // upright lines, where both sides are 0. The slopes then stay 0.
    if (determinant <= 1e-13 * xx * yy) return;
    slopeX = (yy * xz - xy * yz) / determinant;
    slopeY = (xx * yz - xy * xz) / determinant;
}

num::TarrayD TrendPlane::residuals(const PointPattern &points, num::Values z) const {
    num::TarrayD rest(z);
    for (int k = 1; k <= z.size(); ++k) rest[k] -= (*this)(points[k - 1]);
    return rest;
}

num::Semivariogram residualSemivariogram(const PointPattern &points, num::Values z, int numbins,
                                         num::Context &context) {
    const num::TarrayD residuals = TrendPlane(points, z).residuals(points, z);
    // The two points farthest apart are corners of the hull, so comparing the corners is enough.
    double largest = 0;
    const PointPattern hull = hullOf(points);
    for (const num::Point &a : hull)
        for (const num::Point &b : hull) largest = std::max(largest, distanceBetween(a, b));

    constexpr int rows = 256; // of the triangle of pairs, summed by one thread
    // One part for each block of rows: 600 points make 599 / 256 + 1 = 3, for the blocks that
    // start at 1, 257 and 513. As each block adds only to its own part, no locking is needed.
    std::vector<num::VariogramClasses> parts((points.size() - 1) / rows + 1, {largest, numbins});
    num::inParallelBlocks(z.size(), rows, context, [&](int first, int last) {
        num::VariogramClasses &classes = parts[(first - 1) / rows];
        for (int i = first; i <= last; ++i)
            for (int j = 1; j < i; ++j) {
                const double difference = residuals[i] - residuals[j];
                classes.add(distanceBetween(points[i - 1], points[j - 1]), 0.5 * difference * difference);
            }
    });
    // Added up in a fixed order, so rounding does not depend on which thread finishes first.
    for (std::size_t part = 1; part < parts.size(); ++part) parts[0].add(parts[part]);
    return parts[0].means();
}

bool checkMatrix(int points, GriddingMethod method, num::Context &context) {
    // Inverse distance keeps no matrix and passes with any number of points.
    return method == GriddingMethod::InverseDistance || num::checkMemory(2 * std::pow(points, 2), context);
}

GriddedSurface gridSurface(const PointPattern &points, num::Values z, const GriddingOptions &options,
                           num::Context &context) {
    if (!checkMatrix(z.size(), options.method, context)) return {};
    const MapGrid grid{boundgridding(points), options.rows, options.columns};
    GriddedSurface surface{grid, num::TarrayDD(grid.rows, grid.columns), {}, {}};
    // Copied while grd is still untouched, as krigingErrors adds to what is there.
    if (options.method == GriddingMethod::Kriging) surface.varians = surface.grd;
    if (options.crossValidate) surface.arrzjack.resize(z.size());

    const TrendPlane trend(points, z);
    const num::TarrayD residuals = trend.residuals(points, z);
    if (options.method == GriddingMethod::InverseDistance)
        movingaverage({points, residuals, options.neighbours}, points, surface, context);
    else
        radialInterpolation({points, grid.extent, options}, residuals, surface, context);

    for (int i = 1; i <= grid.rows; ++i)
        for (int j = 1; j <= grid.columns; ++j) surface.grd[i][j] += trend({grid.x(j), grid.y(i)});
    // Comes after the plane is back in grd, since the comparison is with z itself and not with the
    // residuals.
    if (options.method == GriddingMethod::Kriging && overshoots(surface, points, z))
        context.notice("The map runs far beyond the data: set a larger nugget");
    for (int k = 1; k <= surface.arrzjack.size(); ++k) {
        surface.arrzjack[k] += trend(points[k - 1]);
        // Values 3, 5, 7 estimated as 4, 5, 5 give (1 + 0 + 4) / 3, about 1.67.
        surface.meanSquaredError += std::pow(z[k] - surface.arrzjack[k], 2) / z.size();
    }
    return surface;
}

} // namespace spatial
