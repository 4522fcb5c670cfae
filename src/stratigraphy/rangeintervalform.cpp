#include "stratigraphy/rangeintervalform.h"

#include "stratigraphy/rangeintervals.h"
#include "windows/resulttext.h"

namespace stratigraphy {

TrangeconfForm::TrangeconfForm() : AnalysisWindow("Confidence interval on stratigraphic range") {
    p_HTMLText = addText();
    NEdit = count("Number of fossiliferous horizons:", 5).range(2, INT_MAX);
    x1Edit = number("Oldest occurrence datum:", 0);
    x2Edit = number("Youngest occurrence datum:", 1);
    button("Compute", recomputes());
}

QString TrangeconfForm::result() const {
    const auto H = NEdit->typed();
    const auto x1 = x1Edit->typed(), x2 = x2Edit->typed();
    if (!H) throw Refusal{"Invalid value for number of horizons"};
    if (!x1) throw Refusal{"Invalid value for oldest occurrence date"};
    if (!x2) throw Refusal{"Invalid value for youngest occurrence date"};

    ResultText text;
    const auto intervals = [&](const QString &title, double (*extension)(int, double), auto ends) {
        text.line("<b>" + title + "</b>");
        for (const int percent : {80, 95, 99}) {
            const double by = (*x2 - *x1) * extension(*H, percent / 100.0);
            const auto level = [&](double x) {
                return x == *x1 || x == *x2 ? resultNumber(x, allDigits) : estimateNumber(x, by);
            };
            const auto [lo, hi] = ends(by);
            text << percent << "% conf: (" << level(lo) << ", " << level(hi) << ")<br>";
        }
    };
    intervals("Oldest occurrence", oneEndExtension, [&](double by) { return std::pair(*x1 - by, *x1); });
    text.line();
    intervals("Youngest occurrence", oneEndExtension, [&](double by) { return std::pair(*x2, *x2 + by); });
    text.line();
    intervals("Total range:", bothEndsExtension, [&](double by) { return std::pair(*x1 - by, *x2 + by); });
    return text;
}

} // namespace stratigraphy
