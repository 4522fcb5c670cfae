// The window of Model > Sum-of-sinusoids.
#pragma once

#include "models/curves/sinusoids.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace models {

// Fitting and display are separate steps: compute() fills fit, and columnsplot() draws from it, so
// a new plot style needs no new fit.
class TsinusoidalForm : public Analysis<DataRows> {
public:
    TsinusoidalForm();

private:
    enum class Style { Graph, Points, Spectrum };
    struct ComponentRow {
        NumberField *period;
        QLabel *amplitude, *phase;
    };

    void addComponentRows();
    std::optional<DataRows> read() override;
    void compute() override;
    void setperiods(num::Values periods);
    void setlabels(Phase phase);
    void columnsplot();

    SinusoidFit fit;
    // Kept between computations on the same data, so the warning about p still appears when these
    // periods are reused.
    num::TarrayD found; // periods, by "Fit periods"

    GraphView *graph;
    ResultGrid *grid;
    Choice<int> *nCombo;
    Choice<Phase> *phaseCombo;
    Choice<Style> *plotCombo;
    QCheckBox *periodCheck;
    // Indexed from 1, in step with the fitted components.
    num::Vector<ComponentRow> components;
    QLabel *constLabel, *chi2Label, *akaikeLabel, *r2Label, *pLabel;
};

} // namespace models
