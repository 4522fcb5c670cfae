// Components of landmarks or outlines: adds the shape at a score along one of them, and the loadings.
#pragma once

#include "windows/shared/componentwindow.h"

namespace morphometrics {

class ShapeComponentWindow : public ComponentWindow {
protected:
    using ComponentWindow::ComponentWindow;

    void addScoreOptions(const QString &componentLabel, double step); // on the tab "Deformations"
    void addLoadings();

    virtual QStringList variablenames() const { return data().colnames; }
    virtual QStringList deformingcomponents() const { return drawncomponents(); }
    virtual void startshape() {}     // after each computation, before the drawing
    virtual void columnsplot2() = 0; // draws the tab "Deformations"

    num::TarrayD deformedshape() const;

    Choice<int> *compoCombo;
    QDoubleSpinBox *scoreSpin;

private:
    void showowntabs() final;
    void filloadtable();

    QCheckBox *eigenvalCheck;
    ResultGrid *loadingsGrid;
};

// The relative warps of landmarks in 2 or 3 dimensions.
class WarpsWindow : public ShapeComponentWindow {
protected:
    WarpsWindow(const QString &caption, int dimensions);

private:
    std::optional<Tmyarray> read() override;
    void compute() override;

    const int dimensions;
};

} // namespace morphometrics
