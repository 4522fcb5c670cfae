// The window of Timeseries > Date/time conversion.
#pragma once

#include "timeseries/dates.h"
#include "windows/analysiswindow.h"

namespace timeseries {

// Its data are the cells of each column.
class TtimetransForm : public Analysis<std::vector<QStringList>> {
public:
    TtimetransForm();

private:
    std::optional<std::vector<QStringList>> read() override;
    void takeNewData() override;
    void compute() override;

    ResultGrid *timeGrid;
    Choice<TimeNotation> *col1ListBox, *col2ListBox;
    Choice<TimeUnit> *outListBox;
    Choice<TimeZero> *startListBox;
};

} // namespace timeseries
