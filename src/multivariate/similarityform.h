// The window of Multivariate > Similarity and distance indices.
#pragma once

#include "numerics/distances/chosenindex.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace multivariate {

class TsimilarityForm : public Analysis<Tmyarray> {
public:
    TsimilarityForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;
    void fill(num::TarrayDD matrix);

    ResultGrid *simGrid;
    Choice<num::SimilarityIndex> *corrCombo;
};

} // namespace multivariate
