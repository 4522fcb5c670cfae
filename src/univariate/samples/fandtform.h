// The window of Univariate > F and t tests from parameters.
#pragma once

#include "windows/analysiswindow.h"

namespace univariate {

class TfandtForm : public AnalysisWindow {
public:
    TfandtForm();
    void execute() override { present(); }

private:
    struct SampleFields {
        NumberField *mean, *variance;
        CountField *n;
    };
    SampleFields addSample(const QString &caption);

    void compute() override {
        showText(p_HTMLText, [this] { return result(); });
    }
    QString result() const;

    TextView *p_HTMLText;
    SampleFields sample1, sample2;
};

} // namespace univariate
