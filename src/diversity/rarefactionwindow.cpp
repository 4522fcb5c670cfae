#include "diversity/rarefactionwindow.h"

#include "graphics/charts/curvenames.h"
#include "graphics/functioncurves.h"

namespace diversity {

namespace {

// Each curve is followed by so many standard deviations, unless that is 0.
void fillCurveTable(ResultGrid &grid, std::shared_ptr<const RarefactionCurves> curves,
                    const QString &sizeHeading, int sigmas, int digits) {
    const RarefactionCurve *longest =
        &*std::ranges::max_element(*curves, {}, [](const auto &curve) { return curve.size.size(); });
    const int width = sigmas > 0 ? 2 : 1;
    const auto cellAt = [=](int row, int column) -> ResultCell {
        if (column == 0)
            return row == 0 ? ResultCell(sizeHeading) : ResultCell(longest->size[row], allDigits);
        const RarefactionCurve &curve = (*curves)[static_cast<std::size_t>((column - 1) / width)];
        const bool isError = (column - 1) % width == 1;
        if (row == 0) return isError ? QString("Std.err %1s").arg(sigmas) : curve.name;
        if (row > curve.size.size()) return {};
        return {isError ? sigmas * curve.deviation[row] : curve.taxa[row], digits};
    };
    grid.setTable(1 + longest->size.size(), 1 + width * static_cast<int>(curves->size()), cellAt);
}

} // namespace

RarefactionWindow::RarefactionWindow(const QString &caption, const QString &sizeAxis) : Analysis(caption) {
    addPage("Plot");
    graph = addGraph();
    graph->graph().xlabeltext = sizeAxis;
}

void RarefactionWindow::addNumbersPage(const QString &sizeHeading, int digits) {
    addPage("Numbers");
    ResultGrid *grid = addGrid();
    const Choice<int> *gridCombo = choice<int>("Errors", {{"One-sigma", 1}, {"Two-sigma", 2}, {"None", 0}},
                                               redraws([this] { fillgrid(); }));
    fillgrid = [=, this] { fillCurveTable(*grid, shownCurves, sizeHeading, gridCombo->value(), digits); };
}

void RarefactionWindow::showCurves(RarefactionCurves result) {
    shownCurves = std::make_shared<RarefactionCurves>(std::move(result));
    columnsplot();
    fillgrid();
}

void RarefactionWindow::showOnLogAxes(std::vector<RarefactionPoints> result) {
    for (std::size_t i = 0; i < result.size(); ++i) (*shownCurves)[i].onlogaxes = std::move(result[i]);
    drawcurves();
}

void RarefactionWindow::columnsplot() {
    graph->graph().ylabeltext = showsBands() ? "Taxa (95% confidence)" : "Taxa";
    drawcurves();
}

void RarefactionWindow::drawcurves() {
    grcontext &g = graph->begin();
    g.countedx = true;
    addcurves(g);
    autoscale(g, Rounded::Y);
    spreadcurvenames(g);
    graph->draw();
}

void RarefactionWindow::addcurve(grcontext &g, const RarefactionCurve &curve, Argb color,
                                 Argb bandColor) const {
    const RarefactionPoints &onlogaxes = curve.onlogaxes.size.empty() ? curve : curve.onlogaxes;
    const auto add = [&](Argb lineColor, double sigmas, TStrokeDash style) {
        const auto edge = [=](const RarefactionPoints &points) {
            num::TarrayD taxa = points.taxa;
            num::addScaled(taxa, sigmas, points.deviation);
            return taxa;
        };
        addfunctioncurve(g, Layer::Over, lineColor, {curve.size, edge(curve)},
                         {onlogaxes.size, edge(onlogaxes)}, style);
    };
    add(color, 0, TStrokeDash::Solid);
    if (!showsBands()) return;
    for (const double sigmas : {-1.96, 1.96}) add(bandColor, sigmas, TStrokeDash::Dash);
}

} // namespace diversity
