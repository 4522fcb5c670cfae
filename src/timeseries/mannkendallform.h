// The window of Timeseries > Mann-Kendall trend test.
#pragma once

#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace timeseries {

// Asks for one column with at least four values, and keeps the text view that compute() fills with
// the report of the test.
class TmannkendallForm : public Analysis<DataRows> {
public:
    TmannkendallForm();

private:
    std::optional<DataRows> read() override {
        showRoles({}, timeRunsDown);
        return getonecolumn("One column not selected", {4, "At least 4 values required"});
    }
    void compute() override;

    TextView *text;
};

} // namespace timeseries
