// The window of Univariate > One-sample tests (t, Wilcoxon, single-case).
#pragma once

#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace univariate {

class TonesampleForm : public Analysis<DataRows> {
public:
    TonesampleForm();

private:
    std::optional<DataRows> read() override;
    void takeNewData() override;

    using Test = QString (*)(const num::TarrayD &vec, const NumberField &given);
    NumberField *addTest(const QString &caption, const QString &label, Test test);

    NumberField *binomEdit;
};

} // namespace univariate
