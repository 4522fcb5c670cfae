/*
 * Runs a wavelet transform of one column and shows it as a scalogram, a table and the curve of a
 * single scale. compute() checks the typed lag and interval and hands them to transform(), whose
 * first function calculates from copies of the settings and whose second stores the outcome in the
 * window. The views draw from that stored outcome, so a change that concerns only the display
 * redraws without a new transform. Scales stay in samples throughout and are multiplied by the
 * interval only where they are shown.
 */
#include "timeseries/spectral/waveletform.h"

#include "document/numbertext.h"
#include "graphics/viewport.h"
#include "numerics/vectors.h"
#include "timeseries/spectral/rednoise.h"

namespace timeseries {

namespace {

// The minus sign puts small scales at the top: at interval 1, scale 2 has height -1 and scale 4
// has height -2.
double heightOf(double scale, double interval) { return -std::log2(scale * interval); }

// The last scale is the largest and so gives the lower edge. The interval must be positive, or the
// logarithm fails.
ImageArea areaOf(const WaveletTransform &wavelets, double interval) {
    const num::TarrayD &scale = wavelets.scale;
    return {0, heightOf(scale[scale.size()], interval), wavelets.coi.size() * interval,
            heightOf(scale[1], interval), true};
}

// Where the power equals its level: the one contour midway between the ratios 0 and 2.
std::vector<ContourLine> significanceContours(const WaveletTransform &wavelets, double interval) {
    // The same area as columnsplot() gives the image, so that the contours fall on the cells they
    // belong to.
    const ImageArea area = areaOf(wavelets, interval);
    return contourlines(powerOverLevel(wavelets), {area.x1, area.y1, area.x2, area.y2}, 1, 0, 2);
}

// Near 1, which is no lag, the level depends on what the correlation lacks to 1: two digits of that.
QString lagText(double correlation) {
    // The floor keeps the logarithm finite for a correlation of 1 and limits the text to 15
    // digits.
    const double lacking = std::max(1 - correlation, 1e-14);
    // For 0.9876 the lack is 0.0124, whose logarithm rounds down to -2, so 3 digits are written:
    // 0.988.
    return generalNumber(correlation, 1 - static_cast<int>(std::floor(std::log10(lacking))));
}

} // namespace

TwaveletForm::TwaveletForm() : Analysis("Continuous wavelet transform") {
    scalogram = addPlotTab(*this, "i", {});
    scalogram->graph().absolutey = true;
    // Uses the lag and interval of the transform on display, not what is being typed: those fields
    // count only once compute() has checked them.
    const Effect transformAnew = recomputes([this] { transform(shown.lag, interval); });
    using enum WaveletBasis;
    basisCombo = choice<WaveletBasis>(
        "Basis function", {{"Morlet", Morlet}, {"Paul, m=4", Paul4}, {"DOG, m=2", Dog2}, {"DOG, m=6", Dog6}},
        transformAnew);
    powerCheck = check("Power", transformAnew).checked();
    coiCheck = check("Cone of influence", redraws(&TwaveletForm::columnsplot)).checked();
    sigCheck = check("p=0.05 signif. level", transformAnew); // tracing the contours takes long
    lagEdit = number("Lag:", 0)
                  .complaint("Invalid numerical value for lag")
                  .visibleWhen(sigCheck)
                  .onlyFor({scalogram});
    // The range lets zero and negative numbers through; compute() refuses them with a message of
    // its own.
    intervalEdit = number("Sample interval:", 1)
                       .range(-1e100, 1e100)
                       .complaint("Invalid numerical value for sample interval");
    linearCheck = check("Linear scale units", redraws(&TwaveletForm::fillViews));
    recomputeButton();

    addPage("Numbers");
    grid = addGrid();

    filtered = addPlotTab(*this, "i", {}, "Filter");
    scaleTrack = slider("Scale", {1, 100, 1}, redraws(&TwaveletForm::columnsplot2));
    scaleLabel = addResultLabel(*this, "Scale:");
    logscaleLabel = addResultLabel(*this, "log2 scale:");
    filtcoiCheck = check("Cone of influence", redraws(&TwaveletForm::columnsplot2));
}

void TwaveletForm::compute() {
    // New data start from lag 0 and interval 1, whatever the fields still hold from the previous
    // data; transform() then sets the fields to match.
    if (hasNewData()) return transform(0, 1);
    const double lag = lagEdit->value();
    // 0 is allowed and stands for white noise, but 1 is not: a first-order autoregressive process
    // with that correlation has no finite variance.
    if (lag < 0 || lag >= 1) throw Refusal{"Lag must be between 0 and 1"};
    if (intervalEdit->value() <= 0) throw Refusal{"Sample interval must be positive"};
    transform(lag, intervalEdit->value());
}

void TwaveletForm::transform(double lag, double sampleInterval) {
    const WaveletOptions options{basisCombo->value(), powerCheck->isChecked(), lag};
    struct Computed {
        WaveletTransform wavelets;
        std::vector<ContourLine> contours;
        double redness = 0; // that the significance level doesn't allow for
    };
    // The check box is read here, before the calculation starts. Contours are traced for power
    // only, because the level is a level of power and means nothing for the real part.
    run(
        [=, traced = sigCheck->isChecked() && options.power](const DataRows &column, num::Task &task) {
            Computed computed{waveletTransform(column.x(), options, task), {}};
            // After a failure the transform may be incomplete, so nothing more is derived from it.
            if (!traced || task.failed()) return computed;
            computed.contours = significanceContours(computed.wavelets, sampleInterval);
            // Measured only for the white-noise level. With a lag entered it stays 0, and the
            // notice below doesn't appear.
            if (options.lag == 0) computed.redness = redness(column.x(), task);
            return computed;
        },
        [=, this, isNew = hasNewData()](Computed computed) {
            // These four members are replaced together, before fillViews(), because the views
            // combine them.
            result = std::make_shared<const WaveletTransform>(std::move(computed.wavelets));
            significant = std::move(computed.contours);
            shown = options;
            interval = sampleInterval;
            noticeOn(scalogram,
                     computed.redness > 0.2 // less hardly changes the level
                         ? "The significance level is for white noise, but neighbouring values have "
                           "the correlation "
                               + lagText(computed.redness) + ": enter it as \"Lag\""
                         : QString());
            if (isNew) {
                lagEdit->setValue(lag);
                intervalEdit->setValue(interval);
            }
            fillViews();
        });
}

void TwaveletForm::fillViews() {
    columnsplot();
    columnsplot2();
    fillgrid();
}

void TwaveletForm::columnsplot() {
    grcontext &g = scalogram->begin();
    g.linearizey = linearCheck->isChecked();
    g.ylabeltext = g.linearizey ? "Scale" : "log2 scale";
    addpowerimage(g, result->image, areaOf(*result, interval));
    addcontours(g, g.colorscheme == 0 ? black : blue, significant);
    if (coiCheck->isChecked()) {
        // A copy, since the stored transform is constant and its cone must stay in samples for
        // columnsplot2().
        num::TarrayD cone = result->coi;
        for (double &scale : cone) scale = heightOf(scale, interval);
        addpolyline(g, Layer::Ground, black, num::evenSteps(interval, cone.size(), interval), cone);
    }
    scalogram->draw();
}

void TwaveletForm::columnsplot2() {
    // The slider gives a percentage of the number of scales. With 60 scales, 1 would give row 0,
    // which is raised to 1, and 100 gives row 60.
    const int j = std::max(1, static_cast<int>(scaleTrack->value() * result->scale.size() / 100));
    const double scale = result->scale[j];
    showResult(scaleLabel, scale * interval, 5);
    showResult(logscaleLabel, std::log2(scale * interval), 5);

    grcontext &g = filtered->begin();
    const num::TarrayD &coi = result->coi;
    addpolyline(g, Layer::Data, black, num::evenSteps(0, coi.size(), interval), result->values[j]);
    // Must precede the grey lines, which run from one end of the y scale to the other.
    autoscale(g, Rounded::Y);
    // The cone widens from both ends towards the middle, so the first sample that reaches the
    // scale has a mirror image: with 100 samples, 11 pairs with 90. If no sample reaches it, first
    // ends at one past the last and no lines are drawn.
    int first = 1; // inside the cone
    while (first <= coi.size() && coi[first] < scale) ++first;
    if (filtcoiCheck->isChecked() && first <= coi.size())
        for (const int t : {first, coi.size() + 1 - first})
            addline(g, Layer::Data, grey, t * interval, dataPoint(g, 0, g.yscalestart).y(), t * interval,
                    dataPoint(g, 0, g.yscaleend).y());
    filtered->draw();
}

void TwaveletForm::fillgrid() {
    const int leading = shown.power ? 2 : 1; // columns before the samples
    // The cells are worked out from captured copies, and the shared pointer keeps this transform
    // alive when a later one replaces the member. The captured choice of units is fixed too, so
    // changing it needs a new table.
    grid->setTable(result->scale.size() + 1, leading + result->coi.size(),
                   [leading, result = result, interval = interval,
                    linear = linearCheck->isChecked()](int j, int column) -> ResultCell {
                       // With power the first sample is in column 2, otherwise in column 1.
                       const int t = column - leading + 1;
                       if (t >= 1) return j == 0 ? ResultCell(t * interval, allDigits) : result->values[j][t];
                       // Reached only for power, as without it column 1 already holds a sample.
                       if (column == 1) return j == 0 ? "p=0.05 level" : ResultCell(result->signif[j], 6);
                       if (j == 0) return linear ? "Scale" : "log2 scale";
                       const double scale = result->scale[j] * interval;
                       return {linear ? scale : std::log2(scale), 6};
                   });
}

} // namespace timeseries
