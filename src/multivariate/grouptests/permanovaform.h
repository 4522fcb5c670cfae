// The window of Multivariate > Tests > One-way PERMANOVA.
#pragma once

#include "multivariate/grouptests/permutationwindow.h"
#include "windows/shared/pairwisetable.h"

namespace multivariate {

class TpermanovaForm : public PermutationWindow {
public:
    TpermanovaForm();

private:
    std::optional<Tmyarray> read() override { return readOneWay({}); }
    void compute() override;

    PairwiseTable *pairGrid;
};

} // namespace multivariate
