#include "stratigraphy/unitary/contradictionform.h"

#include "stratigraphy/unitary/graphs.h"
#include "stratigraphy/unitary/tables.h"

#include <QLabel>

namespace stratigraphy::unitary {

TuacontdetailForm::TuacontdetailForm() : AnalysisWindow("Contradiction details") {
    addPage("Graph");
    graph = addGraph();
    graph->graph().axes = false;
    upperLabel = nameValue("Upper clique:");
    lowerLabel = nameValue("Lower clique:");
    labelsCheck = check("Use taxon labels", redraws(&TuacontdetailForm::graphplot));
    reproCheck = check("Reproducibilities", redraws(&TuacontdetailForm::graphplot));
    addPage("Table");
    contGrid = addGrid();
    contGrid->hideHeaderColumn();
}

void TuacontdetailForm::execute(const contraT &contra, const Result &result) {
    arcs = arcsOf(contra, result.BGE, result.taxa);
    colnames = result.taxonnames;
    lowerLabel->setText(cliqueName(result, contra.cliq1));
    upperLabel->setText(cliqueName(result, contra.cliq2));
    graphplot();
    fillgrid();
    execute();
}

void TuacontdetailForm::graphplot() {
    contradictionplot(graph->begin(), arcs, colnames, labelsCheck->isChecked(), reproCheck->isChecked());
    graph->draw();
}

void TuacontdetailForm::fillgrid() {
    contGrid->setSize(static_cast<int>(arcs.size()) + 1, 4);
    contGrid->setRow(0, {lowerLabel->text(), upperLabel->text(), "Over/under", "Reproducibility"});
    int row = 0;
    for (const contraarcT &arc : arcs)
        contGrid->setRow(++row, {colnames[arc.taxon1 - 1], colnames[arc.taxon2 - 1],
                                 arc.value < 0 ? "over" : "under", reproducibilityText(arc)});
}

} // namespace stratigraphy::unitary
