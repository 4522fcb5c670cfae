/*
 * Declares a window on samples that keeps the estimates of their diversity indices, with a grid
 * and a graph to show them and a choice of the type of limits.
 */
#pragma once

#include "diversity/indexlimits.h"
#include "windows/analysiswindow.h"

class TdiversityForm : public Analysis<Samples> {
public:
    TdiversityForm();

private:
    std::optional<Samples> read() override;
    void compute() override;
    void fillgrid();
    void columnsplot();

    std::vector<diversity::IndexEstimates> estimates;

    ResultGrid *divGrid;
    Choice<diversity::LimitType> *bootCombo;
    CountField *bootEdit;
    QCheckBox *unbiasCheck;
    GraphView *graph;
    Choice<diversity::Index> *indexCombo;
    QCheckBox *flipCheck, *fenceCheck, *errorCheck;
};
