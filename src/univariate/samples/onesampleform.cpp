#include "univariate/samples/onesampleform.h"

#include "numerics/statistics/descriptive.h"
#include "numerics/statistics/pairwisetests.h"
#include "univariate/counts/proportiontext.h"
#include "univariate/samples/onesample.h"
#include "univariate/samples/signedrank.h"
#include "windows/resulttext.h"

namespace univariate {

namespace {

constexpr char zeroVariance[] = "Zero variance in data, can not compute";

QString verdict(const QString &subject, double p) {
    if (std::isnan(p)) return {};
    return subject
         + (p < num::significanceLevel ? " are significantly different<br>"
                                       : " are not significantly different</br>");
}

QString ttest(const num::TarrayD &vec, const NumberField &given) {
    const auto test = testMean(vec, given.value());
    if (!test) throw Refusal{zeroVariance};
    const auto around = [&](double centre) {
        return interval({centre - test->halfWidth, centre + test->halfWidth});
    };
    const double difference = std::abs(test->mean - given.value());
    return ResultText(120, 5, "N/A")
               .line("<b>Given mean:</b>", given.text())
               .line("<b>Sample mean:</b>", estimateNumber(test->mean, test->halfWidth, 5, "N/A"))
               .line("<b>95% conf. interval:</b>", around(test->mean))
               .line("<b>Difference:</b>", estimateNumber(difference, test->halfWidth, 5, "N/A"))
               .line("<b>95% conf. interval:</b>", around(difference))
               .line()
               .line("<b><i>t</i> :</b>", test->t)
               .line("<b><i>p</i> (same mean)</b>:", test->p)
               .line()
        << verdict("Means", test->p);
}

QString wilcoxontest(const num::TarrayD &vec, const NumberField &given) {
    const SignedRankTest test = testSignedRanks(vec, num::TarrayD(vec.size(), given.value()));
    ResultText text(120, 5, "N/A");
    if (test.n < 6) text.line("Normal approximation inaccurate (N&lt;6)</br>");
    text.line("<b>Given median:</b>", given.text())
        .line("<b>Sample median:</b>", estimateNumber(num::median(vec), num::standardError(vec), 5, "N/A"))
        .line("<b><i>W</i> :</b>", test.w)
        .line("<b>Normal appr. <i>z :</i></b>", test.z)
        .line("<b><i>p</i> (same median)</b>:", test.p);
    if (test.n > 12) return text.line("Exact test not executed (N>12)").line() << verdict("Medians", test.p);
    const double exact = exactSignedRankp(test);
    return text.line("<b><i>p</i> (exact)</b>:", exact).line() << verdict("Medians", exact);
}

QString singletest(const num::TarrayD &vec, const NumberField &given) {
    const auto test = testSingleCase(vec, given.value());
    if (!test) throw Refusal{zeroVariance};
    return ResultText(120, 5, "N/A")
               .line("<b>Sample mean:</b>", estimateNumber(test->mean, num::standardError(vec), 5, "N/A"))
               .line()
               .line("<b>Z:</b>", test->z)
               .line("<b>p(two tailed):</b>", test->pz)
               .line()
               .line("<b>t:</b>", test->t)
               .line("<b>p(two tailed):</b>", test->pt)
               .line()
        << (test->pt < num::significanceLevel ? "Single case is significantly different from sample"
                                              : "Single case is not significantly different from sample");
}

QString binomtest(const num::TarrayD &vec, const NumberField &given) {
    const auto hypothetical = given.typed();
    if (!hypothetical || *hypothetical <= 0 || *hypothetical >= 1)
        throw Refusal{"Invalid value for proportion"};
    const double observed = double(vec.size() - std::count(vec.begin(), vec.end(), 0)) / vec.size();
    const ProportionTest test = testProportion(observed, vec.size(), *hypothetical);
    ResultText text(150);
    text.line("<b>Sample proportion:</b>", observed)
        .line("<b><i>N</i> </b>:", vec.size())
        .line("<b>95% conf. (exact):</b>", interval(test.exact, 4))
        .line("<b>95% conf. (normal):</b>", interval(test.normal, 4));
    return withProportionTest(text, *hypothetical, test);
}

} // namespace

TonesampleForm::TonesampleForm() : Analysis("One-sample tests") {
    addTest("t test", "Given mean:", ttest)->setComplaint("Invalid value for mean");
    addTest("Wilcoxon test", "Given median:", wilcoxontest)->setComplaint("Invalid value for median");
    addTest("Single-case", "Single case:", singletest)->setComplaint("Invalid value for mean");
    binomEdit = addTest("Binomial prop.", "Proportion:", binomtest);
}

NumberField *TonesampleForm::addTest(const QString &caption, const QString &label, Test test) {
    addPage(caption);
    TextView *pane = addText();
    NumberField *given = number(label, 0).onlyFor({pane});
    button("Compute",
           recomputes([=, this] { showText(pane, [=, this] { return test(data().x(), *given); }); }));
    return given;
}

std::optional<DataRows> TonesampleForm::read() {
    auto column = getonecolumn("One column must be selected", {2, "More than one value must be given"});
    if (column) warnOfUnusedGroups({{column->colnames[0], column->x()}});
    return column;
}

void TonesampleForm::takeNewData() {
    binomEdit->setValue(0.5);
    keepWithoutResults();
}

} // namespace univariate
