/*
 * Turns a matrix of powers into the cells of an image and the range of its colours, either
 * unchanged or as logarithms to base 2.
 */
#include "timeseries/powerimage.h"

#include "numerics/parallel.h"

namespace {

std::ranges::min_max_result<double> rangeOf(const num::TarrayDD &values) {
    // Takes all cells as one range, which needs rows that lie one after another in memory, and at
    // least one value.
    return std::ranges::minmax(std::ranges::subrange(values[1].begin(), values[values.rows()].end()));
}

} // namespace

PowerImage linearImage(num::TarrayDD values) {
    // Read before the values are moved away.
    const auto [lowest, highest] = rangeOf(values);
    return {std::move(values), lowest, highest};
}

PowerImage log2Image(const num::TarrayDD &power, const Log2Scale &scale, num::Context &context) {
    const auto [smallest, found] = rangeOf(power);
    // Without a positive power the logarithm still needs a positive number.
    const double largest = found > 0 ? found : 1e-20;
    // With a largest power of 8 and a depth of 2, least is 2: a power of 1 is shown as 1, or as -2
    // when relative.
    const double least = largest * std::exp2(-scale.depth), unit = scale.relative ? largest : 1;
    const auto shown = [&](double value) { return std::log2(std::max(value, least) / unit); };

    PowerImage image{num::TarrayDD(power.rows(), power.columns()), shown(smallest), shown(largest)};
    num::inParallel(power.rows(), context, [&](int row) {
        std::ranges::transform(power[row], image.cells[scale.upwards ? power.rows() + 1 - row : row].begin(),
                               shown);
    });
    return image;
}
