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
        p_HTMLText->setText(result());
        keep();
    }
    QString result() const;

    TextView *p_HTMLText;
    CountField *NEdit;
    NumberField *x1Edit, *x2Edit;
};

} // namespace stratigraphy
