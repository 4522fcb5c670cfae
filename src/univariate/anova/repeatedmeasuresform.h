// The window of Univariate > ANOVA etc. (several samples) > Several-sample repeated measures tests.
#pragma once

#include "univariate/anova/anovaviews.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace univariate {

class TonewayRepmeasForm : public Analysis<Tmyarray> {
public:
    TonewayRepmeasForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;

    TextView *anova_HTMLText, *friedman_HTMLText;
    ResultGrid *tukeyGrid;
    PairwiseTable *wilcoxTable;
};

} // namespace univariate
