// The window of Univariate > ANOVA etc. (several samples) > Two-way ANOVA.
#pragma once

#include "univariate/anova/meanstab.h"
#include "windows/selecteddata.h"

namespace univariate {

class TtwowayANOVAForm : public Analysis<Tmyarray> {
public:
    TtwowayANOVAForm();

private:
    // The post-hoc tables on offer: p or q for one of the two factors, or the interactions.
    enum class PostHoc { pOfA, qOfA, pOfB, qOfB, interactions };

    std::optional<Tmyarray> read() override;
    void compute() override;
    QString anovaText() const;
    void fillposthoc();
    void fillinteractions();

    Choice<TwoWayModel> *anovaCombo;
    TextView *anova_HTMLText;
    std::unique_ptr<MeansTab> means;
    ResultGrid *posthocGrid;
    Choice<PostHoc> *posthocCombo;
    // Kept between calls because anovaText and the fill methods take no arguments and so must find
    // the result here.
    TwoWayAnova anova;
};

} // namespace univariate
