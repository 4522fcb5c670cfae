// The window of Diversity > SHE analysis.
#pragma once

#include "diversity/she.h"
#include "windows/analysiswindow.h"

namespace diversity {

class TsheForm : public Analysis<Samples> {
public:
    TsheForm();

private:
    std::optional<Samples> read() override;
    void compute() override;
    void columnsplot();
    void fillgrid();

    SheSeries series;

    GraphView *graph;
    QCheckBox *lognCheck, *flipCheck;
    ResultGrid *grid;
};

} // namespace diversity
