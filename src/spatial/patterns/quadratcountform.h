// The window of Geometry > Point pattern analysis (2D) > Quadrat counts.
#pragma once

#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace spatial {

class TquadratcountForm : public Analysis<num::TarrayD> {
public:
    TquadratcountForm();

private:
    std::optional<num::TarrayD> read() override;
    void compute() override;

    TextView *report;
};

} // namespace spatial
