// The window of Timeseries > Date/time conversion.
#pragma once

#include "timeseries/dates.h"
#include "windows/analysiswindow.h"

namespace timeseries {

class TtimetransForm : public Analysis<Selection::Bounds> {
public:
    TtimetransForm();

private:
    std::optional<Selection::Bounds> read() override;
    void takeNewData() override;
    void compute() override;
    QStringList cellsOf(int column) const; // as they are now

    ResultGrid *timeGrid;
    Choice<TimeNotation> *col1ListBox, *col2ListBox;
    Choice<TimeUnit> *outListBox;
    Choice<TimeZero> *startListBox;
};

} // namespace timeseries
