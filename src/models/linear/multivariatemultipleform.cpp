/*
 * Regresses several dependent variables on several independents and shows the overall MANOVA in
 * labels and the separate tests in one grid. read() asks how many of the leading columns are
 * dependent and keeps that number beside the data, because compute() and fillGrid() split the
 * columns by it. The regression runs through run(), whose second function fills the labels and
 * then the grid.
 */
#include "models/linear/multivariatemultipleform.h"

#include "document/wording.h"
#include "windows/question.h"
#include "windows/unfitselection.h"

#include <QLabel>

namespace models {

namespace {

// Lambda, F, df1, df2 and p.
QStringList textsOf(const num::WilksTest &test) {
    // The comparison is also false for NaN, so an F that could not be calculated turns both F and
    // p into "error".
    const auto ifTested = [&](double value) { return test.f > 0 ? resultNumber(value, 4) : "error"; };
    const auto df = [](double value) { return resultNumber(value, value < 1000 ? 4 : 7); };
    return {resultNumber(test.lambda, 4, "error"), ifTested(test.f), df(test.df1), df(test.df2),
            ifTested(test.p)};
}

} // namespace

TlinmultimultiForm::TlinmultimultiForm() : Analysis("Multivariate multiple linear regression") {
    showOnlyBusy();
    grid = addGrid();
    grid->hideHeaders();
    group("Overall MANOVA", [this] {
        lambdaLabel = value("Wilks' lambda:");
        FLabel = value("F:");
        df1Label = value("df1:");
        df2Label = value("df2:");
        pregLabel = value("p(regression)");
    });
    resize(1000, 560);
}

std::optional<RegressionVariables> TlinmultimultiForm::read() {
    const auto selected = getarray(byPlace);
    if (!selected) return std::nullopt;
    if (selected->numcolumns < 2) return refuse(unfitColumns("At least two columns required"));
    const auto depn = askInteger("Linear regression", "Number of dep. vars:");
    if (!depn) return std::nullopt;
    // At least one column must remain on each side: 5 columns allow 1 to 4 dependents.
    if (*depn < 1 || *depn >= selected->numcolumns)
        return refuse("The number of dependent variables must be from 1 to "
                      + QString::number(selected->numcolumns - 1));
    showRoles(
        {{"dependent", selected->colnames.mid(0, *depn)}, {"independent", selected->colnames.mid(*depn)}});
    const int independent = selected->numcolumns - *depn;
    const auto complete =
        withcompleterows(*selected, {independent + 1, "Need more rows than independent variables"});
    if (!complete) return std::nullopt;
    // As many rows as coefficients would leave no residual degrees of freedom. With 3
    // independents, 4 complete rows are refused here and 5 leave 5 - 3 - 1 = 1.
    if (complete->numrows == independent + 1)
        return refuse(tooFewLeft("Need two more rows than independent variables", unknownsOf(*selected)));
    return RegressionVariables{*complete, *depn};
}

void TlinmultimultiForm::compute() {
    run(
        [](const RegressionVariables &selected, num::Task &task) {
            MultipleRegression regression = regressMultiple(selected.arr, selected.depn, task);
            // The regressions of the single variables can succeed where the MANOVA has too few
            // rows, so this is a notice and the rest is still shown. A failed regression has its
            // own message.
            if (!task.failed() && std::isnan(regression.overall.lambda)
                && selected.numrows < selected.depn + 2)
                task.notice("Need two more cases than variables for MANOVA");
            return regression;
        },
        [this](const MultipleRegression &regression) {
            fillOverall(regression.overall);
            fillGrid(regression);
        });
}

void TlinmultimultiForm::fillOverall(const num::WilksTest &test) {
    QStringList texts = textsOf(test);
    // The labels take the texts in the order in which textsOf() returns them: lambda, F, df1, df2,
    // p.
    for (QLabel *label : {lambdaLabel, FLabel, df1Label, df2Label, pregLabel})
        label->setText(texts.takeFirst());
}

void TlinmultimultiForm::fillGrid(const MultipleRegression &regression) {
    const int q = data().depn, m = data().numcolumns - q;
    const QStringList &names = data().colnames;
    // Six rows are the title and heading of the three sections. With 3 independents and 2
    // dependents that makes 3 + 2 + 2 * 4 + 6 = 19. A row added below must be counted here too.
    grid->setSize(m + q + q * (m + 1) + 6, 7);
    int row = 0;
    grid->setTitleRow(row++, "Tests on independent variables");
    grid->setRow(row++, {"Wilks lambda", "F", "df1", "df2", "p"}, 1);
    for (int j = 0; j < m; ++j) {
        const QStringList texts = textsOf(regression.independents[std::size_t(j)]);
        // The dependents come first among the names, so independent j is at q + j.
        grid->setRow(row++, {names[q + j], texts[0], texts[1], texts[2], texts[3], texts[4]});
    }

    grid->setTitleRow(row++, "Tests on dependent variables");
    grid->setRow(row++, {"R^2", "F", "df1", "df2", "p"}, 1);
    for (int k = 0; k < q; ++k) {
        const DependentFit &fit = regression.dependents[std::size_t(k)];
        const auto ifTested = [&](double value) { return fit.F <= 0 ? "error" : ResultCell(value, 4); };
        grid->setRow(
            row++, {names[k], {fit.r2, 4}, ifTested(fit.F), regression.df1, regression.df2, ifTested(fit.p)});
    }

    grid->setTitleRow(row++, "Regression coefficients and statistics");
    grid->setRow(row++, {"Coeff.", "Std.err.", "t", "p", "R^2"}, 2);
    for (int k = 0; k < q; ++k) {
        // The row is not advanced, so the name stands beside the constant, and the rows of
        // coefficients start one column further right.
        grid->setCell(row, 0, names[k]);
        for (int j = 0; j <= m; ++j) {
            const auto &[value, error, t, p, r2] =
                regression.dependents[std::size_t(k)].coefficients[std::size_t(j)];
            // Here j = 0 is the constant and j = 1 the first independent, hence names[q + j - 1].
            // The constant has no R2 and gets an empty cell.
            grid->setRow(row++,
                         {j == 0 ? "Constant" : names[q + j - 1], estimateCell(value, error), error, t, p,
                          j == 0 ? ResultCell() : r2},
                         1);
        }
    }
}

} // namespace models
