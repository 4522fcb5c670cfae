#include "spatial/patterns/nearestneighboursform.h"

#include "dialogs/dialogs.h"
#include "document/wording.h"
#include "graphics/charts/histogram.h"
#include "graphics/functioncurves.h"
#include "windows/resulttext.h"

#include <numbers>

namespace spatial {

namespace {

enum class Pattern { Random, Clustered, Overdispersed };

Pattern patternIn(const NearestNeighbours &nn) {
    if (!(nn.p < 0.05)) return Pattern::Random;
    return nn.R < 1 ? Pattern::Clustered : Pattern::Overdispersed;
}

QString verdictOf(const NearestNeighbours &nn, AreaEstimate estimate) {
    const Pattern pattern = patternIn(nn);
    if (pattern == Pattern::Random)
        return "The null hypothesis of a random pattern (Poisson process)<br>can not be rejected at <i>p</i>&lt;0.05";
    if (pattern == Pattern::Clustered) return "There is statistically significant clustering";
    const QString verdict = "There is statistically significant overdispersion";
    if (estimate != AreaEstimate::ConvexHull) return verdict;
    return verdict + "<br>Caution: with the convex hull, random points often seem overdispersed";
}

QString shortVerdictOf(const NearestNeighbours &nn) {
    const Pattern pattern = patternIn(nn);
    const QString name = pattern == Pattern::Random    ? "random points"
                       : pattern == Pattern::Clustered ? "clustering"
                                                       : "overdispersion";
    return name + " (p = " + resultNumber(nn.p, 2) + ")";
}

// When the result would be another with one of the edge corrections, it tells both.
void compareCorrections(const PointPattern &points, const NearestNeighbours &nn, num::Task &task) {
    const auto with = [&](EdgeCorrection correction) {
        return correction == nn.correction ? nn : nearestNeighbours(points, nn.area, correction, task);
    };
    const NearestNeighbours torus = with(EdgeCorrection::WrapAround),
                            donnelly = with(EdgeCorrection::Donnelly);
    if (patternIn(torus) == patternIn(nn) && patternIn(donnelly) == patternIn(nn)) return;
    notice(task, "The result depends on the edge correction. Wrap-around: " + shortVerdictOf(torus)
                     + "; Donnelly: " + shortVerdictOf(donnelly));
}

QString reportOf(const NearestNeighbours &nn, AreaEstimate estimate) {
    const QString correction = nn.correction == EdgeCorrection::None       ? "no"
                             : nn.correction == EdgeCorrection::WrapAround ? "wrap-around"
                                                                           : "Donnelly´s";
    ResultText text(130);
    text.line("<b>Number of points:</b>", nn.nndists.size())
        .line("<b>Area:</b>", nn.area)
        .line("<b>Mean density:</b>", nn.nndists.size() / nn.area)
        .line()
        .line("<b>Nearest neighbours analysis with " + correction + " edge correction</b>")
        .line("<b>Mean distance:</b>", nn.dmean)
        .line("<b>Expected distance:</b>", nn.delta)
        .line("<b><i>R</i> :</b>", nn.R);
    text << "<b><i>Z</i> :</b>" << ind(130) << nn.Z << ind(260) << "<b><i>p</i> (random):</b>" << ind(390)
         << nn.p;
    return text.line().line().line(verdictOf(nn, estimate));
}

// The counts that a Poisson process with the expected mean distance gives in bins of this width.
void addexpected(grcontext &g, const NearestNeighbours &nn, double largest, double binWidth) {
    const double rate = std::numbers::pi / (4 * nn.delta * nn.delta);
    const num::CurveSteps x = num::withLogSteps(num::evenSteps(0, 100, 1.1 * largest / 100));
    addfunctioncurve(g, Layer::Over, black, x, num::mapped(x, [&](double d) {
                         return nn.nndists.size() * binWidth * 2 * rate * d * std::exp(-rate * d * d);
                     }));
}

} // namespace

TneighbourForm::TneighbourForm() : Analysis("Nearest neighbours analysis") {
    addPage("Plot");
    graph = addGraph();
    graph->graph().title = "Observed and expected nearest neighbour distances";
    graph->graph().xlabeltext = "Distance";
    graph->graph().ylabeltext = "Frequency";
    areaCombo = choice<AreaEstimate>(
        "Area estimation",
        {{"Convex hull", AreaEstimate::ConvexHull}, {"Smallest rectangle", AreaEstimate::Rectangle}},
        recomputes());
    edgeCombo = choice<EdgeCorrection>("Edge correction",
                                       {{"None", EdgeCorrection::None},
                                        {"Wrap-around", EdgeCorrection::WrapAround},
                                        {"Donnelly", EdgeCorrection::Donnelly}},
                                       recomputes())
                    .initially(EdgeCorrection::WrapAround);
    binsSpin = spin("Bins:", 1, 1000, redraws(&TneighbourForm::columnsplot));
    addPage("Statistics");
    report = addText();
    addPage("Distances/directions");
    table = addGrid();
    table->hideHeaderColumn();
}

void TneighbourForm::compute() {
    const AreaEstimate estimate = areaCombo->value();
    const double area = patternArea(patternOf(data()), estimate);
    if (!std::isnormal(area)) {
        if (hasNewData()) keepWithoutResults(); // the other estimate may do
        throw Refusal{"Zero area"};
    }
    run(
        [area, correction = edgeCombo->value()](const DataRows &rows, num::Task &task) {
            const PointPattern points = patternOf(rows);
            NearestNeighbours found = nearestNeighbours(points, area, correction, task);
            compareCorrections(points, found, task);
            return found;
        },
        [this, estimate](NearestNeighbours &&result) {
            neighbours = std::move(result);
            binsSpin->setValue(histbins(neighbours.nndists));
            report->setText(reportOf(neighbours, estimate));
            filltable();
            columnsplot();
        });
}

void TneighbourForm::columnsplot() {
    grcontext &g = graph->begin();
    double startbin = 0, endbin = num::missing;
    addhistogram(g, neighbours.nndists, startbin, endbin, {.bins = binsSpin->value()});
    if (endbin > 0) addexpected(g, neighbours, endbin, endbin / binsSpin->value());
    autoscale(g);
    graph->draw();
    if (endbin == 0) dialogs().error("No spread in data");
}

void TneighbourForm::filltable() {
    table->setTable(data().size() + 1, 2, [nn = neighbours](int row, int column) -> ResultCell {
        if (row == 0) return column == 0 ? "Direction" : "Distance";
        return {(column == 0 ? nn.directions : nn.nndists)[row], 6};
    });
}

} // namespace spatial
