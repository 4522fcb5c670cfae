/*
 * Tests two factors and their interaction when every subject is measured at each combination of
 * levels. read turns the selection into one data column with three group columns, and compute
 * analyses it in a task whose text the second callback shows, together with the means. The table
 * lists three error terms, one for each effect's interaction with the subjects.
 */
#include "univariate/anova/twowayrepeatedmeasuresform.h"

#include "univariate/anova/anovaviews.h"
#include "univariate/anova/repeatedmeasures.h"
#include "windows/unfitselection.h"

namespace univariate {

namespace {

QString anovaText(const Tmyarray &arr, const TwoWayRepeatedAnova &anova) {
    const QString a = arr.group1name, b = arr.group2name, subject = arr.group3name;
    return SourceTable()
        .effect(a + ":", anova.a)
        .effect(b + ":", anova.b)
        .effect("Interaction:", anova.ab)
        .error(a + " x " + subject + ":", anova.aSubjects)
        .error(b + " x " + subject + ":", anova.bSubjects)
        .error("Interaction x " + subject + ":", anova.abSubjects)
        .total("Total:", anova.total)
        .text();
}

} // namespace

TtwowayrepmeasForm::TtwowayrepmeasForm() : Analysis("Two-way repeated measures ANOVA") {
    addPage("Two-way ANOVA");
    anova_HTMLText = addText();
    means = std::make_unique<MeansTab>(*this);
}

std::optional<Tmyarray> TtwowayrepmeasForm::read() {
    const QString shape = "Must have at least 4 rows and exactly 4 columns (three group columns, one data)";
    auto arr = getgrouped({.rows = {4, shape}, .groupColumns = 3, .otherGroupColumns = shape});
    if (!arr) return std::nullopt;
    // The group columns are held apart from the data, so the four selected columns must leave
    // exactly one here.
    if (arr->numcolumns != 1) return refuse(unfitColumns(shape));
    if (num::hasMissing(arr->arr)) return refuse("Missing values not supported");
    showRoles({"data", "factor A", "factor B", "subjects"},
              {arr->colnames[0], arr->group1name, arr->group2name, arr->group3name});
    return arr;
}

void TtwowayrepmeasForm::compute() {
    // Worded here because it needs data() of the window; the task gets its own copy as a
    // std::string.
    const QString refusal =
        unfitGroups("Each subject must have exactly one entry for each combination of levels", data());
    run(
        [refusal = refusal.toStdString()](const Tmyarray &arr, num::Task &task) {
            const auto anova = analyseTwoWayRepeated(twoFactorData(arr), arr.group3nums);
            // No result means the design does not fit; the task fails and the empty text is a mere
            // placeholder.
            if (!anova) task.fail(refusal);
            return anova ? anovaText(arr, *anova) : QString();
        },
        [this](const QString &text) {
            anova_HTMLText->setText(text);
            means->show(data());
        });
}

} // namespace univariate
