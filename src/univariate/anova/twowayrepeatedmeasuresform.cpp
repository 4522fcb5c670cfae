#include "univariate/anova/twowayrepeatedmeasuresform.h"

#include "univariate/anova/anovaviews.h"
#include "univariate/anova/repeatedmeasures.h"

namespace univariate {

namespace {

QString anovaText(const Tmyarray &arr, num::Task &task) {
    const auto anova = analyseTwoWayRepeated(twoFactorData(arr), arr.group3nums);
    if (!anova) {
        task.fail("Each subject must have exactly one entry for each combination of levels");
        return {};
    }
    return SourceTable()
        .effect("Factor A:", anova->a)
        .effect("Factor B:", anova->b)
        .effect("A x B:", anova->ab)
        .error("A x subj:", anova->aSubjects)
        .error("B x subj:", anova->bSubjects)
        .error("A x B x sub:", anova->abSubjects)
        .total("Total:", anova->total)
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
    if (arr->numcolumns != 1) return refuse(shape);
    if (num::hasMissing(arr->arr)) return refuse("Missing values not supported");
    return arr;
}

void TtwowayrepmeasForm::compute() {
    run(anovaText, [this](const QString &text) {
        anova_HTMLText->setText(text);
        means->show(data());
    });
}

} // namespace univariate
