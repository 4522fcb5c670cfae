/*
 * Fits a curve to points and gives its values, parameters, Akaike criterion and bootstrap
 * intervals. `fitCurve` first frames the data, choosing an origin and units, and then fits
 * polynomials directly and the other equations iteratively from several starts, of which it keeps
 * the best. The iteration sees scaled points and fills `scaled`; `parameters` converts these to
 * data units, while calling the fit scales x by itself. Hence sums of squares take the original
 * points and `refine` the scaled ones. `converged` also tells whether the data determine the
 * curve.
 */
#include "models/curves/curvefit.h"

#include "numerics/distributions/normalcurves.h"
#include "numerics/fitting/levenberg.h"
#include "numerics/fitting/linefit.h"
#include "numerics/resampling/replicates.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>
#include <numbers>
#include <stdexcept>

namespace models {

namespace {

using enum Equation;
using Parameters = std::vector<double>;

bool isPolynomial(Equation equation) { return equation == linear || equation == quadratic; }

// The equations with an additive constant, the only ones where `zeroConstant` saves a parameter.
bool hasConstant(Equation equation) {
    return isPolynomial(equation) || equation == power || equation == exponential || equation == hill;
}

num::CurveModel modelOf(Equation equation) {
    switch (equation) {
    case power:
        return num::CurveModel::power;
    case exponential:
        return num::CurveModel::exponential;
    case vonBertalanffy:
        return num::CurveModel::vonBertalanffy;
    case michaelis:
        return num::CurveModel::michaelisMenten;
    case logistic:
        return num::CurveModel::logistic;
    case gompertz:
        return num::CurveModel::gompertz;
    case gaussian:
        return num::CurveModel::gaussian;
    case hill:
        return num::CurveModel::hill;
    case linear:
    case quadratic:
        break;
    }
    // Reached for polynomials, so callers must ask `isPolynomial` first.
    throw std::logic_error("a polynomial is fitted directly");
}

// The message for data that the equation can't take, or null. The conditions protect the start
// values: Michaelis' divide by x, and Hill's take logarithms of x and need a lowest y above 0.
const char *refusal(const Points &points, Equation equation) {
    const double minx = rangeOf(points.x).lower, miny = rangeOf(points.y).lower;
    if (equation == power && (minx < 0 || miny < 0)) return "Negative values not accepted for this equation";
    if ((equation == exponential || equation == logistic || equation == gompertz) && miny < 0)
        return "Negative y values not accepted for this equation";
    if (equation == michaelis && std::count(points.x.begin(), points.x.end(), 0) > 0)
        return "Cannot fit x=0 values";
    if (equation == hill && (minx <= 0 || miny <= 0))
        return "Negative or zero values not accepted for this equation";
    return nullptr;
}

CurveFit framed(const Points &points, Equation equation, bool zeroConstant) {
    CurveFit fit;
    fit.equation = equation;
    fit.zeroConstant = zeroConstant;
    // For x from 2000 to 2020 a logistic curve gets the origin 2000 and sees 0 to 20; a Gaussian
    // gets 1980 and sees 20 to 40.
    const auto [minx, maxx] = rangeOf(points.x);
    if (equation == gaussian)
        fit.origin = minx - (maxx - minx); // derivatives are taken by relative steps, so b must not be near 0
    else if (equation == power)
        fit.xUnit = maxx;
    else if (equation != michaelis && equation != hill)
        fit.origin = minx;
    const auto [miny, maxy] = rangeOf(points.y);
    // The largest absolute y becomes 1: -4 to 3 gives a unit of 4. If all y are 0 the unit is left
    // alone, as it divides them.
    if (miny != 0 || maxy != 0) fit.unit = std::max(-miny, maxy);
    return fit;
}

Points scaledFor(const CurveFit &fit, const Points &points) {
    return {mapped(points.x, [&](double x) { return (x - fit.origin) / fit.xUnit; }),
            mapped(points.y, [&](double y) { return y / fit.unit; })};
}

// The offset gives a value of 0 a logarithm.
double offsetLog(double value) { return std::log(value + 1e-9); }

template <class Transform> num::Line linearised(Values x, Values y, Transform transform) {
    // Without a line both coefficients are unavailable; the sum of squares at such a start isn't
    // finite, so it isn't refined.
    return num::linfit(x, mapped(y, transform)).value_or(num::Line{notAvailable, notAvailable});
}

Parameters michaelisStart(const Points &points) {
    TarrayD u = points.y;
    for (int i = 1; i <= u.size(); ++i) u[i] /= points.x[i];
    const double meanu = num::mean(u), meany = num::mean(points.y), uy = num::covariance(u, points.y);
    // The equation can be written y = a - b * u with u = y / x. Points exactly on that line give b
    // itself, and a then follows from the two means.
    const double b = (meanu * num::variance(points.y) - meany * uy) / (meany * num::variance(u) - meanu * uy);
    return {b * meanu + meany, b, 0, 0};
}

Parameters gaussianStart(const Points &points, int lostDegrees) {
    double moment = 0, squares = 0, present = 0;
    for (int i = 1; i <= points.size(); ++i) moment += points.x[i] * points.y[i];
    // The centre is the mean of x weighted by y, the width the spread of the x with a positive y.
    // For y = 0, 1, 2, 1 at x = 1 to 4, b = 12 / 4 = 3, and with one lost degree c = sqrt(2 / 2) =
    // 1.
    const double b = moment / num::total(points.y);
    for (int i = 1; i <= points.size(); ++i) {
        if (points.y[i] <= 0) continue;
        squares += (points.x[i] - b) * (points.x[i] - b);
        ++present;
    }
    const double c = std::sqrt(squares / (present - lostDegrees));
    // A width within the rounding error of x counts as 0, which `fitResponse` takes as a sign not
    // to iterate.
    return {rangeOf(points.y).upper, b, c <= num::roundingError(points.x) ? 0 : c, 0};
}

Parameters startValues(const CurveFit &fit, const Points &points) {
    const num::Interval range = rangeOf(points.y);
    // Slightly above the highest y, whose distance from the asymptote would otherwise be 0 and
    // have no logarithm.
    const double miny = range.lower, maxy = range.upper, top = 1.001 * maxy;
    const auto line = [&](Values x, auto transform) { return linearised(x, points.y, transform); };
    switch (fit.equation) {
    case power:
    case exponential: {
        const num::Line l = line(fit.equation == power ? mapped(points.x, offsetLog) : points.x, offsetLog);
        return {std::exp(l.a), l.b, 0, 0};
    }
    case vonBertalanffy: {
        // From y = top * (1 - b * exp(-c * x)): log(1 - y / top) is a line with intercept log(b)
        // and slope -c. The logistic and Gompertz curves below are straightened in the same way.
        const num::Line l = line(points.x, [&](double y) { return std::log(1 - y / top); });
        return {top, std::exp(l.a), -l.b, 0};
    }
    case logistic: {
        const num::Line l = line(points.x, [&](double y) { return std::log(top / (y + 1e-6) - 1); });
        return {top, std::exp(l.a), -l.b, 0};
    }
    case gompertz: {
        const num::Line l = line(points.x, [&](double y) { return std::log(-offsetLog(y / top)); });
        return {top, -std::exp(l.a), l.b, 0};
    }
    case hill: {
        // With d near the lowest y and a near the highest, (y - d) / (a - y) = (x / b)^c, so the
        // slope is c and the intercept -c * log(b). The shares of `miny` keep both differences
        // above 0 at the extremes, which relies on positive y.
        const num::Line l = line(mapped(points.x, [](double x) { return std::log(x); }), [&](double y) {
            return std::log((y - 0.999 * miny) / (maxy - y + 0.001 * miny));
        });
        return {maxy, std::exp(-l.a / l.b), l.b, fit.zeroConstant ? 0 : miny};
    }
    case michaelis:
        return michaelisStart(points);
    default:
        return gaussianStart(points, 1);
    }
}

// Von Bertalanffy's curve as an exponential one above its asymptote, which begins so near below the lowest y
// that each excess just has a logarithm.
Parameters fallingStart(const Points &points) {
    const auto [miny, maxy] = rangeOf(points.y);
    // For y from 2 to 12 the asymptote is 1.9, and the excesses run from 0.1 to 10.1.
    const double bottom = miny - 0.01 * (maxy - miny);
    const num::Line excess = linearised(points.x, less(points.y, bottom), offsetLog);
    return {bottom, -std::exp(excess.a) / bottom, -excess.b, 0};
}

// The first start can't reach a curve on the other side of its asymptote, nor get past a pole of Michaelis'
// equation. The asymptote begins so near above the highest y that each shortfall just has a logarithm, and
// Michaelis' b amid the x, as it is the x at half the limit.
std::optional<Parameters> secondStart(const CurveFit &fit, const Points &points) {
    const double top = 1.01 * rangeOf(points.y).upper;
    if (fit.equation == michaelis) return Parameters{top, num::median(points.x), 0, 0};
    if (fit.equation == vonBertalanffy) return fallingStart(points);
    // Approaching an asymptote other than 0 takes the constant, so there is no second start
    // without it.
    if (fit.zeroConstant || (fit.equation != power && fit.equation != exponential)) return {};
    const Parameters shortfall =
        startValues(fit, {points.x, mapped(points.y, [&](double y) { return top - y; })});
    // The shortfall is fitted as a curve of the same equation; y is top minus that, hence the
    // negative factor and top as the constant.
    return Parameters{-shortfall[0], shortfall[1], top, 0};
}

bool isExponential(Equation equation) { return equation == exponential || equation == vonBertalanffy; }

// For a given exponent or rate the rest of the curve is a line. Nearly nine in ten data sets of R's packages
// have their best one between 1/16 and 16, and steps of 2 would still lead to the same curves.
Parameters lineStart(const CurveFit &fit, const Points &points, double smallest) {
    // Rates are counted per range of x, which makes the same grid fit any spacing; for a power the
    // largest x is already 1.
    const double unit = isExponential(fit.equation) ? 1 / rangeOf(points.x).upper : 1;
    Parameters best(4, notAvailable);
    double least = std::numeric_limits<double>::infinity();
    // Seventeen sizes, up to 256 times the smallest, each tried with both signs: from 1/16 they
    // reach 16, from 16 they reach 4096.
    for (double size = smallest; size < 300 * smallest; size *= std::numbers::sqrt2)
        for (const double exponent : {size * unit, -size * unit}) {
            const TarrayD powers = mapped(points.x, [&](double x) {
                return fit.equation == power ? std::pow(x, exponent) : std::exp(exponent * x);
            });
            // Von Bertalanffy's intercept is the asymptote itself and has to be fitted.
            const bool zeroConstant = fit.zeroConstant && fit.equation != vonBertalanffy;
            const auto line = num::linfit(powers, points.y, zeroConstant);
            if (!line || !(line->chi2 < least)) continue; // not a number where an x of 0 has no such power
            least = line->chi2;
            // The line A + B * exp(exponent * x) equals a * (1 - b * exp(-c * x)) with a = A, b =
            // -B / A and c = -exponent.
            best = fit.equation == vonBertalanffy ? Parameters{line->a, -line->b / line->a, -exponent, 0}
                                                  : Parameters{line->b, exponent, line->a, 0};
        }
    return best;
}

bool determinesAll(const Points &points, const CurveFit &fit) {
    // Repeated x don't help: three parameters need three different x, however many points there
    // are.
    return differentValues(points.x, fit.parameterCount()) == fit.parameterCount();
}

// Starts from the parameters that the fit has.
void refine(CurveFit &fit, const Points &scaled) {
    const auto status = num::levenbergfit(fit.parameterCount(), fit.scaled, scaled.x, scaled.y,
                                          modelOf(fit.equation), {.maxcall = 1000});
    // An iteration that ended by itself still doesn't count as converged when too few different x
    // leave the parameters open.
    fit.converged = status.info != num::LevenbergOutcome::callsExhausted
                 && status.info != num::LevenbergOutcome::improperInput && determinesAll(scaled, fit);
}

void fitDirectly(CurveFit &fit, const Points &points, num::Context &context) {
    fit.polynomial = fitPolynomial(points, fit.equation == linear ? 1 : 2, fit.zeroConstant, context);
    fit.converged = determinesAll(points, fit);
}

// Takes points in their own units, not scaled ones, because calling the fit converts x and y.
double sumOfSquares(const CurveFit &fit, const Points &points) {
    double sum = 0;
    for (int i = 1; i <= points.size(); ++i) sum += std::pow(points.y[i] - fit(points.x[i]), 2);
    return sum;
}

// A steep curve far from x = 0, as in years, has a factor such as exp(800) or exp(-800).
bool factorOutOfRange(const CurveFit &fit) {
    // A Gaussian moves with the origin by adding to its centre, and polynomials aren't scaled, so
    // neither gets such a factor.
    if (isPolynomial(fit.equation) || fit.equation == gaussian) return false;
    const int factor = fit.equation == power || fit.equation == exponential ? 1 : 2;
    // `scaled` counts from 0 and `parameters` from 1. A factor that is 0 already before conversion
    // isn't reported here.
    return std::isnormal(fit.scaled[std::size_t(factor - 1)]) && !std::isnormal(fit.parameters()[factor]);
}

bool isFinite(const CurveFit &fit, const Points &points) {
    return !factorOutOfRange(fit) && allFinite(fit.parameters()) && std::isfinite(sumOfSquares(fit, points));
}

// By more than depends on where an iteration stopped.
bool isBetter(const CurveFit &fit, const CurveFit &former, const Points &points) {
    // An allowance of 1e-8 of the unit at each point: two nearly perfect fits would otherwise be
    // ranked by rounding. Comparisons with NaN are false, so a fit without a finite sum isn't
    // better than another.
    const double accuracy = points.size() * std::pow(1e-8 * fit.unit, 2);
    return sumOfSquares(fit, points) < (1 - 1e-6) * sumOfSquares(former, points) - accuracy;
}

// Not with zeros in x and a falling y, for example.
bool determinesExponent(const Points &points, const CurveFit &fit) {
    CurveFit steeper = fit;
    // If twice the exponent fits about as well, the data don't fix it.
    steeper.scaled[1] *= 2;
    return isBetter(fit, steeper, points);
}

// Half as bent and twice as steep: curves that fit as well where growth shows no sign of levelling off, and
// where a single point stands apart. The former keep the start of the growth, the latter the value at the
// steep end. 2 is only to be far from 1: 1.4 and 4 judge all but one in a thousand fits alike.
std::vector<Parameters> variants(const CurveFit &fit, double largestx) {
    const double a = fit.scaled[0], b = fit.scaled[1], c = fit.scaled[2], d = fit.scaled[3];
    const auto steepened = [=](double factor, double rate) {
        // Doubling a positive rate multiplies the value at the largest x by exp(rate * largestx);
        // this takes it back. With a falling curve the steep end is at 0, where nothing needs
        // correcting.
        return factor * std::exp(-std::max(rate, 0.0) * largestx);
    };
    // Doubling both keeps a / b, which governs the start of either curve, and doubles the limit.
    if (fit.equation == michaelis || fit.equation == logistic) return {{2 * a, 2 * b, c, 0}};
    if (fit.equation == vonBertalanffy)
        return {{a * (1 + b), 2 * b / (1 + b), c / 2, 0}, {a, steepened(b, -c), 2 * c, 0}};
    if (fit.equation == hill) return {{d + (a - d) * std::pow(2, c), 2 * b, c, d}};
    if (fit.equation == exponential && !fit.zeroConstant)
        return {{2 * a, b / 2, c - a, 0}, {steepened(a, b), 2 * b, c, 0}};
    // With no variants `determinesBend` is true, so these equations aren't judged by it.
    return {};
}

bool determinesBend(const Points &points, const CurveFit &fit) {
    const double largestx = (rangeOf(points.x).upper - fit.origin) / fit.xUnit;
    return std::ranges::all_of(variants(fit, largestx), [&](const Parameters &parameters) {
        CurveFit variant = fit;
        variant.scaled = parameters;
        // A variant that overflows is no rival, so it doesn't speak against the fit.
        return !std::isfinite(sumOfSquares(variant, points)) || isBetter(fit, variant, points);
    });
}

void fitIteratively(CurveFit &fit, const Points &points) {
    const Points scaled = scaledFor(fit, points);
    // Works on a copy, so a start that leads nowhere leaves the present fit untouched. A start
    // whose curve isn't finite isn't iterated from.
    const auto from = [&](const Parameters &start) {
        CurveFit trial = fit;
        trial.scaled = start;
        if (std::isfinite(sumOfSquares(trial, points))) refine(trial, scaled);
        trial.converged = trial.converged && determinesBend(points, trial);
        return trial;
    };
    fit = from(startValues(fit, scaled));
    if (const auto start = secondStart(fit, scaled)) {
        const CurveFit other = from(*start);
        const double first = sumOfSquares(fit, points);
        // The second start has to win by more than rounding, unless the first gave no number at
        // all.
        if (std::isnan(first) || sumOfSquares(other, points) < (1 - 1e-9) * first) fit = other;
    }
    if (fit.equation != power && !isExponential(fit.equation)) return;
    const auto keepBetter = [&](const CurveFit &other) {
        // A finite fit replaces one that isn't; between two finite ones the newcomer must be
        // clearly better.
        if (isFinite(other, points) && (!isFinite(fit, points) || isBetter(other, fit, points))) fit = other;
    };
    CurveFit other = from(lineStart(fit, scaled, 1.0 / 16));
    if (fit.equation == power) {
        // Settled before the comparison, since `keepBetter` copies the flag along with the curve.
        other.converged = other.converged && determinesExponent(points, other);
        keepBetter(other);
        return;
    }
    if (other.converged || !fit.converged) keepBetter(other); // else it only meets a single point

    // Where many x crowd at one end, the curve may level off among them.
    const CurveFit steep = from(lineStart(fit, scaled, 16));
    // Such steep curves can run through one odd point, so one that the data don't determine is
    // dropped even if it fits better.
    if (steep.converged) keepBetter(steep);
}

} // namespace

int CurveFit::parameterCount() const {
    const int all = equation == linear || equation == michaelis ? 2 : equation == hill ? 4 : 3;
    return hasConstant(equation) && zeroConstant ? all - 1 : all;
}

// Undoes the framing: y's unit goes into the factors and constants, and x's origin or unit into
// the factor it can be merged with. A power of 2 with an x unit of 10, for example, has its factor
// multiplied by 0.01.
TarrayD CurveFit::parameters() const {
    TarrayD p{scaled[0] * unit, scaled[1], scaled[2], scaled[3] * unit};
    // Polynomial coefficients are turned round so that the highest power comes first and the
    // constant last.
    if (isPolynomial(equation)) std::reverse_copy(polynomial.a.begin(), polynomial.a.end(), p.begin());
    if (equation == power || equation == exponential) p[3] *= unit;
    if (equation == power) p[1] *= std::pow(xUnit, -p[2]);
    if (equation == exponential) p[1] *= std::exp(-p[2] * origin);
    if (equation == vonBertalanffy || equation == logistic) p[2] *= std::exp(p[3] * origin);
    if (equation == gompertz) p[2] *= std::exp(-p[3] * origin);
    // The width enters the equation squared, so the iteration may end at a negative one.
    if (equation == gaussian) p = {p[1], p[2] + origin, std::abs(p[3])};
    // The constant stands last, so cutting the list to the number of parameters drops it when it
    // is held at 0.
    p.resize(parameterCount());
    return p;
}

num::CurveSteps CurveFit::curvepoints(num::Interval range) const {
    std::vector<num::NormalCurve> peaks;
    // Gives the centre and width of a Gaussian in data units, so the choice of points can take
    // account of the peak.
    if (equation == gaussian) peaks.push_back({scaled[1] + origin, std::abs(scaled[2])});
    return num::withLogSteps(num::curvepoints(range.lower, range.upper, 199, peaks));
}

double CurveFit::operator()(double x) const {
    // Evaluated in scaled coordinates, so the curve can be drawn even where a factor in data units
    // would overflow.
    return isPolynomial(equation) ? polynomial(x)
                                  : unit * num::curveValue(modelOf(equation), scaled, (x - origin) / xUnit);
}

// Takes parameters as `parameters` returns them, in data units; those left out count as 0.
double CurveFit::at(double x, const TarrayD &parameters) const {
    if (!isPolynomial(equation)) {
        std::vector<double> all(4);
        std::ranges::copy(parameters, all.begin());
        return num::curveValue(modelOf(equation), all, x);
    }
    // Horner's scheme from the highest power. Without a constant one more factor x is due: 2 and 3
    // at x = 2 give 7, then 14 = 2 * 4 + 3 * 2.
    double sum = 0;
    for (const double parameter : parameters) sum = sum * x + parameter;
    return zeroConstant ? sum * x : sum;
}

CurveFit fitCurve(const Points &points, Equation equation, bool zeroConstant, num::Context &context) {
    CurveFit fit = framed(points, equation, zeroConstant);
    if (const char *message = refusal(points, equation)) {
        context.fail(message);
        return fit;
    }
    if (isPolynomial(equation)) {
        fitDirectly(fit, points, context);
    } else {
        fitIteratively(fit, points);
    }
    // `isFinite` rejects such a fit as well, so this notice gives the reason for the error that
    // follows.
    if (factorOutOfRange(fit))
        context.notice("A parameter is too large or too small to be written. Count x from a nearer origin.");
    if (!isFinite(fit, points)) context.fail("Error in regression");
    return fit;
}

double akaikeCriterion(const CurveFit &fit, const Points &points) {
    return akaikeDeviance(sumOfSquares(fit, points), points.y)
         + akaikePenalty(fit.parameterCount(), points.size());
}

std::optional<CurveFit> fitResponse(Values gradient, Values abundances) {
    Points points;
    for (int i = 1; i <= gradient.size(); ++i) {
        if (num::isMissing(gradient[i]) || num::isMissing(abundances[i])) continue;
        points.x.push_back(gradient[i]);
        points.y.push_back(abundances[i]);
    }
    // Without a positive abundance there is no peak to fit, and the unit and the weighted mean
    // would have nothing to rest on.
    if (points.size() == 0 || rangeOf(points.y).upper <= 0) return {};
    CurveFit fit = framed(points, gaussian, false);
    const Points scaled = scaledFor(fit, points);
    // No degree is lost here, so a species found at a single place gets the width 0 instead of 0 /
    // 0. It is returned as it is, marked as not converged.
    fit.scaled = gaussianStart(scaled, 0);
    if (fit.scaled[2] > 0)
        refine(fit, scaled);
    else
        fit.converged = false;
    if (!allFinite(fit.parameters())) return {};
    return fit;
}

std::optional<CurveIntervals> bootstrapCurve(const CurveFit &fit, const Points &points, Values curvex,
                                             num::Task &task) {
    const auto refits = num::acceptedReplicates(
        1999, 9999, task, [&] { return num::takeDraws(task.clockRandom(), points.size()); },
        [&](num::ClockRandom &random) -> std::optional<std::pair<TarrayD, TarrayD>> {
            const Points sample = resampled(points, random);
            if (allEqual(sample.x)) return {};
            CurveFit refit = fit;
            // A replicate reports to a context of its own, so its failure discards that replicate
            // and not the whole task.
            num::Context own;
            isPolynomial(fit.equation) ? fitDirectly(refit, sample, own)
                                       : refine(refit, scaledFor(fit, sample));
            // A factor that overflows counts, or the steepest replicates would be missing from all intervals.
            const TarrayD parameters = refit.parameters();
            if (own.failed() || std::ranges::any_of(parameters, [](double p) { return std::isnan(p); }))
                return {};
            return std::pair(parameters, mapped(curvex, std::cref(refit)));
        });
    if (refits.empty()) return {};
    std::vector<TarrayD> parameters, curves;
    for (const auto &[values, curve] : refits) {
        parameters.push_back(values);
        curves.push_back(curve);
    }
    // The bands of the parameters are mirrored at the fitted values; those of the curve are plain
    // percentiles at each x.
    return CurveIntervals{mirrored(percentileBand(parameters), fit.parameters()), percentileBand(curves)};
}

} // namespace models
