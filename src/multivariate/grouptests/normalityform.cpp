/*
 * Tests the rows of a table for multivariate normality, taken as one sample or within their
 * groups, and shows the statistics as rich text. read() hands on complete rows only, and compute()
 * settles the choice of grouping before the run starts. The two functions given to run() then
 * calculate and write the result; both hold that choice by value, so they agree even if the check
 * box changes meanwhile.
 */
#include "multivariate/grouptests/normalityform.h"

#include "document/wording.h"
#include "multivariate/grouptests/normality.h"
#include "windows/resulttext.h"
#include "windows/unfitselection.h"

namespace multivariate {

namespace {

QString textOf(const MultivariateNormality &tests) {
    ResultText text(100, 4, "N/A");
    const auto addChiSquare = [&](const MultivariateNormality::Test &test) {
        text << ind(200) << test.statistic << ind(300) << tests.df << ind(350) << test.p << "<br>";
    };
    text << "<b>Mardia tests</b><br><br><b>Parameter" << ind(100) << "Value" << ind(200) << "Statistic"
         << ind(300) << "df" << ind(350) << "<i>p</i> (normal)</b><br>";
    text << "<b>Skewness:</b>" << ind(100) << tests.b1p;
    addChiSquare(tests.skewness);
    // The corrected test shows no value of its own, so the column at 100 stays empty.
    text << "<b>Skewness, small<br>sample corrected:</b>";
    addChiSquare(tests.corrected);
    // Written out here because addChiSquare would also print degrees of freedom, which this test
    // doesn't use.
    text << "<b>Kurtosis:</b>" << ind(100) << tests.b2p << ind(200) << tests.kurtosis.statistic << ind(350)
         << tests.kurtosis.p << "<br><br>";
    return text.line("<b>Doornik and Hansen omnibus</b>")
        .line("<b><i>E<sub>p</sub></i>:</b>", tests.omnibus.statistic)
        .line("<b><i>p</i> (normal):</b>", tests.omnibus.p);
}

} // namespace

TmultinormForm::TmultinormForm() : Analysis("Multivariate normality tests") {
    result = addText();
    groupCheck = check("Within-groups", recomputes()).enabledWhen([this] { return data().numgroups1 > 1; });
    showOnlyBusy();
    resize(680, 360);
}

std::optional<Tmyarray> TmultinormForm::read() {
    const QString tooSmall = "At least 4 rows and 2 columns required";
    const auto selected = getarray(withGroups);
    if (!selected) return std::nullopt;
    if (selected->numcolumns < 2) return refuse(unfitColumns(tooSmall));
    return withcompleterows(*selected, {4, tooSmall});
}

void TmultinormForm::compute() {
    // A disabled box can still be checked, so the number of groups is tested again.
    const bool withinGroups = groupCheck->isChecked() && data().numgroups1 > 1;
    const num::TarrayI grouped = groupedrows(data());
    if (withinGroups && grouped.size() < 4) throw Refusal{"At least 4 rows with a group required"};
    run(
        [withinGroups, grouped](const Tmyarray &cases, num::Task &task) {
            if (!withinGroups) return multivariateNormality(cases.arr, cases.group1nums, 1, task);
            // With 20 rows of which 17 have a group, the notice is about 3 rows.
            notice(task, ungroupedLeftOut(cases.numrows - grouped.size()));
            const Tmyarray within = withrows(cases, grouped);
            return multivariateNormality(within.arr, within.group1nums, within.numgroups1, task);
        },
        [this, withinGroups](const MultivariateNormality &tests) {
            // Makes the box agree with the result, also where it was checked for data with a
            // single group.
            groupCheck->setChecked(withinGroups);
            if (!withinGroups) showRoles({{"data", data().colnames}, {"groups", {}}});
            result->setText(textOf(tests));
        });
}

} // namespace multivariate
