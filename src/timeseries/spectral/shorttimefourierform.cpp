/*
 * Computes a spectrogram of one evenly spaced column and shows it as an image over position and
 * frequency, with the powers in a table. A change of window or size recomputes both. The image is
 * drawn first, after which the power matrix is moved into the table.
 */
#include "timeseries/spectral/shorttimefourierform.h"

namespace timeseries {

TstftForm::TstftForm() : Analysis("Short-time Fourier transform") {
    graph = addPlotTab(*this, "i", "Frequency");
    using enum SpectrogramWindow;
    winCombo = choice<SpectrogramWindow>("Window",
                                         {{"Rectangle", Rectangle},
                                          {"Welch", Welch},
                                          {"Hanning", Hanning},
                                          {"Hamming", Hamming},
                                          {"Blackman-Harris", BlackmanHarris},
                                          {"Multitaper 3", Tapers3},
                                          {"Multitaper 4", Tapers4},
                                          {"Multitaper 5", Tapers5}},
                                         recomputes());
    Items<int> sizes;
    // Doubling from 32 gives the six sizes up to 1024 and meets the demand of spectrogram() for a
    // power of 2.
    for (int size = 32; size <= 1024; size *= 2) sizes.emplace_back(QString::number(size), size);
    winsizeCombo = choice("Window size", sizes, recomputes());
    addPage("Numbers");
    grid = addGrid();
}

void TstftForm::compute() {
    run([window = winCombo->value(), winsize = winsizeCombo->value()](
            const DataRows &column,
            num::Task &task) { return spectrogram(column.x(), window, winsize, task); },
        [this](Spectrogram result) {
            grcontext &g = graph->begin();
            g.countedx = true;
            // The frequency axis ends at 0.5, the highest frequency of a series with steps of 1.
            addpowerimage(g, result.image, {0, 0, double(data().size()), 0.5, true});
            graph->draw();
            fillgrid(std::move(result.powmatrix));
        });
}

void TstftForm::fillgrid(num::TarrayDD power) {
    // The sizes are read before the matrix is moved into the callback, which then owns it. The
    // table is turned round: positions go down and bins across, with row 0 and column 0 for their
    // numbers. Cell (3, 5) thus shows power[5][3].
    const int positions = power.columns(), bins = power.rows();
    grid->setTable(positions + 1, bins + 1, [power = std::move(power)](int i, int bin) -> ResultCell {
        if (i == 0) return bin == 0 ? ResultCell("i") : bin;
        return bin == 0 ? ResultCell(i) : power[bin][i];
    });
}

} // namespace timeseries
