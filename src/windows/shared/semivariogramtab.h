// The tab "Semivariogram": the classes of distance with a model that is typed or fitted.
#pragma once

#include "numerics/fitting/semivariogram.h"
#include "windows/analysiswindow.h"

// A member of its window, whose options refer to it.
class SemivariogramTab {
public:
    SemivariogramTab() = default;
    SemivariogramTab(const SemivariogramTab &) = delete;

    void addTo(AnalysisWindow &window); // with its page

    // Starts anew with ten classes and the starting model of the chosen shape.
    void setPairs(num::VariogramPairs pairs);
    const num::VariogramPairs &pairs() const { return all; }
    const num::VariogramModel &model() const { return current; }

private:
    NumberField *addParameter(AnalysisWindow &window, const QString &label, double &parameter);
    void showModel(int digits);
    void changeBins();
    void optimize();
    void semiplot();

    num::VariogramPairs all;
    int numbins = 10;
    num::Semivariogram bins;
    num::VariogramModel current;

    GraphView *graph = nullptr;
    Choice<num::VariogramShape> *modelCombo = nullptr;
    NumberField *nuggetEdit = nullptr, *rangeEdit = nullptr, *scaleEdit = nullptr;
    QLabel *errorLabel = nullptr;
    CountField *binsEdit = nullptr;
    Radios<bool> *countRadios = nullptr;
};
