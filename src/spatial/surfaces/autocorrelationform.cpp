/*
 * Runs a Moran correlogram on points with z values and shows it as a plot and a table. compute
 * hands the rows to moranCorrelogram and keeps the result in correlogram, from which both the
 * table and the plot are filled. The check box and the radio buttons only draw that result again,
 * while a new number of bins computes it anew.
 */
#include "spatial/surfaces/autocorrelationform.h"

#include "dialogs/dialogs.h"
#include "graphics/charts/charts.h"
#include "graphics/viewport.h"

namespace spatial {

namespace {

void addclasses(grcontext &g, const std::vector<LagClass> &classes, bool withCritical) {
    num::TarrayD distance, I, critical;
    for (const LagClass &lag : classes) {
        // A class without pairs or without a value gets no point, and the dashed line runs
        // straight on to the next class that has one.
        if (lag.pairs == 0 || std::isnan(lag.I)) continue;
        distance.push_back(lag.distance);
        I.push_back(lag.I);
        critical.push_back(lag.bincrit);
    }
    addxypoints(g, black, distance, I);
    if (withCritical) addpolyline(g, Layer::Data, red, distance, critical, TStrokeDash::Dash);
}

void adddistancecounts(grcontext &g, const MoranCorrelogram &correlogram) {
    const double start = correlogram.histogramStart;
    // The bars share the span evenly: from 0 to 50 with 10 bars each is 5 wide, and bar 3 runs
    // from 10 to 15.
    const double width = (correlogram.largestDistance - start) / correlogram.histogram.size();
    for (int k = 1; k <= correlogram.histogram.size(); ++k)
        addrect(g, blue, start + (k - 1) * width, 0, start + k * width, correlogram.histogram[k],
                Opacity::Partial);
}

} // namespace

TspatautocorrForm::TspatautocorrForm() : Analysis("Spatial autocorrelation") {
    const Effect redraw = redraws(&TspatautocorrForm::columnsplot);
    addPage("Plot");
    graph = addGraph();
    graph->graph().xlabeltext = "Distance";
    critCheck = check("p<0.05 critical level", redraw);
    binsEdit = count("Bins:", 10, recomputes()).range(std::numeric_limits<int>::min(), mostSpatialBins);
    countsRadios = radios<bool>("Plot", {{"Moran's I", false}, {"Distance counts", true}}, redraw);
    addPage("Numbers");
    numbers = addGrid();
}

void TspatautocorrForm::compute() {
    // The field accepts zero and negative numbers, which count as one bin here.
    const int numbins = std::max(1, binsEdit->value());
    run([numbins](const DataRows &rows,
                  num::Task &task) { return moranCorrelogram(patternOf(rows), rows.z(), numbins, task); },
        [this](MoranCorrelogram &&result) {
            correlogram = std::move(result);
            fillgrid();
            columnsplot();
        });
}

void TspatautocorrForm::columnsplot() {
    const bool counts = countsRadios->value(), spread = correlogram.largestDistance > 0;
    grcontext &g = graph->begin();
    g.ylabeltext = counts ? "Number of point pairs" : "Moran I";
    if (!counts) addclasses(g, correlogram.classes, critCheck->isChecked());
    if (counts && spread) adddistancecounts(g, correlogram);
    autoscale(g);
    setlinearx(g, 0);
    if (counts) setlineary(g, 0);
    graph->draw();
    // Shown after drawing, so the graph is already up to date behind the error box. A single point
    // has no pairs at all and gets no message.
    if (counts && !spread && data().size() > 1) dialogs().error("No spread in data");
}

void TspatautocorrForm::fillgrid() {
    numbers->setSize(static_cast<int>(correlogram.classes.size()) + 1, 4);
    numbers->setRow(0, {"Lag class", "Average dist.", "Moran I", "p<0.05 critical"});
    // Row 0 holds the headings, so class k, counted from 1, lands in row k.
    for (int k = 1; const LagClass &lag : correlogram.classes) {
        numbers->setRow(k, {k, lag.distance, lag.I, lag.bincrit});
        ++k;
    }
}

} // namespace spatial
