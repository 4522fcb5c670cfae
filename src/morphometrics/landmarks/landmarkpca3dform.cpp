#include "morphometrics/landmarks/landmarkpca3dform.h"

#include "morphometrics/landmarks/landmarkscene.h"

namespace morphometrics {

TlandPCA3DForm::TlandPCA3DForm() : WarpsWindow("3D landmarks PCA", 3) {
    addScatterPlot();
    addScores();

    openOn(addPage("Deformations"));
    addScoreOptions("Component", 0.1);
    scene = addScene();

    addLoadings();
    addScreePlot(Detach::No);
}

void TlandPCA3DForm::columnsplot2() { plotpoints(scene->change(), components().meanshape, deformedshape()); }

} // namespace morphometrics
