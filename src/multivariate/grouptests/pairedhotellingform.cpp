/*
 * Reads two groups of equal length as paired rows, runs Hotelling's test on them and lists the
 * results. read() makes sure that the pairing is known before it drops incomplete pairs, since
 * partners are found by their position within the group. Both tables it returns are therefore of
 * equal length, with partners in the same row.
 */
#include "multivariate/grouptests/pairedhotellingform.h"

#include "document/wording.h"
#include "multivariate/grouptests/pairedhotelling.h"
#include "multivariate/grouptests/partners.h"
#include "multivariate/rowdistances.h"
#include "numerics/subarrays.h"
#include "windows/resulttext.h"
#include "windows/selecteddata.h"

namespace multivariate {

TpairhotelForm::TpairhotelForm() : Analysis("Paired Hotelling's test") {
    result = addText();
    showOnlyBusy();
    resize(480, 320);
}

std::optional<PairedRows> TpairhotelForm::read() {
    const QString tooSmall = "At least 4 rows and 2 columns required";
    const auto array = getgrouped({.rows = {4, tooSmall}, .columns = {2, tooSmall}});
    if (!array) return std::nullopt;
    const num::TarrayI a = rowsOfGroups(array->group1nums, {1}), b = rowsOfGroups(array->group1nums, {2});
    if (array->numgroups1 != 2 || a.size() < 2 || b.size() < 2)
        return refuse(unfitGroups("Two groups not properly identified", *array));
    if (a.size() != b.size()) return refuse(unfitGroups("Two groups have unequal number of rows", *array));
    // checkpartners shows its own refusal, so nothing is added here.
    if (!checkpartners()) return std::nullopt;

    // Holds positions within the groups, not rows of the table. If one of 10 pairs has a gap in
    // its first row and another in its second, 8 positions remain and 2 pairs are left out.
    num::TarrayI complete;
    for (int k = 1; k <= a.size(); ++k)
        if (!num::hasMissing(array->arr[a[k]]) && !num::hasMissing(array->arr[b[k]])) complete.push_back(k);
    // df2 is the number of pairs less that of columns and must be above zero: 3 columns need at
    // least 4 pairs.
    if (complete.size() <= array->numcolumns) return refuse("Need more cases than variables");
    notice(unknownValues(unknownsOf(*array), counted(a.size() - complete.size(), "pair") + " left out"));
    showRoles({{pairedInOrder + QString("; first"), {array->group1names[0]}},
               {"second", {array->group1names[1]}},
               {"data", array->colnames}});
    // The inner call picks the row numbers of the complete pairs, the outer one fetches those
    // rows. Using the same positions for both groups keeps partners together.
    return PairedRows{num::rowsInOrder(array->arr, num::rowsInOrder(a, complete)),
                      num::rowsInOrder(array->arr, num::rowsInOrder(b, complete))};
}

void TpairhotelForm::compute() {
    run([](const PairedRows &rows,
           num::Task &task) { return pairedHotelling(rows.first, rows.second, task); },
        [this](const PairedHotelling &test) {
            ResultText text(120);
            text.line("<b><i>T</i><sup>2</sup>:</b>", test.t2)
                .line("<b><i>F</i>:</b>", test.f)
                .line("<b>df1:</b>", test.df1)
                .line("<b>df2:</b>", test.df2)
                .line("<b><i>p</i> (same):</b>", test.p);
            // The exact p is absent when there are too many pairs, and then has no line.
            if (test.exactP) text.line("<b>Exact <i>p</i> (same):</b>", resultNumber(*test.exactP, 4));
            result->setText(text);
        });
}

} // namespace multivariate
