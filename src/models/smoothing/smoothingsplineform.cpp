#include "models/smoothing/smoothingsplineform.h"

#include "graphics/charts/curveplot.h"
#include "numerics/distributions/distributions.h"

namespace models {

TdeboorForm::TdeboorForm() : Analysis("Smoothing spline") {
    const Effect plot = redraws(&TdeboorForm::columnsplot);
    const Condition hasInnerPoints = [this] { return data().merged.size() >= 3; };
    addPage("Plot");
    graph = addGraph();
    smoothEdit = number("Smooth:", 1);
    button("Compute", recomputes());
    button("Optimize smoothing", recomputes(&TdeboorForm::optimize)).enabledWhen(hasInnerPoints);
    monotoneCheck = check("Monotone optimizatn").enabledWhen(hasInnerPoints);
    button("Bootstrap", recomputes(&TdeboorForm::bootstrap));
    confCheck = check("95% confidence", plot).enabledWhen([this] { return result.intervals.has_value(); });
    pointsCheck = check("Data points", plot).checked();
    errorbarCheck = check("Data error bars", plot).enabledWhen([this] { return data().ncols > 2; });
    labelsCheck = check("Labels", plot);
    flipCheck = check("Flip axes", plot);
    addPage("Given points");
    givenGrid = addGrid();
    addPage("Interpolations");
    interpolationGrid = addGrid();
    interpolationGrid->hideHeaderColumn();
}

void TdeboorForm::compute() {
    refit([factor = hasNewData() ? 1 : smoothEdit->value()](Result &next, const SplineSelection &,
                                                            num::Task &) { next.smoothfactor = factor; });
}

void TdeboorForm::optimize() {
    refit([monotone = monotoneCheck->isChecked()](Result &next, const SplineSelection &selected,
                                                  num::Task &task) {
        next.smoothfactor = crossvalidate(selected.merged, monotone, task);
    });
}

void TdeboorForm::bootstrap() {
    refit([monotone = monotoneCheck->isChecked()](Result &next, const SplineSelection &selected,
                                                  num::Task &task) {
        next.intervals = bootstrapSpline(selected, monotone, task);
        if (!next.intervals) task.notice("Bootstrapping failed");
    });
}

void TdeboorForm::refit(Preparation prepare) {
    run(
        [prepare, former = hasNewData() ? Result() : result](const SplineSelection &selected,
                                                             num::Task &task) {
            Result next = former;
            prepare(next, selected, task);
            SplineSmoother smoother(selected.merged);
            if (!smoother.smooth(next.smoothfactor)) task.fail("The spline fit did not converge");
            next.spline = smoother.spline();
            if (next.intervals && selected.ncols == 2)
                task.notice("Errors of y are taken as a tenth of its standard deviation: select them as a "
                            "third column");
            return next;
        },
        [this](Result &&next) {
            result = std::move(next);
            smoothEdit->setValue(result.smoothfactor);
            if (!result.intervals) confCheck->setChecked(false);
            if (data().ncols == 2) errorbarCheck->setChecked(false);
            columnsplot();
            fillgiven();
            fillinterpolations();
        });
}

void TdeboorForm::columnsplot() {
    const DataRows &rows = data().rows;
    grcontext &g = graph->begin();
    g.flipaxes = flipCheck->isChecked();
    const CurvePlot plot(g, rows.colnames[0], rows.colnames[1]);
    const num::CurveSteps x =
        num::withLogSteps(evenlySpaced(rangeOf(rows.x()), 50 * std::min(rows.size(), 100) + 1));
    plot.curve(x, mapped(x, result.spline));
    if (const auto &band = result.intervals; band && confCheck->isChecked())
        plot.band(band->confx, band->curve.lower, band->curve.upper);
    plot.points(rows.x(), rows.y(), rows, labelsCheck->isChecked(), pointsCheck->isChecked());
    if (errorbarCheck->isChecked()) adderrorbars(g);
    autoscale(g);
    graph->draw();
}

void TdeboorForm::adderrorbars(grcontext &g) const {
    for (int i = 1; i <= data().points.size(); ++i) {
        const double x = data().points.x[i], y = data().points.y[i];
        const double dy = 2 * data().dy2[i];
        addvertbarline(g, black, x, y - dy, y + dy);
        if (data().dx1.empty()) continue;
        const double lower = data().dx1[i], upper = data().dx2[i];
        if (upper == 0)
            addhoribarline(g, black, x - 2 * lower, x + 2 * lower, y);
        else
            addhoribarline(g, black, lower, upper, y);
    }
}

void TdeboorForm::fillgiven() {
    constexpr double medianDeviation = 0.674; // of the standard normal distribution
    const WeightedPoints &points = data().points;
    const QStringList headings{"", "x", "y", "ys", "s(y)", "y-ys", "chi^2", "prob", "s(y)@p=.5"};
    givenGrid->setTable(
        points.size() + 1, static_cast<int>(headings.size()),
        [headings, points, errorDigits = data().ncols >= 3 ? allDigits : 5, names = data().rows.rownames,
         smoothed = mapped(points.x, result.spline)](int i, int column) -> ResultCell {
            if (i == 0) return headings[column];
            const double residual = points.y[i] - smoothed[i], chi2 = std::pow(residual / points.dy[i], 2);
            const ResultCell cells[] = {names[i - 1],
                                        {points.x[i], allDigits},
                                        {points.y[i], allDigits},
                                        {smoothed[i], seriesDigits},
                                        {points.dy[i], errorDigits},
                                        {residual, seriesDigits},
                                        chi2,
                                        num::pChiSquare(chi2, 1),
                                        std::abs(residual) / medianDeviation};
            return cells[column];
        });
}

void TdeboorForm::fillinterpolations() {
    if (data().ncols < 4) return interpolationGrid->setSize(0, 0);
    const TarrayD interpy = mapped(data().interpx, result.spline);
    interpolationGrid->setSize(interpy.size() + 1, result.intervals ? 7 : 3);
    int column = 0;
    const auto add = [&](const char *heading, Values numbers) {
        interpolationGrid->setColumn(column++, heading, numbers, allDigits);
    };
    add("x", data().interpx);
    add("ys", interpy);
    if (result.intervals) {
        add("Lower 95% point", result.intervals->values.lower);
        add("Upper 95% point", result.intervals->values.upper);
    }
    add("Difference", differences(interpy));
    if (result.intervals) {
        add("Diff lower 95%", result.intervals->differences.lower);
        add("Diff upper 95%", result.intervals->differences.upper);
    }
}

} // namespace models
