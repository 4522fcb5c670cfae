/*
 * Computes the mean, a test of uniformity and a density grid for lines in space, and projects
 * lines and planes onto the net. Angles enter through Orientation::from, which turns planes into
 * their upward normals, and become unit vectors of east, north and down on which the rest works.
 * sphstat runs the steps in turn and keeps the orientations in the order of the rows.
 */
#include "spatial/directional/spherical.h"

#include "numerics/distributions/distributions.h"
#include "numerics/linearalgebra/eigen.h"
#include "spatial/directional/directions.h"

#include <array>

namespace spatial {

namespace {

struct UnitVector { // or a sum of them
    double east = 0, north = 0, down = 0;

    double dot(const UnitVector &v) const { return east * v.east + north * v.north + down * v.down; }
    UnitVector operator-() const { return {-east, -north, -down}; }
    UnitVector &operator+=(const UnitVector &v) {
        east += v.east;
        north += v.north;
        down += v.down;
        return *this;
    }
};

// Trend runs clockwise from north, so its sine gives east; a positive plunge points down. Trend 90
// with plunge 0 is (1, 0, 0), and plunge 90 is (0, 0, 1).
UnitVector vectorOf(const Orientation &line) {
    const Resultant trend = Resultant::of(line.trend), plunge = Resultant::of(line.plunge);
    return {trend.S * plunge.C, trend.C * plunge.C, plunge.S};
}

// The mean of the products of the direction cosines.
num::TarrayDD orientationTensor(const Orientations &data) {
    num::TarrayDD tensor(3, 3);
    for (const Orientation &line : data) {
        const auto [east, north, down] = vectorOf(line);
        const std::array v{east, north, down};
        for (int i = 0; i < 3; ++i)
            for (int j = 0; j < 3; ++j) tensor[i + 1][j + 1] += v[i] * v[j] / double(data.size());
    }
    return tensor;
}

// Nothing for lines all around, or all around a great circle.
std::optional<UnitVector> principalAxis(const Orientations &data) {
    constexpr double clearDifference = 0.2; // of eigenvalues that add up to 1
    num::TarrayD values;
    num::TarrayDD vectors;
    num::Context context;
    num::eigenleading(orientationTensor(data), 1, values, vectors, context);
    // Eigenvalues of 0.6, 0.3 and 0.1 give an axis; 0.45, 0.35 and 0.2 don't. One vector is asked
    // for, but the second eigenvalue is needed too.
    if (values[1] - values[2] < clearDifference) return std::nullopt;
    return UnitVector{vectors[1][1], vectors[2][1], vectors[3][1]};
}

// A line has no direction of its own: each is counted towards the axis.
UnitVector sumTowards(const UnitVector &axis, const Orientations &data) {
    UnitVector sum;
    for (const Orientation &line : data) {
        const UnitVector v = vectorOf(line);
        sum += v.dot(axis) < 0 ? -v : v;
    }
    return sum;
}

// The inverse of SphereProject on the lower hemisphere. With equal areas the squared radius is 1 -
// down, with equal angles (1 - down) / (1 + down); 0.5 thus gives a down of 1/2 or 1/3. Points
// outside the net get a negative down, which the kernel treats like the opposite end of the line.
// At the corners 2 - r2 is about 0, and abs keeps rounding from making the root NaN.
UnitVector SphereBProject(double x, double y, NetProjection projection) {
    const double r2 = x * x + y * y;
    const bool equalArea = projection == NetProjection::EqualArea;
    const double down = equalArea ? 1 - r2 : (1 - r2) / (1 + r2);
    const double scale = equalArea ? std::sqrt(std::abs(2 - r2)) : 1 + down;
    return {scale * x, scale * y, down};
}

class KambKernel {
public:
    KambKernel(double n, KambSmoothing smoothing)
        : n(n), area(sigma * sigma / (n + sigma * sigma)), smoothing(smoothing) {}

    // The weight of a datum, by the cosine of its angle to the node.
    double weight(double cosine) const {
        // The counting circle takes the share `area` of the hemisphere, so its edge has the cosine
        // 1 - area. The absolute value lets either end of a line count. Halfway, at 0.5, the
        // weights are 0.37 for Exponential, 1 for InverseArea and 0.75 for its square; the factors
        // 2 and 3 make the latter two average 1 over the circle.
        const double away = (1 - std::abs(cosine)) / area; // 1 at the edge of the counting circle
        if (smoothing == KambSmoothing::Exponential) return std::exp(-2 * away);
        if (away > 1) return 0;
        return smoothing == KambSmoothing::InverseArea ? 2 * (1 - away) : 3 * (1 - away) * (1 - away);
    }
    double deviation() const {
        return std::sqrt(n * area * (1 - area)) / (smoothing == KambSmoothing::Exponential ? 2 : 1);
    }

private:
    // The area is chosen so that the count expected in the circle is this many binomial
    // deviations: for 91 data it is 0.09, the expected count 8.19 and the deviation 2.73.
    static constexpr double sigma = 3;

    double n, area;
    KambSmoothing smoothing;
};

} // namespace

Orientation Orientation::from(const AnglePair &angles, OrientationFormat format) {
    if (format == OrientationFormat::TrendPlunge) return {angles.first, angles.second};
    // A plane with strike 30 and dip 30 dips towards 120, so its normal has trend 120 and plunge
    // -60. The trend may pass 360 here, which its sine and cosine don't mind; as() undoes the step
    // and reduces the strike.
    return {angles.first + (format == OrientationFormat::StrikeDip ? 90 : 0), angles.second - 90};
}

AnglePair Orientation::as(OrientationFormat format) const {
    if (format == OrientationFormat::TrendPlunge) return {trend, plunge};
    return {format == OrientationFormat::StrikeDip ? reducedAngle(trend - 90) : trend, plunge + 90};
}

Orientation meanOrientation(const Orientations &data) {
    UnitVector sum;
    for (const Orientation &line : data) sum += vectorOf(line);
    if (const auto axis = principalAxis(data)) {
        // The sign of an eigenvector is arbitrary, so the axis is first turned to the side of the
        // plain sum. Turning matters for flat lines: trends 0 and 180, both with plunge 5, add up
        // to a vertical vector, but towards their axis to a horizontal one.
        const UnitVector along = sumTowards(sum.dot(*axis) < 0 ? -*axis : *axis, data);
        // The mean lies in the hemisphere of the data.
        sum = (along.down < 0) == (sum.down < 0) ? along : -along;
    }

    const Resultant level{sum.north, sum.east};
    const double length = std::hypot(level.length(), sum.down);
    if (length <= 1e-8) return {0, -90};
    // Within about 0.008 degrees of the vertical the trend would be mere rounding noise, so it is
    // set to 0.
    if (std::abs(sum.down) > 0.99999999 * length) return {0, std::copysign(90.0, sum.down)};
    return {level.direction(), std::atan2(sum.down, level.length()) / radiansPerDegree};
}

BinghamTest binghamTest(const Orientations &data) {
    const double n = double(data.size());
    const num::TarrayDD tensor = orientationTensor(data);
    double squares = 0; // of the eigenvalues less 1/3, which equal those of the elements
    for (int i = 1; i <= 3; ++i)
        for (int j = 1; j <= 3; ++j) squares += std::pow(tensor[i][j] - (i == j ? 1.0 / 3 : 0), 2);

    const double S = 7.5 * n * squares;
    constexpr double a = 31.0 / 42, b = -41.0 / 294, c = 5.0 / 1323;
    // The derivative of the corrected value by S is positive just when this holds. Ten identical
    // lines give squares of 2/3 and S = 50; the left side is then 15.1, not below 10, so the
    // correction is dropped.
    const bool grows = a + 2 * b * S + 3 * c * S * S < n;
    const double corrected = grows ? S * (1 - (a + b * S + c * S * S) / n) : NAN;
    return {S, corrected, num::pChiSquare(grows ? corrected : S, 5)};
}

num::Point SphereProject(const Orientation &line, NetProjection projection) {
    const UnitVector v = vectorOf(line);
    const double depth = 1 + std::abs(v.down);
    // A line that points up is drawn at its opposite end, hence the sign. Plunge 30 lies at a
    // radius of 0.707 with equal areas and 0.577 with equal angles.
    const double scale =
        (v.down < 0 ? -1 : 1) / (projection == NetProjection::EqualArea ? std::sqrt(depth) : depth);
    return {scale * v.east, scale * v.north};
}

std::vector<num::Point> greatCircle(const Orientation &normal, NetProjection projection) {
    // The arc of a plane that strikes north, turned into place.
    const double bulge = SphereProject({90, 90 - normal.plunge}, projection).x;
    // The circle passes through both ends of the strike, (0, -1) and (0, 1), and through (bulge,
    // 0). A vertical plane has curvature 0.
    const double curvature = 2 * bulge / (bulge * bulge + 1);
    const Resultant turn = Resultant::of(-(normal.trend + 90));
    std::vector<num::Point> arc;
    for (int j = -30; j <= 30; ++j) {
        const double y = j / 30.0, sine = curvature * y;
        // This form of the arc's height never divides by the curvature, so a vertical plane gives
        // a straight line. For a horizontal plane the root reaches 0 at the ends, where max guards
        // against rounding below it.
        const double x = bulge - sine * y / (1 + std::sqrt(std::max(0.0, 1 - sine * sine)));
        arc.push_back({x * turn.C - y * turn.S, x * turn.S + y * turn.C});
    }
    return arc;
}

num::TarrayDD GridKamb(const Orientations &data, NetProjection projection, KambSmoothing smoothing,
                       num::Context &context) {
    constexpr int nGrid = 70;
    constexpr double step = 2.0 / (nGrid - 1);
    std::vector<UnitVector> vectors;
    for (const Orientation &line : data) vectors.push_back(vectorOf(line));
    const KambKernel kernel(double(data.size()), smoothing);

    num::TarrayDD grid(nGrid, nGrid);
    for (int i = 1; i <= nGrid && !context.stopAsked(); ++i) {
        for (int j = 1; j <= nGrid; ++j) {
            // Row 1 has y = 1 and the last row y = -1, while columns run from x = -1 to 1.
            const UnitVector node = SphereBProject((j - 1) * step - 1, (nGrid - i) * step - 1, projection);
            double sum = 0;
            for (const UnitVector &v : vectors) sum += kernel.weight(node.dot(v));
            grid[i][j] = (sum - 0.5) / kernel.deviation();
        }
        context.progress(double(i) / nGrid);
    }
    return grid;
}

SphericalSample sphstat(num::Values first, num::Values second, const SphericalOptions &options,
                        num::Context &context) {
    Orientations data;
    for (int i = 1; i <= first.size(); ++i)
        data.push_back(Orientation::from({first[i], second[i]}, options.format));
    SphericalSample sample{options, data, meanOrientation(data), binghamTest(data), {}};
    // Without smoothing the density stays empty, which the window takes as nothing to map or
    // contour.
    if (options.smoothing) sample.density = GridKamb(data, options.projection, *options.smoothing, context);
    return sample;
}

} // namespace spatial
