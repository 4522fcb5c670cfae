// The window of Timeseries > Spectral analysis > Wavelet transform.
#pragma once

#include "graphics/charts/contours.h"
#include "timeseries/seriesreader.h"
#include "timeseries/seriestab.h"
#include "timeseries/spectral/wavelet.h"

namespace timeseries {

// The controls hold what the user asks for, while result, significant, shown and interval describe
// the last transform that finished. The two can differ, so drawing code should take the settings
// of the transform from the latter.
class TwaveletForm : public Analysis<DataRows> {
public:
    TwaveletForm();

private:
    std::optional<DataRows> read() override {
        // 32 is also the least that waveletTransform() accepts.
        return getevenseries("One column must be selected", {32, "At least 32 values must be given"});
    }
    void compute() override;
    void transform(double lag, double sampleInterval);
    void fillViews();
    void columnsplot();
    void columnsplot2();
    void fillgrid();

    GraphView *scalogram, *filtered;
    ResultGrid *grid;
    Choice<WaveletBasis> *basisCombo;
    QCheckBox *powerCheck, *coiCheck, *sigCheck, *linearCheck, *filtcoiCheck;
    NumberField *lagEdit, *intervalEdit;
    ValueSlider *scaleTrack;
    QLabel *scaleLabel, *logscaleLabel;

    // Shared with the table, whose cells are read from it on demand.
    std::shared_ptr<const WaveletTransform> result;
    std::vector<ContourLine> significant; // none unless they are asked for
    WaveletOptions shown;
    double interval = 1;
};

} // namespace timeseries
