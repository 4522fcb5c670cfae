// The window of Transform > Landmarks > Transform (2D).
#pragma once

#include "morphometrics/landmarks/landmarkeditwindow.h"
#include "morphometrics/landmarks/turnedlandmarks.h"

namespace morphometrics {

class TlandtransForm : public LandmarkEditWindow {
public:
    TlandtransForm();

private:
    EditResult edited(const Sheet &sheet, const Tmyarray &selected) const override;
    double rotval() const;

    Radios<std::optional<double>> *rotation; // counterclockwise; nothing for the typed angle
    QLineEdit *rotEdit;
    Radios<LandmarkFlip> *flip;
};

} // namespace morphometrics
