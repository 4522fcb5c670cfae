// The window of Multivariate > Tests > Two-way PERMANOVA.
#pragma once

#include "multivariate/grouptests/permutationwindow.h"

namespace multivariate {

class TtwowaypermanovaForm : public PermutationWindow {
public:
    TtwowaypermanovaForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;
};

} // namespace multivariate
