#include "ordination/pcaform.h"

#include "graphics/charts/charts.h"

TpcaForm::TpcaForm() : ComponentWindow("Principal components analysis") {
    addSummary();
    matrixCombo = choice<bool>("Matrix", {{"Variance-covariance", false}, {"Correlation", true}});
    addComponentOptions();

    addScatterPlot();
    addScores();

    addPage("Loadings plot", Detach::Yes);
    loadingsGraph = addGraph();
    loadingsGraph->graph().centerAx = true;
    compoCombo = choice<int>("Component", {}, redraws(&TpcaForm::columnsplot2));
    group("Values", [this] {
        const Effect redraw = redraws([this] {
            columnsplot2();
            filloadtable();
        });
        coeffRadio = radio("Coefficients", redraw);
        corrRadio = radio("Correlations", redraw);
    });

    addPage("Loadings");
    loadingsGrid = addGrid();

    addScreePlot();
}

void TpcaForm::compute() {
    auto options = readoptions();
    options.correlation = matrixCombo->value();
    options.bootloadings = true;
    analyse(options);
}

void TpcaForm::showowntabs() {
    listcomponents(compoCombo);
    columnsplot2();
    filloadtable();
}

const num::TarrayDD &TpcaForm::loadings() const {
    return coeffRadio->isChecked() ? components().V : components().correlations;
}

void TpcaForm::filloadtable() { loadingsGrid->setTable(data().colnames, componentnames(), loadings()); }

void TpcaForm::columnsplot2() {
    const int N = data().numcolumns, component = compoCombo->value();
    const num::ComponentIntervals &intervals = components().intervals;

    grcontext &g = loadingsGraph->begin();
    g.xlabels = true;
    g.xlabelstringlist = data().colnames;
    g.M = N;
    g.ylabeltext = coeffRadio->isChecked() ? "Loading" : "Correlation";
    addbars(g, loadings().column(component), 1, 1, 1, aqua);
    if (coeffRadio->isChecked())
        for (int k = 1; k <= intervals.bootloadlo.rows(); ++k)
            addvertbarline(g, 1, black, intervals.bootloadlo[k][component],
                           intervals.bootloadhi[k][component], k);
    autoscale(g, true, true);
    g.xscalestart = 0;
    g.xscaleend = N + 1;
    setscale(g);
    loadingsGraph->draw();
}
