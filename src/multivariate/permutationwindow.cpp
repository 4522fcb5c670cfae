#include "multivariate/permutationwindow.h"

#include "windows/shared/indexchoice.h"

void PermutationWindow::addSummary() {
    summary = addText();
    summary->setText("Computing ...");
    NEdit = count("Permutation N:", 9999).range(0, maximumCount);
    corrCombo = choice("Similarity index", indexItems());
    recomputeButton();
}

std::optional<Tmyarray> PermutationWindow::readOneWay(const AtLeast &groupSize) {
    return getgrouped({.rows = {2, "At least 2 rows required"},
                       .groups = {2, "At least 2 groups required"},
                       .groupSize = groupSize});
}

std::optional<Tmyarray> PermutationWindow::readTwoWay(int leastLevels) {
    return getgrouped(
        {.rows = {3, "At least 2 rows required"},
         .groupColumns = 2,
         .otherGroupColumns = "Two group columns required",
         .groups = {leastLevels, QString("At least %1 levels required for each factor").arg(leastLevels)}});
}

FactorPair PermutationWindow::factorsOf(const Tmyarray &array) {
    return {{{array.group1nums, array.numgroups1}, {array.group2nums, array.numgroups2}}};
}

PermutationOptions PermutationWindow::readOptions() {
    const int permutations = NEdit->value(); // may be refused: before any question
    return {askIndex(corrCombo->value(), data().datatypes), permutations};
}
