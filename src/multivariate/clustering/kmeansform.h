// The window of Multivariate > Clustering > K-means.
#pragma once

#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace multivariate {

struct KmeansInput {
    Tmyarray array;
    int nc = 0; // clusters
};

class TkmeansForm : public Analysis<KmeansInput> {
public:
    TkmeansForm();

private:
    std::optional<KmeansInput> read() override;
    void compute() override;

    ResultGrid *kmeansGrid;
};

} // namespace multivariate
