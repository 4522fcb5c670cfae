#include "windows/shared/loadingschart.h"

#include "graphics/charts/charts.h"
#include "graphics/viewport.h"

GraphView *asLoadingsChart(GraphView *view) {
    view->graph().centerAx = true;
    return view;
}

void drawLoadings(GraphView &view, const LoadingsChart &chart) {
    grcontext &g = view.begin();
    g.xlabels = true;
    g.xlabelstringlist = chart.names;
    g.M = chart.values.size();
    if (!chart.axisText.isEmpty()) g.ylabeltext = chart.axisText;
    addbars(g, chart.color, chart.values);
    for (int k = 1; k <= chart.lower.size(); ++k) addvertbarline(g, black, k, chart.lower[k], chart.upper[k]);
    autoscale(g);
    setlinearx(g, 0, g.M + 1);
    view.draw();
}
