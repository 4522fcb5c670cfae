/*
 * Provides elementary checks, ranges, sequences and whole-matrix views for vectors whose elements
 * count from 1. The functions on whole matrices rely on the rows lying one after another in
 * memory.
 */
#include "numerics/vectors.h"

#include <cmath>
#include <numeric>

namespace num {

bool allEqual(Values x) {
    // When all values are missing, first is the end; the range is then empty, *first is not read,
    // and the result is true.
    const double *first = std::find_if_not(x.begin(), x.end(), isMissing);
    return std::all_of(first, x.end(), [first](double value) { return isMissing(value) || value == *first; });
}

bool allFinite(Values x) {
    return std::all_of(x.begin(), x.end(), [](double value) { return std::isfinite(value); });
}

static Interval rangeOf(const double *first, const double *end) {
    const auto [smallest, largest] = std::minmax_element(first, end);
    return {*smallest, *largest};
}
Interval rangeOf(Values x) { return rangeOf(x.begin(), x.end()); }
// Runs from the first element to the end of the last row, so the matrix needs at least one row.
Interval rangeOf(const TarrayDD &a) { return rangeOf(a.data(), a[a.rows()].end()); }

TarrayD less(Values x, double subtracted) {
    return mapped(x, [subtracted](double value) { return value - subtracted; });
}

TarrayD differences(Values x) {
    TarrayD steps;
    // Fewer than two values give an empty result.
    for (int i = 2; i <= x.size(); ++i) steps.push_back(x[i] - x[i - 1]);
    return steps;
}

TarrayI numbersUpTo(int count) {
    TarrayI numbers(count);
    std::iota(numbers.begin(), numbers.end(), 1);
    return numbers;
}

TarrayD evenSteps(double first, int count, double step) {
    TarrayD values(count);
    // Multiplying afresh for each value keeps rounding errors from adding up along the sequence.
    for (int i = 0; i < count; ++i) values[i + 1] = first + i * step;
    return values;
}

TarrayD evenlySpaced(Interval range, int count) {
    TarrayD values(count);
    // lerp returns the ends exactly. Five values over 0 to 10 are 0, 2.5, 5, 7.5 and 10.
    for (int i = 1; i <= count; ++i) values[i] = std::lerp(range.lower, range.upper, (i - 1.0) / (count - 1));
    return values;
}

Values allValues(const TarrayDD &a) { return {a.data(), a.rows() * a.columns()}; }
MutableValues allValues(TarrayDD &a) { return {a.data(), a.rows() * a.columns()}; }

} // namespace num
