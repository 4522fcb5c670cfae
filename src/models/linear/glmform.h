// The window of Model > Generalized Linear Model.
#pragma once

#include "models/linear/glm.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

class TglimForm : public Analysis<DataRows> {
public:
    TglimForm();

private:
    std::optional<DataRows> read() override;
    void compute() override;
    void fillstatistics();
    void columnsplot();

    models::GlmFit fit;

    GraphView *graph;
    TextView *statText;
    Choice<models::Distribution> *distribCombo;
    Choice<models::Link> *linkCombo;
    QCheckBox *flipCheck, *labelsCheck;
};
