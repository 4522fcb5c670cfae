// The window of Diversity > Diversity indices.
#pragma once

#include "diversity/indexlimits.h"
#include "windows/analysiswindow.h"

namespace diversity {

class TdiversityForm : public Analysis<Samples> {
public:
    TdiversityForm();

private:
    std::optional<Samples> read() override;
    void compute() override;
    // Follows compute() once the values are shown, with the same options; its result replaces the
    // estimates as a whole.
    void addLimits(const LimitOptions &options);
    void showEstimates(std::vector<IndexEstimates> found, bool withLimits);
    void fillgrid(bool withLimits);
    void columnsplot();

    // In the order of data(), which supplies the names. The limits are NaN until the second run
    // has ended.
    std::vector<IndexEstimates> estimates;

    ResultGrid *divGrid;
    Choice<LimitType> *bootCombo;
    CountField *bootEdit;
    QCheckBox *unbiasCheck;
    GraphView *graph;
    Choice<Index> *indexCombo;
    QCheckBox *flipCheck, *fenceCheck, *errorCheck;
};

} // namespace diversity
