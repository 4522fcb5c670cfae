#include "morphometrics/landmarks/deformationplot.h"

#include "dialogs/dialogs.h"
#include "document/numbertext.h"
#include "graphics/charts/charts.h"
#include "graphics/viewport.h"
#include "morphometrics/landmarks.h"
#include "morphometrics/landmarks/strains.h"
#include "morphometrics/shapegraph.h"

#include <cmath>

namespace morphometrics {

namespace {

constexpr int maximumLandmarks = 1000; // the spline is solved at every drawing, in cubic time

struct PlaneShape {
    explicit PlaneShape(num::Values shape)
        : x(landmarkCoordinates(shape, 2, 1)), y(landmarkCoordinates(shape, 2, 2)) {}
    num::TarrayD x, y;
};

GridArea extended(const GridArea &area, const DeformationLook &look) {
    const double dx = look.extendX ? (area.xhi - area.xlo) / 4 : 0;
    const double dy = look.extendY ? (area.yhi - area.ylo) / 4 : 0;
    return {area.xlo - dx, area.ylo - dy, area.xhi + dx, area.yhi + dy};
}

void addstrains(grcontext &g, const PlaneShape &from, const PlaneShape &to, num::Context &context) {
    constexpr Argb maroon = 0xFF800000;
    constexpr double reach = 0.05; // of a strain of 1 to either side, in the units of the data
    num::ThinPlateSpline spline;
    if (!spline.fit(from.x, from.y, to.x, to.y, context)) return;
    for (int l = 1; l <= from.x.size(); ++l) {
        const auto strains = principalStrains(spline.jacobian(from.x[l], from.y[l]));
        if (!strains) continue;
        const auto addarm = [&](double strain, num::Point along, Argb color, int digits) {
            const double dx = reach * strain * along.x, dy = reach * strain * along.y;
            addline(g, Layer::Data, color, to.x[l] - dx, to.y[l] - dy, to.x[l] + dx, to.y[l] + dy);
            addtext(g, Layer::Data, color, to.x[l] - dx, to.y[l] - dy,
                    generalNumber(strain, digits, 1, Separator::Point));
        };
        const double cosine = std::cos(strains->direction), sine = std::sin(strains->direction);
        addarm(strains->major, {cosine, sine}, black, 4);
        addarm(strains->minor, {-sine, cosine}, maroon, 3);
    }
}

} // namespace

void DeformationPlot::addTo(AnalysisWindow &window, const Effect &redraw, const QString &gridCaption) {
    graph = addShapeGraph(window);
    graph->graph().frame = false;
    splineCheck = window.check(gridCaption, redraw).checked();
    gridlinesSpin = window.spin("Grid lines", 4, 50, redraw).initially(20).enabledWhen(splineCheck);
    jacobiCheck = window.check("Expansion factors", redraw).enabledWhen(splineCheck);
}

void DeformationPlot::startAround(num::Values shape) {
    const PlaneShape dots(shape);
    grcontext g;
    addxypoints(g, black, dots.x, dots.y);
    scalewithmargin(g, 0.1);
    area = {g.xscalestart, g.yscalestart, g.xscaleend, g.yscaleend};
    startPair();
}

void DeformationPlot::draw(num::Values source, num::Values target, const DeformationLook &look) {
    const PlaneShape from(source), to(target);
    grcontext &g = graph->begin();
    g.colorscale = false;
    addxypoints(g, black, to.x, to.y);

    num::Context context;
    if ((showsGrid() || look.strains) && to.x.size() > maximumLandmarks)
        context.fail("Thin-plate splines handle maximum 1,000 landmarks");
    if (showsGrid() && !context.failed())
        addtpsgrid(g, from.x, from.y, to.x, to.y, look.mayShade && jacobiCheck->isChecked(),
                   extended(area, look), gridlinesSpin->value(), context);
    if (look.strains && !context.failed()) addstrains(g, from, to, context);
    if (look.vectors)
        for (int l = 1; l <= to.x.size(); ++l)
            addline(g, Layer::Data, *look.vectors, from.x[l], from.y[l], to.x[l], to.y[l]);
    scalewithmargin(g, 0.02);
    equalscales(g);
    graph->draw();

    if (context.failed() && !std::exchange(warned, true))
        dialogs().error(QString::fromStdString(context.message()));
}

} // namespace morphometrics
