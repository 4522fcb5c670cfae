/*
 * Holds the controls, the reading of data and the options shared by the windows of permutation
 * tests. A derived window calls addSummary() while it is built and picks readOneWay or readTwoWay
 * as its read(); runTest then takes options and factors from here.
 */
#include "multivariate/grouptests/permutationwindow.h"

#include "windows/shared/fillgaps.h"
#include "windows/shared/indexchoice.h"

namespace multivariate {

// The fields that runTest and readOptions use are null until this has been called.
void PermutationWindow::addSummary() {
    summary = addText();
    summary->setText("Computing ...");
    NEdit = count("Permutation N:", 9999).range(0, maximumCount);
    corrCombo = choice("Similarity index", indexItems());
    recomputeButton();
}

// An empty row is named before it can be taken for a group that is too small.
static std::optional<Tmyarray> getsamplerows(const GroupDemands &demands) {
    auto array = getgrouped({.groupColumns = demands.groupColumns});
    // The checks stop at the first that fails, rows before groups.
    if (!array || !checkrows(*array) || !checkgroups(*array, demands)) return std::nullopt;
    array->numgroups = demands.groupColumns; // the others are not used
    return array;
}

std::optional<Tmyarray> PermutationWindow::readOneWay(const AtLeast &groupSize) {
    return getsamplerows({.rows = {2, "At least 2 rows required"},
                          .groups = {2, "At least 2 groups required"},
                          .groupSize = groupSize});
}

std::optional<Tmyarray> PermutationWindow::readTwoWay(int leastLevels) {
    return getsamplerows(
        {.rows = {3, "At least 2 rows required"},
         .groupColumns = 2,
         .otherGroupColumns = "Two group columns required",
         .groups = {leastLevels, QString("At least %1 levels required for each factor").arg(leastLevels)}});
}

// The order counts: a one-way test reads element 0, the first group column, and leaves element 1
// alone.
FactorPair PermutationWindow::factorsOf(const Tmyarray &array) {
    return {{{array.group1nums, array.numgroups1}, {array.group2nums, array.numgroups2}}};
}

PermutationOptions PermutationWindow::readOptions() {
    const int permutations = NEdit->value(); // may be refused: before any question
    return {askIndex(corrCombo->value(), data()), permutations};
}

} // namespace multivariate
