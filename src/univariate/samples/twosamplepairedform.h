// The window of Univariate > Two-sample paired tests.
#pragma once

#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace univariate {

class TtwosamplepairedForm : public Analysis<DataRows> {
public:
    TtwosamplepairedForm();

private:
    std::optional<DataRows> read() override;
    void compute() override;

    TextView *report;
};

} // namespace univariate
