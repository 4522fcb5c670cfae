/*
 * Turns the selected rows into a Mantel correlogram and shows it with its spectrum and scalogram.
 * The constructor builds the tabs, read checks the selection, and compute hands the work to run,
 * whose second function fills the graphs and grids. A change of index computes anew, while a
 * change of plot style draws again from the similarities kept in r.
 */
#include "timeseries/correlation/mantelcorrelogramform.h"

#include "windows/shared/fillgaps.h"
#include "windows/shared/indexchoice.h"
#include "windows/unfitselection.h"

namespace timeseries {

TmantelcorrForm::TmantelcorrForm() : Analysis("Mantel correlogram") {
    correlogram = addPlotTab(*this, "Lag", "Mean similarity");
    corrCombo =
        choice("Similarity index",
               indexItems({num::SimilarityIndex::Geographical, num::SimilarityIndex::Mixed}), recomputes());
    plotCombo = addPlotStyle(*this, redraws(&TmantelcorrForm::redrawcorr));
    corrGrid = addNumbersTab(*this);
    spectrum = addPlotTab(*this, "Frequency", "Power", "Spectrum");
    specGrid = addNumbersTab(*this);
    scalogram = addPlotTab(*this, "Position", "Distance", "Scalogram");
    scalogram->graph().absolutey = true;
}

std::optional<Tmyarray> TmantelcorrForm::read() {
    showRoles({}, inRowOrder);
    auto array = getarray();
    // With a single row the search for the colour range would meet an empty row.
    if (array && (array->numrows < 2 || array->numcolumns < 2))
        return refuse(unfitColumns("At least 2 rows and 2 columns required"));
    return array && checkrows(*array) ? array : std::nullopt;
}

void TmantelcorrForm::compute() {
    // The index is asked for while the function is being made, so the calculation itself reads no
    // control.
    run(
        [index = askIndex(corrCombo->value(), data())](const Tmyarray &array, num::Task &task) {
            return mantelCorrelogram(array.arr, index, task.random(), task);
        },
        [this](const MantelCorrelogram &result) {
            // Must come before redrawcorr, which draws from the member and not from the result.
            r = result.r;
            redrawcorr();
            showColumns(corrGrid, {countingColumn("Lag", 0, r.size()), {"Similarity", r}});
            redrawspec(result.specy);
            showColumns(specGrid,
                        {countingColumn("Frequency", 0, result.specy.size()), {"Power", result.specy}});
            redrawarch(result.scalogram);
        });
}

void TmantelcorrForm::redrawcorr() {
    grcontext &g = correlogram->begin();
    addcorrelogram(g, r, {plotCombo->value(), blue});
    autoscale(g, Rounded::Y);
    correlogram->draw();
}

void TmantelcorrForm::redrawspec(num::Values specy) {
    grcontext &g = spectrum->begin();
    addlagline(g, blue, specy, 0);
    autoscale(g, Rounded::Y);
    spectrum->draw();
}

// The image lies between heights -M and 0, so the axis carries distances with a negative sign.
void TmantelcorrForm::redrawarch(const PowerImage &image) {
    const double M = image.cells.rows();
    grcontext &g = scalogram->begin();
    g.countedx = g.countedy = true;
    addpowerimage(g, image, {0, -M, M, 0, false});
    scalogram->draw();
}

} // namespace timeseries
