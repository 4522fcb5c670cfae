/*
 * Fits a spiral to ordered points by searching for its centre. Once a centre is fixed, the radii,
 * or their logarithms, are linear in the angle, so a straight-line fit gives the other two
 * parameters directly and only two coordinates are left to search. A simplex moves the centre to
 * lower the deviation of the radii, starting from the points' mean and, if usable, from an
 * estimate based on their curvature. A centre that allows no fit has an infinite deviation, which
 * lets the search go on without special cases.
 */
#include "models/curves/spiral.h"

#include "numerics/fitting/linefit.h"
#include "numerics/statistics/descriptive.h"

#include <array>
#include <cmath>
#include <complex>
#include <numbers>

namespace models {

namespace {

using Place = std::complex<double>;
using std::numbers::pi;

Place placeOf(const Points &points, int i) { return {points.x[i], points.y[i]}; }
Place centreOf(const SpiralFit &fit) { return {fit.xfit, fit.yfit}; }

SpiralFit eval_logspiral(const Points &points, SpiralType type, Place centre) {
    const int n = points.size();
    SpiralFit fit{type, centre.real(), centre.imag()};
    TarrayD radii(n), angles(n);
    for (int i = 1; i <= n; ++i) {
        radii[i] = std::abs(placeOf(points, i) - centre);
        angles[i] = std::arg(placeOf(points, i) - centre);
        // A point on the centre itself has no angle and no logarithm of its radius, so this centre
        // is reported as having no fit.
        if (radii[i] == 0) return fit;
        // Unwraps the angles so that they run on past half a turn. After 3.0, an angle of -3.0
        // differs by -6, which the remainder turns into 0.283, giving 3.283. This holds only if
        // successive points are less than half a turn apart as seen from the centre.
        if (i > 1) angles[i] = angles[i - 1] + std::remainder(angles[i] - angles[i - 1], 2 * pi);
    }
    const bool logarithmic = type == SpiralType::logarithmic;
    const auto line =
        num::linfit(angles, logarithmic ? mapped(radii, [](double r) { return std::log(r); }) : radii);
    if (!line) return fit;
    // The logarithmic line is log r = log a + b angle, so its intercept has to be exponentiated.
    fit.afit = logarithmic ? std::exp(line->a) : line->a;
    fit.bfit = line->b;
    fit.angles = rangeOf(angles);
    double squares = 0;
    // Deviations are taken in the radii themselves, not their logarithms, so rms is in the units
    // of the points for both types.
    for (int i = 1; i <= n; ++i) squares += std::pow(radii[i] - fit.radius(angles[i]), 2);
    if (std::isfinite(squares)) fit.rms = std::sqrt(squares / n);
    return fit;
}

Place meanCentreOfCurvature(const Points &points) {
    const int n = points.size();
    Place sum;
    for (int i = 1; i <= n - 2; ++i) {
        const Place step = placeOf(points, i + 1) - placeOf(points, i),
                    next = placeOf(points, i + 2) - placeOf(points, i + 1);
        // Goes from the point at right angles to the step, by its length times the cotangent of
        // the turn. A step of 1 and a turn of 0.1 give 9.97, near the radius of curvature 1 / 0.1
        // = 10. The sign of the turn picks the side. Almost no turn gives a huge distance, which
        // fitSpiral() checks for.
        sum += placeOf(points, i) + step * Place(0, std::tan(pi / 2 - (std::arg(next) - std::arg(step))));
    }
    return sum / (n - 2.0);
}

template <class Evaluate> SpiralFit amoeba(Place start, Place steps, Evaluate evaluate) {
    constexpr double ftol = 1e-8;
    constexpr int mostEvaluations = 5000;
    int evaluations = 0;
    const auto at = [&](Place centre) {
        ++evaluations;
        return evaluate(centre);
    };
    std::array vertices{at(start), at(start + steps.real()), at(start + Place(0, steps.imag()))};
    // These names belong to positions in the array, not to particular fits, so each sort gives
    // them their new meaning.
    SpiralFit &best = vertices[0], &middle = vertices[1], &worst = vertices[2];
    // Tries a point on the line from the middle of the better side through the worst vertex,
    // replacing that vertex if it improves. Factor -1 mirrors it, 2 doubles its distance and 0.5
    // halves it.
    const auto amotry = [&](double factor) {
        const Place face = (centreOf(best) + centreOf(middle)) / 2.0;
        const SpiralFit trial = at(face + factor * (centreOf(worst) - face));
        if (trial.rms < worst.rms) worst = trial;
        return trial.rms;
    };
    for (;;) {
        std::stable_sort(vertices.begin(), vertices.end(),
                         [](const auto &a, const auto &b) { return a.rms < b.rms; });
        // Stops when best and worst agree closely relative to their size. If no vertex has a fit,
        // the infinities never pass this test and the evaluation count ends the loop.
        if (2 * (worst.rms - best.rms) < ftol * (worst.rms + best.rms) || evaluations > mostEvaluations)
            return best;
        // farthest is read after the reflection, so the halving below has to beat the reflected
        // vertex if that was accepted.
        const double reflected = amotry(-1), farthest = worst.rms;
        if (reflected <= best.rms) {
            amotry(2);
        } else if (reflected >= middle.rms && amotry(0.5) >= farthest) {
            // Neither mirroring nor halving helped, so the simplex shrinks towards its best
            // vertex, which stays as it is.
            middle = at((centreOf(middle) + centreOf(best)) / 2.0);
            worst = at((centreOf(worst) + centreOf(best)) / 2.0);
        }
    }
}

} // namespace

double SpiralFit::radius(double angle) const {
    return spirtype == SpiralType::logarithmic ? afit * std::exp(bfit * angle) : afit + bfit * angle;
}

double SpiralFit::expansion() const {
    return spirtype == SpiralType::logarithmic ? std::exp(2 * pi * std::abs(bfit)) : std::abs(bfit);
}

Points SpiralFit::curve(bool extrapolateInwards) const {
    num::Interval drawn = angles;
    const double span = angles.upper - angles.lower;
    // Inwards means towards smaller angles when b is positive and larger ones otherwise. The curve
    // is extended by as much angle as the points cover.
    if (extrapolateInwards && bfit > 0) drawn.lower -= span;
    if (extrapolateInwards && bfit <= 0) drawn.upper += span;
    if (extrapolateInwards && spirtype == SpiralType::archimedes) {
        const double centre = -afit / bfit; // beyond this angle the curve would wind outwards again
        if (bfit > 0 && angles.lower > 0) drawn.lower = 0;
        // The radius a + b angle reaches zero at -a / b. With a = 2, b = 0.5 and angles from -1 to
        // 9, the extension would start at -11 but is stopped at -4. The logarithmic spiral never
        // reaches its centre and needs no such stop.
        if (bfit > 0) drawn.lower = std::clamp(centre, drawn.lower, angles.lower);
        if (bfit < 0) drawn.upper = std::clamp(centre, angles.upper, drawn.upper);
    }
    const TarrayD along = evenlySpaced(drawn, 201);
    return {mapped(along, [&](double angle) { return xfit + radius(angle) * std::cos(angle); }),
            mapped(along, [&](double angle) { return yfit + radius(angle) * std::sin(angle); })};
}

// A nearly straight stretch throws the centres of curvature far off, so the points' mean is a second start.
SpiralFit fitSpiral(const Points &points, SpiralType type) {
    const num::Interval xs = rangeOf(points.x), ys = rangeOf(points.y);
    const double extent = std::max(xs.upper - xs.lower, ys.upper - ys.lower);
    const auto from = [&](Place start) {
        return amoeba(start, Place(extent, extent) / 10.0,
                      [&](Place centre) { return eval_logspiral(points, type, centre); });
    };
    const Place mean(num::mean(points.x), num::mean(points.y)), estimate = meanCentreOfCurvature(points);
    const SpiralFit fromMean = from(mean);
    // Written as a negation so that an estimate that is not a number is turned down as well as one
    // that is far off.
    if (!(std::abs(estimate - mean) < 1000 * extent)) return fromMean;
    const SpiralFit fromEstimate = from(estimate);
    return fromEstimate.rms <= fromMean.rms ? fromEstimate : fromMean;
}

} // namespace models
