// The regression of landmarks, with the tab "Deformations": the shape predicted for a value of the
// independent variable, against that for the middle of its range.
#pragma once

#include "windows/shared/regressionwindow.h"

namespace morphometrics {

class ShapeRegressionWindow : public RegressionWindow {
protected:
    explicit ShapeRegressionWindow(int dimensions); // the window's own view and options follow

    virtual void startshape() {}     // after each computation, before the drawing
    virtual void columnsplot2() = 0; // draws the tab "Deformations"

    double score() const;
    num::TarrayD predictedshape(double x) const;
    num::TarrayD meanshape() const { return predictedshape(middle); }

private:
    std::optional<Tmyarray> read() final;
    void showowntabs() final;

    const int dimensions;
    double middle = 0, shownMiddle = 0; // the spin box rounds it

    QDoubleSpinBox *scoreSpin;
    QLabel *indvarLabel = nullptr;
};

} // namespace morphometrics
