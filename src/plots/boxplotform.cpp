/*
 * Draws samples side by side as bars, means, boxes, jittered points or violins, one at each whole
 * number on the horizontal axis. What read returns is either the selected columns or the groups of
 * a single one, and columnsplot treats both alike. It goes through the samples and calls the add
 * methods that the plot type needs, two of them for the combined types. The controls are read anew
 * at each drawing.
 */
#include "plots/boxplotform.h"

#include "document/wording.h"
#include "graphics/charts/boxplot.h"
#include "graphics/charts/charts.h"
#include "graphics/charts/pointplot.h"
#include "graphics/viewport.h"
#include "numerics/statistics/descriptive.h"
#include "plots/violin.h"

namespace plots {

TboxplotForm::TboxplotForm() : PlotWindow("Box plot") {
    graph = addGraph();
    typeComboBox = choice<PlotType>("Plot type",
                                    {{"Bar chart", BarChart},
                                     {"Box plot", BoxPlot},
                                     {"Mean and whisker", MeanAndWhisker},
                                     {"Jitter plot", JitterPlot},
                                     {"Box and jitter", BoxAndJitter},
                                     {"Violin plot", ViolinPlot},
                                     {"Violin and box", ViolinAndBox}},
                                    rebuild);
    flipCheck = check("Flip axes", rebuild);
    // These two conditions only enable controls; columnsplot and addmean test the type themselves.
    const Condition boxes = typeComboBox->is(BoxPlot, BoxAndJitter, ViolinAndBox);
    const Condition means = typeComboBox->is(BarChart, MeanAndWhisker);
    outlierCheck = check("Outliers", rebuild).enabledWhen(boxes);
    notchCheck = check("Notches", rebuild).enabledWhen(boxes);
    methodGroup = radios<int>("Quartile method", {{"Rounding", 0}, {"Interpolation", 1}}, rebuild)
                      .initially(1)
                      .enabledWhen(boxes);
    // Two separate checks, so a mean can have both kinds of whiskers, one kind or none.
    group("Whisker type", [this] {
        stderrCheck = check("Standard error", rebuild).checked();
        stdevCheck = check("Standard devi.", rebuild);
    }).enabledWhen(means);
    lengthGroup = radios<double>("Whisker length", {{"One sigma", 1}, {"95% interval", 1.96}}, rebuild)
                      .enabledWhen(means);
    jitterTrack = slider("Jitter:", {0, 100, 0, 1, " %"}, rebuild)
                      .enabledWhen(typeComboBox->is(JitterPlot, BoxAndJitter));
}

std::optional<BoxplotData> TboxplotForm::read() {
    auto columns = getnumbers();
    if (!columns) return std::nullopt;
    if (columns->numcolumns == 1) warnOfDoubtfulGroups();
    // Only a single column is split by its groups. With several columns the columns are the
    // samples, and groups are at most worth a warning.
    if (columns->numcolumns == 1 && columns->numgroups1 > 1)
        return BoxplotData{getgroups_ascolumns(*columns), true};
    if (columns->numcolumns > 1) warnOfUnusedGroups(samplesof(*columns), GroupsNeed::OneColumn);
    alignrows(*columns, 1);
    return BoxplotData{std::move(*columns), false};
}

static void warnOfSmallSamples(const QList<Tcolumn> &samples) {
    constexpr int enough = 10; // 1.96 standard errors of fewer values hold the mean in less than 92%
    QStringList small;
    // A sample of one value is left out, as addmean draws no whiskers for it.
    for (const Tcolumn &sample : samples)
        if (sample.n > 1 && sample.n < enough) small.append(sample.name);
    if (!small.isEmpty())
        notice("The 95% intervals are too short for fewer than 10 values: " + listed(small));
}

void TboxplotForm::startgraph(grcontext &g) { g.xlabels = g.filledpoly = true; }

void TboxplotForm::columnsplot(grcontext &g) {
    const PlotType type = typeComboBox->value();
    const QList<Tcolumn> &samples = data().columns.columnlist;
    const int count = static_cast<int>(samples.size());
    g.flipaxes = flipCheck->isChecked();
    g.M = count;
    // Above 1 is the 95% choice, 1.96. Whiskers of one sigma, or of the standard deviation alone,
    // claim no such interval.
    if ((type == BarChart || type == MeanAndWhisker) && stderrCheck->isChecked() && lengthGroup->value() > 1)
        warnOfSmallSamples(samples);

    // One generator serves all samples of a drawing, so each continues where the previous one
    // stopped.
    num::ClockRandom random(100); // the same jitter every time
    for (int c = 1; c <= count; ++c) {
        // Added before the test for an empty sample, which keeps its label and its place: the
        // third label always belongs to position 3.
        g.xlabelstringlist.append(samples[c - 1].name);
        const num::TarrayD x = knownvalues(samples[c - 1].vec);
        if (x.empty()) continue;
        if (type == BarChart || type == MeanAndWhisker) addmean(g, c, x);
        if (type == BoxPlot || type == BoxAndJitter) addbox(g, c, x, 1);
        if (type == JitterPlot || type == BoxAndJitter) addjitter(g, c, random);
        if (type == ViolinPlot || type == ViolinAndBox) addviolin(g, x, c);
        if (type == ViolinAndBox) addbox(g, c, x, 0.2);
    }
    autoscale(g);
    // Must follow autoscale, to replace the horizontal range found there. Three samples get 0 to
    // 4, a whole unit of room on both sides.
    setlinearx(g, 0, count + 1);
}

void TboxplotForm::addmean(grcontext &g, int c, num::Values x) const {
    const double m = num::mean(x);
    // Already multiplied by the whisker length, so both kinds of whiskers use it. With a deviation
    // of 5 and the 95% choice it is 9.8, and for 25 values the standard error whisker is 9.8 / 5 =
    // 1.96.
    const double s = num::stdev(x) * lengthGroup->value();
    if (typeComboBox->value() == BarChart)
        addrect(g, aqua, c - 0.25, 0, c + 0.25, m);
    else
        addpoint(g, Layer::Data, black, c, m);
    if (x.size() < 2) return; // one value has no spread, which is not one of 0

    const auto addwhiskers = [&](double h) {
        addline(g, Layer::Over, black, c - 0.1, m + h, c + 0.1, m + h);
        addline(g, Layer::Over, black, c - 0.1, m - h, c + 0.1, m - h);
        addline(g, Layer::Over, black, c, m + h, c, m - h);
    };
    if (stdevCheck->isChecked()) addwhiskers(s);
    if (stderrCheck->isChecked()) addwhiskers(s / std::sqrt(x.size()));
}

void TboxplotForm::addjitter(grcontext &g, int c, num::ClockRandom &random) const {
    const Tcolumns &columns = data().columns;
    // The whole column with its missing values, not the known ones that the other add methods get,
    // so that the points stay in step with the colours and symbols of the rows.
    const num::TarrayD &y = columns.columnlist[c - 1].vec;
    num::TarrayD x(y.size());
    random.skip(1);
    // At 40 % a draw of 0.9 puts a point of sample 2 at 2 + 0.4 × 0.4 = 2.16; at 0 % all points
    // stand on the middle line.
    for (double &position : x) position = c + (random.uniform() - 0.5) * jitterTrack->value() / 100;
    if (data().groupdata)
        addxypoints(g, black, x, y);
    else
        addrowpoints(g, Layer::Over, columns.rowcolors, x, y, columns.rowsymbols);
}

void TboxplotForm::addbox(grcontext &g, int c, num::TarrayD x, double width) const {
    addboxplot(g, x,
               {.method = methodGroup->value(),
                .x = static_cast<double>(c),
                .width = width,
                .notches = notchCheck->isChecked(),
                .outliers = outlierCheck->isChecked()});
}

} // namespace plots
