#include "morphometrics/landmarks/procrustesform.h"

#include "morphometrics/landmarks/procrustes.h"

#include <algorithm>

namespace morphometrics {

TprocrustesForm::TprocrustesForm() : LandmarkEditWindow("Procrustes fit") {
    dimensions = radios<int>("Dimensionality", {{"2D", 2}, {"3D", 3}}, {[this] { showroles(); }});
    majorCheck = check("Rotate to major axis").checked();
    rescaleCheck = check("Keep size (only translate+rotate)");
    addsizeCheck = check("Add size column");
}

// Whether the first columns are named after these axes in turn: x1, y1, x2, ... or LM1_x, LM1_y, LM2_x, ...
static bool areNamed(const QStringList &colnames, const QString &axes) {
    return std::ranges::equal(colnames.mid(0, axes.size()), axes, [](const QString &name, QChar axis) {
        return name.startsWith(axis, Qt::CaseInsensitive) || name.endsWith(axis, Qt::CaseInsensitive);
    });
}

// A fit in the wrong number of dimensions would distort them for good.
void TprocrustesForm::prepareFor(const QStringList &colnames) {
    const bool are3D = areNamed(colnames, "xyzx");
    if (are3D || were3D || areNamed(colnames, "xyxy")) dimensions->setValue(are3D ? 3 : 2);
    were3D = are3D;
}

EditResult TprocrustesForm::edited(const Sheet &sheet, const Tmyarray &selected) const {
    return procrustes(sheet, selected,
                      {.dimensions = dimensionality(),
                       .majorAxis = majorCheck->isChecked(),
                       .keepSize = rescaleCheck->isChecked(),
                       .sizeColumn = addsizeCheck->isChecked()});
}

} // namespace morphometrics
