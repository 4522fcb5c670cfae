/*
 * Lets the user set up a REDFIT analysis and shows its result as a plot, labels and a table.
 * compute() hands a copy of the settings to redfit() and stores what comes back in `result`, from
 * which the labels, curves and numbers are then filled. The significance boxes redraw from that
 * stored result without a new computation. New data clears it, so what is drawn or enabled does
 * not rest on an earlier series.
 */
#include "timeseries/spectral/redfitform.h"

#include "timeseries/seriesreader.h"
#include "windows/shared/expander.h"

namespace timeseries {

TredfitForm::TredfitForm() : Analysis("REDFIT spectral analysis") {
    graph = addPlotTab(*this, "Frequency", "Power");
    using enum WosaWindow;
    // The settings share this effect, while Compute is the control given recomputes(): a Monte
    // Carlo run puts 1000 simulated series through the transform.
    const Effect waits{{}, true};
    winCombo = choice<WosaWindow>("Window:",
                                  {{"Rectangle", Rectangle},
                                   {"Welch", Welch},
                                   {"Hanning", Hanning},
                                   {"Triangle", Triangle},
                                   {"Blackman-Harris", BlackmanHarris}},
                                  waits);
    ofacSpinBox = spin("Oversample:", 1, 64, waits).initially(2);
    segSpinBox = spin("Segments:", 1, 10, waits).initially(2);
    monteCheck = check("Monte Carlo", waits);
    button("Compute", recomputes());
    addSignificanceLines();
    tauLabel = addResultLabel(*this, "tau:");
    bwLabel = addResultLabel(*this, "Bandwidth:");
    alLabel = addResultLabel(*this, "False-alarm:");
    // The group depends on the result and not on the settings, which may have been changed since
    // it was computed.
    group("Red-noise test:", [this] {
        runsLabel = addResultLabel(*this, "Runs:");
        runsintLabel = addResultLabel(*this, "5% interval:");
    }).enabledWhen([this] { return result.runs.has_value(); });
    grid = addNumbersTab(*this);
}

// The order of the boxes is a rule: columnsplot() pairs them by index with result.chi2 and
// result.ci. Both follow redfitPercents, and the critical level comes last in chi2.
void TredfitForm::addSignificanceLines() {
    const Effect redraw = redraws(&TredfitForm::columnsplot);
    addExpander(*this, "Significance lines", [&] {
        AR1Check = check("Theoretical AR(1)", redraw);
        for (const int percent : redfitPercents)
            chiChecks.append(check(QString::number(percent) + "% level chi2", redraw));
        chiChecks.append(check("Critical level chi2", redraw));
        for (const int percent : redfitPercents)
            mcChecks.append(check(QString::number(percent) + "% Monte Carlo", redraw).enabledWhen([this] {
                // Before there are results the boxes can be ticked in advance. Afterwards they
                // need simulated levels to show.
                return !hasResults() || result.isSimulated();
            }));
    });
}

std::optional<TimeSeries> TredfitForm::read() {
    auto series = gettimeseries();
    if (!series) return std::nullopt;
    // A refused series ends here, before the long computation. Its reason is the text shown.
    if (const char *refusal = redfitRefusal(*series)) return refuse(refusal);
    return series;
}

void TredfitForm::takeNewData() {
    // An empty Redfit has no runs and counts as not simulated, which also settles the state of the
    // controls that ask for either.
    result = {};
    for (QLabel *label : {tauLabel, bwLabel, alLabel, runsLabel, runsintLabel}) label->setText("-");
    keepWithoutResults();
}

void TredfitForm::compute() {
    // The settings are read from the controls here and captured by value, so the computation does
    // not touch the widgets.
    const RedfitOptions options{winCombo->value(), ofacSpinBox->value(), segSpinBox->value(),
                                monteCheck->isChecked()};
    run([options](const TimeSeries &series, num::Task &task) { return redfit(series, options, task); },
        [this](Redfit computed) {
            // The result is stored before the boxes are cleared, so a redraw that this sets off
            // finds the new curves. Ticks made in advance are removed when there are no Monte
            // Carlo levels to draw.
            result = std::move(computed);
            if (!result.isSimulated())
                for (QCheckBox *box : mcChecks) box->setChecked(false);
            fillLabels();
            columnsplot();
            fillgrid();
        });
}

void TredfitForm::fillLabels() {
    showResult(tauLabel, result.tau, 5);
    showResult(bwLabel, result.bandwidth);
    showResult(alLabel, result.falseAlarm);
    const auto &runs = result.runs;
    // Without a runs test the labels are left empty, unlike the dash that stands for no results at
    // all.
    runsLabel->setText(runs ? QString::number(runs->count) : "");
    runsintLabel->setText(runs ? QString("%1-%2").arg(runs->lower).arg(runs->upper) : "");
}

void TredfitForm::columnsplot() {
    grcontext &g = graph->begin();
    const auto addIfTicked = [&](const QCheckBox *box, num::Values curve, Argb color) {
        if (box->isChecked()) addpolyline(g, Layer::Over, color, result.freq, curve);
    };
    addpolyline(g, Layer::Over, black, result.freq, result.power);
    addIfTicked(AR1Check, result.gredth, red);
    for (int i = 0; i < chiChecks.size(); ++i) addIfTicked(chiChecks[i], result.chi2[i], green);
    // The ci array has four entries even without simulations, but they are empty, so isSimulated()
    // must be asked before they are paired with the frequencies.
    for (int i = 0; i < mcChecks.size() && result.isSimulated(); ++i)
        addIfTicked(mcChecks[i], result.ci[i], red);
    // The scaling comes after the curves have been added, so that high significance levels count
    // as well as the spectrum.
    autoscale(g, Rounded::Y);
    graph->draw();
}

void TredfitForm::fillgrid() {
    std::vector<SeriesColumn> columns{
        {"Freq", result.freq}, {"Power", result.power}, {"Theor.AR(1)", result.gredth}};
    // These headings must keep the order of result.chi2, with the critical level last. The table
    // lists the levels whether or not their boxes are ticked.
    const QStringList chi2{"chi2 80%", "chi2 90%", "chi2 95%", "chi2 99%", "chi2 crit."};
    const QStringList simulated{"MoCa 80%", "MoCa 90%", "Moca 95%", "Moca 99%"};
    for (int i = 0; i < chi2.size(); ++i) columns.push_back({chi2[i], result.chi2[i]});
    for (int i = 0; i < simulated.size() && result.isSimulated(); ++i)
        columns.push_back({simulated[i], result.ci[i]});
    showColumns(grid, std::move(columns));
}

} // namespace timeseries
