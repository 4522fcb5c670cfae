/*
 * Computes discrete Fourier transforms in place and removes linear trends. The complex entry
 * points fft, cfftmt and four1 all go through transform, which reorders the pairs by bit reversal
 * and then joins ever longer transforms, mostly four at a time; they differ in the angle and the
 * scaling. realft treats n real values as n/2 complex pairs and adds a step that separates or
 * joins the two interleaved halves.
 */
#include "numerics/statistics/fourier.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cassert>
#include <cmath>
#include <complex>
#include <numbers>
#include <utility>

namespace num {

namespace {

using Complex = std::complex<double>;

constexpr double fullTurn = 2 * std::numbers::pi;

// Leaves out the checks for infinite parts that operator* makes.
Complex times(Complex a, Complex b) {
    return {a.real() * b.real() - a.imag() * b.imag(), a.real() * b.imag() + a.imag() * b.real()};
}

Complex load(const double *data, std::size_t i) { return {data[2 * i], data[2 * i + 1]}; }

void store(double *data, std::size_t i, Complex value) {
    data[2 * i] = value.real();
    data[2 * i + 1] = value.imag();
}

void bitreverse(double *data, std::size_t n) {
    // j counts along with i but with its bits reversed: one is added at the top bit and the carry
    // moves down. For n = 8 it runs 0, 4, 2, 6, 1, 5, 3, 7. The test i < j exchanges each pair
    // once; a second exchange would undo the first.
    for (std::size_t i = 0, j = 0; i < n; ++i) {
        if (i < j) {
            std::swap(data[2 * i], data[2 * j]);
            std::swap(data[2 * i + 1], data[2 * j + 1]);
        }
        std::size_t bit = n / 2;
        while (bit >= 1 && (j & bit)) {
            j ^= bit;
            bit /= 2;
        }
        j ^= bit;
    }
}

// Joins transforms of h neighbouring values four at a time, as two stages of radix 2 would.
// The roots are computed for a few values at a time: a table of all of them would be half as large
// as the data, and touching fresh memory costs more than the arithmetic.
void joinFours(double *data, std::size_t n, std::size_t h, double turn) {
    constexpr std::size_t most = 64;
    struct Roots {
        Complex first, second, third;
    };
    std::array<Complex, most> powers;
    std::array<Roots, most> roots;
    const std::size_t count = std::min(h, most);
    const double angle = turn / static_cast<double>(4 * h);
    const Complex quarter = std::polar(1.0, turn / 4);

    powers[0] = 1;
    // Fills the table by doubling: entry s + k is entry k turned by s steps. Each power thus comes
    // from at most 6 multiplications, which keeps rounding errors small. count is a power of two,
    // as h is, so the last doubling ends exactly at count.
    for (std::size_t s = 1; s < count; s *= 2) {
        const Complex power = std::polar(1.0, angle * static_cast<double>(s));
        for (std::size_t k = 0; k < s; ++k) powers[s + k] = times(powers[k], power);
    }
    for (std::size_t start = 0; start < h; start += count) {
        const Complex base = std::polar(1.0, angle * static_cast<double>(start));
        for (std::size_t k = 0; k < count; ++k) {
            const Complex root = times(base, powers[k]);
            // The square of the root serves the first of the two stages, the root itself and its
            // quarter turn the two halves of the second.
            roots[k] = {times(root, root), root, times(root, quarter)};
        }
        // The same roots apply to each block of 4 h values, at the offsets start to start + count
        // - 1.
        for (std::size_t block = start; block < n; block += 4 * h) {
            for (std::size_t k = 0; k < count; ++k) {
                const std::size_t i = block + k;
                const Complex a = load(data, i), b = times(roots[k].first, load(data, i + h));
                const Complex c = load(data, i + 2 * h), d = times(roots[k].first, load(data, i + 3 * h));
                const Complex e = times(roots[k].second, c + d), f = times(roots[k].third, c - d);
                store(data, i, a + b + e);
                store(data, i + h, a - b + f);
                store(data, i + 2 * h, a + b - e);
                store(data, i + 3 * h, a - b - f);
            }
        }
    }
}

// Decimation in time; `turn` is the angle of a full turn with the sign of the exponent.
void transform(double *data, int pairs, double turn) {
    const auto n = static_cast<std::size_t>(pairs);
    assert(std::has_single_bit(n));
    bitreverse(data, n);
    std::size_t h = 1;
    // Joining by fours multiplies h by 4, so an odd power of two needs one stage of pairs first.
    // For n = 8 that stage gives h = 2 and one joining of fours completes it; for n = 16 h goes 1,
    // 4, 16.
    if (std::countr_zero(n) % 2) {
        for (std::size_t i = 0; i < n; i += 2) {
            const Complex a = load(data, i), b = load(data, i + 1);
            store(data, i, a + b);
            store(data, i + 1, a - b);
        }
        h = 2;
    }
    for (; h < n; h *= 4) joinFours(data, n, h, turn);
}

} // namespace

void fft(std::vector<double> &data, int n, FftKernel kernel) {
    const bool plus = kernel == FftKernel::plus;
    transform(data.data(), n, plus ? fullTurn : -fullTurn);
    const double scale = plus ? 0.5 / n : 2;
    for (std::size_t i = 0; i < 2 * static_cast<std::size_t>(n); ++i) data[i] *= scale;
}

void cfftmt(MutableValues data, int n, int isign) { transform(data.begin(), n, isign * fullTurn); }

void four1(MutableValues data, int n, int isign) { transform(data.begin(), n, isign * 6.28322530719959); }

void realft(MutableValues data, int n, int isign) {
    // Any isign other than 1 takes the way back, which does the steps in the opposite order.
    const bool forward = isign == 1;
    if (forward) cfftmt(data, n / 2, 1);

    // Separates (or joins) the transforms of the values with odd and even numbers.
    const Complex step = std::polar(1.0, (forward ? fullTurn : -fullTurn) / n);
    const double side = forward ? 0.5 : -0.5;
    Complex w = step;
    // Frequency (i - 1) / 2 is handled together with its mirror image at j. For n = 8 only i = 3
    // with j = 7 is visited: the pair at 5, 6 is its own mirror image and would come out
    // unchanged.
    for (int i = 3; i <= n / 2; i += 2) {
        const int j = n + 2 - i;
        const Complex a(data[i], data[i + 1]), b(data[j], -data[j + 1]);
        const Complex even = 0.5 * (a + b);
        const Complex odd = times(w, times({0, -side}, a - b));
        data[i] = even.real() + odd.real();
        data[i + 1] = even.imag() + odd.imag();
        data[j] = even.real() - odd.real();
        data[j + 1] = odd.imag() - even.imag();
        w = times(w, step);
    }
    // The first pair holds two real numbers, the frequencies 0 and n/2, whose imaginary parts are
    // 0. They are the sum and the difference of the two halves' totals; the way back needs the
    // factor 0.5 to recover these.
    const double first = data[1], second = data[2];
    const double scale = forward ? 1 : 0.5;
    data[1] = scale * (first + second);
    data[2] = scale * (first - second);
    if (!forward) cfftmt(data, n / 2, -1);
}

void detrend(Values x, MutableValues y) {
    const int n = y.size();
    double meanX = 0, meanY = 0;
    for (int i = 1; i <= n; ++i) {
        meanX += x[i];
        meanY += y[i];
    }
    meanX /= n;
    meanY /= n;
    // x needs at least two different values, since the slope is divided by sxx. Centring on both
    // means makes the residuals add up to 0.
    double sxx = 0, sxy = 0;
    for (int i = 1; i <= n; ++i) {
        sxx += (x[i] - meanX) * (x[i] - meanX);
        sxy += (x[i] - meanX) * (y[i] - meanY);
    }
    for (int i = 1; i <= n; ++i) y[i] -= meanY + sxy / sxx * (x[i] - meanX);
}

} // namespace num
