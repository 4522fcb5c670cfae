// The window of Univariate > One-way ANCOVA.
#pragma once

#include "univariate/anova/ancova.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace univariate {

class TancovaForm : public Analysis<num::Vector<DataRows>> {
public:
    TancovaForm();

private:
    using Groups = num::Vector<DataRows>;

    std::optional<Groups> read() override;
    void compute() override;
    void filltext();
    void filltable();
    void columnsplot();

    TextView *ancova_HTMLText;
    GraphView *graph;
    QCheckBox *labelsCheck;
    ResultGrid *groupsGrid;
    // The result shown at present. Its groups are indexed in step with data(), so filltable() and
    // columnsplot() need both to come from the same run.
    Ancova ancova;
};

} // namespace univariate
