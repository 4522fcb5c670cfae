// The window of Timeseries > Point events.
#pragma once

#include "timeseries/seriesreader.h"
#include "windows/analysiswindow.h"

class TpointeventsForm : public Analysis<num::TarrayD> {
public:
    TpointeventsForm();

private:
    std::optional<num::TarrayD> read() override { return geteventtimes("One column not selected"); }
    void compute() override;

    TextView *text;
};
