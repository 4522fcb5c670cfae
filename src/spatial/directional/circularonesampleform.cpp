#include "spatial/directional/circularonesampleform.h"

#include "spatial/directional/directions.h"
#include "spatial/selectedpoints.h"
#include "windows/resulttext.h"

namespace spatial {

namespace {

QString rangeText(const PRange &p) {
    if (p.lower == 0) return "&lt;" + generalNumber(p.upper);
    if (p.upper == 1) return ">" + generalNumber(p.lower);
    return generalNumber(p.lower) + "&lt;p&lt;" + generalNumber(p.upper);
}

QString reportOf(const CircularSample &s) {
    ResultText text(130);
    const auto test = [&text](const QString &name, double statistic, const QString &hypothesis,
                              const auto &p) {
        text << "<b>" + name + ":</b>" << ind(90) << resultNumber(statistic, 4) << ind(160)
             << "<b><i>p</i> (" + hypothesis + "):</b>" << ind(250) << p << "<br>";
    };
    text.line("<b>Circular mean:</b>", estimateNumber(s.theta, s.confidence))
        .line("<b>95% confidence:</b>", commaInterval(s.confidence, 4))
        .line("<b>Bootstrapped 95%:</b>", commaInterval(s.bootstrapped, 4))
        .line("<b>kappa:</b>", s.kappa)
        .line()
        .line("<b>Watson´s <i>U</i><sup>2</sup> test for von Mises distribution</b>");
    test("<i>U</i><sup>2</sup>", s.watsonU2, "von Mises", rangeText(s.watsonP));
    text.line().line("<b>Tests for preferred direction</b>");
    test("Rayleigh´s <i>R</i>", s.R, "uniform", s.rayleighP);
    test("Rao´s <i>U</i>", s.raoU, "uniform", s.raoP);
    test(QString("<i>chi</i><sup>2</sup> (df=%1)").arg(s.df), s.chi2, "uniform", s.chi2P);
    return text;
}

} // namespace

TcirconeForm::TcirconeForm() : Analysis("Circular analysis, one sample") {
    const Effect redraw = redraws(&TcirconeForm::columnsplot);
    addPage("Plot");
    graph = addGraph();
    setroundstyle(graph->graph());
    graph->setSquare(true);
    geoCheck = check("Geogr. convention", recomputes());
    orientCheck = check("Axial (orientations)", recomputes());
    equalareaCheck = check("Equal area", redraw);
    meanCheck = check("Mean", redraw);
    plotbinsEdit = count("Plot bins:", bins, redraw).range(1, mostSpatialBins);
    connect(plotbinsEdit, &QLineEdit::textEdited, this, [=, this] { act(plotbinsEdit, redraw); });
    kdeCheck = check("Kernel density", redraw);
    countsCheck = check("Counts", redraw);
    arrowRadios = radios<bool>("Plot type", {{"Rose plot", false}, {"Arrow plot", true}}, redraw);
    gridRadios =
        radios<RoseGrid>("Grid type",
                         {{"None", RoseGrid::None}, {"Coarse", RoseGrid::Coarse}, {"Fine", RoseGrid::Fine}},
                         redraw)
            .initially(RoseGrid::Fine);
    addPage("Statistics");
    report = addText();
    showOnlyBusy();
}

void TcirconeForm::compute() {
    const AngleConvention convention{geoCheck->isChecked(), orientCheck->isChecked()};
    const bool newData = hasNewData();
    run(
        [convention](const DataRows &rows, num::Task &task) {
            warnOfRadians({rows.x()}, task);
            if (!convention.axial) warnOfAxes({rows.x()}, task);
            return circularSample(rows.x(), convention, task.random(), task);
        },
        [this, newData](CircularSample &&result) {
            sample = std::move(result);
            report->setText(reportOf(sample));
            if (newData) graph->graph().title = data().colnames.first();
            columnsplot();
        });
}

void TcirconeForm::columnsplot() {
    bins = plotbinsEdit->typed().value_or(bins);
    addroseplot(graph->begin(), sample, data().rowcolors,
                {bins, arrowRadios->value(), gridRadios->value(), equalareaCheck->isChecked(),
                 meanCheck->isChecked(), kdeCheck->isChecked(), countsCheck->isChecked()});
    graph->draw();
}

} // namespace spatial
