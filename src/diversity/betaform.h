// The window of Diversity > Beta diversity.
#pragma once

#include "diversity/beta.h"
#include "windows/analysiswindow.h"

namespace diversity {

class TbetadivForm : public Analysis<Samples> {
public:
    TbetadivForm();

private:
    std::optional<Samples> read() override;
    void compute() override;
    void summarize();
    void pairwise();

    // Set by compute before either page is filled. It is shared because pairwise hands a copy to
    // the function it gives the grid.
    std::shared_ptr<const BetaDiversity> beta;

    TextView *summary;
    ResultGrid *pairGrid;
    Choice<std::size_t> *indexCombo;
};

} // namespace diversity
