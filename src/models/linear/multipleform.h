// The window of Model > Linear > Multiple (1 dependent, n independent).
#pragma once

#include "models/linear/multipleregression.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace models {

class TlinmultipleForm : public Analysis<Tmyarray> {
public:
    TlinmultipleForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;
    void fill(const MultipleRegression &regression);

    TextView *statText;
    ResultGrid *grid;
};

} // namespace models
