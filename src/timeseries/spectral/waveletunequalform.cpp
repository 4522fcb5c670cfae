/*
 * Shows the weighted wavelet transform of a time column and a value column as an image and a
 * table. compute() sorts the pairs and stores the transform, from which both views are then
 * filled.
 */
#include "timeseries/spectral/waveletunequalform.h"

namespace timeseries {

TwaveletUnequalForm::TwaveletUnequalForm() : Analysis("Wavelets for unequally spaced data") {
    graph = addPlotTab(*this, {}, "Frequency");
    coiCheck = check("Cone of influence", redraws(&TwaveletUnequalForm::columnsplot)).checked();
    addPage("Numbers");
    grid = addGrid();
}

void TwaveletUnequalForm::compute() {
    // wwt() takes the span from the first and last times and drops samples from the ends inwards,
    // so it needs them in order.
    run([](const DataRows &pairs, num::Task &task) { return wwt(inTimeOrder(pairs), task); },
        [this](WeightedWavelet computed) {
            result = std::make_shared<const WeightedWavelet>(std::move(computed));
            graph->graph().xlabeltext = data().colnames.first();
            columnsplot();
            fillgrid();
        });
}

void TwaveletUnequalForm::columnsplot() {
    grcontext &g = graph->begin();
    const num::TarrayD &tau = result->tau, &freq = result->freq;
    // The arrays count from 1, so these are the corners at the earliest time and lowest frequency
    // and at the latest and highest.
    addpowerimage(g, result->image, {tau[1], freq[1], tau[tau.size()], freq[freq.size()], false});
    if (coiCheck->isChecked()) addpolyline(g, Layer::Ground, black, tau, result->coi);
    graph->draw();
}

void TwaveletUnequalForm::fillgrid() {
    // Row 0 and column 0 are headings, so the other indices fit Z directly.
    grid->setTable(result->freq.size() + 1, result->tau.size() + 1,
                   [result = result](int j, int i) -> ResultCell {
                       if (j == 0) return i == 0 ? "Freq\\time" : ResultCell(result->tau[i], allDigits);
                       return i == 0 ? ResultCell(result->freq[j], 6) : result->Z[j][i];
                   });
}

} // namespace timeseries
