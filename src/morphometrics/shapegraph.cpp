#include "morphometrics/shapegraph.h"

namespace {

void widen(double &start, double &end, double range) {
    const double margin = (range - (end - start)) / 2;
    start -= margin;
    end += margin;
}

} // namespace

GraphView *addShapeGraph(AnalysisWindow &window) {
    GraphView *view = window.addGraph();
    view->setSquare(true);
    view->graph().axes = false;
    return view;
}

void drawUndistorted(GraphView &view) {
    grcontext &g = view.graph();
    autoscale(g, true, true);
    const double range = std::max(g.xscaleend - g.xscalestart, g.yscaleend - g.yscalestart);
    widen(g.xscalestart, g.xscaleend, range);
    widen(g.yscalestart, g.yscaleend, range);
    setscale(g);
    view.draw();
}

GraphView *addOutlineGraph(AnalysisWindow &window) {
    GraphView *view = addShapeGraph(window);
    resetOutlineGraph(*view);
    return view;
}

void resetOutlineGraph(GraphView &view) {
    grcontext &g = view.newgraph();
    g.axes = false;
    g.filledpoly = true;
}

void drawOutline(GraphView &view, const std::vector<num::Point> &points) {
    std::vector<double> x, y;
    for (const num::Point &point : points) {
        x.push_back(point.x);
        y.push_back(point.y);
    }
    addpolygon(view.begin(), 0, blue, std::move(x), std::move(y));
    drawUndistorted(view);
}
