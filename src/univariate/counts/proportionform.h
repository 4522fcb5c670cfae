// The window of Univariate > Single proportion test.
#pragma once

#include "windows/analysiswindow.h"

namespace univariate {

class TproportionForm : public AnalysisWindow {
public:
    TproportionForm();
    void execute() override;

private:
    void compute() override;
    QString result() const;

    TextView *p_HTMLText;
    NumberField *obsEdit, *hypEdit;
    CountField *nEdit;
};

} // namespace univariate
