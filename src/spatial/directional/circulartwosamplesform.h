// The window of Geometry > Directional analysis > Circular, two samples.
#pragma once

#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace spatial {

class TcircTwoForm : public Analysis<Samples> {
public:
    TcircTwoForm();

private:
    std::optional<Samples> read() override;
    void compute() override;

    TextView *report;
    QCheckBox *orientationsCheck;
};

} // namespace spatial
