// The window of Model > Logarithmic spiral.
#pragma once

#include "models/curves/spiral.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace models {

class TlogspiralForm : public Analysis<DataRows> {
public:
    TlogspiralForm();

private:
    std::optional<DataRows> read() override;
    void compute() override;
    void setlabels();
    void columnsplot();

    SpiralFit fit;

    GraphView *graph;
    TextView *statText;
    Radios<SpiralType> *typeGroup;
    QCheckBox *extraCheck, *labelsCheck;
    QLabel *wLabel;
};

} // namespace models
