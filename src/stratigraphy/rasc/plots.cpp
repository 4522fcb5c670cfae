#include "stratigraphy/rasc/plots.h"

#include "document/numbertext.h"
#include "graphics/charts/charts.h"
#include "graphics/charts/sidetext.h"
#include "graphics/functioncurves.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"
#include "stratigraphy/axes.h"

#include <cmath>

namespace stratigraphy::rasc {

namespace {

void addCurve(grcontext &g, const WellPoints &points, const LineOfCorrelation &line, double offset,
              Argb color) {
    const num::CurveSteps x = num::withLogSteps(num::evenlySpaced(num::rangeOf(points.x), 50));
    addfunctioncurve(g, Layer::Data, color, x, num::mapped(x, [&](double at) { return line(at) + offset; }));
}

} // namespace

void drawScattergram(grcontext &g, const WellPoints &points, const QStringList &names, bool labels,
                     bool line) {
    addxypoints(g, blue, points.x, points.y);
    for (int i = 1; i <= points.events.size(); ++i)
        addtext(g, Layer::Data, blue, points.x[i], points.y[i], names[points.events[i] - 1], labels);
    if (const auto fitted = line ? fitquad(points) : std::nullopt) {
        const double s = num::stdev(residuals(points, *fitted));
        addCurve(g, points, *fitted, 0, red);
        addCurve(g, points, *fitted, 2 * s, blue);
        addCurve(g, points, *fitted, -2 * s, blue);
    }
    autoscale(g);
    g.xscaleend += 1;
    widenEmptyAxes(g);
}

void drawDendrogram(grcontext &g, const Scaling &scaling, const QStringList &names) {
    const int N = scaling.ircode.size();
    const auto gapBelow = [&](int p) { return scaling.qdar[p] - scaling.qdar[p - 1]; };
    double largest = 0;
    for (int p = 2; p <= N; ++p) {
        const double gap = gapBelow(p);
        int joined = p - 1; // the lowest of the cluster that has formed below by then
        while (joined > 1 && gapBelow(joined) <= gap) --joined;
        addline(g, Layer::Data, blue, 0, p, gap, p);
        addline(g, Layer::Data, blue, gap, p, gap, joined);
        largest = std::max(largest, gap);
    }
    if (N > 1) addline(g, Layer::Data, blue, 0, 1, largest, 1);
    for (int p = 2; p <= N; ++p)
        addsidetext(g, Layer::Ground, black, {largest, p - 0.5}, Side::Right,
                    generalNumber(gapBelow(p), 4, 1, Separator::Point));
    for (int p = N; p >= 1; --p) g.ylabelstringlist << names[scaling.ircode[p] - 1]; // from the top
    g.ylabels = true;
    g.N = N;
    g.xlabeloffset = N;
    g.xscalestart = g.yscalestart = 0;
    g.xscaleend = largest > 0 ? 1.25 * largest : 1; // with room for the distances
    g.yscaleend = N + 1;
    setscale(g);
}

} // namespace stratigraphy::rasc
