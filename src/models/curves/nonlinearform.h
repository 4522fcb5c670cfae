// The window of Model > Nonlinear fit.
#pragma once

#include "models/curves/curvefit.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

class DescribedList;

namespace models {

class TnonlinearForm : public Analysis<DataRows> {
public:
    TnonlinearForm();

private:
    // What one run yields, kept together so that a redraw needs no new fit.
    struct Result {
        CurveFit fit;
        double akaike = 0;
        num::CurveSteps curvex;
        // Empty when no confidence was asked for or the bootstrap failed.
        std::optional<CurveIntervals> intervals;
    };
    struct ParameterLabels {
        QLabel *value, *interval;
    };

    std::optional<DataRows> read() override;
    void compute() override;
    void setlabels();
    void columnsplot();

    Result result;

    GraphView *graph;
    DescribedList *functionList;
    QCheckBox *zeroCheck, *confCheck, *labelsCheck;
    // In the order a, b, c, d and counted from 1, so an index here is also the index of the
    // parameter.
    num::Vector<ParameterLabels> parameterLabels;
    QLabel *aicLabel;
};

} // namespace models
