// The window of Multivariate > Tests > Mantel test.
#pragma once

#include "numerics/distances/chosenindex.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace multivariate {

struct MantelBlocks {
    std::vector<num::TarrayDD> tables; // two or three
    std::vector<num::TarrayI> rows;    // of each, counted from the selection's first
    QStringList names;                 // of the tables
    QStringList colnames, datatypes;
};

class TmantelForm : public Analysis<MantelBlocks> {
public:
    TmantelForm();

private:
    std::optional<MantelBlocks> read() override;
    void takeNewData() override { keepWithoutResults(); }
    void compute() override;

    TextView *result;
    CountField *NEdit;
    std::array<Choice<num::SimilarityIndex> *, 3> corrCombos;
};

} // namespace multivariate
