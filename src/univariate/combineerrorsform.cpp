/*
 * Combines measurements with known standard deviations into one weighted mean, and draws their
 * histogram with the sum of their normal curves. read lets through pairs with positive deviations;
 * startgraph then sets the labels and fits the bins, which columnsplot needs for its range and for
 * the histogram.
 */
#include "univariate/combineerrorsform.h"

#include "dialogs/dialogs.h"
#include "graphics/functioncurves.h"
#include "graphics/viewport.h"
#include "univariate/combineerrors.h"
#include "windows/unfitselection.h"

#include <QApplication>
#include <QClipboard>

namespace univariate {

TcombineerrorsForm::TcombineerrorsForm() : PlotWindow("Combine errors") {
    graph = addGraph();
    flipCheck = check("Flip axes", rebuild);
    bins = std::make_unique<BinControls>(*this, rebuild);
    meanLabel = value("Weighted mean:");
    stdLabel = value("Standard error:");
}

std::optional<Tmyarray> TcombineerrorsForm::read() {
    const auto selected = getarray(byPlace);
    if (!selected) return std::nullopt;
    if (selected->numcolumns != 2) return refuse(unfitColumns("Two columns required"));
    auto arr = withcompleterows(*selected, {2, "More than one value must be given"});
    if (!arr) return std::nullopt;
    // combineErrors divides by these, so zero must not pass. Incomplete rows are already gone.
    for (double deviation : arr->arr.column(2))
        if (deviation <= 0) return refuse("Standard deviations must be positive");
    showRoles({"values", "standard deviations"}, arr->colnames);
    return arr;
}

void TcombineerrorsForm::startgraph(grcontext &g) {
    const num::TarrayD values = data().arr.column(1);
    const auto [mean, standardError, scatterP] = combineErrors(values, data().arr.column(2));
    // A small p means the spread exceeds what the deviations explain, so the standard error, which
    // comes from the deviations alone, understates the uncertainty.
    if (scatterP < 0.05)
        notice("The values scatter more than their errors allow (chi-square test, p = "
               + resultNumber(scatterP, 2) + "): the standard error is too small");
    meanLabel->setText(estimateNumber(mean, standardError, 5, "N/A"));
    stdLabel->setText(resultNumber(standardError, 5, "N/A"));
    bins->fit(values);
    g.xlabeltext = data().colnames[0];
    g.ylabeltext = "Frequency";
    g.doublescale = true;
}

void TcombineerrorsForm::columnsplot(grcontext &g) {
    g.flipaxes = flipCheck->isChecked();
    const double range = bins->end() - bins->start();
    if (range <= 0) return dialogs().error("No spread in data");
    const num::TarrayD values = data().arr.column(1), deviations = data().arr.column(2);
    const double area = bins->addhistogram(g, values);

    std::vector<num::NormalCurve> curves;
    for (int i = 1; i <= values.size(); ++i) curves.push_back({values[i], deviations[i]});
    const num::CurveSteps x = num::withLogSteps(
        num::curvepoints(bins->start() - 0.1 * range, bins->end() + 0.1 * range, 100, curves));
    num::TarrayD y = num::sumofcurves(x.x, curves);
    // Each curve has area 1, so the sum has area n; area / n brings it to the histogram's. With 10
    // values and area 5 every height is halved.
    for (double &height : y) height *= area / values.size();
    addfunctioncurve(g, Layer::Over, red, x, y);
    // Turns heights on the frequency axis into densities for the second scale.
    g.doublescalefact = 1 / area;
    autoscale(g);
    setlineary(g, 0);
}

void TcombineerrorsForm::copy() {
    // The tab puts the two results into separate cells when they are pasted into a spreadsheet.
    QApplication::clipboard()->setText("Weighted mean: " + meanLabel->text()
                                       + "\tStandard error: " + stdLabel->text());
}

} // namespace univariate
