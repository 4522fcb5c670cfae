// The window of Timeseries > Correlation > Autoassociation.
#pragma once

#include "timeseries/correlation/autoassociation.h"
#include "timeseries/seriestab.h"
#include "windows/selecteddata.h"

namespace timeseries {

// Keeps the last result as a member, since columnsplot and noticeOnChanges read it after the
// computation.
class TautoassocForm : public Analysis<DataRows> {
public:
    TautoassocForm();

private:
    std::optional<DataRows> read() override;
    void compute() override;
    QString noticeOnChanges() const;
    void columnsplot();
    // Both enables the box and clears its tick in compute, by the limit that exactTestObstacle
    // sets too.
    bool isShort() const { return data().size() <= longestExactSequence; }

    GraphView *graph;
    ResultGrid *grid;
    QLabel *expLabel;
    QCheckBox *norepCheck, *confCheck;
    Choice<CorrelogramStyle> *plotCombo;
    Autoassociation result;
};

} // namespace timeseries
