#include "univariate/proportionform.h"

#include "univariate/proportion.h"
#include "windows/resulttext.h"

TproportionForm::TproportionForm() : AnalysisWindow("Single proportion") {
    p_HTMLText = addText();
    obsEdit = field("Observed proportion:", "0");
    nEdit = field("Total sample size N:", "0");
    hypEdit = field("Hypothetical proportion:", generalNumber(0.5));
    button("Compute", recomputes());
}

void TproportionForm::execute() {
    p_HTMLText->setText({});
    show();
}

void TproportionForm::compute() { p_HTMLText->setText(result()); }

QString TproportionForm::result() const {
    const auto observed = readNumber(obsEdit->text().trimmed());
    const auto hypothetical = readNumber(hypEdit->text().trimmed());
    const auto n = readInteger(nEdit->text().trimmed());
    if (!observed || *observed < 0 || *observed > 1) return "Invalid value for observed proportion<br>";
    if (!hypothetical || *hypothetical <= 0 || *hypothetical >= 1)
        return "Invalid value for hypothetical proportion<br>";
    if (!n || *n < 2) return "Invalid value for sample size N<br>";

    const ProportionTest test = testProportion(*observed, *n, *hypothetical);
    return ResultText(170)
        .line("<b>Observed proportion:</b>", *observed)
        .line("<b><i>N</i> </b>:", *n)
        .line("<b>95% conf. interval (exact):</b>", interval(test.exact, 4))
        .line("<b>95% conf. interval (normal):</b>", interval(test.normal, 4))
        .line()
        .line("<b>Hypothetical proportion:</b>", *hypothetical)
        .line()
        .line("<b><i>Z</i> </b>:", test.z)
        .line("<b><i>p</i> (same)</b>:", test.p)
        .line();
}
