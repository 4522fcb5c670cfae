#include "models/smoothing/smoothingspline.h"

#include "numerics/sorting.h"

#include <cmath>

namespace models {

WeightedPoints mergedByX(const WeightedPoints &points) {
    TarrayD x = points.x;
    num::TarrayI order = num::numbersUpTo(x.size());
    num::sort2(x, order);
    WeightedPoints merged;
    for (int first = 1, next; first <= x.size(); first = next) {
        const double y = points.y[order[first]];
        double weights = 0, excess = 0;
        for (next = first; next <= x.size() && (next == first || x[next] == x[first]); ++next) {
            const double dy = points.dy[order[next]], weight = dy > 0 ? 1 / (dy * dy) : 1;
            weights += weight;
            excess += weight * (points.y[order[next]] - y);
        }
        merged.x.push_back(x[first]);
        merged.y.push_back(y + excess / weights);
        merged.dy.push_back(1 / std::sqrt(weights));
    }
    return merged;
}

const SplinePiece &Spline::interv(double x) const {
    const auto after = std::upper_bound(pieces.begin() + 1, pieces.end(), x,
                                        [](double at, const SplinePiece &piece) { return at < piece.start; });
    return after[-1];
}

SplineSmoother::SplineSmoother(WeightedPoints given) : points(std::move(given)), n(points.size()), rows(n) {
    for (int i = 1; i < n; ++i) rows[i].h = points.x[i + 1] - points.x[i];
    fitLine();
}

// Also finds how fast the sum of squares falls as r leaves 0.
void SplineSmoother::fitLine() {
    const auto &[x, y] = static_cast<const Points &>(points);
    const TarrayD w = mapped(points.dy, [](double dy) { return 1 / (dy * dy); });
    double total = 0, meanx = 0, meany = 0, sxx = 0, sxy = 0;
    for (int i = 1; i <= n; ++i) {
        total += w[i];
        meanx += w[i] * (x[i] - x[1]);
        meany += w[i] * (y[i] - y[1]);
    }
    meanx = x[1] + meanx / total;
    meany = y[1] + meany / total;
    for (int i = 1; i <= n; ++i) {
        sxx += w[i] * (x[i] - meanx) * (x[i] - meanx);
        sxy += w[i] * (x[i] - meanx) * (y[i] - meany);
    }
    double slope = 0, u = 0;
    for (int i = 1; i <= n; ++i) {
        const double residual = rows[i].lineResidual = y[i] - meany - sxy / sxx * (x[i] - meanx);
        lineSquares += w[i] * residual * residual;
        slope += w[i] * residual / 6;
        const double next = u + slope * rows[i].h;
        lineRoughness += rows[i].h * (u * (u + next) + next * next);
        u = next;
    }
}

// Predicts each y from those before it. The covariances of value and slope go with their determinant, so
// that none is ever a difference.
void SplineSmoother::filter(double noise) {
    const auto variance = [&](int i) { return noise * points.dy[i] * points.dy[i]; };
    double h = rows[1].h, value = points.y[2], slope = (value - points.y[1]) / h;
    const double own = variance(1) / (h * h) + r * h / 3;
    double vv = variance(2), vs = vv / h, ss = vs / h + own, determinant = vv * own;
    for (int i = 3; i <= n; ++i) {
        h = rows[i - 1].h;
        const double drift = r * h, third = h * h * (1.0 / 3), error = variance(i);
        determinant += drift * (vv + h * vs + third * (ss + drift / 4));
        vv += 2 * h * vs + h * h * ss + drift * third;
        vs += h * (ss + drift / 2);
        value += h * slope;

        Row &row = rows[i];
        const double precision = row.precision = 1 / (vv + error), surprise = points.y[i] - value;
        row.innovation = surprise * precision;
        row.valueGain = vv * precision;
        row.slopeGain = vs * precision;
        value += row.valueGain * surprise;
        slope += row.slopeGain * surprise;
        vv = row.valueGain * error;
        vs = row.slopeGain * error;
        ss = ((ss + drift) * error + determinant) * precision;
        determinant *= error * precision;
    }
}

// Backwards, the pulls of the points on the spline add up as the forces on a beam.
double SplineSmoother::solve(double noise) {
    filter(noise);
    double force = 0, moment = 0, squares = 0;
    for (int i = n; i >= 1; --i) {
        Row &row = rows[i];
        row.curvature = moment += row.h * force;
        const double pull = i > 2  ? row.innovation - row.valueGain * force - row.slopeGain * moment
                          : i == 2 ? -force - moment / rows[1].h
                                   : -force;
        const double standardised = noise * points.dy[i] * pull;
        row.residual = standardised * points.dy[i];
        squares += standardised * standardised;
        force += pull;
    }
    return squares;
}

// The search is made in r = p / (1 - p) of de Boor's p, so that it is the same in all units of x and y.
bool SplineSmoother::smooth(double factor) {
    constexpr int mostSteps = 100;
    const double S = factor * factor * n;
    r = 0;
    if (n == 2 || lineSquares <= S) return true;
    if (S == 0) {
        r = 1;
        return std::isfinite(solve(0));
    }

    const double target = 1 / std::sqrt(S);
    double previousR = 0, previousQ = 1 / std::sqrt(lineSquares);
    r = (target - previousQ) * lineSquares / (6 * lineRoughness * previousQ);
    for (int step = 0; step < mostSteps && r > 0 && std::isfinite(r); ++step) {
        const double squares = solve(1), q = 1 / std::sqrt(squares);
        if (std::abs(squares - S) <= 0.01 * S) return true;
        previousR = std::exchange(r, r - (r - previousR) / (q - previousQ) * (q - target));
        previousQ = q;
    }
    return false;
}

// A point's pull over its variance is its distance from the spline without it (de Jong 1988).
double SplineSmoother::leftOutSquares() {
    if (r == 0) filter(1); // fitLine found the line without
    double force = 0, moment = 0, sum = 0;
    double ff = 0, fm = 0, mm = 0; // their covariances
    for (int i = n; i >= 2; --i) {
        const Row &row = rows[i];
        moment += row.h * force;
        mm += row.h * (2 * fm + row.h * ff);
        fm += row.h * ff;
        const double byValue = i > 2 ? row.valueGain : 1, bySlope = i > 2 ? row.slopeGain : 1 / rows[1].h;
        const double pull = row.innovation - byValue * force - bySlope * moment;
        const double variance =
            row.precision + byValue * byValue * ff + bySlope * (2 * byValue * fm + bySlope * mm);
        if (i < n) sum += std::pow(pull / variance, 2);

        force += pull;
        const double kept = 1 - byValue;
        ff = row.precision + kept * kept * ff + bySlope * (bySlope * mm - 2 * kept * fm);
        fm = kept * fm - bySlope * mm;
    }
    return sum;
}

SplinePiece SplineSmoother::piece(int i) const {
    const auto value = [&](int k) {
        return points.y[k] - (r == 0 ? rows[k].lineResidual : rows[k].residual);
    };
    const double h = rows[i].h, reciprocal = 1 / h;
    const double second = r == 0 ? 0 : r * rows[i].curvature;
    const double third = r == 0 ? 0 : (r * rows[i + 1].curvature - second) * reciprocal;
    const double first = (value(i + 1) - value(i)) * reciprocal - (second + third * h / 3) * h / 2;
    return {points.x[i], value(i), first, second, third};
}

Spline SplineSmoother::spline() const {
    Spline result;
    for (int i = 1; i < n; ++i) result.pieces.push_back(piece(i));
    return result;
}

bool SplineSmoother::monotone() const {
    const double direction = piece(1).first;
    for (int i = 1; i < n; ++i) {
        const auto [start, value, first, second, third] = piece(i);
        const auto within = [&](double t) { return t >= 0 && t < rows[i].h; };
        if (first * direction < 0) return false;
        if (third == 0) {
            if (second != 0 && within(-first / second)) return false;
            continue;
        }
        const double discriminant = second * second - 2 * first * third;
        if (discriminant < 0) continue;
        const double root = std::sqrt(discriminant);
        if (within((-second - root) / third) || within((root - second) / third)) return false;
    }
    return true;
}

} // namespace models
