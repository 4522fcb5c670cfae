// The window of Timeseries > Insolation.
#pragma once

#include "timeseries/insolation/insolation.h"
#include "timeseries/seriestab.h"

namespace timeseries {

class TinsolationForm : public AnalysisWindow {
public:
    TinsolationForm();
    void execute() override;

private:
    void addDates();

    void compute() override;
    InsolationOptions typedTimes() const;
    void readPlace(InsolationOptions &options) const;

    Radios<InsolationKind> *outputRadios;
    Radios<int> *monthRadios;
    NumberField *startEdit, *endEdit, *stepEdit, *latEdit, *longEdit, *meanlongEdit;
    QLabel *statusLabel;
    ResultGrid *grid;

    std::optional<QString> insolationfilename; // once it has been asked for
    std::shared_ptr<const OrbitTable> orbit;   // once it has been read
};

} // namespace timeseries
