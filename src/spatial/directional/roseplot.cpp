/*
 * Draws a sample of angles as a rose of counts or as arrows, over circles and spokes about the
 * origin. addroseplot first has the angles counted without drawing, because the largest count
 * fixes the radius that grid, mean and arrows share. The viewport comes last, since it depends on
 * the curves already in the graph.
 */
#include "spatial/directional/roseplot.h"

#include "graphics/charts/rose.h"
#include "spatial/directional/directions.h"

namespace spatial {

namespace {

void addspoke(grcontext &g, Layer layer, Argb color, double angle, double from, double to) {
    const auto [x, y] = Resultant::of(angle);
    addline(g, layer, color, from * x, from * y, to * x, to * y);
}

// `radius` gives that of a share of the largest count.
void addgrid(grcontext &g, const AngleConvention &convention, const RosePlotOptions &options, auto radius) {
    const bool fine = options.grid == RoseGrid::Fine;
    const double R = radius(1);
    const int circles = options.arrows ? 1 : fine ? 4 : 2;
    for (int j = 1; j <= circles; ++j) {
        // Circles mark equal steps of the count, not of the radius: with equal areas and a largest
        // count of 16, four of them lie at 2, 2.83, 3.46 and 4.
        const double r = radius(double(j) / circles);
        addellipse(g, Layer::Ground, grey, 0, 0, r, r, 0, Opacity::Partial);
    }
    for (int angle = 0; angle < 360; angle += fine ? 30 : 90) {
        addspoke(g, Layer::Ground, grey, angle, fine && options.arrows ? 0.9 * R : 0, R);
        const auto [x, y] = Resultant::of(convention.fromXAxis(angle));
        if (fine || angle <= 90)
            addtextcenter(g, Layer::Over, black, 1.1 * R * x, 1.1 * R * y, QString::number(angle));
    }
}

void addmean(grcontext &g, const CircularSample &sample, double radius) {
    const AngleConvention &convention = sample.convention;
    // The smaller angle starts the arc even if fromXAxis reverses the order of the bounds. The
    // braces make std::minmax return values; with two plain arguments it would return references
    // to temporaries.
    const auto [from, to] = std::minmax(
        {convention.fromXAxis(sample.bootstrapped.lower), convention.fromXAxis(sample.bootstrapped.upper)});
    for (int turn = 0; turn <= (convention.axial ? 180 : 0); turn += 180)
        addarc(g, red, (from + turn) * radiansPerDegree, (to + turn) * radiansPerDegree, radius);
    addspoke(g, Layer::Over, red, convention.fromXAxis(sample.theta), convention.axial ? -radius : 0, radius);
}

// The farthest distance of a polyline's point from the origin. Without polylines it is 0, and the
// clamp in addroseplot falls back on the plain radius.
double reachOfCurves(const grcontext &g) {
    double reach = 0;
    for (const grobject &item : g.grobjects) {
        if (item.otyp != otype::Polyline) continue;
        const grdetail &curve = item.detail();
        for (std::size_t j = 0; j < curve.pointlistx.size(); ++j)
            reach = std::max(reach, std::hypot(curve.pointlistx[j], curve.pointlisty[j]));
    }
    return reach;
}

} // namespace

void addroseplot(grcontext &g, const CircularSample &sample, Colors colors, const RosePlotOptions &options) {
    const bool axial = sample.convention.axial;
    num::TarrayD angles = sample.angles;
    // Axes count at both ends: one at 30 also enters at 210. The loop runs over the sample and not
    // over the list it appends to.
    if (axial)
        for (const double angle : sample.angles) angles.push_back(reducedAngle(angle - 180));

    const int maxcount = addrose(g, angles, {.nbins = options.bins, .draw = false});
    const auto radius = [&](double share) {
        // The area of a sector grows with the square of its radius, hence the root: counts of 16
        // and 4 get radii of 4 and 2.
        return options.equalArea ? std::sqrt(share * maxcount) : share * maxcount;
    };
    const double R = radius(1);
    if (options.grid != RoseGrid::None) addgrid(g, sample.convention, options, radius);
    if (options.mean && !std::isnan(sample.theta)) addmean(g, sample, 1.2 * R);
    if (options.arrows)
        for (int i = 1; i <= sample.angles.size(); ++i)
            addspoke(g, Layer::Data, colors[i], sample.angles[i], axial ? -R : 0, R);
    addrose(g, angles,
            {.nbins = options.bins,
             .equalarea = options.equalArea,
             .halfonly = axial,
             .sectors = !options.arrows,
             .kernel = options.kernel,
             .labels = options.counts});
    // A narrow kernel curve rises far above wide classes; it gets room while the rose stays readable.
    setroundview(g, std::clamp(reachOfCurves(g) / 1.2, R, 4 * R));
}

void setroundstyle(grcontext &g) {
    g.axes = g.frame = false;
    g.polargrid = true;
}

void setroundview(grcontext &g, double radius) {
    // The extra quarter holds the grid's labels at 1.1 and the mean's arc at 1.2 times the radius.
    g.xscalestart = g.yscalestart = -1.25 * radius;
    g.xscaleend = g.yscaleend = 1.25 * radius;
    setscale(g);
}

} // namespace spatial
