#include "morphometrics/shapegraph.h"

#include "graphics/viewport.h"

namespace morphometrics {

GraphView *addShapeGraph(AnalysisWindow &window) {
    GraphView *view = window.addGraph();
    view->setSquare(true);
    view->graph().axes = false;
    return view;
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
    addpolygon(view.begin(), Layer::Ground, blue, std::move(x), std::move(y));
    autoscale(view.graph());
    equalscales(view.graph());
    view.draw();
}

} // namespace morphometrics
