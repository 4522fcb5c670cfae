/*
 * Times a pair of complex transforms, one with each sign of the kernel, for lengths from 1024 to
 * 1,048,576. The label reminds the reader to halve the time when comparing it with a single fft in
 * R.
 */
#include "numerics/statistics/fourier.h"

#include <benchmark/benchmark.h>

// Beside R: x <- complex(real = rnorm(n), imaginary = rnorm(n)); system.time(for (i in 1:100) fft(x))
static void complexTransform(benchmark::State &state) {
    const auto n = static_cast<int>(state.range(0));
    std::vector<double> data(2 * static_cast<std::size_t>(n));
    // Whole numbers from 0 to 1008 in a scattered order that is the same in every run: 0, 856, 703
    // and so on. Real and imaginary parts alternate, hence 2 * n of them.
    for (std::size_t i = 0; i < data.size(); ++i) data[i] = static_cast<double>(i * 7919 % 1009);
    for (auto _ : state) {
        num::fft(data, n, num::FftKernel::minus);
        num::fft(data, n, num::FftKernel::plus);
        benchmark::DoNotOptimize(data.data());
    }
    state.SetLabel("two transforms");
}
BENCHMARK(complexTransform)->RangeMultiplier(8)->Range(1 << 10, 1 << 20)->Unit(benchmark::kMillisecond);
