#include "ordination/calibration/reconstructionviews.h"

#include "graphics/functioncurves.h"
#include "numerics/statistics/pearson.h"
#include "numerics/vectors.h"

namespace ordination {

void checkReconstruction(const ScatterPoints &values, num::Context &context) {
    if (values.y.empty()) return;
    if (num::allEqual(values.x))
        context.notice("Zero standard deviation on X");
    else if (num::allEqual(values.y))
        context.notice("Zero standard deviation on Y");
}

std::optional<double> plotReconstruction(ScatterTab &scatter, const ScatterPoints &values,
                                         const Tmyarray &rows, bool roundAxes) {
    scatter.view().clear();
    if (num::allEqual(values.x) || num::allEqual(values.y)) return std::nullopt;

    grcontext &g = scatter.view().begin();
    g.xlabeltext = rows.colnames.first();
    g.ylabeltext = "Reconstructed";
    const auto [lowest, highest] = std::ranges::minmax(values.x);
    addfunctionline(g, Layer::Data, red, lowest, highest, [](double x) { return x; });
    scatter.addRows(values, rows);
    autoscale(g, roundAxes ? Rounded::Both : Rounded::None);
    scatter.view().draw();
    return num::pearsonr(values.x, values.y);
}

QString fallingNotice(std::optional<double> correlation) {
    return correlation.value_or(0) < 0
             ? "The reconstructed values fall where the given ones rise: R2 tells of no skill here"
             : QString();
}

void fillReconstruction(ResultGrid &grid, const ScatterPoints &values, const Tmyarray &rows) {
    if (values.y.empty()) return grid.setSize(0, 0);
    grid.setSize(values.y.size() + 1, 4);
    grid.setRow(0, {"", rows.colnames.first(), "Reconstructed", "Residual"});
    for (int i = 1; i <= values.y.size(); ++i)
        grid.setRow(i, {rows.rownames[i - 1],
                        {values.x[i], allDigits},
                        {values.y[i], seriesDigits},
                        {values.y[i] - values.x[i], seriesDigits}});
}

} // namespace ordination
