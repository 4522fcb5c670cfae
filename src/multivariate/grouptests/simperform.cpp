/*
 * Shows which columns contribute most to the difference between two groups, or between all groups
 * pooled. New data refill the group lists and start a calculation at once through takeNewData().
 * compute() takes the groups and the measure from the controls, the run calculates with copies of
 * them, and fill() writes the label and the grid for the same choice.
 */
#include "multivariate/grouptests/simperform.h"

#include "multivariate/rowdistances.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"
#include "windows/shared/fillgaps.h"

#include <QLabel>

namespace multivariate {

TsimperForm::TsimperForm() : Analysis("SIMPER") {
    using enum SimperMeasure;
    simperGrid = addGrid();
    simperGrid->setUndefined({});
    groupCombo1 = choice<int>("Group 1", {});
    groupCombo2 = choice<int>("Group 2", {});
    poolCheck = check("Or pool all groups");
    distCombo = choice<SimperMeasure>(
        "Distance/similarity measure",
        {{"Bray-Curtis", BrayCurtis}, {"Euclidean", Euclidean}, {"Cosine", Cosine}, {"Chord", Chord}});
    recomputeButton();
    deltaLabel = value("Overall average dissimilarity:");
    showOnlyBusy();
    resize(1000, 560);
}

std::optional<Tmyarray> TsimperForm::read() {
    const QString tooSmall = "Must have at least 4 rows and 2 columns";
    auto array = getgrouped(
        {.rows = {4, tooSmall}, .columns = {2, tooSmall}, .groups = {2, "Must have at least two groups"}});
    return array && fillgaps(*array, CellsOf::Taxa) ? array : std::nullopt;
}

// Gives the group numbers to compare, or throws a Refusal. Without that check, {2, 2} would pair
// the rows of group 2 with themselves.
num::TarrayI TsimperForm::chosenGroups() const {
    if (poolCheck->isChecked()) return num::numbersUpTo(data().numgroups1);
    if (groupCombo1->value() == groupCombo2->value()) throw Refusal{"Please select two different groups"};
    return {groupCombo1->value(), groupCombo2->value()};
}

// The window stays when the measure fails, so that another can be chosen.
void TsimperForm::takeNewData() {
    for (Choice<int> *list : {groupCombo1, groupCombo2}) list->setItems(numberedItems(data().group1names));
    // The second group exists, as read() demands at least two.
    groupCombo2->setValue(2);
    // Cleared before the run, so that the average of the former data doesn't remain if the measure
    // fails.
    deltaLabel->clear();
    keepWithoutResults();
    compute();
}

void TsimperForm::compute() {
    const num::TarrayI groups = chosenGroups();
    const SimperMeasure measure = distCombo->value();
    run(
        [groups, measure](const Tmyarray &array, num::Task &task) {
            // The squared Euclidean distance is defined for rows of zeros too, so it needs no
            // notice. For the others, only the rows of the compared groups are looked at.
            if (measure != SimperMeasure::Euclidean) {
                num::TarrayI compared;
                for (const int group : groups)
                    for (const int row : rowsOfGroups(array.group1nums, {group})) compared.push_back(row);
                notice(task, rowsWithoutTaxa(num::rowsInOrder(array.arr, compared)));
            }
            return simperContributions(array.arr, array.group1nums, groups, measure, task);
        },
        [=, this](const Simper &simper) { fill(simper, groups, measure == SimperMeasure::Cosine); });
}

void TsimperForm::fill(const Simper &simper, const num::TarrayI &groups, bool similarity) {
    labelOf(deltaLabel)
        ->setText(similarity ? "Overall average similarity:" : "Overall average dissimilarity:");
    deltaLabel->setText(resultNumber(simper.total, 4));
    QList<ResultCell> headings{"Taxon", similarity ? "Av. similarity" : "Av. dissim", "Contrib. %",
                               "Cumulative %"};
    for (const int group : groups) headings.append("Mean " + data().group1names[group - 1]);
    // One row more for the headings, and one column for each group after the first four: two
    // groups make 6 columns.
    simperGrid->setSize(simper.columns.size() + 1, static_cast<int>(headings.size()));
    simperGrid->setRow(0, headings);

    double cumulative = 0;
    for (int row = 1; row <= simper.columns.size(); ++row) {
        // Columns and groups are numbered from 1, while the lists of names start at 0.
        const int column = simper.columns[row];
        const double contribution = simper.contributions[row];
        // The rows come by falling contribution, so the cumulative share climbs fastest at the
        // top: 30, 15 and 5 of a total of 50 give 60, 90 and 100 percent.
        cumulative += contribution;
        QList<ResultCell> cells{data().colnames[column - 1],
                                {contribution, 4},
                                {100 * contribution / simper.total, 4},
                                {100 * cumulative / simper.total, 4}};
        // The means have a row for each group number, so the number serves directly, whether two
        // groups or all were chosen.
        for (const int group : groups) cells.append(ResultCell(simper.means[group][column], 3));
        simperGrid->setRow(row, cells);
    }
}

} // namespace multivariate
