#include "morphometrics/landmarks/landmarkpcaform.h"

namespace morphometrics {

TlandpcaForm::TlandpcaForm() : WarpsWindow("Landmarks PCA", 2) {
    openOn(addScatterPlot());
    addScores();

    addPage("Deformations");
    const Effect redraw = redraws(&TlandpcaForm::columnsplot2);
    addScoreOptions("Component", 0.1);
    deformation.addTo(*this, redraw, "Grid (relative warp)");
    vectorCheck = check("Vectors", redraw).checked();

    addLoadings();
    addScreePlot(Detach::No);
}

void TlandpcaForm::startshape() {
    scoreSpin->setValue(0);
    deformation.startAround(components().meanshape);
}

void TlandpcaForm::columnsplot2() {
    DeformationLook look{.mayShade = scoreSpin->value() != 0};
    if (vectorCheck->isChecked()) look.vectors = black;
    deformation.draw(components().meanshape, deformedshape(), look);
}

} // namespace morphometrics
