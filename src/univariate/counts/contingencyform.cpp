#include "univariate/counts/contingencyform.h"

#include "dialogs/dialogs.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"
#include "univariate/counts/counts.h"
#include "windows/resulttext.h"
#include "windows/shared/totals.h"
#include "windows/unfitselection.h"

#include <set>

namespace univariate {

namespace {

QString section(const QString &title) {
    return "<p align=\"center\"><b>" + title + "</b></p><br><p align=\"left\">";
}

double residualOfSample(num::Values row, int column, ResidualKind kind) {
    if (kind == ResidualKind::adjusted || kind == ResidualKind::expected) return NAN;
    if (column == 2) return 0;
    return (row[1] - row[2]) / (kind == ResidualKind::standardized ? std::sqrt(row[2]) : 1);
}

QString cutOffFractions(const num::TarrayDD &counts) {
    return CountTable(counts).counts() == counts ? "" : "Fractions are cut off";
}

// Many rows of 0 and 1 are individuals with codes, and so are those of codes from 1: counts that are often 1
// are sometimes 0.
bool areCodes(const num::TarrayDD &counts) {
    constexpr int many = 10;
    const num::Values values = num::allValues(counts);
    if (counts.columns() < 2 || counts.rows() < many * std::max(1.0, std::ranges::max(values))) return false;
    for (int j = 1; j <= counts.columns(); ++j) {
        const num::TarrayD column = counts.column(j);
        if (std::ranges::count(column, 0) == 0 && 4 * std::ranges::count(column, 1) >= column.size())
            return true;
    }
    return std::ranges::all_of(values, [](double x) { return x == 0 || x == 1; });
}

// Each pair of two groups has one: such a list can be stacked.
bool isListOfCounts(const Tmyarray &array) {
    if (array.numgroups != 2 || array.numrows != array.numgroups1 * array.numgroups2) return false;
    std::set<std::pair<int, int>> pairs;
    for (int i = 1; i <= array.numrows; ++i) pairs.emplace(array.group1nums[i], array.group2nums[i]);
    return std::ssize(pairs) == array.numrows;
}

QString expectedCounts(const QStringList &colnames) {
    if (colnames.size() != 2 || !colnames[1].startsWith("expected", Qt::CaseInsensitive)) return {};
    return "To test against " + colnames[1] + ", tick \"Sample vs. expected\"";
}

QString unequalTotals(const num::TarrayDD &counts) {
    const double observed = num::total(counts.column(1)), expected = num::total(counts.column(2));
    constexpr double rounding = 0.01;
    if (std::abs(expected - observed) <= rounding * observed) return {};
    return "The expected counts add up to " + resultNumber(expected) + ", the observed ones to "
         + resultNumber(observed) + ": the test needs expected counts, not ratios";
}

} // namespace

TcontingencyForm::TcontingencyForm() : Analysis("Contingency table") {
    addPage("Tests");
    contingency_HTMLText = addText();
    permEdit = count("Permutation N:", 9999).range(0, maximumCount).onlyFor({contingency_HTMLText});
    recomputeButton();
    expectedCheck = check("Sample vs. expected", recomputes());
    addPage("Residuals");
    residualGrid = addGrid();
    residualGrid->setUndefined("N/A");
    residCombo = choice<ResidualKind>("Show:",
                                      {{"Raw residuals", ResidualKind::raw},
                                       {"Standardized residuals", ResidualKind::standardized},
                                       {"Adjusted residuals", ResidualKind::adjusted},
                                       {"Expected values", ResidualKind::expected}},
                                      redraws(&TcontingencyForm::filltable));
}

std::optional<Tmyarray> TcontingencyForm::read() {
    const auto selected = getarray(true);
    if (!selected) return std::nullopt;
    if (selected->numcolumns == 0) return refuse(unfitColumns("No valid data in array") + ". " + countsTexts);
    const auto arr = getarray();
    if (!arr || !ascounts(*arr)) return std::nullopt;
    warnOfTotals(arr->arr);
    if (arr->numcolumns == 1)
        warnOfUnusedGroups({}, isListOfCounts(*arr) ? GroupsNeed::Stacking : GroupsNeed::Nothing);
    if (areCodes(arr->arr))
        notice("Each number is taken for a count. If yours are codes of individuals: Edit > Rearrange > "
               "Observations to contingency table");
    return arr;
}

void TcontingencyForm::compute() {
    const int simulations = permEdit->value();
    const bool againstExpected = expectedCheck->isChecked();
    if (againstExpected && data().numcolumns != 2)
        throw Refusal{"Two columns required (sample and expected values)"};
    if (!againstExpected && std::ranges::max(num::allValues(data().arr)) < 1)
        throw Refusal{"No count reaches 1, and fractions are cut off"};
    if (hasNewData()) {
        exact.reset();
        keepWithoutResults();
        contingency_HTMLText->setText("Processing ...");
    }
    run(
        [=](const Tmyarray &arr, num::Task &task) {
            return againstExpected
                     ? testAgainstExpected(arr.arr.column(1), arr.arr.column(2), simulations, task)
                     : CountTable(arr.arr).testIndependence(simulations, task);
        },
        [=, this](const ChiSquareTest &test) {
            contingency_HTMLText->setText(testsText(test));
            filltable();
            if (test.complaint) dialogs().error(test.complaint);
            if (againstExpected) showRoles({"observed", "expected"}, data().colnames);
            notice(againstExpected ? unequalTotals(data().arr) : cutOffFractions(data().arr));
            if (!againstExpected) notice(expectedCounts(data().colnames));
            if (!againstExpected && !exact) afterwards([=, this] { addExactTest(test); });
        });
}

void TcontingencyForm::addExactTest(const ChiSquareTest &test) {
    run([](const Tmyarray &arr, num::Task &task) { return fexact(CountTable(arr.arr).counts(), task); },
        [=, this](const FisherExact &found) {
            exact = found;
            contingency_HTMLText->setText(testsText(test));
        });
}

QString TcontingencyForm::testsText(const ChiSquareTest &test) const {
    const QString noAssociation = "<b><i>p</i> (no assoc.):</b>";
    ResultText text(110, 5, "N/A");
    text << section("Chi squared") << "<b>Rows, columns:</b>" << ind(110) << data().numrows << ", "
         << data().numcolumns << ind(200) << "<b>Degrees freedom:</b>" << ind(310) << test.df
         << "<br><b>Chi<sup>2</sup>:</b>" << ind(110) << test.chi2 << ind(200) << noAssociation << ind(310)
         << test.p << "<br><b>Monte Carlo <i>p</i> :</b>" << ind(110) << test.simulatedp
         << "</p><br><hr><br>";
    if (expectedCheck->isChecked()) return text;

    text << section("Fisher´s exact");
    if (!exact)
        text << "Processing ...";
    else if (exact->complaint)
        text << "Not available<br>" << exact->complaint;
    else
        text << noAssociation << ind(110) << exact->p;
    return text << "</p><hr><br>" << section("Other statistics") << "<b>Cramer´s <i>V</i> :</b>" << ind(110)
                << test.cramersV << ind(200) << "<b>Contingency <i>C</i> :</b>" << ind(310)
                << test.contingencyC << "</p>";
}

void TcontingencyForm::filltable() {
    const Tmyarray &arr = data();
    const CountTable table(arr.arr);
    const ResidualKind kind = residCombo->value();
    const bool againstExpected = expectedCheck->isChecked();
    num::TarrayDD values(arr.numrows, arr.numcolumns);
    for (int i = 1; i <= arr.numrows; ++i)
        for (int j = 1; j <= arr.numcolumns; ++j)
            values[i][j] =
                againstExpected ? residualOfSample(arr.arr[i], j, kind) : table.residual(i, j, kind);
    residualGrid->setTable(arr.rownames, arr.colnames, std::move(values));
}

} // namespace univariate
