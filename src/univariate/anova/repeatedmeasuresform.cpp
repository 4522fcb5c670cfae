#include "univariate/anova/repeatedmeasuresform.h"

#include "dialogs/dialogs.h"
#include "numerics/memory.h"
#include "univariate/anova/friedman.h"
#include "univariate/anova/repeatedmeasures.h"
#include "windows/resulttext.h"
#include "windows/shared/totals.h"
#include "windows/unfitselection.h"

namespace univariate {

namespace {

struct RepeatedTests {
    const char *obstacle = nullptr; // to the analysis of variance
    std::optional<RepeatedAnova> anova;
    FriedmanTest ranks;
};

RepeatedTests testTreatments(const Tmyarray &arr, num::Task &task) {
    RepeatedTests tests;
    constexpr double squareTables = 10; // of pairwise results, with the copies that the grids keep
    if (!num::checkMemory(squareTables * arr.numcolumns * arr.numcolumns, task)) return tests;
    tests.obstacle = anovaObstacle(columnsAsSamples(arr.arr));
    if (!tests.obstacle) tests.anova = analyseRepeated(arr.arr, task);
    tests.ranks = friedman(arr.arr, task);
    return tests;
}

QString anovaText(const RepeatedAnova &anova) {
    const VarianceSource within = anova.subjects + anova.error;
    SourceTable table({.columns = {150, 250, 300, 400, 500}});
    table.effect("Between groups:", anova.treatments)
        .error("Within groups:", within)
        .error("Error:", anova.error)
        .error("Between subjects:", anova.subjects)
        .total("Total:", anova.treatments + within);
    return equalMeansTitle + table.text() + "<br>" + leveneText(anova.levene);
}

QString friedmanText(const FriedmanTest &test) {
    ResultText text(200, 5, "N/A");
    text << "<b>Test for equal medians</b><br><br><b>chi<sup>2</sup>:</b>" << ind(200) << test.chi2
         << ind(300) << "<b>Degrees of freedom:</b>" << ind(450) << test.wilcoxon.groups() - 1 << "<br>";
    text.line("<b>chi<sup>2</sup>, tie corrected:</b>", test.tieCorrected)
        .line("<b>chi<sup>2</sup>, continuity corrected:</b>", test.continuityCorrected)
        .line("<b><i>p</i> (same), asymptotic:</b>", test.p);
    if (test.exactp) text.line("<b><i>p</i> (same), exact:</b>", *test.exactp);
    return text;
}

} // namespace

TonewayRepmeasForm::TonewayRepmeasForm() : Analysis("Several-sample repeated measures tests") {
    addPage("Repeated-measures ANOVA");
    anova_HTMLText = addText();
    tukeyGrid = addTukeyTab(*this);
    addPage("Friedman test");
    friedman_HTMLText = addText();
    wilcoxTable = addPairwiseTab(*this, "Wilcoxon pairwise", "Show:", "Wilcoxon W");
}

std::optional<Tmyarray> TonewayRepmeasForm::read() {
    auto arr = getarray();
    if (!arr) return std::nullopt;
    if (arr->numcolumns < 2 || arr->numrows < 3)
        return refuse(unfitColumns("Need at least two columns and three rows for repeated-measures ANOVA"));
    if (num::hasMissing(arr->arr))
        return refuse("Missing values not supported for repeated measures ANOVA. Leave out their rows");
    Samples treatments;
    for (int j = 1; j <= arr->numcolumns; ++j)
        treatments.push_back({arr->colnames[j - 1], arr->arr.column(j)});
    showRoles({}, "each row is a subject");
    warnOfUnusedGroups(treatments, GroupsNeed::Nothing);
    warnOfTotals(arr->arr);
    return arr;
}

void TonewayRepmeasForm::compute() {
    run(testTreatments, [this](const RepeatedTests &tests) {
        clearViews();
        friedman_HTMLText->setText(friedmanText(tests.ranks));
        wilcoxTable->setTests(data().colnames, tests.ranks.wilcoxon);
        if (!tests.anova) return dialogs().error(tests.obstacle);
        anova_HTMLText->setText(anovaText(*tests.anova));
        showTukey(*tukeyGrid, data().colnames, tests.anova->tukey.q, tests.anova->tukey.p);
    });
}

} // namespace univariate
