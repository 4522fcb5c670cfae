// The window of Timeseries > Date/time conversion.
#pragma once

#include "timeseries/dates.h"
#include "windows/analysiswindow.h"

namespace timeseries {

// The selection as text; each entry of columns has one cell for each row name.
struct TimeCells {
    QStringList rownames;
    std::vector<QStringList> columns;
};

// The choices are read when compute starts, and the grid receives the finished times.
class TtimetransForm : public Analysis<TimeCells> {
public:
    TtimetransForm();

private:
    std::optional<TimeCells> read() override;
    void takeNewData() override;
    void compute() override;

    ResultGrid *timeGrid;
    Choice<TimeNotation> *col1ListBox, *col2ListBox;
    Choice<TimeUnit> *outListBox;
    Choice<TimeZero> *startListBox;
};

} // namespace timeseries
