#include "morphometrics/landlinregform.h"

TlandlinregForm::TlandlinregForm() : ShapeRegressionWindow(2) {
    deformation.addTo(*this, redraws(&TlandlinregForm::drawshape), "Grid (relative warp)");
}

void TlandlinregForm::drawshape() {
    DeformationLook look{.mayShade = score() != 0};
    if (!deformation.showsGrid()) look.vectors = grey;
    deformation.draw(meanshape(), predictedshape(score()), look);
}
