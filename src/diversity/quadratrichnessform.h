// The window of Diversity > Quadrat richness.
#pragma once

#include "document/handover.h"
#include "windows/analysiswindow.h"

namespace diversity {

class TquadratForm : public Analysis<Samples> {
public:
    TquadratForm();

private:
    std::optional<Samples> read() override;
    void compute() override;

    TextView *report;
};

} // namespace diversity
