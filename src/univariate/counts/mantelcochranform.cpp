/*
 * Takes each pair of rows in a two-column selection as one 2 x 2 table and tests the tables
 * together. read settles shape and counts before strataText forms the pairs.
 */
#include "univariate/counts/mantelcochranform.h"

#include "univariate/counts/counts.h"
#include "univariate/counts/fourfold.h"
#include "windows/resulttext.h"
#include "windows/unfitselection.h"

namespace univariate {

namespace {

QString strataText(const Tmyarray &arr, num::Task &) {
    num::Vector<FourfoldTable> strata;
    // Four rows give tables at rows 1 and 3. The even row count required by read keeps the second
    // row of the last pair inside the array.
    for (int row = 1; row < arr.numrows; row += 2) strata.push_back(fourfoldAt(arr.arr, row));
    const MantelHaenszel test = testStrata(strata);
    return ResultText(150, 5, "N/A")
        .line("<b>chi<sup>2</sup><sub>MH</sub></b>:", test.chi2)
        .line("<b><i>p</i> (same)</b>:", test.p)
        .line("<b>Common odds ratio</b>:", test.oddsRatio);
}

} // namespace

TmantelcochranForm::TmantelcochranForm() : BlockWindow("Mantel-Cochran-Haenszel test", strataText) {}

std::optional<Tmyarray> TmantelcochranForm::read() {
    auto arr = getarray(byPlace);
    if (!arr) return std::nullopt;
    if (arr->numcolumns != 2 || arr->numrows % 2)
        return refuse(unfitColumns("Two columns, and even number of rows required"));
    // Called for its check and error box; the block passed on is arr itself.
    if (!ascounts(*arr)) return std::nullopt;
    showRoles({"event", "no event"}, arr->colnames, "every two rows are the groups of one table");
    return arr;
}

} // namespace univariate
