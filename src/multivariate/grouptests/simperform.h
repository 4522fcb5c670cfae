// The window of Multivariate > Tests > SIMPER.
#pragma once

#include "multivariate/grouptests/simper.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace multivariate {

class TsimperForm : public Analysis<Tmyarray> {
public:
    TsimperForm();

private:
    std::optional<Tmyarray> read() override;
    void takeNewData() override;
    void compute() override;
    num::TarrayI chosenGroups() const;
    void fill(const Simper &simper, const num::TarrayI &groups, bool similarity);

    ResultGrid *simperGrid;
    Choice<int> *groupCombo1, *groupCombo2;
    QCheckBox *poolCheck;
    Choice<SimperMeasure> *distCombo;
    QLabel *deltaLabel;
};

} // namespace multivariate
