// The window of Geometry > Directional analysis > Circular correlation.
#pragma once

#include "spatial/selectedpoints.h"
#include "windows/analysiswindow.h"

namespace spatial {

class TcircCorrForm : public Analysis<DataRows> {
public:
    TcircCorrForm();

private:
    std::optional<DataRows> read() override { return getanglepairs(); }
    void compute() override;

    TextView *report;
    QCheckBox *orientationsCheck;
};

} // namespace spatial
