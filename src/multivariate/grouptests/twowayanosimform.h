// The windows of
//   Multivariate > Tests > Two-way ANOSIM
//   Multivariate > Tests > Two-way ANOSIM without replication
#pragma once

#include "multivariate/grouptests/permutationwindow.h"

namespace multivariate {

class TtwowayanosimForm : public PermutationWindow {
public:
    TtwowayanosimForm();

private:
    std::optional<Tmyarray> read() override { return readTwoWay(2); }
    void compute() override;
};

class TtwowayanosimNorepForm : public PermutationWindow {
public:
    TtwowayanosimNorepForm();

private:
    std::optional<Tmyarray> read() override { return readTwoWay(3); }
    void compute() override;
};

} // namespace multivariate
