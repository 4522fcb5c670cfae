#include "plots/vankrevelen.h"

#include "graphics/charts/charts.h"

#include <cmath>

namespace plots {

namespace {

struct Curve {
    num::TarrayD x, y;
};

Curve zone3() {
    Curve curve;
    for (int i = 1; i <= 50; ++i) {
        curve.x.push_back(140 * i / 50.0 + 20);
        curve.y.push_back(75 * (1 - std::pow((i - 25) / 25.0, 2)));
    }
    return curve;
}

Curve zone2() {
    Curve curve;
    for (int i = 1; i <= 40; ++i) {
        const double u = 600 * (i + 3) / 50.0 + 20;
        curve.x.push_back(std::pow((u - 250) * 5 / 350, 5) / 24 + 10);
        curve.y.push_back(1.3 * u - 70);
    }
    return curve;
}

Curve zone1() {
    Curve curve;
    for (int i = 1; i <= 40; ++i) {
        const double y = 900 * (i + 1) / 40.0;
        curve.x.push_back(std::pow((y - 450) * 5 / 600, 5) / 40 + 8);
        curve.y.push_back(y);
    }
    return curve;
}

void addcurve(grcontext &g, const Curve &curve) { addpolyline(g, Layer::Data, red, curve.x, curve.y); }

void addname(grcontext &g, double x, double y, const char *name) { addtext(g, Layer::Data, red, x, y, name); }

} // namespace

void addvankrevelen(grcontext &g) {
    const Curve third = zone3(), second = zone2(), first = zone1();
    // Indexes count from 1. Point 30 lies just past the top, at x = 104 and y = 72, and its name
    // goes to x = 154.
    addname(g, third.x[30] + 50, third.y[30], "III");
    addcurve(g, third);
    // Point 40 is the last one, so zone2 has to make at least 40.
    addname(g, second.x[40] + 5, second.y[40], "II");
    addcurve(g, second);
    addcurve(g, first);
    addname(g, first.x[40] + 5, first.y[40], "I");
}

} // namespace plots
