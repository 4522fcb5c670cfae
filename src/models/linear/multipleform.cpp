/*
 * Regresses the first selected column on all the others and shows the result as a summary text and
 * a table of coefficients. read() checks the selection and drops incomplete rows, compute() hands
 * the regression to run(), and fill() writes both pages from its result and the names in data().
 */
#include "models/linear/multipleform.h"

#include "windows/resulttext.h"
#include "windows/unfitselection.h"

namespace models {

TlinmultipleForm::TlinmultipleForm() : Analysis("Multiple linear regression (1 dependent, n independent)") {
    showOnlyBusy();
    addPage("Statistics", Detach::Yes);
    statText = addText();
    addPage("Numbers");
    grid = addGrid();
}

std::optional<Tmyarray> TlinmultipleForm::read() {
    const auto selected = getarray(byPlace);
    if (!selected) return std::nullopt;
    if (selected->numcolumns < 2) return refuse(unfitColumns("At least two columns required"));
    showRoles({{"dependent", selected->colnames.first(1)}, {"independent", selected->colnames.mid(1)}});
    // One row more than columns leaves one residual degree of freedom: 4 columns are 3
    // independents and a constant, so 5 rows leave 5 - 4 = 1.
    return withcompleterows(*selected, {selected->numcolumns + 1, "Need more rows than columns"});
}

void TlinmultipleForm::compute() {
    run(
        [](const Tmyarray &selected, num::Task &task) {
            MultipleRegression regression = regressMultiple(selected.arr, 1, task);
            // A constant dependent variable has neither explained nor residual variation, so R2
            // would be 0 / 0.
            if (allEqual(selected.arr.column(1)))
                task.fail("All dependent values equal - multiple regression failed");
            return regression;
        },
        [this](const MultipleRegression &regression) { fill(regression); });
}

void TlinmultipleForm::fill(const MultipleRegression &regression) {
    // front() needs a dependent fit, and a regression that failed has none.
    const DependentFit &fit = regression.dependents.front();
    ResultText text(140);
    text.line("<b>Dependent variable:</b>", escaped(data().colnames[0]));
    text.line("<b><i>N</i>:</b>", data().numrows);
    text.line("<b>Multiple <i>R</i>:</b>", std::sqrt(fit.r2));
    text.line("<b>Multiple <i>R</i><sup>2</sup>:</b>", fit.r2);
    text.line("<b>Multiple <i>R</i><sup>2</sup> adj.:</b>", fit.adjustedR2).line();
    text.line("<b>ANOVA</b>").line("<b><i>F</i></b>:", fit.F);
    text.line("<b>df1, df2</b>:", QString("%1, %2").arg(regression.df1).arg(regression.df2));
    statText->setText(text.line("<b><i>p</i></b>:", fit.p));

    // One heading row, the constant and numcolumns - 1 independents. Name 0 is the dependent
    // variable, so coefficient j belongs to name j from 1 on, and coefficient 0 is the constant.
    grid->setSize(data().numcolumns + 1, 6);
    grid->setRow(0, {"Coeff.", "Std.err.", "t", "p", "R^2"}, 1);
    for (int j = 0; j < data().numcolumns; ++j) {
        const auto &[value, error, t, p, r2] = fit.coefficients[std::size_t(j)];
        grid->setRow(j + 1, {j == 0 ? "Constant" : data().colnames[j], estimateCell(value, error), error, t,
                             p, j == 0 ? ResultCell() : r2});
    }
}

} // namespace models
