/*
 * Shows a one-way PERMANOVA on two pages, a summary of all groups and a table of the pairs.
 * compute() leaves the options and the run to runTest, which writes the heading and the number of
 * permutations before the function given here adds its lines.
 */
#include "multivariate/grouptests/permanovaform.h"

namespace multivariate {

TpermanovaForm::TpermanovaForm() : PermutationWindow("One-way PERMANOVA") {
    addPage("Summary");
    addSummary();

    addPage("Pairwise");
    pairGrid = addPairwiseTable(*this, multivariatePairwiseItems("F values"));
}

void TpermanovaForm::compute() {
    // Only the first factor is used, as this test has a single grouping.
    runTest(
        ResultText(200, 4) << "<b>PERMANOVA</b><br><br>",
        [](const num::TarrayDD &data, const FactorPair &factors, const PermutationOptions &options,
           num::Task &task) { return oneWayPermanova(data, factors[0], options, task); },
        [this](OneWayPermanova result, ResultText &text) {
            text.line("<b>Total sum of squares:</b>", result.sst)
                .line("<b>Within-group sum of squares:</b>", result.ssw)
                .line("<b><i>F</i>:</b>", result.test.statistic)
                .line("<b><i>p</i> (same):</b>", result.test.p);
            pairGrid->setTests(data().group1names, std::move(result.pairs));
        });
}

} // namespace multivariate
