// The window of Timeseries > Spectral analysis > Short-time Fourier.
#pragma once

#include "timeseries/seriesreader.h"
#include "timeseries/seriestab.h"
#include "timeseries/spectral/spectrogram.h"

namespace timeseries {

// Reads an evenly spaced column, passes it with the chosen window to spectrogram(), and shows the
// image and the powers.
class TstftForm : public Analysis<DataRows> {
public:
    TstftForm();

private:
    std::optional<DataRows> read() override {
        // The least number of values equals the smallest window size offered. Larger windows are
        // checked against the series in spectrogram().
        return getevenseries("One column must be selected", {32, "At least 32 values must be given"});
    }
    void compute() override;
    void fillgrid(num::TarrayDD power);

    GraphView *graph;
    ResultGrid *grid;
    Choice<SpectrogramWindow> *winCombo;
    Choice<int> *winsizeCombo;
};

} // namespace timeseries
