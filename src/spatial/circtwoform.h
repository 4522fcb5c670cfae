#pragma once

#include "spatial/selectedpoints.h"
#include "windows/analysiswindow.h"

class TcircTwoForm : public Analysis<Samples> {
public:
    TcircTwoForm();

private:
    std::optional<Samples> read() override;
    void compute() override;

    TextView *report;
    QCheckBox *orientationsCheck;
};

class TcircCorrForm : public Analysis<DataRows> {
public:
    TcircCorrForm();

private:
    std::optional<DataRows> read() override { return getanglepairs(); }
    void compute() override;

    TextView *report;
    QCheckBox *orientationsCheck;
};
