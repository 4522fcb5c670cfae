#include "spatial/patterns/ripleyform.h"

#include "graphics/charts/charts.h"

namespace spatial {

TripleyForm::TripleyForm() : Analysis("Ripley's K") {
    const Effect redraw = redraws(&TripleyForm::columnsplot);
    addPage("Plot");
    graph = addGraph();
    graph->graph().xlabeltext = "Distance";
    pointsCombo = choice<bool>("Plot style", {{"Graph", false}, {"Points", true}}, redraw);
    curveCombo = choice<Curve>("Plot function",
                               {{"K(d)", Curve::K}, {"L(d)", Curve::L}, {"L(d) - d", Curve::Excess}}, redraw)
                     .initially(Curve::Excess);
    confCheck = check("95% confidence", redraw).checked();
    areaEdit = number("Area:", 0);
    button("Compute", recomputes());
    addPage("Numbers");
    numbers = addGrid();
    numbers->hideHeaderColumn();
}

void TripleyForm::takeNewData() {
    areaEdit->setValue(studyRectangle(patternOf(data())).area(), 6);
    compute();
}

void TripleyForm::compute() {
    if (const auto typed = areaEdit->typed(); typed > 0)
        area = *typed;
    else
        areaEdit->setValue(area, 6);
    run([area = area](const DataRows &rows,
                      num::Task &task) { return ripleyK(patternOf(rows), area, task.random(), task); },
        [this](RipleyK &&result) {
            ripley = std::move(result);
            columnsplot();
            filltable();
        });
}

void TripleyForm::columnsplot() {
    grcontext &g = graph->begin();
    g.ylabeltext = curveCombo->currentText().remove(' ');
    addcurve(g, black, ripley.kd);
    if (confCheck->isChecked()) {
        addcurve(g, red, ripley.envelope.lower);
        addcurve(g, red, ripley.envelope.upper);
    }
    autoscale(g, Rounded::Y);
    graph->draw();
}

void TripleyForm::addcurve(grcontext &g, Argb color, num::TarrayD values) const {
    if (const Curve curve = curveCombo->value(); curve != Curve::K)
        for (int k = 1; k <= values.size(); ++k)
            values[k] = ripleyL(values[k]) - (curve == Curve::Excess ? ripley.dist[k] : 0);
    if (pointsCombo->value())
        addxypoints(g, color, ripley.dist, values);
    else
        addpolyline(g, Layer::Over, color, ripley.dist, values);
}

void TripleyForm::filltable() {
    numbers->setSize(ripley.dist.size() + 1, 8);
    numbers->setRow(0, {"d", "K(d)", "L(d)", "L(d)-d", "K(d) 2.5%", "K(d) 97.5%", "L(d) 2.5%", "L(d) 97.5%"});
    for (int k = 1; k <= ripley.dist.size(); ++k) {
        const double d = ripley.dist[k], K = ripley.kd[k];
        const double lower = ripley.envelope.lower[k], upper = ripley.envelope.upper[k];
        numbers->setRow(k, {d, K, ripleyL(K), ripleyL(K) - d, lower, upper, ripleyL(lower), ripleyL(upper)});
    }
}

} // namespace spatial
