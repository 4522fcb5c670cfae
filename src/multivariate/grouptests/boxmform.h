// The window of Multivariate > Tests > Box's M for equal var-covar.
#pragma once

#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace multivariate {

class TboxmForm : public Analysis<Tmyarray> {
public:
    TboxmForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;

    TextView *result;
};

} // namespace multivariate
