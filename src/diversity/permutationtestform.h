// The window of Diversity > Diversity permutation test.
#pragma once

#include "diversity/comparison.h"
#include "document/handover.h"
#include "windows/analysiswindow.h"

namespace diversity {

class TdivcompareForm : public Analysis<Samples> {
public:
    TdivcompareForm();

private:
    std::optional<Samples> read() override;
    void compute() override;
    void fill(const PermutedIndices &result);

    ResultGrid *divpermGrid;
    QCheckBox *unbiasCheck;
};

} // namespace diversity
