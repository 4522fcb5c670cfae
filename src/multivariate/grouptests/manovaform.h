// The window of Multivariate > Tests > MANOVA.
#pragma once

#include "multivariate/grouptests/manova.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"
#include "windows/shared/pairwisetable.h"

namespace multivariate {

class TmanovaForm : public Analysis<Tmyarray> {
public:
    TmanovaForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;
    void compute_p(const GroupSeparation &separation);

    TextView *summary;
    QSpinBox *constraintSpin;
    PairwiseTable *pairGrid;
};

} // namespace multivariate
