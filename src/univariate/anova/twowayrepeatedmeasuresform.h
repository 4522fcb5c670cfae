// The window of Univariate > ANOVA etc. (several samples) > Two-way repeated measures ANOVA.
#pragma once

#include "univariate/anova/meanstab.h"
#include "windows/selecteddata.h"

namespace univariate {

class TtwowayrepmeasForm : public Analysis<Tmyarray> {
public:
    TtwowayrepmeasForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;

    TextView *anova_HTMLText;
    std::unique_ptr<MeansTab> means;
};

} // namespace univariate
