#include "models/smoothing/loessform.h"

#include "graphics/charts/curveplot.h"
#include "models/selectedpoints.h"

namespace models {

static constexpr double defaultFactor = 0.2;

TloessForm::TloessForm() : Analysis("LOESS smoothing") {
    const Effect plot = redraws(&TloessForm::columnsplot);
    addPage("Plot");
    graph = addGraph();
    smoothEdit = number("Smoothing factor:", defaultFactor);
    button("Compute", recomputes());
    bootCheck = check("Bootstrap", recomputes());
    pointsCheck = check("Data points", plot).checked();
    labelsCheck = check("Labels", plot);
    flipCheck = check("Flip axes", plot);
    addPage("Numbers");
    grid = addGrid();
}

std::optional<DataRows> TloessForm::read() {
    const auto pairs = getpairs("Two columns must be selected", {}, {1, "No row has both values"});
    if (!pairs) return std::nullopt;
    showRoles({"x", "y"}, pairs->colnames);
    num::TarrayI order = num::numbersUpTo(pairs->size());
    std::ranges::stable_sort(order, {}, [&](int i) { return pairs->x()[i]; });
    return chosenRows(*pairs, order);
}

void TloessForm::compute() {
    if (hasNewData()) smoothEdit->setValue(defaultFactor);
    run(
        [smoothfact = smoothEdit->value(), bootstrap = bootCheck->isChecked()](const DataRows &rows,
                                                                               num::Task &task) {
            const TarrayD smooth = lowess(pointsOf(rows), smoothfact, task);
            return std::pair(smooth,
                             bootstrap ? bootstrapLowess(pointsOf(rows), smoothfact, smooth, task) : Band());
        },
        [this](std::pair<TarrayD, Band> &&result) {
            std::tie(ys, band) = std::move(result);
            fillgrid();
            columnsplot();
        });
}

void TloessForm::fillgrid() {
    QStringList headings = data().colnames + QStringList{"LOESS", "Residual"};
    if (!band.lower.empty()) headings += {"2.5 percentile", "97.5 percentile"};
    TarrayDD table(ys.size(), static_cast<int>(headings.size()));
    for (int i = 1; i <= ys.size(); ++i) {
        std::ranges::copy(std::array{data().x()[i], data().y()[i], ys[i], data().y()[i] - ys[i]},
                          table[i].begin());
        if (band.lower.empty()) continue;
        table[i][5] = band.lower[i];
        table[i][6] = band.upper[i];
    }
    grid->setTable(data().rownames, headings, std::move(table), allDigits);
    noticeOn(grid,
             std::ranges::is_sorted(data().rows) ? "" : "The rows are in the order of x, not of the sheet");
}

void TloessForm::columnsplot() {
    grcontext &g = graph->begin();
    g.flipaxes = flipCheck->isChecked();
    const CurvePlot plot(g, data().colnames[0], data().colnames[1]);
    plot.band(data().x(), band.lower, band.upper);
    plot.curve(data().x(), ys);
    plot.points(data().x(), data().y(), data(), labelsCheck->isChecked(), pointsCheck->isChecked());
    autoscale(g);
    graph->draw();
}

} // namespace models
