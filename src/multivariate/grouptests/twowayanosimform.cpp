#include "multivariate/grouptests/twowayanosimform.h"

namespace multivariate {

namespace {

void addFactorTests(ResultText &text, const Tmyarray &array, const FactorTests &tests) {
    for (const auto &[name, test] :
         {std::pair(array.group1name, tests[0]), std::pair(array.group2name, tests[1])})
        text.line()
            .line("<b>Factor " + escaped(name) + "</b>")
            .line("<b><i>R</i>:</b>", test.statistic)
            .line("<b><i>p</i> (same):</b>", test.p);
}

} // namespace

TtwowayanosimForm::TtwowayanosimForm() : PermutationWindow("Two-way ANOSIM") { addSummary(); }

void TtwowayanosimForm::compute() {
    runTest(ResultText(150) << "<b>Two-way ANOSIM</b><br><br>", twoWayAnosim,
            [this](const FactorTests &tests, ResultText &text) { addFactorTests(text, data(), tests); });
}

TtwowayanosimNorepForm::TtwowayanosimNorepForm() : PermutationWindow("Two-way ANOSIM without replication") {
    addSummary();
}

void TtwowayanosimNorepForm::compute() {
    runTest(ResultText(150) << "<b>Two-way ANOSIM without replicates</b><br><br>", unreplicatedAnosim,
            [this](const FactorTests &tests, ResultText &text) { addFactorTests(text, data(), tests); });
}

} // namespace multivariate
