#include "univariate/samples/fandtform.h"

#include "numerics/statistics/twosample.h"
#include "windows/resulttext.h"

namespace univariate {

TfandtForm::TfandtForm() : AnalysisWindow("F and t tests from entered parameters") {
    p_HTMLText = addText();
    sample1 = addSample("Sample 1");
    sample2 = addSample("Sample 2");
    button("Compute", recomputes());
}

TfandtForm::SampleFields TfandtForm::addSample(const QString &caption) {
    SampleFields fields;
    QGroupBox *box = group(caption, [&] {
        fields = {number("Mean:", 0), number("Variance:", 0), count("N:", 0).range(INT_MIN, INT_MAX)};
    });
    for (QLineEdit *field : box->findChildren<QLineEdit *>()) field->clear();
    return fields;
}

QString TfandtForm::result() const {
    const auto mean1 = sample1.mean->typed(), var1 = sample1.variance->typed();
    const auto mean2 = sample2.mean->typed(), var2 = sample2.variance->typed();
    const auto n1 = sample1.n->typed(), n2 = sample2.n->typed();
    if (!mean1) throw Refusal{"Invalid value for mean 1"};
    if (!var1) throw Refusal{"Invalid value for variance 1"};
    if (!n1) throw Refusal{"Invalid value for sample 1 size N"};
    if (!mean2) throw Refusal{"Invalid value for mean 2"};
    if (!var2) throw Refusal{"Invalid value for variance 2"};
    if (!n2) throw Refusal{"Invalid value for sample 2 size"};
    if (*var1 <= 0 || *var2 <= 0) throw Refusal{"Invalid value (negative or zero) for variance"};
    if (*n1 < 2 || *n2 < 2) throw Refusal{"Invalid value for sample size N"};

    const num::FTest f = num::ftest(*n1, *n2, *var1, *var2);
    const num::TTest student = num::ttest(*n1, *n2, *var1, *var2, *mean1, *mean2);
    const num::TTest welch = num::tutest(*n1, *n2, *var1, *var2, *mean1, *mean2);
    ResultText text(100, 5, "N/A");
    const auto line = [&](const QString &name, double statistic, const QString &hypothesis, double p) {
        (text << "<b>" << name << " :</b>" << ind(100) << statistic)
            .p(hypothesis, std::isfinite(statistic) ? p : NAN)
            .line();
    };
    line("<i>F</i>", f.f, "same var.", f.p);
    line("<i>t</i>", student.t, "same mean", student.p);
    line("Uneq. var. <i>t</i>", welch.t, "same mean", welch.p);
    return text;
}

} // namespace univariate
