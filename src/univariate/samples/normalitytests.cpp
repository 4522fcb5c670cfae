#include "univariate/samples/normalitytests.h"

#include "numerics/sorting.h"

#include <cmath>

namespace univariate {

namespace {

// Whether the tests find more than about a tenth of normal samples not normal once they are rounded to so few
// values; by simulation.
bool isCoarse(const num::TarrayD &sorted) {
    int different = 1;
    for (int i = 2; i <= sorted.size(); ++i) different += sorted[i] != sorted[i - 1];
    return different < 2.5 * std::sqrt(sorted.size()) - 2;
}

} // namespace

std::optional<NormalityTests> testNormality(num::TarrayD values, int simulations, num::Task &task) {
    num::heapsort(values);
    if (values.size() < 3 || values[1] == values[values.size()]) return std::nullopt;
    if (isCoarse(values)) task.notice("Few different values: rounding alone can make p too small");
    task.random().resetgasdev();
    return NormalityTests{values.size(), num::swilk(values),
                          num::jarquebera(values, simulations, task.random(), task),
                          num::andersondarling(values, simulations, task.random(), task)};
}

} // namespace univariate
