// The window of Multivariate > Clustering > Neighbour joining.
#pragma once

#include "multivariate/clustering/treewindow.h"

namespace multivariate {

class TneighjoinForm : public TreeWindow {
public:
    TneighjoinForm();

private:
    void compute() override;

    Choice<int> *rootCombo; // the outgroup's row, or 0
};

} // namespace multivariate
