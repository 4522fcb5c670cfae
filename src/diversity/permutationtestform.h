// The window of Diversity > Diversity permutation test.
#pragma once

#include "diversity/comparison.h"
#include "document/handover.h"
#include "windows/analysiswindow.h"

class TdivcompareForm : public Analysis<Samples> {
public:
    TdivcompareForm();

private:
    std::optional<Samples> read() override;
    void compute() override;
    void fill(const diversity::PermutedIndices &result);

    ResultGrid *divpermGrid;
    QCheckBox *unbiasCheck;
};
