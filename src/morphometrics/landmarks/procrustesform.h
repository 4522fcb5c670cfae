// The window of Transform > Landmarks > Procrustes (2D+3D).
#pragma once

#include "morphometrics/landmarks/landmarkeditwindow.h"

namespace morphometrics {

class TprocrustesForm : public LandmarkEditWindow {
public:
    TprocrustesForm();

private:
    EditResult edited(const Sheet &sheet, const Tmyarray &selected) const override;
    void prepareFor(const QStringList &colnames) override;
    int dimensionality() const override { return dimensions->value(); }

    Radios<int> *dimensions;
    bool were3D = false; // the columns that were read before, by their names
    QCheckBox *majorCheck, *rescaleCheck, *addsizeCheck;
};

} // namespace morphometrics
