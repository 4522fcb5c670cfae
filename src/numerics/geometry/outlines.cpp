/*
 * Describes a closed outline by sums of cosines and sines along its length, and draws it again
 * from them. efasetup turns points into steps, efacoeffs turns steps into coefficients,
 * efanormalize changes these in place, and efareconstruct evaluates them at even phases.
 */
#include "numerics/geometry/outlines.h"

#include "numerics/statistics/descriptive.h"

#include <cmath>
#include <complex>
#include <numbers>

namespace num {

OutlineSteps efasetup(Values x, Values y) {
    const int n = x.size();
    OutlineSteps steps{TarrayD(n), TarrayD(n), mean(x), mean(y), x[1], y[1]};
    for (int p = 1; p <= n; ++p) {
        const int next = p < n ? p + 1 : 1;
        // The last step returns to the first point, so the steps add up to 0. At least one point
        // is needed.
        steps.dx[p] = x[next] - x[p];
        steps.dy[p] = y[next] - y[p];
    }
    return steps;
}

bool efacoeffs(const OutlineSteps &steps, int nharm, EllipticFourier &result, Context &context) {
    const int n = steps.dx.size();
    TarrayD dxdt(n), dydt(n), dt(n);
    double A0 = 0, C0 = 0, x = 0, y = 0, t = 0;
    for (int p = 1; p <= n; ++p) {
        const double dx = steps.dx[p], dy = steps.dy[p];
        dt[p] = std::sqrt(dx * dx + dy * dy);
        // A step without length has no direction, and the divisions below would fail. The result
        // is still untouched here.
        if (dt[p] == 0) {
            context.fail("Consecutive points identical - can not compute");
            return false;
        }
        dxdt[p] = dx / dt[p];
        dydt[p] = dy / dt[p];
        A0 += (x + dx / 2) * dt[p]; // the middle of the step, weighted by its length
        C0 += (y + dy / 2) * dt[p];
        x += dx;
        y += dy;
        t += dt[p];
    }

    constexpr double twoPi = 2 * std::numbers::pi;
    result = {TarrayD(nharm),
              TarrayD(nharm),
              TarrayD(nharm),
              TarrayD(nharm),
              A0 / t + steps.x0,
              C0 / t + steps.y0,
              t};
    // By parts, each point counts with the change of direction in it; the start, at phase 0, closes the sums.
    double length = 0;
    // Each point adds the direction of the step that arrives less that of the step that leaves, so
    // one on a straight stretch adds nothing. The start is met twice: p = 0 has only the leaving
    // step, p = n only the arriving one, a full turn later.
    for (int p = 0; p <= n; ++p) {
        if (p > 0) length += dt[p];
        const double bendX = (p > 0 ? dxdt[p] : 0) - (p < n ? dxdt[p + 1] : 0);
        const double bendY = (p > 0 ? dydt[p] : 0) - (p < n ? dydt[p + 1] : 0);
        const std::complex<double> first = std::polar(1.0, twoPi * length / t);
        std::complex<double> power = first;
        // Multiplying by first moves the phase on to the next harmonic without new sines and
        // cosines.
        for (int k = 1; k <= nharm; ++k, power *= first) {
            result.a[k] += bendX * power.real();
            result.b[k] += bendX * power.imag();
            result.c[k] += bendY * power.real();
            result.d[k] += bendY * power.imag();
        }
    }
    for (int k = 1; k <= nharm; ++k)
        for (TarrayD *sums : {&result.a, &result.b, &result.c, &result.d})
            (*sums)[k] /= twoPi * std::numbers::pi * k * k / t;
    return true;
}

EfaNormalization efanormalize(EllipticFourier &outline, bool size, bool rotation, bool start) {
    auto &[a, b, c, d, A0, C0, T] = outline;
    EfaNormalization taken;
    if (outline.harmonics() > 0) {
        // The phase at which the first harmonic is farthest from its centre. With a = 0, b = 2, c
        // = 1, d = 0 it is atan2(0, -3) / 2, a quarter turn, where x = 2 and y = 0, so E = 2.
        const double theta =
            std::atan2(2 * (a[1] * b[1] + c[1] * d[1]), a[1] * a[1] + c[1] * c[1] - b[1] * b[1] - d[1] * d[1])
            / 2;
        const double x = a[1] * std::cos(theta) + b[1] * std::sin(theta);
        const double y = c[1] * std::cos(theta) + d[1] * std::sin(theta);
        const double E = std::sqrt(x * x + y * y);
        if (size && E != 0) taken.E = E;
        if (rotation) taken.psi = std::atan2(y, x);
        if (start) taken.theta = theta;
    }

    // What wasn't asked for still has E = 1 or an angle of 0, which changes nothing below.
    const double cosPsi = std::cos(taken.psi), sinPsi = std::sin(taken.psi);
    const auto turn = [&](double &x, double &y) {
        const double turned = (x * cosPsi + y * sinPsi) / taken.E;
        y = (y * cosPsi - x * sinPsi) / taken.E;
        x = turned;
    };
    turn(A0, C0);
    for (int k = 1; k <= outline.harmonics(); ++k) {
        turn(a[k], c[k]);
        turn(b[k], d[k]);
        // Moving the start by theta moves harmonic k by k * theta. With all three taken out and E
        // not 0, the first harmonic ends with a = 1 and b = c = 0.
        const double cosine = std::cos(k * taken.theta), sine = std::sin(k * taken.theta);
        const auto shift = [&](double &x, double &y) {
            const double shifted = x * cosine + y * sine;
            y = y * cosine - x * sine;
            x = shifted;
        };
        shift(a[k], b[k]);
        shift(c[k], d[k]);
    }
    return taken;
}

std::vector<Point> efareconstruct(const EllipticFourier &outline, double cx, double cy, int npts) {
    std::vector<Point> points(npts, {cx, cy});
    for (int i = 0; i < npts; ++i)
        for (int k = 1; k <= outline.harmonics(); ++k) {
            // Four points lie at 0, 90, 180 and 270 degrees of the first harmonic; the start isn't
            // repeated at the end.
            const double phase = 2 * std::numbers::pi * i / npts * k;
            const double cosine = std::cos(phase), sine = std::sin(phase);
            points[i].x += outline.a[k] * cosine + outline.b[k] * sine;
            points[i].y += outline.c[k] * cosine + outline.d[k] * sine;
        }
    return points;
}

} // namespace num
