// The window of Diversity > Diversity t test.
#pragma once

#include "document/handover.h"
#include "windows/analysiswindow.h"

namespace diversity {

class TdivttestForm : public Analysis<Samples> {
public:
    TdivttestForm();

private:
    std::optional<Samples> read() override;
    void compute() override;

    TextView *report;
};

} // namespace diversity
