#include "univariate/anova/twowayrepeatedmeasuresform.h"

#include "univariate/anova/anovaviews.h"
#include "univariate/anova/repeatedmeasures.h"

namespace {

QString anovaText(const Tmyarray &arr, Task &task) {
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
    auto arr = getarray({.groups = 3});
    if (!arr) return std::nullopt;
    if (arr->numrows < 4 || arr->numcolumns != 1 || arr->numgroups != 3)
        return refuse("Must have at least 4 rows and exactly 4 columns (three group columns, one data)");
    for (const num::TarrayI *groups : {&arr->group1nums, &arr->group2nums, &arr->group3nums})
        if (std::ranges::count(*groups, noGroup))
            return refuse("Group column can not contain unknown values");
    if (num::hasMissing(arr->arr)) return refuse("Missing values not supported");
    return arr;
}

void TtwowayrepmeasForm::compute() {
    run(anovaText, [this](const QString &text) {
        anova_HTMLText->setText(text);
        means->show(data());
    });
}
