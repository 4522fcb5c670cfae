// Minima and roots of functions of one variable.
#pragma once

#include <algorithm>
#include <cmath>

namespace num {

// Three points and the function's values at them; fb is not above fa and below fc.
struct Bracket {
    double ax, bx, cx;
    double fa, fb, fc;
};

// Searches downhill from ax and bx for three points around a minimum. A function without one ends the
// search after 100 steps, with fc not above fb.
template <class Function> Bracket mnbrak(double ax, double bx, Function func) {
    constexpr double golden = 1.618034, largestStep = 100, tiny = 1e-20;
    constexpr int maximumSteps = 100;
    double fa = func(ax), fb = func(bx);
    if (fb > fa) {
        std::swap(ax, bx);
        std::swap(fa, fb);
    }
    double cx = bx + golden * (bx - ax), fc = func(cx);
    for (int step = 1; fb >= fc && step <= maximumSteps; ++step) {
        const double r = (bx - ax) * (fb - fc), q = (bx - cx) * (fb - fa);
        const double divisor = std::copysign(std::max(std::abs(q - r), tiny), q >= r ? 1.0 : -1.0);
        const double limit = bx + largestStep * (cx - bx);
        double u = bx - ((bx - cx) * q - (bx - ax) * r) / (2 * divisor), fu;
        if ((bx - u) * (u - cx) > 0) {
            fu = func(u);
            if (fu < fc) return {bx, u, cx, fb, fu, fc};
            if (fu > fb) return {ax, bx, u, fa, fb, fu};
            u = cx + golden * (cx - bx);
            fu = func(u);
        } else if ((cx - u) * (u - limit) > 0) {
            fu = func(u);
            if (fu < fc) {
                bx = cx;
                cx = u;
                u = cx + golden * (cx - bx);
                fb = fc;
                fc = fu;
                fu = func(u);
            }
        } else {
            u = (u - limit) * (limit - cx) >= 0 ? limit : cx + golden * (cx - bx);
            fu = func(u);
        }
        ax = bx;
        bx = cx;
        cx = u;
        fa = fb;
        fb = fc;
        fc = fu;
    }
    return {ax, bx, cx, fa, fb, fc};
}

struct Minimum {
    double xmin, fmin;
    bool converged; // false when 100 steps did not do; xmin is then the best point found
};

// Brent's method between ax and cx, starting at bx; xmin is accurate to tol |xmin| + zeps.
template <class Function>
Minimum brent(double ax, double bx, double cx, double tol, Function func, double zeps = 1e-10) {
    constexpr int maximumSteps = 100;
    constexpr double golden = 0.381966;
    double a = std::min(ax, cx), b = std::max(ax, cx);
    double x = bx, w = bx, v = bx; // the best points so far
    double fx = func(x), fw = fx, fv = fx;
    double d = 0, e = 0; // the last step and the one before
    for (int count = 1; count <= maximumSteps; ++count) {
        const double middle = (a + b) / 2, tol1 = tol * std::abs(x) + zeps;
        if (std::abs(x - middle) <= 2 * tol1 - (b - a) / 2) return {x, fx, true};

        bool parabolic = false;
        if (std::abs(e) > tol1) {
            const double r = (x - w) * (fx - fv);
            double q = (x - v) * (fx - fw);
            double p = (x - v) * q - (x - w) * r;
            q = 2 * (q - r);
            if (q > 0) p = -p;
            q = std::abs(q);
            parabolic = std::abs(p) < std::abs(q * e / 2) && p > q * (a - x) && p < q * (b - x);
            if (parabolic) {
                e = d;
                d = p / q;
                const double u = x + d;
                if (u - a < 2 * tol1 || b - u < 2 * tol1) d = std::copysign(tol1, middle - x);
            }
        }
        if (!parabolic) {
            e = x >= middle ? a - x : b - x;
            d = golden * e;
        }
        const double u = x + (std::abs(d) >= tol1 ? d : std::copysign(tol1, d));
        const double fu = func(u);
        if (fu <= fx) {
            (u >= x ? a : b) = x;
            v = w;
            w = x;
            x = u;
            fv = fw;
            fw = fx;
            fx = fu;
            continue;
        }
        (u < x ? a : b) = u;
        if (fu <= fw || w == x) {
            v = w;
            w = u;
            fv = fw;
            fw = fu;
        } else if (fu <= fv || v == x || v == w) {
            v = u;
            fv = fu;
        }
    }
    return {x, fx, false};
}

// The root of func between x1 and x2 by bisection, to xacc; 0 when func has the same sign at both.
template <class Function> double rtbis(double x1, double x2, double xacc, Function func) {
    constexpr int maximumSteps = 100;
    const double f1 = func(x1);
    if (!(f1 * func(x2) < 0)) return 0;
    double root = f1 < 0 ? x1 : x2, step = f1 < 0 ? x2 - x1 : x1 - x2;
    for (int count = 1; count <= maximumSteps; ++count) {
        step /= 2;
        const double middle = root + step, f = func(middle);
        if (f <= 0) root = middle;
        if (std::abs(step) < xacc || f == 0) break;
    }
    return root;
}

} // namespace num
