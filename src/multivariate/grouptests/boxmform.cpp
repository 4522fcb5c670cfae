/*
 * Reads grouped data, runs Box's M test on them and lists M, F, its degrees of freedom and both p
 * values. The demands of the test are checked in read, so that unsuitable data are refused before
 * any computation.
 */
#include "multivariate/grouptests/boxmform.h"

#include "multivariate/grouptests/boxm.h"
#include "windows/resulttext.h"

namespace multivariate {

TboxmForm::TboxmForm() : Analysis("Box's M test for equal var-covar") {
    result = addText();
    showOnlyBusy();
    resize(480, 320);
}

std::optional<Tmyarray> TboxmForm::read() {
    const QString tooSmall = "At least 4 rows and 2 columns required";
    auto cases = getgrouped({.rows = {4, tooSmall},
                             .columns = {2, tooSmall},
                             .groups = {2, "At least two groups required"},
                             .completeRows = true});
    if (!cases) return std::nullopt;
    // This can be checked only once the number of columns is known. Each group needs more rows
    // than columns, as the test treats smaller groups as singular: 3 columns need 4 rows per
    // group.
    const GroupDemands demands{.groupSize = {cases->numcolumns + 1, "Singular covariance matrix"}};
    return checkgroups(*cases, demands) ? cases : std::nullopt;
}

void TboxmForm::compute() {
    run([](const Tmyarray &cases,
           num::Task &task) { return boxMTest(cases.arr, cases.group1nums, cases.numgroups1, task); },
        [this](const BoxM &test) {
            result->setText(
                ResultText(150)
                    .line("<b>Box´s <i>M</i> test</b><br>")
                    .line("<b>Box´s <i>M</i>:</b>", test.m)
                    .line("<b><i>F</i>:</b>", test.f)
                    .line("<b><i>df1; df2</i>:</b>", resultNumber(test.df1) + "; " + resultNumber(test.df2))
                    .line("<b><i>p</i> (equal var-covar):</b>", test.p)
                    .line("<b>Monte Carlo <i>p</i>:</b>", test.monteCarloP));
        });
}

} // namespace multivariate
