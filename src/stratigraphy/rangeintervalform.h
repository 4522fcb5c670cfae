// The window of Stratigraphy > Range confidence interval.
#pragma once

#include "windows/analysiswindow.h"

namespace stratigraphy {

class TrangeconfForm : public AnalysisWindow {
public:
    TrangeconfForm();
    void execute() override { present(); }

private:
    void compute() override {
        showText(p_HTMLText, [this] { return result(); });
    }
    QString result() const;

    TextView *p_HTMLText;
    CountField *NEdit;
    NumberField *x1Edit, *x2Edit;
};

} // namespace stratigraphy
