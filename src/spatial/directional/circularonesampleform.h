// The window of Geometry > Directional analysis > Circular, one sample.
#pragma once

#include "spatial/directional/roseplot.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace spatial {

class TcirconeForm : public Analysis<DataRows> {
public:
    TcirconeForm();

private:
    std::optional<DataRows> read() override {
        auto angles = getonecolumn("Please select one column");
        if (angles) warnOfUnusedGroups();
        return angles;
    }
    void compute() override;
    void columnsplot();

    CircularSample sample;
    int bins = 10; // the last usable number typed

    GraphView *graph;
    TextView *report;
    QCheckBox *geoCheck, *orientCheck, *equalareaCheck, *meanCheck, *kdeCheck, *countsCheck;
    CountField *plotbinsEdit;
    Radios<bool> *arrowRadios;
    Radios<RoseGrid> *gridRadios;
};

} // namespace spatial
