// The window of Univariate > ANOVA etc. (several samples) > Several-sample tests (ANOVA, Kruskal-Wallis).
#pragma once

#include "univariate/anova/anovaviews.h"
#include "univariate/anova/residualtab.h"
#include "windows/selecteddata.h"

namespace univariate {

class TANOVAForm : public Analysis<Samples> {
public:
    TANOVAForm();

private:
    std::optional<Samples> read() override;
    void compute() override;
    void filltukey();
    QStringList names() const;

    TextView *anova_HTMLText, *kruskal_HTMLText;
    std::unique_ptr<ResidualTab> residuals;
    ResultGrid *tukeyGrid;
    Choice<bool> *lundChoice;
    PairwiseTable *mannwhitTable, *dunnsTable;
    std::optional<OneWayAnova> anova;
};

} // namespace univariate
