// The window of Multivariate > Tests > Multivariate normality.
#pragma once

#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace multivariate {

class TmultinormForm : public Analysis<Tmyarray> {
public:
    TmultinormForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;

    TextView *result;
    QCheckBox *groupCheck;
};

} // namespace multivariate
