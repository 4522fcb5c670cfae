// A window without options that turns a block of numbers into one text.
#pragma once

#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace univariate {

class BlockWindow : public Analysis<Tmyarray> {
protected:
    using Report = QString (*)(const Tmyarray &arr, num::Task &task);

    BlockWindow(const QString &caption, Report report) : Analysis(caption), report(report), text(addText()) {}

private:
    void compute() override {
        run(report, [this](const QString &result) { text->setText(result); });
    }

    Report report;
    TextView *text;
};

} // namespace univariate
