/*
 * Fits a smooth map of the plane that sends each source landmark to its target, and evaluates it.
 * fit solves one linear system whose solution holds a weight for each landmark and an affine part.
 * The image of a point, its derivatives and the growth of area are all computed from these stored
 * coefficients, so fit has to succeed first. deformationgrid samples a fitted spline over a
 * rectangle.
 */
#include "numerics/geometry/thinplate.h"

#include "numerics/linearalgebra/linear.h"

#include <algorithm>
#include <cmath>

namespace num {

namespace {

// r^2 ln r
double kernel(double dx, double dy) {
    const double squared = dx * dx + dy * dy;
    // At r = 0 this is the limit; the formula itself would give 0 times minus infinity, a NaN. The
    // half comes from ln r = ln(r^2) / 2.
    return squared > 0 ? squared * std::log(squared) / 2 : 0;
}

bool areDegenerate(Values x, Values y) {
    for (int i = 1; i <= x.size(); ++i)
        for (int j = 1; j < i; ++j)
            if (x[i] == x[j] && y[i] == y[j]) return true;
    return areOnOneLine(x, y);
}

} // namespace

bool ThinPlateSpline::fit(Values x1, Values y1, Values x2, Values y2, Context &context) {
    if (areDegenerate(x1, y1)) {
        context.fail("Error in Gauss - singular matrix");
        return false;
    }
    const int n = x1.size();
    TarrayDD system(n + 3, n + 3), solution(n + 3, 2);
    for (int i = 1; i <= n; ++i) {
        for (int j = 1; j <= n; ++j) system[i][j] = kernel(x1[i] - x1[j], y1[i] - y1[j]);
        // The last three rows require the weights to sum to zero, also after multiplication by x
        // or by y. Their right sides and the 3 by 3 corner are not assigned and have to start as
        // zeros.
        system[i][n + 1] = system[n + 1][i] = 1;
        system[i][n + 2] = system[n + 2][i] = x1[i];
        system[i][n + 3] = system[n + 3][i] = y1[i];
        solution[i][1] = x2[i];
        solution[i][2] = y2[i];
    }
    if (!Gauss(system, solution, context)) return false;

    const auto row = [&](int i) { return Point{solution[i][1], solution[i][2]}; };
    // The old coefficients are replaced only after the solution has succeeded, so a failed fit
    // leaves the spline as it was.
    landmarks.clear();
    for (int i = 1; i <= n; ++i) landmarks.push_back({{x1[i], y1[i]}, row(i)});
    constant = row(n + 1);
    alongX = row(n + 2);
    alongY = row(n + 3);
    return true;
}

Point ThinPlateSpline::operator()(double x, double y) const {
    Point result{constant.x + alongX.x * x + alongY.x * y, constant.y + alongX.y * x + alongY.y * y};
    for (const auto &[source, weight] : landmarks) {
        const double u = kernel(x - source.x, y - source.y);
        result.x += weight.x * u;
        result.y += weight.y * u;
    }
    return result;
}

ThinPlateSpline::Jacobian ThinPlateSpline::jacobian(double x, double y) const {
    Point byX = alongX, byY = alongY;
    for (const auto &[source, weight] : landmarks) {
        const double dx = x - source.x, dy = y - source.y, squared = dx * dx + dy * dy;
        if (squared == 0) continue;
        // With s = r^2 the kernel is s ln(s) / 2, whose derivative by x is dx (ln s + 1). It tends
        // to 0 at the landmark itself, which is skipped above.
        const double slope = std::log(squared) + 1;
        byX.x += dx * slope * weight.x;
        byX.y += dx * slope * weight.y;
        byY.x += dy * slope * weight.x;
        byY.y += dy * slope * weight.y;
    }
    return {byX, byY};
}

double ThinPlateSpline::expansion(double x, double y) const { return std::abs(jacobian(x, y).determinant()); }

DeformationGrid deformationgrid(const ThinPlateSpline &spline, double xlo, double ylo, double xhi, double yhi,
                                int gridsize) {
    const double width = (xhi - xlo) / (gridsize - 1), height = (yhi - ylo) / (gridsize - 1);
    DeformationGrid grid{Matrix<Point>(gridsize, gridsize), TarrayDD(gridsize, gridsize), HUGE_VAL,
                         -HUGE_VAL};
    for (int i = 1; i <= gridsize; ++i)
        for (int j = 1; j <= gridsize; ++j) {
            const double x = xlo + (i - 1) * width, y = ylo + (j - 1) * height;
            const double expansion = spline.expansion(x + width / 2, y + height / 2);
            grid.nodes[i][j] = spline(x, y);
            grid.expansion[i][j] = expansion;
            grid.smallest = std::min(grid.smallest, expansion);
            grid.largest = std::max(grid.largest, expansion);
        }
    // An affine map has the same expansion everywhere. Differences below a billionth of the
    // largest value are taken for rounding and levelled out.
    if (grid.largest - grid.smallest < 1e-9 * grid.largest) {
        grid.smallest = grid.largest;
        std::fill_n(grid.expansion.data(), gridsize * gridsize, grid.largest);
    }
    return grid;
}

} // namespace num
