// The window of Diversity > Diversity indices.
#pragma once

#include "diversity/indexlimits.h"
#include "windows/analysiswindow.h"

class TdiversityForm : public Analysis<Samples> {
public:
    TdiversityForm();

private:
    std::optional<Samples> read() override;
    void compute() override;
    void addLimits(const diversity::LimitOptions &options);
    void showEstimates(std::vector<diversity::IndexEstimates> found, bool withLimits);
    void fillgrid(bool withLimits);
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
