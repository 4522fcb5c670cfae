#include "numerics/statistics/fourier.h"

#include <gtest/gtest.h>

#include <cmath>
#include <complex>
#include <numbers>

using namespace num;

namespace {

using Complex = std::complex<double>;

std::vector<double> sample(int n) {
    std::vector<double> result(2 * static_cast<std::size_t>(n));
    for (std::size_t i = 0; i < result.size(); ++i) result[i] = static_cast<double>(i * 7919 % 1009) / 1009;
    return result;
}

Complex pairAt(const std::vector<double> &data, std::size_t i) { return {data[2 * i], data[2 * i + 1]}; }

// The definition, term by term.
Complex sum(const std::vector<double> &data, int n, int j, double turn) {
    Complex result;
    for (int k = 0; k < n; ++k)
        result += pairAt(data, static_cast<std::size_t>(k)) * std::polar(1.0, turn * (1LL * j * k % n) / n);
    return result;
}

TEST(Fourier, TransformsAreTheSumsTheyStandFor) {
    constexpr double turn = 2 * std::numbers::pi;
    for (const int n : {1, 2, 4, 8, 256, 512, 1024}) {
        const std::vector<double> data = sample(n);
        std::vector<double> minus = data, plus = data, four = data;
        fft(minus, n, FftKernel::minus);
        fft(plus, n, FftKernel::plus);
        four1({four.data(), 2 * n}, n, -1);
        for (int j = 0; j < n; j += 1 + n / 16) {
            const auto at = static_cast<std::size_t>(j);
            EXPECT_NEAR(std::abs(pairAt(minus, at) - 2.0 * sum(data, n, j, -turn)), 0, 1e-11)
                << n << ' ' << j;
            EXPECT_NEAR(std::abs(pairAt(plus, at) - sum(data, n, j, turn) * (0.5 / n)), 0, 1e-14)
                << n << ' ' << j;
            EXPECT_NEAR(std::abs(pairAt(four, at) - sum(data, n, j, -turn)), 0, 1e-4 * n) << n << ' ' << j;
        }
        fft(minus, n, FftKernel::plus);
        for (std::size_t i = 0; i < data.size(); ++i) EXPECT_NEAR(minus[i], data[i], 1e-14);
    }
}

// The second of four values is turned by a quarter of it.
TEST(Fourier, Four1KeepsItsFullTurn) {
    TarrayD data{0, 0, 1, 0, 0, 0, 0, 0};
    four1(data, 4, 1);
    EXPECT_DOUBLE_EQ(data[3], std::cos(6.28322530719959 / 4));
    EXPECT_DOUBLE_EQ(data[4], std::sin(6.28322530719959 / 4));
}

TEST(Fourier, RealTransform) {
    const TarrayD values{3, 1, 4, 1, 5, 9, 2, 6};
    const TarrayD expected{31, -3, -4.121320344, -7.192388155, 2, 3, 0.121320344, -11.192388155};
    TarrayD data = values;
    realft(data, 8, 1);
    for (int i = 1; i <= 8; ++i) EXPECT_NEAR(data[i], expected[i], 1e-9) << i;
    realft(data, 8, -1);
    for (int i = 1; i <= 8; ++i) EXPECT_NEAR(data[i], 4 * values[i], 1e-13) << i;
}

TEST(Fourier, Detrend) {
    const TarrayD x{1, 2, 4, 7, 8};
    const TarrayD residuals{0.6505376344, -1.1290322581, 1.3118279570, -3.0268817204, 2.1935483871};
    TarrayD y{2, 1, 5, 3, 9};
    detrend(x, y);
    for (int i = 1; i <= 5; ++i) EXPECT_NEAR(y[i], residuals[i], 1e-9) << i;
}

} // namespace
