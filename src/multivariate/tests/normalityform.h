// The window of Multivariate > Tests > Multivariate normality.
#pragma once

#include "multivariate/tests/completecases.h"
#include "windows/analysiswindow.h"

class TmultinormForm : public Analysis<CompleteCases> {
public:
    TmultinormForm();

private:
    std::optional<CompleteCases> read() override;
    void compute() override;

    TextView *result;
    QCheckBox *groupCheck;
};
