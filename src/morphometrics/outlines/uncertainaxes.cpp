#include "morphometrics/outlines/uncertainaxes.h"

#include <array>
#include <cmath>
#include <complex>
#include <numbers>
#include <vector>

namespace morphometrics {

namespace {

// An outline as a sum of terms exp(i frequency t).
constexpr std::array frequencies{1, -1, 2, -2, 3, -3, 4, -4};
using Terms = std::array<std::complex<double>, frequencies.size()>;

Terms termsOf(num::Values coefficients) {
    Terms outline;
    for (int j = 0; j < std::ssize(outline); j += 2) {
        const double *harmonic = &coefficients[2 * j + 1];
        const std::complex<double> cosine(harmonic[0], harmonic[2]), sine(harmonic[1], harmonic[3]);
        const std::complex<double> i(0, 1);
        outline[j] = (cosine - i * sine) / 2.0;
        outline[j + 1] = (cosine + i * sine) / 2.0;
    }
    return outline;
}

// Turns the outline, and moves its starting point, to where it lies closest to the target.
void fitOnto(const Terms &target, Terms &outline) {
    constexpr int starts = 32;
    Terms step, moved = outline;
    for (size_t j = 0; j < step.size(); ++j)
        step[j] = std::polar(1.0, 2 * std::numbers::pi * frequencies[j] / starts);
    double closest = -1;
    for (int start = 0; start < starts; ++start) {
        std::complex<double> product = 0;
        for (size_t j = 0; j < step.size(); ++j) {
            moved[j] *= step[j];
            product += target[j] * std::conj(moved[j]);
        }
        if (std::abs(product) <= closest) continue;
        closest = std::abs(product);
        for (size_t j = 0; j < step.size(); ++j) outline[j] = moved[j] * std::polar(1.0, std::arg(product));
    }
}

} // namespace

bool haveUncertainAxes(const num::TarrayDD &coefficients) {
    constexpr int passes = 3;
    constexpr double alike = 0.95; // mean resultant length: they scatter by 9 degrees
    std::vector<Terms> outlines;
    for (int i = 1; i <= coefficients.rows(); ++i) outlines.push_back(termsOf(coefficients[i]));

    Terms consensus = outlines.at(0);
    for (int pass = 0; pass < passes; ++pass) {
        Terms sum{};
        for (Terms &outline : outlines) {
            fitOnto(consensus, outline);
            for (size_t j = 0; j < sum.size(); ++j) sum[j] += outline[j];
        }
        consensus = sum;
    }
    std::complex<double> direction = 0; // of the axes, alike at both ends
    for (const Terms &outline : outlines) direction += std::polar(1.0, std::arg(outline[0] * outline[1]));
    return std::abs(direction) < alike * static_cast<double>(outlines.size());
}

} // namespace morphometrics
