#include "stratigraphy/rasc/rankingform.h"

#include "document/numbertext.h"
#include "graphics/charts/charts.h"
#include "stratigraphy/axes.h"
#include "stratigraphy/rasc/plots.h"
#include "stratigraphy/typedordefault.h"
#include "windows/selecteddata.h"
#include "windows/shared/scrolledgraph.h"

#include <QLabel>

namespace stratigraphy::rasc {

namespace {

QString departure(double agreement) {
    return QString("The scaled order departs far from the ranking (rank correlation %1), so the scale is not "
                   "reliable. A higher \"Scaling threshold\" often helps")
        .arg(generalNumber(agreement, 2));
}

} // namespace

TrankingForm::TrankingForm() : Analysis("Ranking-scaling") {
    addPage("Control");
    wellThreshold = count("Well threshold", 1).range(0, INT_MAX);
    tolerance = number("Tolerance", 0);
    pairThreshold = count("Pair threshold", 1).range(0, INT_MAX);
    scalingThreshold = count("Scaling threshold", 1).range(0, INT_MAX);
    button("Compute", recomputes());
    rankingIterations = value("Ranking iterations:");
    scalingIterations = value("Scaling iterations:");
    cycles = value("Number of cycles:");

    addPage("Ranking");
    rankingGrid = addGrid();
    addPage("Scaling");
    scalingGrid = addGrid();
    addPage("Event distrib.");
    distribGraph = addGraph();
    distribGraph->graph().xlabeltext = "Wells";
    distribGraph->graph().ylabeltext = "Events";

    addPage("Scattergrams");
    scatterGraph = addGraph();
    scatterGraph->graph().xlabeltext = "Optimal sequence";
    scatterGraph->graph().ylabeltext = "Depth in well";
    const Effect scatter = redraws(&TrankingForm::plotscatter);
    wellSpin = spin("Well", 1, 1, scatter);
    wellLabel = nameValue("Name:");
    labelCheck = check("Event labels", scatter);
    LOCCheck = check("Line of corr.", scatter);
    rankdepthCheck = check("Ranked depths", scatter);
    scaledoptseqCheck = check("Scaled opt.seq.", scatter);

    addPage("Dendrogram");
    dendroGraph = scrolled(addGraph());
    dendroGraph->graph().xlabeltext = "Interevent distance";

    addPage("Variance");
    varianceGraph = addGraph();
    varianceGraph->graph().centerAx = true;
    varianceGraph->graph().ylabeltext = "Deviation from LOC";
    const Effect variance = redraws(&TrankingForm::plotvariance);
    varianceSpin = spin("Event", 1, 1, variance);
    eventLabel = nameValue("Name:");
    rankdepthvarCheck = check("Ranked depths", variance);
    scaledoptseqvarCheck = check("Scaled opt.seq.", variance);
}

std::optional<Tmyarray> TrankingForm::read() { return getarray(); }

void TrankingForm::takeNewData() {
    keepWithoutResults();
    scaling = {};
    showCounters({});
    wellSpin->setMaximum(data().numrows);
    varianceSpin->setMaximum(data().numcolumns);
    wellLabel->clear();
    eventLabel->clear();
}

void TrankingForm::compute() {
    Options options{typedOrDefault(wellThreshold, "well threshold", 1),
                    typedOrDefault(pairThreshold, "pair threshold", 1),
                    typedOrDefault(scalingThreshold, "scaling pair threshold", 1), tolerance->value()};
    if (options.tol < 0) {
        dialogs().warning("Invalid tolerance value, using 0");
        options.tol = 0;
        tolerance->setValue(0);
    }
    run(
        [options](const Tmyarray &wells, num::Task &task) {
            const Ranking ranking = rank(wells.arr, options, task);
            const Scaling scaled = scale(wells.arr, ranking, options);
            if (const double rs = agreement(ranking, scaled); rs < leastAgreement)
                task.notice(departure(rs).toStdString());
            return std::pair(ranking, scaled);
        },
        [this](const std::pair<Ranking, Scaling> &result) {
            scaling = result.second;
            showCounters(result.first);
            fillranking(result.first);
            fillscaling();
            for (const ResultGrid *grid : {rankingGrid, scalingGrid})
                noticeOn(grid, "With depths, the oldest event is at the top");
            plotevdistrib();
            plotscatter();
            plotdendro();
            plotvariance();
        });
}

void TrankingForm::showCounters(const Ranking &ranking) {
    rankingIterations->setNum(ranking.exchanges);
    scalingIterations->setNum(scaling.iterations);
    cycles->setNum(ranking.cycles);
}

void TrankingForm::fillranking(const Ranking &ranking) {
    const int N = ranking.sequence.size();
    rankingGrid->setSize(N + 1, 3);
    rankingGrid->setRow(0, {"Position", "Range", "Event"});
    for (int p = 1; p <= N; ++p) {
        const auto [event, down, up] = ranking.sequence[p];
        const QString range = down || up ? QString("%1-%2").arg(-down).arg(up) : QString();
        rankingGrid->setRow(N + 1 - p, {p, range, eventName(event)});
    }
}

void TrankingForm::fillscaling() {
    const int N = scaling.ircode.size();
    const num::TarrayD &qdar = scaling.qdar;
    scalingGrid->setSize(N + 1, 7);
    scalingGrid->setRow(0, {"Position", "Event", "Distance", "Cum. Dist.", "Sample size", "Weight", "Stdev"});
    for (int p = 1, row = N; p <= N; ++p, --row) {
        scalingGrid->setRow(row, {p, eventName(scaling.ircode[p])});
        if (p < N) scalingGrid->setRow(row, {{qdar[p + 1] - qdar[p], 4}, {qdar[p + 1], 4}}, 2);
        if (const auto &step = scaling.steps[p]) {
            const int digits = step->st == Step::undefinedStdev ? allDigits : 4;
            scalingGrid->setRow(row, {step->ssize, {step->wgt, 4}, {step->st, digits}}, 4);
        }
    }
}

void TrankingForm::plotevdistrib() {
    grcontext &g = distribGraph->begin();
    addindexline(g, red, eventsPerWell(data().arr));
    autoscale(g);
    widenEmptyAxes(g);
    distribGraph->draw();
}

void TrankingForm::plotscatter() {
    const int well = wellSpin->value();
    wellLabel->setText(data().rownames[well - 1]);
    const Axes axes{.scaled = scaledoptseqCheck->isChecked(), .ranked = rankdepthCheck->isChecked()};
    grcontext &g = scatterGraph->begin();
    g.countedx = !axes.scaled;
    g.countedy = axes.ranked;
    drawScattergram(g, wellPoints(data().arr[well], scaling, axes), data().colnames, labelCheck->isChecked(),
                    LOCCheck->isChecked());
    scatterGraph->draw();
}

void TrankingForm::plotdendro() {
    constexpr int margins = 140, lineHeight = 14;
    dendroGraph->setMinimumHeight(margins + lineHeight * scaling.ircode.size());
    drawDendrogram(dendroGraph->begin(), scaling, data().colnames);
    dendroGraph->draw();
}

void TrankingForm::plotvariance() {
    const int event = varianceSpin->value();
    eventLabel->setText(eventName(event));
    const Axes axes{.scaled = scaledoptseqvarCheck->isChecked(), .ranked = rankdepthvarCheck->isChecked()};
    grcontext &g = varianceGraph->begin();
    addbars(g, blue, deviations(data().arr, scaling, axes, event));
    autoscale(g, Rounded::Y);
    setCategoryAxis(g, data().rownames);
    varianceGraph->draw();
}

} // namespace stratigraphy::rasc
