// The window of Timeseries > Point events.
#pragma once

#include "timeseries/seriesreader.h"
#include "windows/analysiswindow.h"

namespace timeseries {

class TpointeventsForm : public Analysis<num::TarrayD> {
public:
    TpointeventsForm();

private:
    std::optional<num::TarrayD> read() override { return geteventtimes("One column not selected"); }
    void compute() override;

    TextView *text;
};

} // namespace timeseries
