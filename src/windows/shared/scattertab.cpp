#include "windows/shared/scattertab.h"

#include "graphics/charts/charts.h"
#include "windows/shared/likegroups.h"

QStringList numberedNames(const QString &before, int count) {
    QStringList names;
    for (int k = 1; k <= count; ++k) names.append(before + QString::number(k));
    return names;
}

double ScatterPoints::vectorUnit() const {
    const auto [lowest, highest] = std::ranges::minmax(y);
    return 0.7 * (highest - lowest);
}

double ScatterPoints::unitToFit(const ScatterPoints &ends) const {
    double largest = 0;
    for (int k = 1; k <= ends.x.size(); ++k)
        largest = std::max({largest, std::abs(ends.x[k]), std::abs(ends.y[k])});
    return largest > 0 ? vectorUnit() / largest : 0;
}

void ScatterTab::addTo(AnalysisWindow &owner, const Effect &effect, const ScatterLook &wanted) {
    window = &owner;
    redraw = effect;
    look = wanted;
    graph = window->addGraph();
    graph->graph().centerAx = look.centred;
    graph->graph().frame = !look.centred;
}

void ScatterTab::addAxisLists() {
    pc1Combo = window->choice<int>("X axis:", {}, redraw);
    pc2Combo = window->choice<int>("Y axis:", {}, redraw);
}

void ScatterTab::addRowChecks() {
    const RowChecks checks = window->rowChecks(redraw);
    rowChecks.insert(rowChecks.end(), {{&PointPlot::ellipses, checks.ellipseCheck},
                                       {&PointPlot::convexhulls, checks.convexCheck},
                                       {&PointPlot::spanningtree, checks.mstCheck},
                                       {&PointPlot::rowlabels, checks.labelsCheck},
                                       {&PointPlot::grouplabels, checks.grouplabelsCheck}});
}

Option<QCheckBox> ScatterTab::addRowCheck(bool PointPlot::*shows, const QString &caption) {
    const Option<QCheckBox> box = window->check(caption, redraw);
    rowChecks.emplace_back(shows, box);
    return box;
}

void ScatterTab::listAxes(const QStringList &names) {
    pc1Combo->setItems(numberedItems(names));
    pc2Combo->setItems(numberedItems(names));
    pc2Combo->setValue(2);
}

PointPlot ScatterTab::rowOptions() const {
    PointPlot show{.labelcolor = look.labelcolor};
    for (const auto &[shows, box] : rowChecks) show.*shows = box->isChecked();
    return show;
}

grcontext &ScatterTab::begin(int x, int y) {
    xAxis = x;
    yAxis = y;
    grcontext &g = graph->begin();
    if (look.axisText.isEmpty()) return g;
    g.xlabeltext = look.axisText + QString::number(x);
    g.ylabeltext = look.axisText + QString::number(y);
    return g;
}

ScatterPoints ScatterTab::onAxes(const num::TarrayDD &scores, const num::TarrayD &scales) const {
    ScatterPoints points{scores.column(xAxis), scores.column(yAxis)};
    if (scales.empty()) return points;
    for (double &x : points.x) x *= scales[xAxis];
    for (double &y : points.y) y *= scales[yAxis];
    return points;
}

void ScatterTab::addRows(const ScatterPoints &points, const Tmyarray &rows, const PointPlot &show) {
    addpointplot(graph->graph(), points.x, points.y, rows, show);
    if (show.points) warnOfLikeGroups(rows);
}

void ScatterTab::addColumns(const ScatterPoints &points, const QStringList &names, bool dots, bool labels) {
    if (dots) addxypoints(graph->graph(), blue, points.x, points.y);
    if (dots || labels) addlabels(graph->graph(), blue, points.x, points.y, names, labels);
}

void ScatterTab::addVectors(const ScatterPoints &ends, double unit, const QStringList &names, Argb line,
                            Argb text) {
    for (int k = 1; k <= ends.x.size(); ++k) {
        addline(graph->graph(), Layer::Data, line, 0, 0, unit * ends.x[k], unit * ends.y[k]);
        addtext(graph->graph(), Layer::Data, text, unit * ends.x[k], unit * ends.y[k], names[k - 1]);
    }
}

void ScatterTab::draw() {
    autoscale(graph->graph());
    graph->draw();
}
