// The window of Multivariate > Tests > Paired Hotelling.
#pragma once

#include "windows/analysiswindow.h"

namespace multivariate {

struct PairedRows {
    num::TarrayDD first, second;
};

class TpairhotelForm : public Analysis<PairedRows> {
public:
    TpairhotelForm();

private:
    std::optional<PairedRows> read() override;
    void compute() override;

    TextView *result;
};

} // namespace multivariate
