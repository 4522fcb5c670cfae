// Outlines, hulls, spanning trees and splines of points in the plane.
#include "numerics/geometry/outlines.h"
#include "numerics/geometry/planegeometry.h"
#include "numerics/geometry/spanningtree.h"
#include "numerics/geometry/thinplate.h"
#include "numerics/resampling/random.h"
#include "testdata.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

using namespace num;

namespace {

// R's data set of 272 eruptions, with many equal values.
std::vector<Point> faithful() {
    std::istringstream file(testText("faithful.txt"));
    std::vector<Point> points;
    // Reading inside the condition ends the loop at the first incomplete pair, which is then not
    // stored.
    for (Point p; file >> p.x >> p.y;) points.push_back(p);
    return points;
}

// Splits the points into the separate coordinate arrays that convexhull takes, keeping their
// order, on which the result can depend.
std::vector<Point> hullOf(const std::vector<Point> &points) {
    TarrayD x, y;
    for (const Point &p : points) {
        x.push_back(p.x);
        y.push_back(p.y);
    }
    return convexhull(x, y);
}

TEST(ConvexHull, MatchesR) {
    // Order matters in this comparison: the hull starts at its lowest point, (1.983, 43), and runs
    // counter-clockwise.
    const std::vector<Point> expected{{1.983, 43}, {2.2, 45},   {5.067, 76}, {5.1, 96},  {4.083, 93},
                                      {3.5, 87},   {1.667, 64}, {1.6, 52},   {1.75, 47}, {1.783, 46}};
    EXPECT_EQ(hullOf(faithful()), expected);
}

TEST(ConvexHull, SmallAndDegenerateSets) {
    const Point a{0, 0}, b{2, 0}, c{2, 2}, d{0, 2}, inner{1, 1}, bottom{1, 0}, right{2, 1};
    // Pairs of input and expected hull. Among equally low points the one given first starts the
    // hull, as bottom does in the fourth case. A point with a missing coordinate is ignored, even
    // where its other coordinate, -9 or 9, would make it extreme. Repeated points yield one
    // vertex.
    const std::pair<std::vector<Point>, std::vector<Point>> cases[] = {
        {{a, b, c, d, inner, a}, {a, b, c, d}},
        {{inner, {missing, -9}, {9, missing}, c, a, d, b}, {a, b, c, d}},
        // A point on a side is a vertex only when it is given before the end of that side.
        {{a, bottom, b, c, right, d}, {a, bottom, b, c, d}},
        {{bottom, b, a, c, d}, {bottom, b, c, d, a}},
        {{{1, 1}, {0, 0}, {3, 3}, {2, 2}}, {{0, 0}, {3, 3}}},
        {{c, c, c}, {c}},
        {{}, {}},
    };
    for (const auto &[points, hull] : cases) EXPECT_EQ(hullOf(points), hull);
}

TEST(ConvexHull, TellsInsideFromOutside) {
    // The vertices run counter-clockwise, like the hulls that convexhull returns.
    const std::vector<Point> square{{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    // A corner and a point on a side count as inside.
    for (const Point &p : {Point{0.5, 0.5}, {0, 0}, {1, 0.5}}) EXPECT_TRUE(insideconvex(square, p.x, p.y));
    for (const Point &p : {Point{0.5, -0.1}, {1.1, 0.5}, {0.5, 1.1}, {-0.1, 0.5}})
        EXPECT_FALSE(insideconvex(square, p.x, p.y));
    // Without a hull there is no side to be beyond, so any point passes.
    EXPECT_TRUE(insideconvex({}, 5, 5));
}

// Total length, the measure by which trees are compared: with equal distances several minimal
// trees can exist, but their length is the same.
double length(const std::vector<TreeEdge> &tree) {
    double sum = 0;
    for (const TreeEdge &edge : tree) sum += edge.d;
    return sum;
}

TEST(SpanningTree, MatchesR) {
    std::vector<Point> points = faithful();
    const std::vector<TreeEdge> tree = spanningtree(points);
    // A tree on n points has n - 1 edges, here 271.
    EXPECT_EQ(tree.size(), points.size() - 1);
    EXPECT_NEAR(length(tree), 89.761388, 1e-6);

    // Without equal distances another method is used; moving the points this little changes no more.
    for (std::size_t i = 0; i < points.size(); ++i) points[i].x += 1e-9 * std::sin(i);
    const std::vector<TreeEdge> moved = spanningtree(points);
    EXPECT_EQ(moved.size(), points.size() - 1);
    // Each point moved by at most 1e-9, so an edge changes by at most 2e-9 and 271 edges by less
    // than 6e-7, within the bound.
    EXPECT_NEAR(length(moved), 89.761388, 1e-6);
}

TEST(SpanningTree, SmallSets) {
    EXPECT_TRUE(spanningtree({}).empty());
    EXPECT_TRUE(spanningtree({{1, 1}}).empty());
    const std::vector<TreeEdge> line = spanningtree({{0, 0}, {1, 0}, {2, 0}});
    ASSERT_EQ(line.size(), 2u);
    // Edges name their points by position, counted from 0.
    EXPECT_EQ(std::pair(line[0].i, line[0].j), std::pair(0, 1));
    EXPECT_EQ(std::pair(line[1].i, line[1].j), std::pair(1, 2));
    // Coincident points are joined by edges of length 0, which leaves only the 3 to the fourth
    // point.
    EXPECT_EQ(length(spanningtree({{3, 3}, {3, 3}, {3, 3}, {0, 3}})), 3);
}

TEST(SpanningTree, LargeSets) {
    std::vector<Point> lattice;
    // A 100 by 100 grid: the remainder gives the column and the integer quotient the row.
    // Neighbours are 1 apart, so the 9999 edges of a minimal tree add up to exactly 9999.
    for (int i = 0; i < 10000; ++i) lattice.push_back({i % 100 * 1.0, i / 100 * 1.0});
    EXPECT_EQ(length(spanningtree(lattice)), 9999);

    // One more point, at the place of another, adds nothing but makes the set a large one.
    Random random;
    std::vector<Point> points(3000);
    for (Point &p : points) p = {random.gasdev(), random.gasdev()};
    const double expected = length(spanningtree(points));
    // The copy is joined to its twin at distance 0, so the length must stay the same up to
    // rounding.
    points.push_back(points.front());
    EXPECT_NEAR(length(spanningtree(points)), expected, 1e-9);
}

TEST(Outlines, AnEllipseComesBack) {
    // Centre (7, -2), semi-axes 3 and 1, the longer one turned by 0.5.
    constexpr int n = 2000;
    // Computes the point along the ellipse's own axes, u and v, then turns it by 0.5 and moves it
    // to the centre.
    const auto ellipse = [](double t) {
        const double u = 3 * std::cos(t), v = std::sin(t);
        return Point{7 + u * std::cos(0.5) - v * std::sin(0.5), -2 + u * std::sin(0.5) + v * std::cos(0.5)};
    };
    // Evenly spaced along the outline, so that one harmonic is not enough.
    TarrayD x(n), y(n);
    // The last point, at a full turn, stands for the start as well, so no point occurs twice;
    // efasetup closes the outline itself.
    for (int i = 1; i <= n; ++i) {
        const Point p = ellipse(2 * std::numbers::pi * i / n);
        x[i] = p.x;
        y[i] = p.y;
    }
    Context context;
    EllipticFourier outline;
    ASSERT_TRUE(efacoeffs(efasetup(x, y), 30, outline, context));
    EXPECT_NEAR(outline.T, 13.3648932, 1e-4); // 4 a E(e)
    EXPECT_NEAR(outline.A0, 7, 1e-5);
    EXPECT_NEAR(outline.C0, -2, 1e-5);
    for (const Point &p : efareconstruct(outline, outline.A0, outline.C0, 50)) {
        const double dx = p.x - 7, dy = p.y + 2;
        // Undoes the shift and the turn, so that a point of the ellipse satisfies u^2 / 9 + v^2 =
        // 1.
        const double u = dx * std::cos(0.5) + dy * std::sin(0.5), v = dy * std::cos(0.5) - dx * std::sin(0.5);
        EXPECT_NEAR(u * u / 9 + v * v, 1, 2e-3);
    }

    // efanormalize changes the outline in place; the copy shows that with all three options off
    // nothing is altered.
    const EllipticFourier before = outline;
    const EfaNormalization nothing = efanormalize(outline, false, false, false);
    EXPECT_EQ(nothing.E, 1);
    EXPECT_EQ(outline.a, before.a);
    EXPECT_EQ(outline.A0, before.A0);

    const EfaNormalization taken = efanormalize(outline, true, true, true);
    // An axis has no direction, so psi may differ from 0.5 by half a turn; the remainder removes
    // that.
    EXPECT_NEAR(std::remainder(taken.psi - 0.5, std::numbers::pi), 0, 1e-6);
    // Normalised for size, rotation and starting point, the first harmonic is an ellipse with its
    // long half-axis 1 along x, which leaves only d free.
    EXPECT_NEAR(outline.a[1], 1, 1e-12);
    EXPECT_NEAR(outline.b[1], 0, 1e-12);
    EXPECT_NEAR(outline.c[1], 0, 1e-12);
    EXPECT_GT(outline.d[1], 0); // counter-clockwise
}

TEST(Outlines, TheCornersOfASquare) {
    const OutlineSteps steps = efasetup(TarrayD{0, 1, 1, 0}, TarrayD{0, 0, 1, 1});
    // Each step leads from a point to the next, and the last one back to the first: 0 - 1 = -1 in
    // dy.
    EXPECT_EQ(steps.dx, (TarrayD{1, 0, -1, 0}));
    EXPECT_EQ(steps.dy, (TarrayD{0, 1, 0, -1}));
    EXPECT_EQ(steps.cx, 0.5);
    Context context;
    EllipticFourier outline;
    ASSERT_TRUE(efacoeffs(steps, 1, outline, context));
    EXPECT_EQ(outline.T, 4);
    EXPECT_EQ(outline.A0, 0.5);
    // The first harmonic of the trapezoidal wave x(t), up to the rounded constants for pi.
    EXPECT_NEAR(std::hypot(outline.a[1], outline.b[1]),
                4 * std::numbers::sqrt2 / (std::numbers::pi * std::numbers::pi), 3e-6);

    // The last corner equals the first, so the closing step has length 0. The pair across the end
    // counts as consecutive too.
    EXPECT_FALSE(efacoeffs(efasetup(TarrayD{0, 1, 1, 0}, TarrayD{0, 0, 1, 0}), 1, outline, context));
    EXPECT_EQ(context.message(), "Consecutive points identical - can not compute");
}

TEST(ThinPlate, CarriesLandmarksOntoLandmarks) {
    const TarrayD x1{0, 1, 1, 0, 0.4}, y1{0, 0, 1, 1, 0.7}, x2{0, 1.2, 0.9, 0, 0.5}, y2{0.1, 0, 1, 1.1, 0.6};
    Context context;
    ThinPlateSpline spline;
    // Fits the map from the first set of landmarks to the second. It must reproduce the landmarks
    // themselves up to rounding, as it interpolates.
    ASSERT_TRUE(spline.fit(x1, y1, x2, y2, context));
    for (int i = 1; i <= 5; ++i) {
        const Point p = spline(x1[i], y1[i]);
        EXPECT_NEAR(p.x, x2[i], 1e-12);
        EXPECT_NEAR(p.y, y2[i], 1e-12);
    }
    // The expansion is the area of the image of a small square.
    constexpr double h = 1e-5;
    // Images of a corner of the small square and of its two neighbours, h away in x and in y.
    const Point p = spline(0.3, 0.2), q = spline(0.3 + h, 0.2), r = spline(0.3, 0.2 + h);
    // The cross product of the two image sides, a signed area; divided by h^2 it approximates the
    // expansion with an error that shrinks with h.
    const double area = (q.x - p.x) * (r.y - p.y) - (q.y - p.y) * (r.x - p.x);
    EXPECT_NEAR(spline.expansion(0.3, 0.2), area / (h * h), 1e-4);

    // Three landmarks on one line do not determine how the plane maps across that line, so the fit
    // is refused.
    EXPECT_FALSE(spline.fit(TarrayD{0, 1, 2}, TarrayD{0, 1, 2}, x2.head(3), y2.head(3), context));
    EXPECT_TRUE(context.failed());
}

TEST(ThinPlate, ScalingGivesARegularGrid) {
    const TarrayD x{0, 4, 4, 0, 1}, y{0, 0, 3, 3, 2};
    TarrayD x2 = x, y2 = y;
    // Doubling both coordinates is a purely linear map, so every area grows by exactly 4 and the
    // smallest and largest expansion coincide.
    for (double &value : x2) value *= 2;
    for (double &value : y2) value *= 2;
    Context context;
    ThinPlateSpline spline;
    ASSERT_TRUE(spline.fit(x, y, x2, y2, context));
    // Six nodes each way span x from -1 to 4 and y from 0 to 3, in steps of 1 and 0.6.
    const DeformationGrid grid = deformationgrid(spline, -1, 0, 4, 3, 6);
    EXPECT_NEAR(grid.smallest, 4, 1e-10);
    EXPECT_NEAR(grid.largest, 4, 1e-10);
    EXPECT_NEAR(grid.nodes[6][1].x, 8, 1e-10);
    // The first index runs along x, the second along y, both from 1: node [2][6] starts at (-1 +
    // 1, 5 * 0.6) = (0, 3) and is carried to (0, 6).
    EXPECT_NEAR(grid.nodes[2][6].x, 0, 1e-10);
    EXPECT_NEAR(grid.nodes[2][6].y, 6, 1e-10);
}

} // namespace
