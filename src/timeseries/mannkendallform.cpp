/*
 * Runs the Mann-Kendall test on the values of one selected column and shows S, Z and p with a
 * verdict at the 0.05 level. The computation gets only the column and its task; the second
 * function alone touches the window.
 */
#include "timeseries/mannkendallform.h"

#include "timeseries/mannkendall.h"
#include "windows/resulttext.h"

namespace timeseries {

namespace {

QString report(const MannKendall &test) {
    ResultText text;
    text.line("<b><i>S</i> :</b>", test.S);
    if (!num::isMissing(test.Z)) text.line("<b><i>Z</i> :</b>", test.Z);
    text.line("<b><i>p</i> (no trend):</b>", test.p).line();
    // Negated so that a NaN p also ends here, as does a p of exactly 0.05.
    if (!(test.p < 0.05)) return text.line("There is no statistically significant trend");
    return text.line(test.S > 0 ? "There is a statistically significant increasing trend"
                                : "There is a statistically significant decreasing trend");
}

} // namespace

TmannkendallForm::TmannkendallForm() : Analysis("Mann-Kendall trend test") {
    text = addText();
    resize(480, 240);
}

void TmannkendallForm::compute() {
    run([](const DataRows &column, num::Task &task) { return mannKendall(column.x(), task); },
        [this](const MannKendall &test) {
            text->setText(report(test));
            // A missing Z marks the exact test.
            if (num::isMissing(test.Z))
                notice("Up to ten values p is one-sided: double it for a two-sided test");
        });
}

} // namespace timeseries
