#include "morphometrics/landmarks/thinplateform.h"

#include "document/transform.h"
#include "morphometrics/landmarks/superimposed.h"
#include "morphometrics/pointcolumns.h"
#include "numerics/statistics/centring.h"
#include "windows/shared/fillgaps.h"

namespace morphometrics {

TlandTPSForm::TlandTPSForm() : Analysis("Thin-plate spline deformation") {
    const Effect redraw = redraws(&TlandTPSForm::columnsplot);
    const Effect otherPair = redraws([this] {
        deformation.startPair();
        columnsplot();
    });
    fromCombo = choice<int>("From shape", {}, otherPair);
    toCombo = choice<int>("To shape", {}, otherPair);
    deformation.addTo(*this, redraw, "Grid");
    strainCheck = check("Principal strains", redraw);
    vectorCheck = check("Vectors", redraw).checked();
    extendxCheck = check("Extend grid x", redraw);
    extendyCheck = check("Extend grid y", redraw);
}

std::optional<Tmyarray> TlandTPSForm::read() {
    auto selected = getarray(byPlace);
    if (!selected) return std::nullopt;
    if (const QString message = unfilledLandmark(*selected, 2); !message.isEmpty()) return refuse(message);
    notice(notSuperimposed(selected->arr, 2));
    showRoles(pointColumns("landmark", selected->colnames, 2));
    if (!fillgaps(*selected)) return std::nullopt;
    return selected;
}

void TlandTPSForm::compute() {
    keep();
    meanshape = num::columnMeans(data().arr);
    Items<int> shapes = numberedItems(data().rownames);
    toCombo->setItems(shapes);
    shapes.emplace(shapes.begin(), "Mean shape", 0);
    fromCombo->setItems(shapes);
    deformation.startAround(data().arr[1]);
    present();
    columnsplot();
}

void TlandTPSForm::columnsplot() {
    const int from = fromCombo->value();
    DeformationLook look{.strains = strainCheck->isChecked(),
                         .extendX = extendxCheck->isChecked(),
                         .extendY = extendyCheck->isChecked()};
    if (vectorCheck->isChecked()) look.vectors = black;
    deformation.draw(from == 0 ? num::Values(meanshape) : data().arr[from], data().arr[toCombo->value()],
                     look);
}

} // namespace morphometrics
