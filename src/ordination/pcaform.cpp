/*
 * Runs a principal components analysis with the options of the window and shows its loadings as a
 * chart and a table, beside the summary, scatter, score and scree pages of the base class.
 * compute() passes the options to analyse(), and showowntabs() fills the pages that belong to this
 * window. Chart and table both read loadings(), so one pair of radios switches them together.
 */
#include "ordination/pcaform.h"

#include "document/wording.h"
#include "windows/shared/loadingschart.h"

namespace ordination {

TpcaForm::TpcaForm() : ComponentWindow("Principal components analysis") {
    addSummary();
    matrixCombo = choice<bool>("Matrix", {{"Variance-covariance", false}, {"Correlation", true}});
    addGroupsOption();
    addMissingOption();
    addBootstrapOption();
    recomputeButton();

    addScatterPlot();
    addScores();

    addPage("Loadings plot", Detach::Yes);
    loadingsGraph = asLoadingsChart(addGraph());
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

    addScreePlot(Detach::Yes, loadingsGraph);
}

void TpcaForm::compute() {
    auto options = readoptions();
    options.correlation = matrixCombo->value();
    // The chart of coefficients takes its lower and upper bounds from these bootstrapped loadings.
    options.bootloadings = true;
    analyse(options);
}

// Of correlations all variances are equal.
QString TpcaForm::unequalWeights() const {
    const num::TarrayDD &V = components().V;
    num::TarrayD variances(V.rows());
    // Sums squared loadings times eigenvalues, which gives the variance of a variable that the
    // components carry. Loadings of 0.8 and 0.6 with eigenvalues 10 and 1 give 6.4 + 0.36 = 6.76.
    for (int i = 1; i <= V.rows(); ++i)
        for (int k = 1; k <= V.columns(); ++k) variances[i] += V[i][k] * V[i][k] * components().d[k];
    const QString line = dominantColumn(data().colnames, variances);
    return line.isEmpty() ? line : line + ". \"Correlation\" weighs all alike";
}

void TpcaForm::showowntabs() {
    notice(unequalWeights());
    // The list must be filled first, as columnsplot2() reads the chosen component from it.
    compoCombo->setItems(numberedItems(drawncomponents()));
    columnsplot2();
    filloadtable();
}

const num::TarrayDD &TpcaForm::loadings() const {
    return coeffRadio->isChecked() ? components().V : components().correlations;
}

void TpcaForm::filloadtable() { loadingsGrid->setTable(data().colnames, componentnames(), loadings()); }

void TpcaForm::columnsplot2() {
    const int component = compoCombo->value();
    LoadingsChart chart{loadings().column(component), data().colnames,
                        coeffRadio->isChecked() ? "Loading" : "Correlation"};
    // The bounds are those of the coefficients, so correlations are drawn without them.
    if (coeffRadio->isChecked()) {
        chart.lower = components().intervals.bootloadlo.column(component);
        chart.upper = components().intervals.bootloadhi.column(component);
    }
    drawLoadings(*loadingsGraph, chart);
}

} // namespace ordination
