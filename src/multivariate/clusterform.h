#pragma once

#include "multivariate/treeanalysis.h"
#include "multivariate/treewindow.h"

class TclusterForm : public TreeWindow {
public:
    TclusterForm();

private:
    void compute() override;
    ClusterOptions readOptions();
    void dendroplot(Dendrogram dendrogram);

    Choice<ClusterAlgorithm> *algoCombo;
    QCheckBox *twowayCheck, *constrainCheck;
    QLabel *cophLabel;
};
