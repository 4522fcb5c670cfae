#include "morphometrics/landmarks/landmarkregressionform.h"

namespace morphometrics {

TlandlinregForm::TlandlinregForm() : ShapeRegressionWindow(2) {
    deformation.addTo(*this, redraws(&TlandlinregForm::columnsplot2), "Grid (relative warp)");
}

void TlandlinregForm::columnsplot2() {
    DeformationLook look{.mayShade = score() != 0};
    if (!deformation.showsGrid()) look.vectors = grey;
    deformation.draw(meanshape(), predictedshape(score()), look);
}

} // namespace morphometrics
