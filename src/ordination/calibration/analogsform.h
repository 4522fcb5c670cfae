// The window of Multivariate > Calibration > Modern Analog Technique.
#pragma once

#include "ordination/calibration/analogs.h"
#include "windows/shared/scattertab.h"
#include "windows/shared/semivariogramtab.h"

namespace ordination {

struct AnalogSamples : Tmyarray {
    num::TarrayD env;          // of the modern samples, which come first
    num::TarrayDD proportions; // of all
};

class TMATForm : public Analysis<AnalogSamples> {
public:
    TMATForm();

private:
    struct Distances {
        std::shared_ptr<const num::TarrayDD> matrix;
        double threshold = 0; // as it is shown
    };
    struct Result {
        Distances distances;
        ScatterPoints modern; // observed and cross-validated
        num::TarrayD all;
        num::VariogramPairs pairs;
    };
    static Distances measure(const AnalogSamples &samples, AnalogMeasure measure, num::Task &task);

    std::optional<AnalogSamples> read() override;
    void newdistance();
    void compute() override;

    void takeDistances(Distances found);
    void plot();
    void plotdistances(const num::VariogramPairs &pairs);
    void fillrecon(const num::TarrayD &values);

    Distances distances; // by the chosen measure, which the results follow with "Recompute"
    ScatterPoints modern;

    ScatterTab scatter;
    Choice<AnalogMeasure> *corrCombo;
    Choice<AnalogWeights> *weightCombo;
    NumberField *distEdit, *jumpEdit;
    CountField *NanaEdit;
    QCheckBox *jumpCheck;
    QLabel *r2Label;
    GraphView *distanceGraph;
    SemivariogramTab semivariogram;
    ResultGrid *reconGrid, *crossvalGrid;
};

} // namespace ordination
