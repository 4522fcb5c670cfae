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
    const auto begins = [&](int column, QChar with) {
        return colnames.value(column).startsWith(with, Qt::CaseInsensitive);
    };
    if (begins(0, u'x') && begins(1, u'y')) dimensions->setValue(begins(2, u'z') ? 3 : 2);
}

EditResult TprocrustesForm::edited(const Sheet &sheet, const Tmyarray &selected) const {
    return procrustes(sheet, selected,
                      {.dimensions = dimensionality(),
                       .majorAxis = majorCheck->isChecked(),
                       .keepSize = rescaleCheck->isChecked(),
                       .sizeColumn = addsizeCheck->isChecked()});
}

} // namespace morphometrics
