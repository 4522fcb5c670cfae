// The window of Multivariate > Tests > MANOVA.
#pragma once

#include "multivariate/tests/completecases.h"
#include "multivariate/tests/manova.h"
#include "windows/analysiswindow.h"
#include "windows/shared/pairwisetable.h"

class TmanovaForm : public Analysis<CompleteCases> {
public:
    TmanovaForm();

private:
    std::optional<CompleteCases> read() override;
    void compute() override;
    void compute_p(const GroupSeparation &separation);

    TextView *summary;
    QSpinBox *constraintSpin;
    PairwiseTable *pairGrid;
};
