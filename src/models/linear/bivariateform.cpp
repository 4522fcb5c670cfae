#include "models/linear/bivariateform.h"

#include "dialogs/dialogs.h"
#include "graphics/charts/curveplot.h"
#include "graphics/charts/histogram.h"
#include "graphics/colormaps.h"
#include "graphics/functioncurves.h"
#include "graphics/ticks.h"
#include "graphics/viewport.h"
#include "models/linear/linetexts.h"
#include "models/selectedpoints.h"
#include "windows/appearance.h"
#include "windows/unfitselection.h"

#include <QLabel>

namespace models {

namespace {

LinePairs againstPositions(const Tcolumns &columns) {
    const Tcolumn &column = columns.columnlist.first();
    DataRows pair = completerows(columns, 0, 1);
    TarrayD positions;
    for (const int row : pair.rows) positions.push_back(row - (column.firstrow - columns.firstrow));
    pair.columns.insert(pair.columns.begin(), positions);
    pair.colnames.prepend("i");
    showRoles({"x", "y"}, {"position in the column", column.name});
    return {{pair}, {column.name}, true};
}

QString axistitle(const QString &name, const LineOptions &options) {
    return options.logLog ? logtitle(name) : name;
}

// In a series neighbours are often alike. Where x doesn't rise or fall from row to row, there is none.
QString dependentResiduals(const LineFit &line, const LineOptions &options) {
    const TarrayD &x = line.points.x;
    const bool isSeries = std::ranges::adjacent_find(x, std::greater_equal()) == x.end()
                       || std::ranges::adjacent_find(x, std::less_equal()) == x.end();
    const ResidualStatistics &statistics = line.residualStatistics;
    if (options.method != LineMethod::ordinary || options.zeroIntercept || !isSeries
        || !(statistics.durbinWatson < 1) || statistics.durbinWatsonP > 0.001)
        return {};
    return "Neighbouring residuals are alike: the relation is no line, or p is far too small for a series";
}

} // namespace

TlinmodForm::TlinmodForm() : Analysis("Linear fit") {
    addPlotPage();
    addPage("Statistics", Detach::Yes);
    statText = addText();
    pairCombo = pairChoice(&TlinmodForm::fillstats);

    addPage("Residuals", Detach::Yes);
    residualGrid = addGrid();
    residualGrid->hideHeaderColumn();
    pairCombo2 = pairChoice(&TlinmodForm::fillresidualstats);
    placeOption({}, residualText = new TextView);
    residualText->setFixedSize(scaled(210, font()), scaled(290, font()));

    addResidualPlotPage();
    addPage("Compare regressions", Detach::Yes);
    compareText = addText();
}

void TlinmodForm::addPlotPage() {
    using enum LineMethod;
    const Effect plot = redraws(&TlinmodForm::columnsplot);
    const Condition onePair = [this] { return !several(); };
    addPage("Plot", Detach::Yes);
    graph = addGraph();
    methodGroup = radios<LineMethod>("Method",
                                     {{"Ordinary LS", ordinary},
                                      {"RMA", reducedMajorAxis},
                                      {"MA", majorAxis},
                                      {"Robust", robust},
                                      {"Prais-Winsten", praisWinsten}},
                                     recomputes());
    zeroCheck = check("Zero intercept", recomputes());
    loglogCheck = check("Log-log", recomputes());
    confidenceCheck = check("95% confidence", plot).enabledWhen(methodGroup->is(ordinary));
    labelsCheck = check("Labels", plot);
    slopeLabel = value("Slope:").visibleWhen(onePair);
    intLabel = value("Intercept:").visibleWhen(onePair);
}

void TlinmodForm::addResidualPlotPage() {
    const Effect plot = redraws(&TlinmodForm::columnsplot2);
    addPage("Plot residuals", Detach::Yes);
    residualGraph = addGraph();
    pairCombo3 = pairChoice(&TlinmodForm::columnsplot2);
    histogramGroup = radios<bool>("Plot type", {{"Scatter plot", false}, {"Histogram", true}}, plot);
    normalCheck = check("Fit normal", plot).enabledWhen(histogramGroup->is(true));
    kernelCheck = check("Kernel density", plot).enabledWhen(histogramGroup->is(true));
    labelsCheck2 = check("Labels", plot).enabledWhen(histogramGroup->is(false));
}

Choice<int> *TlinmodForm::pairChoice(void (TlinmodForm::*show)()) {
    return choice<int>("x-y pair:", {}, redraws(show)).visibleWhen([this] { return several(); });
}

std::optional<LinePairs> TlinmodForm::read() {
    const auto columns = getnumbers(byPlace);
    if (!columns) return std::nullopt;
    if (columns->numcolumns == 1) return againstPositions(*columns);
    if (columns->numcolumns % 2) return refuse(unfitColumns("Need either one or an even number of columns"));
    LinePairs selected;
    for (int first = 0; first < columns->numcolumns; first += 2) {
        if (columns->columnlist[first].nall != columns->columnlist[first + 1].nall)
            return refuse(unequalLengths("x-y columns must have equal numbers of values"));
        selected.pairs.push_back(completerows(*columns, first, 2));
        selected.names.append(selected.pairs.back().colnames.join(u'-'));
    }
    showRolesInSets({"x", "y"}, *columns);
    warnOfUnusedGroups();
    return selected;
}

void TlinmodForm::compute() {
    const LineOptions options{methodGroup->value(), zeroCheck->isChecked(), loglogCheck->isChecked()};
    run(
        [options](const LinePairs &selected, num::Task &task) {
            std::vector<LineFit> lines;
            for (const DataRows &pair : selected.pairs) {
                task.beginPart(static_cast<int>(lines.size()) + 1, static_cast<int>(selected.pairs.size()));
                lines.push_back(oneregress(pointsOf(pair), options, task));
            }
            return lines;
        },
        [this, options](std::vector<LineFit> &&lines) {
            fits = std::make_shared<const std::vector<LineFit>>(std::move(lines));
            fitted = options;
            showfits();
        });
}

void TlinmodForm::showfits() {
    if (fitted.method != LineMethod::ordinary) confidenceCheck->setChecked(false);
    for (Choice<int> *list : {pairCombo, pairCombo2, pairCombo3}) list->setItems(numberedItems(data().names));
    slopeLabel->setText(estimateNumber(fit(1).slope, fit(1).slopeError));
    intLabel->setText(estimateNumber(fit(1).intercept, fit(1).interceptError));
    fillstats();
    fillresidualstats();
    fillresiduals();
    compareText->setText(slopeComparisonText(*fits, fitted));
    columnsplot();
    columnsplot2();
}

void TlinmodForm::fillstats() {
    const LineFit &line = fit(pairCombo->value());
    statText->setText(lineStatisticsText(line, fitted, pairCombo->currentText()));
    noticeOn(statText, line.errorsTooSmall ? "Errors and p are too small for so short a series"
                                           : dependentResiduals(line, fitted));
}

void TlinmodForm::fillresidualstats() {
    residualText->setText(residualStatisticsText(fit(pairCombo2->value()).residualStatistics));
}

void TlinmodForm::fillresiduals() {
    QStringList headings;
    int longest = 0;
    for (const DataRows &rows : data().pairs) {
        headings +=
            data().single ? QStringList{"x", "y", "Regr. y"} : rows.colnames + QStringList{"Regress."};
        headings += "Residual";
        longest = std::max(longest, rows.size());
    }
    residualGrid->setTable(longest + 1, static_cast<int>(headings.size()),
                           [fits = fits, headings, given = fitted.logLog ? seriesDigits : allDigits](
                               int row, int column) -> ResultCell {
                               if (row == 0) return headings[column];
                               const LineFit &line = (*fits)[std::size_t(column / 4)];
                               if (row > line.points.size()) return {};
                               const double x = line.points.x[row];
                               const double values[] = {x, line.points.y[row], line(x),
                                                        line.fitted ? line.residuals[row] : notAvailable};
                               return {values[column % 4], column % 4 < 2 ? given : seriesDigits};
                           });
}

void TlinmodForm::columnsplot() {
    grcontext &g = graph->begin();
    const QStringList names = several() ? QStringList{"x", "y"} : pair(1).colnames;
    const CurvePlot plot(g, axistitle(names[0], fitted), axistitle(names[1], fitted));
    g.legend = several();
    for (int k = 1; k <= data().names.size(); ++k) {
        const LineFit &line = fit(k);
        plot.points(line.points.x, line.points.y, pair(k), labelsCheck->isChecked());
        if (!line.fitted) continue;
        addlegend(g, defaultcolor(k - 1), data().names[k - 1]);
        const auto [from, to] = rangeOf(line.points.x);
        addfunctionline(g, Layer::Data, several() ? defaultcolor(k - 1) : red, from, to, std::cref(line));
        if (!confidenceCheck->isChecked()) continue;
        const num::CurveSteps x = num::withLogSteps(num::evenlySpaced({from, to}, 11));
        const Band band = confidenceBand(line, fitted.zeroIntercept, x);
        plot.band(x, band.lower, band.upper);
    }
    autoscale(g);
    graph->draw();
}

void TlinmodForm::columnsplot2() {
    const int k = pairCombo3->value();
    const LineFit &line = fit(k);
    if (!line.fitted || !allFinite(line.residuals)) return residualGraph->clear();
    grcontext &g = residualGraph->begin();
    if (!histogramGroup->value()) {
        CurvePlot(g, axistitle(pair(k).colnames[0], fitted), "Residual")
            .points(line.points.x, line.residuals, pair(k), labelsCheck2->isChecked());
    } else if (allEqual(line.residuals)) {
        residualGraph->clear();
        return dialogs().error("No spread in data");
    } else {
        g.xlabeltext = "Residual";
        g.ylabeltext = "Frequency";
        auto [startbin, endbin] = rangeOf(line.residuals);
        addhistogram(g, line.residuals, startbin, endbin,
                     {.bins = histbins(line.residuals),
                      .normal = normalCheck->isChecked(),
                      .kernel = kernelCheck->isChecked()});
    }
    autoscale(g);
    const auto [from, to] = xrange(g);
    addline(g, Layer::Data, black, from, 0, to, 0);
    residualGraph->draw();
}

} // namespace models
