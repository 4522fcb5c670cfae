// The window of Multivariate > Clustering > Classical.
#pragma once

#include "multivariate/clustering/treeanalysis.h"
#include "multivariate/clustering/treewindow.h"

namespace multivariate {

class TclusterForm : public TreeWindow {
public:
    TclusterForm();

private:
    void compute() override;
    ClusterOptions readOptions();
    void dendroplot(Dendrogram dendrogram);
    void plotTable();
    // While a two-way result is held, the plot is drawn anew from it without clustering again;
    // otherwise the base class does the fitting.
    void fitFont() override { table ? plotTable() : TreeWindow::fitFont(); }

    Choice<ClusterAlgorithm> *algoCombo;
    QCheckBox *twowayCheck, *constrainCheck;
    QLabel *cophLabel;
    // Reset at each new result, so it is empty after a one-way run.
    std::optional<std::pair<Dendrogram, Tmyarray>> table; // of the two-way mode
};

} // namespace multivariate
