// The window of Timeseries > Runs test.
#pragma once

#include "timeseries/runs.h"
#include "timeseries/seriesreader.h"
#include "windows/analysiswindow.h"

namespace timeseries {

// Reads one column of at least ten values as a sequence with its gaps closed, and passes it to the
// runs test with the chosen terms.
class TrunsForm : public Analysis<DataRows> {
public:
    TrunsForm();

private:
    std::optional<DataRows> read() override {
        return getsequence("One column not selected", {10, "At least 10 values required"});
    }
    void compute() override;

    TextView *text;
    Radios<RunsOf> *termRadios;
};

} // namespace timeseries
