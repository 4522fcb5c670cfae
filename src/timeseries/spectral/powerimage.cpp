/*
 * Turns a matrix into the cells of an image and the two ends of its colour scale. The range comes
 * from the full matrix before cellsOf thins the columns, so an end of the scale may belong to a
 * value that is not drawn.
 */
#include "timeseries/spectral/powerimage.h"

#include "numerics/parallel.h"
#include "numerics/vectors.h"

#include <functional>

namespace timeseries {

namespace {

template <class Shown>
num::TarrayDD cellsOf(const num::TarrayDD &values, bool upwards, num::Context &context, Shown shown) {
    constexpr int widestBitmap = 8192;
    int width = values.columns();
    while (width > widestBitmap) width /= 2;

    // Halving 20000 columns twice leaves 5000: cell 1 then shows source column 4 and cell 5000 the
    // last one. The index is worked out in 64 bits, as column times size can exceed an int.
    num::TarrayDD cells(values.rows(), width);
    num::inParallel(values.rows(), context, [&](int row) {
        const num::Values source = values[upwards ? values.rows() + 1 - row : row];
        for (int column = 1; column <= width; ++column)
            cells[row][column] =
                shown(source[static_cast<int>(std::int64_t(column) * source.size() / width)]);
    });
    return cells;
}

} // namespace

PowerImage linearImage(const num::TarrayDD &values, num::Context &context) {
    const auto [lowest, highest] = num::rangeOf(values);
    return {cellsOf(values, false, context, std::identity()), lowest, highest};
}

PowerImage log2Image(const num::TarrayDD &power, const Log2Scale &scale, num::Context &context) {
    const auto [smallest, found] = num::rangeOf(power);
    // Without positive power 1e-20 stands in as the largest, which keeps the logarithm finite.
    // With depth 8 and relative set, cells run from -8 to 0.
    const double largest = found > 0 ? found : 1e-20;
    const double least = largest * std::exp2(-scale.depth), unit = scale.relative ? largest : 1;
    const auto shown = [&](double value) { return std::log2(std::max(value, least) / unit); };
    return {cellsOf(power, scale.upwards, context, shown), shown(smallest), shown(largest)};
}

} // namespace timeseries
