// Components of the elliptic Fourier coefficients of outlines. The window waits for "Compute".
#pragma once

#include "morphometrics/outlines/ellipticfourier.h"
#include "morphometrics/shapecomponentwindow.h"

namespace morphometrics {

class OutlineComponentWindow : public ShapeComponentWindow {
protected:
    // Begins the tab "Summary"; the window adds its own options, then the rest.
    explicit OutlineComponentWindow(const QString &caption, const ComponentNames &names = {});
    void addComputeAndTabs();

    std::optional<Tmyarray> read() override;

    // Runs in the background.
    using Method =
        std::function<num::ComponentAnalysis(const OutlineCoefficients &, const Tmyarray &, num::Task &)>;
    void analysecoefficients(Method method);

private:
    void takeNewData() override;
    QStringList variablenames() const override;
    void columnsplot2() override;

    QSpinBox *modesSpin;
    QCheckBox *rotCheck;
    GraphView *graph;
};

} // namespace morphometrics
