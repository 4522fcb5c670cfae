// The window of Model > Nonlinear fit.
#pragma once

#include "models/curves/curvefit.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

class DescribedList;

class TnonlinearForm : public Analysis<DataRows> {
public:
    TnonlinearForm();

private:
    struct Result {
        models::CurveFit fit;
        double akaike = 0;
        num::TarrayD curvex;
        std::optional<models::CurveIntervals> intervals;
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
    num::Vector<ParameterLabels> parameterLabels;
    QLabel *aicLabel;
};
