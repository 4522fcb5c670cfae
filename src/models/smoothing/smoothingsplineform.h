// The window of Model > Smoothing spline.
#pragma once

#include "models/smoothing/splineselection.h"
#include "windows/analysiswindow.h"

namespace models {

class TdeboorForm : public Analysis<SplineSelection> {
public:
    TdeboorForm();

private:
    struct Result {
        double smoothfactor = 1;
        Spline spline;
        std::optional<SplineIntervals> intervals; // they belong to the data, not to the factor
    };
    // What changes in the result before the spline is fitted; it runs in the background.
    using Preparation = std::function<void(Result &, const SplineSelection &, num::Task &)>;

    std::optional<SplineSelection> read() override { return getsplinecolumns(); }
    void compute() override;
    void optimize();
    void bootstrap();
    void refit(Preparation prepare);

    void columnsplot();
    void adderrorbars(grcontext &g) const;
    void fillgiven();
    void fillinterpolations();

    Result result;

    GraphView *graph;
    ResultGrid *givenGrid, *interpolationGrid;
    NumberField *smoothEdit;
    QCheckBox *monotoneCheck, *confCheck, *pointsCheck, *errorbarCheck, *labelsCheck, *flipCheck;
};

} // namespace models
