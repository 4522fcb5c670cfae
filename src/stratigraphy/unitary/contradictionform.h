// One contradiction between two cliques, opened from Stratigraphy > Unitary Associations. It keeps its own
// copy, whatever is computed later.
#pragma once

#include "stratigraphy/unitary/unitary.h"
#include "windows/analysiswindow.h"

namespace stratigraphy::unitary {

class TuacontdetailForm : public AnalysisWindow {
public:
    TuacontdetailForm();
    void execute() override { present(); }
    void execute(const contraT &contra, const Result &result);

private:
    void graphplot();
    void fillgrid();

    GraphView *graph;
    QLabel *upperLabel, *lowerLabel;
    QCheckBox *labelsCheck, *reproCheck;
    ResultGrid *contGrid;
    std::vector<contraarcT> arcs;
    QStringList colnames;
};

} // namespace stratigraphy::unitary
