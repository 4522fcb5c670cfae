// The window of Model > Smoothing spline.
#pragma once

#include "models/smoothing/splineselection.h"
#include "windows/analysiswindow.h"

class TdeboorForm : public Analysis<models::SplineSelection> {
public:
    TdeboorForm();

private:
    struct Result {
        double smoothfactor = 1;
        models::Spline spline;
        std::optional<models::SplineIntervals> intervals; // they belong to the data, not to the factor
    };
    // What changes in the result before the spline is fitted; it runs in the background.
    using Preparation = std::function<void(Result &, const models::SplineSelection &, num::Task &)>;

    std::optional<models::SplineSelection> read() override { return models::getsplinecolumns(); }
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
