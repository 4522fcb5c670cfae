// The window of Multivariate > Tests > Box's M for equal var-covar.
#pragma once

#include "multivariate/tests/completecases.h"
#include "windows/analysiswindow.h"

class TboxmForm : public Analysis<CompleteCases> {
public:
    TboxmForm();

private:
    std::optional<CompleteCases> read() override;
    void compute() override;

    TextView *result;
};
