/*
 * Tests the rows and columns of a table with one value per cell: read supplies the table, and the
 * base window runs twoWayText on it and shows the returned HTML.
 */
#include "univariate/anova/twowaynoreplicationform.h"

#include "univariate/anova/anovaviews.h"
#include "univariate/completetable.h"

namespace univariate {

namespace {

QString twoWayText(const Tmyarray &arr, num::Task &task) {
    const RowsByColumns anova = analyseRowsByColumns(arr.arr, task);
    SourceTable table;
    table.effect("Rows:", anova.rows)
        .effect("Columns:", anova.columns)
        .error("Error:", anova.error)
        .total("Total:", anova.total());
    return equalMeansTitle + table.text() + "<br>";
}

} // namespace

TtwowaynorepForm::TtwowaynorepForm() : BlockWindow("Two-way ANOVA without replication", twoWayText) {}

std::optional<Tmyarray> TtwowaynorepForm::read() {
    auto arr = getcompletetable();
    // Only a table that passed the checks gets the warning.
    if (arr) warnOfUnusedGroups({}, GroupsNeed::Nothing);
    return arr;
}

} // namespace univariate
