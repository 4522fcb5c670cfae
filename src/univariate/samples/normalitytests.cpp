#include "univariate/samples/normalitytests.h"

#include "numerics/sorting.h"

namespace univariate {

std::optional<NormalityTests> testNormality(num::TarrayD values, int simulations, num::Task &task) {
    num::heapsort(values);
    if (values.size() < 3 || values[1] == values[values.size()]) return std::nullopt;
    task.random().resetgasdev();
    return NormalityTests{values.size(), num::swilk(values),
                          num::jarquebera(values, simulations, task.random(), task),
                          num::andersondarling(values, simulations, task.random(), task)};
}

} // namespace univariate
