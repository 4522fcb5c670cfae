// The window of Model > Generalized Linear Model.
#pragma once

#include "models/linear/glm.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace models {

class TglimForm : public Analysis<DataRows> {
public:
    TglimForm();

private:
    std::optional<DataRows> read() override;
    void compute() override;
    void takeLinkOf(Distribution distribution);
    void fillstatistics();
    void columnsplot();

    GlmFit fit;

    GraphView *graph;
    TextView *statText;
    Choice<Distribution> *distribCombo;
    Choice<Link> *linkCombo;
    Distribution linkedTo{}; // when the link was taken: that of Poisson can be changed afterwards
    Link linkBefore{};       // that of Poisson was taken
    QCheckBox *flipCheck, *labelsCheck;
};

} // namespace models
