// The window of Stratigraphy > Distrib. free range conf. interval.
#pragma once

#include "document/handover.h"
#include "stratigraphy/rangeintervals.h"
#include "windows/analysiswindow.h"

#include <array>

namespace stratigraphy {

class TrangefreeForm : public Analysis<Samples> {
public:
    TrangefreeForm();

private:
    static constexpr std::array confidences{0.5, 0.8, 0.95};
    using Intervals = std::vector<std::array<GapInterval, confidences.size()>>; // for each column

    std::optional<Samples> read() override;
    void compute() override;
    void fill();
    void columnsplot();

    ResultGrid *stringgrid1;
    GraphView *graph;
    Radios<int> *confidence;
    Intervals intervals;
};

} // namespace stratigraphy
