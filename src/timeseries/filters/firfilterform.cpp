/*
 * Designs a filter from the controls, shows its response or taps, and applies it on request. There
 * are two separate runs: compute designs the filter and drops the old output, while apply filters
 * the column with the current taps. Both end in columnsplot, which the plot choice and the flip
 * box also call, so a new view needs no new calculation. The members filter and vecout carry the
 * state between these steps.
 */
#include "timeseries/filters/firfilterform.h"

#include "dialogs/dialogs.h"
#include "document/numbertext.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"

namespace timeseries {

namespace {

// The small margin lets a start that was moved to the limit count as equal to it despite rounding.
bool isLowestBand(const FilterDesign &design) {
    const bool isBand = design.type == FilterType::Bandpass || design.type == FilterType::Bandstop;
    return isBand && design.startfreq < lowestBand(design.transition) + 1e-9;
}

// Transition 0.02 gives a limit of 0.025.
QString lowestBandNotice(double transition) {
    return "With Transition " + generalNumber(transition, 3) + " no band begins below "
         + generalNumber(lowestBand(transition), 3);
}

} // namespace

TfilterForm::TfilterForm() : Analysis("FIR filter") {
    graph = addPlotTab(*this, {}, {});
    using enum FilterType;
    filtertypeCombo = choice<FilterType>(
        "Filter type",
        {{"Lowpass", Lowpass}, {"Highpass", Highpass}, {"Bandpass", Bandpass}, {"Bandstop", Bandstop}},
        recomputes());
    fromSpin = decimalSpin("From (0-0.5)", {0, 0.5, 0, 0.005}, 3, recomputes());
    toSpin = decimalSpin("To (0-0.5)", {0, 0.5, 0.1, 0.005}, 3, recomputes());
    tapsSpin = spin("Order", 5, 255, recomputes());
    // The arrows go 5, 7, 9 and so keep an odd number odd; an even one can still be typed, and
    // remez accepts it.
    tapsSpin->setSingleStep(2);
    transSpin = decimalSpin("Transition", {0.01, 0.2, 0.02, 0.005}, 3, recomputes());
    plotCombo = choice<Plot>("Plot",
                             {{"Filter response, linear", Plot::LinearResponse},
                              {"Filter response, log", Plot::LogResponse},
                              {"Impulse response", Plot::Impulse},
                              {"Filtered data", Plot::Filtered},
                              {"Original+filtered data", Plot::Both}},
                             redraws(&TfilterForm::columnsplot));
    flipCheck = check("Flip axes", redraws(&TfilterForm::columnsplot));
    button("Apply filter", recomputes(&TfilterForm::apply));
    remark("The design failed: try another order").visibleWhen([this] { return filter.filterfailed; });
    // Relies on Filtered and Both being the last values of Plot.
    remark("The filter is not applied yet").visibleWhen([this] {
        return plotCombo->value() >= Plot::Filtered && vecout.empty() && !filter.filterfailed;
    });
    grid = addNumbersTab(*this);
    grid->setUndefined("?");
}

void TfilterForm::compute() {
    FilterDesign design{filtertypeCombo->value()};
    // New data keep the filter type but take the other settings from the defaults of FilterDesign;
    // otherwise the controls decide.
    if (!hasNewData())
        design = {design.type, tapsSpin->value(), fromSpin->value(), toSpin->value(), transSpin->value()};
    design = withFittingEdges(design);
    // The design depends on the bands alone, so the data are not used here.
    run([design](const DataRows &, num::Task &) { return computeFilter(design); },
        [=, this](FirFilter designed) {
            filter = std::move(designed);
            // The old output belongs to the previous filter, and an empty array marks the new one
            // as not applied.
            vecout = {};
            // The edges may have been moved to fit, so the controls are set to the values really
            // used.
            tapsSpin->setValue(design.tapn);
            fromSpin->setValue(design.startfreq);
            toSpin->setValue(design.endfreq);
            transSpin->setValue(design.transition);
            noticeOn(graph, isLowestBand(design) ? lowestBandNotice(design.transition) : QString());
            columnsplot();
        });
}

void TfilterForm::apply() {
    if (filter.filterfailed)
        return dialogs().warning("The filter does not seem optimal - another order suggested");
    // The taps are copied into the task, which then does not depend on the member.
    run(
        [h = filter.h](const DataRows &column, num::Task &task) {
            const num::TarrayD known = knownvalues(column.x());
            // The trend is tested first, as it also shifts the mean and has its own remedy. Either
            // notice leaves the filtering to go on.
            if (hasTrend(column.x()))
                task.notice("The series counts as 0 beyond its ends: use \"Remove trend\" first");
            else if (std::abs(num::mean(known)) > num::stdev(known))
                task.notice("The series counts as 0 beyond its ends: subtract its mean first");
            return filterData(column.x(), h);
        },
        [this](num::TarrayD filtered) {
            vecout = std::move(filtered);
            columnsplot();
        });
}

void TfilterForm::columnsplot() {
    // Without output this view has nothing to draw, whereas Both can still show the original
    // series.
    if (plotCombo->value() == Plot::Filtered && vecout.empty()) return clearViews();
    grcontext &g = graph->begin();
    g.flipaxes = flipCheck->isChecked();
    // The order of Plot matters: both responses stand before Impulse, and both data views after
    // it.
    if (plotCombo->value() < Plot::Impulse)
        plotResponse(g);
    else if (plotCombo->value() == Plot::Impulse)
        plotImpulse(g);
    else
        plotData(g);
    autoscale(g, Rounded::None);
    graph->draw();
}

void TfilterForm::plotResponse(grcontext &g) {
    const bool inDecibels = plotCombo->value() == Plot::LogResponse;
    num::TarrayD gain = filterResponse(filter.h);
    // A gain of 0.1 becomes -20 dB; a gain of 0 has no logarithm and is left as a gap.
    if (inDecibels)
        for (double &value : gain) value = value > 0 ? 20 * std::log10(value) : num::missing;
    // The steps divide 0.5 by the number of gains, so the last point lies one step below 0.5.
    const num::TarrayD frequency = num::evenSteps(0, gain.size(), 0.5 / gain.size());
    g.xlabeltext = "Frequency";
    g.ylabeltext = inDecibels ? "Gain (dB)" : "Gain";
    addpolyline(g, Layer::Over, black, frequency, gain);
    // The heading reuses the axis label, which must therefore be set before.
    showColumns(grid, {{"Freq", frequency}, {g.ylabeltext, gain}});
}

void TfilterForm::plotImpulse(grcontext &g) {
    g.xlabeltext = "Tap";
    g.ylabeltext = "Coefficient";
    addindexline(g, black, filter.h);
    addindexpoints(g, black, filter.h);
    showColumns(grid, {countingColumn("Tap", 1, filter.h.size()), {"Coeff.", filter.h, seriesDigits}});
}

void TfilterForm::plotData(grcontext &g) {
    g.xlabeltext = "i";
    g.ylabeltext = data().colnames.first();
    addbrokenline(g, red, vecout);
    if (plotCombo->value() == Plot::Both) addbrokenline(g, black, data().x());
    // The grid lists the filtered values in both data views; the original is just drawn.
    showColumns(grid, {countingColumn("i", 1, vecout.size()), {"Filtered", vecout, seriesDigits}});
}

} // namespace timeseries
