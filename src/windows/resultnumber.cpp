#include "windows/resultnumber.h"

#include <algorithm>

int estimateDigits(double estimate, double error, int digits) {
    constexpr double rounding = 1e-12;
    estimate = std::abs(estimate);
    error = std::abs(error);
    if (!(error < estimate && error > rounding * estimate)) return digits;
    const auto power = [](double value) { return static_cast<int>(std::floor(std::log10(value))); };
    return std::max(digits, power(estimate) - power(error) + 2);
}
