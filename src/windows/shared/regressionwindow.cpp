#include "windows/shared/regressionwindow.h"

#include "graphics/charts/curveplot.h"
#include "graphics/functioncurves.h"
#include "windows/resulttext.h"
#include "windows/unfitselection.h"

#include <QLabel>

RegressionWindow::RegressionWindow(const QString &caption, int leastcolumns, num::TestedVariables tested)
    : Analysis(caption), leastcolumns(leastcolumns), tested(std::move(tested)) {
    showOnlyBusy();
    addPage("Plot", Detach::Yes);
    graph = addGraph();
    varCombo = choice<int>("Variate", {}, redraws(&RegressionWindow::columnsplot));
    labelsCheck = check("Labels", redraws(&RegressionWindow::columnsplot));
    slopeLabel = value("Slope a:");
    intLabel = value("Intercept b:");
    erraLabel = value("Stderr a:");
    errbLabel = value("Stderr b:");
    rLabel = value("r:");
    pLabel = value("p(uncorr.):");

    addPage("Statistics", Detach::Yes);
    statText = addText();

    addPage("Numbers", Detach::Yes);
    grid = addGrid();
    grid->hideHeaderColumn();
    placeOptionsAbove();
    gridCombo = choice<Table>("Show:",
                              {{"Slopes and intercepts", Table::Coefficients},
                               {"Residuals", Table::Residuals},
                               {"Predictions", Table::Predictions}},
                              redraws(&RegressionWindow::filltable));
}

std::optional<Tmyarray> RegressionWindow::read() {
    const QString tooSmall = "At least 3 rows and " + QString::number(leastcolumns) + " columns required";
    const auto selected = getarray(byPlace);
    if (!selected) return std::nullopt;
    if (selected->numcolumns < leastcolumns) return refuse(unfitColumns(tooSmall));
    showRoles({{"independent", selected->colnames.first(1)}, {"dependent", selected->colnames.mid(1)}});
    return withcompleterows(*selected, {3, tooSmall});
}

void RegressionWindow::compute() {
    run(
        [tested = tested](const Tmyarray &selected, num::Task &task) {
            auto result = num::regressOnFirstColumn(selected.arr, task, tested);
            if (!result.whyNoTest.empty()) task.notice(result.whyNoTest);
            return result;
        },
        [this](num::MultivariateRegression &&result) {
            fit = std::make_shared<const num::MultivariateRegression>(std::move(result));
            varCombo->setItems(numberedItems(data().colnames.mid(1)));
            columnsplot();
            fillstatistics();
            filltable();
            showowntabs();
        });
}

void RegressionWindow::columnsplot() {
    const int k = varCombo->value();
    const auto &[line, r, p] = fit->variables[k];
    slopeLabel->setText(estimateNumber(line.b, line.sigb));
    intLabel->setText(estimateNumber(line.a, line.siga));
    erraLabel->setText(resultNumber(line.sigb));
    errbLabel->setText(resultNumber(line.siga));
    rLabel->setText(resultNumber(r));
    pLabel->setText(resultNumber(p));

    const num::TarrayD x = fit->values.column(1);
    const auto [minx, maxx] = std::ranges::minmax(x);
    grcontext &g = graph->begin();
    addfunctionline(g, Layer::Data, red, minx, maxx, [&](double at) { return fit->predicted(k, at); });
    CurvePlot(g, data().colnames[0], data().colnames[k])
        .points(x, fit->values.column(k + 1), data(), labelsCheck->isChecked());
    autoscale(g);
    graph->draw();
}

void RegressionWindow::fillstatistics() {
    ResultText text(100, 4);
    text.line("<b>Overall statistics</b>");
    text.line("<b><i>R</i><sup>2</sup>:</b>", fit->r2).line("<b>MSE:</b>", fit->mse).line();
    text.line("<b>MANOVA</b>");
    const auto &test = fit->test;
    if (test) text.line("<b>Wilks´ lambda:</b>", test->lambda);
    if (test && test->f > 0) {
        text.line("<b><i>F</i>:</b>", test->f);
        text.line("<b>df1:</b>", resultNumber(test->df1, allDigits));
        text.line("<b>df2:</b>", resultNumber(test->df2, allDigits));
        text.line("<b><i>p</i>(regr):</b>", test->p);
    } else {
        text << "<b>FAILED</b>";
    }
    statText->setText(text);
}

void RegressionWindow::fillcoefficients() {
    grid->setSize(data().numcolumns, 7);
    grid->setRow(0, {"Variable", "Slope", "Error", "Intercept", "Error", "r", "p"});
    for (int j = 1; j < data().numcolumns; ++j) {
        const auto &[line, r, p] = fit->variables[j];
        grid->setRow(j, {data().colnames[j], estimateCell(line.b, line.sigb), line.sigb,
                         estimateCell(line.a, line.siga), line.siga, r, p});
    }
}

void RegressionWindow::filltable() {
    if (gridCombo->value() == Table::Coefficients) return fillcoefficients();
    grid->setTable(
        data().numrows + 1, data().numcolumns,
        [fit = fit, names = data().colnames, x = data().arr.column(1),
         residuals = gridCombo->value() == Table::Residuals](int row, int column) -> ResultCell {
            if (row == 0) return names[column];
            if (column == 0) return {x[row], allDigits};
            const double predicted = fit->predicted(column, x[row]);
            return {residuals ? fit->values[row][column + 1] - predicted : predicted, seriesDigits};
        });
}
