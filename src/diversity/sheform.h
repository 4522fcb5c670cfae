// The window of Diversity > SHE analysis.
#pragma once

#include "diversity/she.h"
#include "windows/analysiswindow.h"

class TsheForm : public Analysis<Samples> {
public:
    TsheForm();

private:
    std::optional<Samples> read() override;
    void compute() override;
    void columnsplot();
    void fillgrid();

    diversity::SheSeries series;

    GraphView *graph;
    QCheckBox *lognCheck, *flipCheck;
    ResultGrid *grid;
};
