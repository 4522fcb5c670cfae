/*
 * Runs the chosen smoother on the selected column as a task and shows the result as a plot and a
 * one-column table. New data reset the window length and alpha and start compute(), which changes
 * of the smoother, points and alpha also start. The result is kept in vecout, so the two check
 * boxes only redraw and smooth nothing again.
 */
#include "timeseries/filters/smoothersform.h"

namespace timeseries {

TsmoothForm::TsmoothForm() : Analysis("Simple smoothers") {
    graph = addPlotTab(*this, {}, {});
    using enum SimpleSmoother;
    filtertypeCombo = choice<SimpleSmoother>("Smoother",
                                             {{"Moving average", Average},
                                              {"Gaussian", Gaussian},
                                              {"Moving median", Median},
                                              {"AR1 (exponential)", Exponential},
                                              {"Savitzky-Golay 2", SavitzkyGolay2},
                                              {"Savitzky-Golay 4", SavitzkyGolay4}},
                                             recomputes());
    avnSpin =
        spin("Points:", 3, 500, recomputes()).visibleWhen(std::not_fn(filtertypeCombo->is(Exponential)));
    // From 3 the arrows go through odd numbers, whose windows have a middle, up to the maximum. If
    // 4 is typed, the moving average and Savitzky-Golay use 2 * (4 / 2) + 1 = 5 points.
    avnSpin->setSingleStep(2);
    // At an alpha of 1 exponential() would repeat the first known value to the end, so the range
    // stops short of it; 0 leaves the series unchanged.
    alphaSpin = decimalSpin("Alpha:", {0, 0.99, 0.5, 0.01}, 2, recomputes())
                    .visibleWhen(filtertypeCombo->is(Exponential));
    origCheck = check("Plot original values", redraws(&TsmoothForm::columnsplot));
    flipCheck = check("Flip axes", redraws(&TsmoothForm::columnsplot));
    grid = addNumbersTab(*this);
    grid->hideHeaders();
    grid->setUndefined("?");
}

void TsmoothForm::takeNewData() {
    // The window covers at most half the series: 40 values allow 20 points. Five values would
    // allow 2, which is raised to 3.
    avnSpin->setMaximum(std::clamp(data().size() / 2, 3, 500));
    avnSpin->setValue(3);
    alphaSpin->setValue(0.5);
    compute();
}

void TsmoothForm::compute() {
    // The values follow the order of the fields in SimpleSmoothing. The task gets this copy and so
    // never reads the controls.
    const SimpleSmoothing options{filtertypeCombo->value(), avnSpin->value(), alphaSpin->value()};
    run([options](const DataRows &column,
                  num::Task &task) { return smoothSeries(column.x(), options, task); },
        [this](num::TarrayD smoothed) {
            // Must come before columnsplot(), which draws vecout, and before smoothed is moved
            // into the table's function.
            vecout = smoothed;
            columnsplot();
            grid->setTable(vecout.size(), 1, [values = std::move(smoothed)](int row, int) {
                // Grid rows count from 0, the array from 1.
                return ResultCell(values[row + 1], seriesDigits);
            });
        });
}

void TsmoothForm::columnsplot() {
    grcontext &g = graph->begin();
    g.flipaxes = flipCheck->isChecked();
    addbrokenline(g, red, vecout);
    if (origCheck->isChecked()) addbrokenline(g, black, data().x());
    autoscale(g, Rounded::None);
    graph->draw();
}

} // namespace timeseries
