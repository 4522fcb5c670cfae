/*
 * Tests a single proportion typed into the window, without a data selection. Opening the window
 * clears the old text; compute then has result read the fields, check them and format the test.
 */
#include "univariate/counts/proportionform.h"

#include "univariate/counts/proportiontext.h"
#include "windows/resulttext.h"

namespace univariate {

TproportionForm::TproportionForm() : AnalysisWindow("Single proportion") {
    p_HTMLText = addText();
    obsEdit = number("Observed proportion:", 0).range(0, 1);
    nEdit = count("Total sample size N:", 0).range(2, INT_MAX);
    hypEdit = number("Hypothetical proportion:", 0.5);
    button("Compute", recomputes());
}

void TproportionForm::execute() {
    p_HTMLText->setText({});
    show();
}

void TproportionForm::compute() {
    showText(p_HTMLText, [this] { return result(); });
}

// Bad input leaves by throwing Refusal, so testProportion is reached only with all three values
// present.
QString TproportionForm::result() const {
    const auto observed = obsEdit->typed(), hypothetical = hypEdit->typed();
    const auto n = nEdit->typed();
    if (!observed) throw Refusal{"Invalid value for observed proportion"};
    // 0 and 1 are excluded because hypothetical * (1 - hypothetical) would be 0 and z would divide
    // by it.
    if (!hypothetical || *hypothetical <= 0 || *hypothetical >= 1)
        throw Refusal{"Invalid value for hypothetical proportion"};
    if (!n) throw Refusal{"Invalid value for sample size N"};

    const ProportionTest test = testProportion(*observed, *n, *hypothetical);
    ResultText text(170);
    text.line("<b>Observed proportion:</b>", *observed)
        .line("<b><i>N</i> </b>:", *n)
        .line("<b>95% conf. interval (exact):</b>", interval(test.exact, 4))
        .line("<b>95% conf. interval (normal):</b>", interval(test.normal, 4));
    // The shared ending adds the hypothetical value, z and p below the lines written here.
    return withProportionTest(text, *hypothetical, test);
}

} // namespace univariate
