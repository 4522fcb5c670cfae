// One contradiction between two cliques, opened from Stratigraphy > Unitary Associations. It keeps its own
// copy, whatever is computed later.
#pragma once

#include "stratigraphy/unitary/unitary.h"
#include "windows/analysiswindow.h"

class TuacontdetailForm : public AnalysisWindow {
public:
    TuacontdetailForm();
    void execute() override { present(); }
    void execute(const ua::contraT &contra, const ua::Result &result);

private:
    void graphplot();
    void fillgrid();

    GraphView *graph;
    QLabel *upperLabel, *lowerLabel;
    QCheckBox *labelsCheck, *reproCheck;
    ResultGrid *contGrid;
    std::vector<ua::contraarcT> arcs;
    QStringList colnames;
};
