// The window of Multivariate > Tests > One-way ANOSIM.
#pragma once

#include "multivariate/grouptests/permutationwindow.h"
#include "windows/shared/pairwisetable.h"

namespace multivariate {

class TanosimForm : public PermutationWindow {
public:
    TanosimForm();

private:
    std::optional<Tmyarray> read() override {
        return readOneWay({2, "Each group must contain at least two rows"});
    }
    void compute() override;
    void columnsplot();

    PairwiseTable *pairGrid;
    GraphView *graph;
    QCheckBox *outlierCheck;
    Radios<int> *quartileMethod;
    std::vector<num::TarrayD> ranks; // of the distances that each box shows
};

} // namespace multivariate
