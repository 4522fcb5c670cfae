#include "morphometrics/shapecomponentwindow.h"

#include "document/transform.h"
#include "morphometrics/landmarks.h"
#include "morphometrics/landmarks/superimposed.h"
#include "morphometrics/pointcolumns.h"

namespace morphometrics {

void ShapeComponentWindow::addScoreOptions(const QString &componentLabel, double step) {
    const Effect redraw = redraws(&ShapeComponentWindow::columnsplot2);
    compoCombo = choice<int>(componentLabel, {}, redraw);
    scoreSpin = decimalSpin("Score", {-10, 10, 0.1, step}, 3, redraw);
    eigenvalCheck = check("Eigenvalue scale", redraw);
}

void ShapeComponentWindow::addLoadings() {
    addPage("Loadings");
    loadingsGrid = addGrid();
}

void ShapeComponentWindow::showowntabs() {
    compoCombo->setItems(numberedItems(deformingcomponents()));
    filloadtable();
    startshape();
    columnsplot2();
}

void ShapeComponentWindow::filloadtable() {
    loadingsGrid->setTable(variablenames(), componentnames(), components().V);
}

num::TarrayD ShapeComponentWindow::deformedshape() const {
    const num::ComponentAnalysis &found = components();
    const int c = compoCombo->value();
    const double score = scoreSpin->value() * (eigenvalCheck->isChecked() ? eigenvalueScale(c) : 1);
    num::TarrayD shape = found.meanshape;
    for (int j = 1; j <= shape.size(); ++j) shape[j] += score * found.V[j][c];
    return shape;
}

WarpsWindow::WarpsWindow(const QString &caption, int dimensions)
    : ShapeComponentWindow(caption), dimensions(dimensions) {
    addSummary(Detach::No);
    addGroupsOption();
    addMissingOption(Pairwise::Yes);
    addBootstrapOption();
    recomputeButton();
}

void WarpsWindow::compute() {
    num::ComponentOptions options = readoptions();
    options.digits = coordinateDigits; // after a fit, only their rounding varies in some directions
    analyse(options);
}

std::optional<Tmyarray> WarpsWindow::read() {
    auto selected = readvariables(dimensions, byPlaceWithGroups);
    if (!selected) return std::nullopt;
    if (const QString message = unfilledLandmark(*selected, dimensions); !message.isEmpty())
        return refuse(message);
    notice(notSuperimposed(selected->arr, dimensions));
    showRoles(pointColumns("landmark", selected->colnames, dimensions));
    return selected;
}

} // namespace morphometrics
