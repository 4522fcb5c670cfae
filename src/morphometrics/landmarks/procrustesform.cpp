#include "morphometrics/landmarks/procrustesform.h"

#include "morphometrics/landmarks/procrustes.h"

namespace morphometrics {

TprocrustesForm::TprocrustesForm() : LandmarkEditWindow("Procrustes fit") {
    dimensions = radios<int>("Dimensionality", {{"2D", 2}, {"3D", 3}}, {[this] { showroles(); }});
    majorCheck = check("Rotate to major axis").checked();
    rescaleCheck = check("Keep size (only translate+rotate)");
    addsizeCheck = check("Add size column");
}

// A fit in the wrong number of dimensions would distort them for good.
void TprocrustesForm::prepareFor(const QStringList &colnames) {
    const auto is = [&](int column, QChar axis) { // "x1" or "LM1_x"
        const QString &name = colnames.value(column);
        return name.startsWith(axis, Qt::CaseInsensitive) || name.endsWith(axis, Qt::CaseInsensitive);
    };
    const bool areNamed = is(0, u'x') && is(1, u'y'), are3D = areNamed && is(2, u'z');
    if (areNamed || were3D) dimensions->setValue(are3D ? 3 : 2);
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
