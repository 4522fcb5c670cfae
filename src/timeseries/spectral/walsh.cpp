/*
 * Finds how much of a binary series varies at each sequency. The values become signs in a vector
 * of m entries, which is transformed in place; hadamardIndex then finds the coefficients in order
 * of their sign changes, and these are paired into powers.
 */
#include "timeseries/spectral/walsh.h"

#include <bit>
#include <cmath>

namespace timeseries {

namespace {

// Sums and differences of pairs, first of neighbours, then at twice the distance in each pass. The
// length must be a power of 2, and the result is not divided by it.
void hadamardTransform(std::vector<double> &y) {
    for (std::size_t half = 1; half < y.size(); half *= 2)
        for (std::size_t block = 0; block < y.size(); block += 2 * half)
            for (std::size_t i = block; i < block + half; ++i) {
                const double a = y[i], b = y[i + half];
                y[i] = a + b;
                y[i + half] = a - b;
            }
}

// Where the transform of m values leaves the function with w changes of sign: at w's Gray code, reversed.
int hadamardIndex(int w, int m) {
    // For w = 3 and m = 8 the Gray code is 010, reversed 010, so the index is 2: that function has
    // the signs ++--++-- and three changes.
    int index = 0;
    for (int gray = w ^ (w / 2), bit = m / 2; gray > 0; gray /= 2, bit /= 2) index += gray % 2 * bit;
    return index;
}

} // namespace

WalshSpectrum walshSpectrum(num::Values x) {
    const int m = static_cast<int>(std::bit_ceil(unsigned(x.size())));
    std::vector<double> y(m);
    std::ranges::transform(x, y.begin(), [](double value) { return std::trunc(2 * value - 1); });
    hadamardTransform(y);
    const auto powerOf = [&](int w) { return w >= 0 && w < m ? std::pow(y[hadamardIndex(w, m)] / m, 2) : 0; };

    WalshSpectrum result;
    // Functions with 2k - 1 and 2k changes of sign share the sequency k / m. At k = 0 and k = m /
    // 2 one of the two does not exist and adds 0.
    for (int k = 0; k <= m / 2; ++k) {
        result.sequency.push_back(double(k) / m);
        result.power.push_back(powerOf(2 * k - 1) + powerOf(2 * k));
        // The result arrays count from 1, so sequency k / m is at k + 1. The strict comparison
        // keeps the first of equal peaks.
        if (k > 0 && result.power[k + 1] > result.power[result.peak]) result.peak = k + 1;
    }
    return result;
}

} // namespace timeseries
