/*
 * Slides a window along the detrended series and stores one power spectrum per position. The
 * choice of window is turned once into a Spectrum function that owns its weights or tapers, and
 * the parallel blocks share it. Padding with zeros at both ends gives the first and last values
 * full windows too. The finished matrix is then made into an image on a logarithmic scale.
 */
#include "timeseries/spectral/spectrogram.h"

#include "numerics/memory.h"
#include "numerics/parallel.h"
#include "timeseries/series.h"
#include "timeseries/spectral/multitaperspectrum.h"

#include <functional>
#include <numbers>

namespace timeseries {

namespace {

using Spectrum = std::function<num::TarrayD(std::vector<double>)>;

// Weight j = 0..size-1.
double weightOf(SpectrogramWindow window, int j, int size) {
    // x goes from 0 to 2 pi over the window, so the cosine windows are symmetric: Hanning is 0 at
    // both ends and Hamming 0.08.
    const double x = 2 * std::numbers::pi * j / (size - 1);
    switch (window) {
    case SpectrogramWindow::Welch:
        return 1 - std::pow(2.0 * j / size - 1, 2);
    case SpectrogramWindow::Hanning:
        return 0.5 - 0.5 * std::cos(x);
    case SpectrogramWindow::Hamming:
        return 0.54 - 0.46 * std::cos(x);
    case SpectrogramWindow::BlackmanHarris:
        return 0.35875 - 0.48829 * std::cos(x) + 0.14128 * std::cos(2 * x) - 0.01168 * std::cos(3 * x);
    default:
        return 1;
    }
}

Spectrum weightedSpectrum(SpectrogramWindow window, int size) {
    std::vector<double> weights;
    // The weights are worked out once and captured by value, because the returned function
    // outlives this call.
    for (int j = 0; j < size; ++j) weights.push_back(weightOf(window, j, size) / (8 * size));
    return [weights, size](std::vector<double> values) {
        std::ranges::transform(values, weights, values.begin(), std::multiplies());
        // The transform is four times as long as the window, which gives bins 1 / (4 size) apart
        // without sharpening the resolution.
        return squaredTransform(values, 4 * size);
    };
}

Spectrum taperedSpectrum(SpectrogramWindow window, int size) {
    // Relies on the three multitaper windows standing together in the enum: Tapers3 gives 3 tapers
    // and Tapers5 gives 5.
    const int count = 3 + static_cast<int>(window) - static_cast<int>(SpectrogramWindow::Tapers3);
    return
        [tapers = num::multitap(size, count, multitaperBandwidth), size](const std::vector<double> &values) {
            num::TarrayD power = adaptiveSpectrum(values, tapers, 4 * size).ospec;
            std::ranges::replace_if(
                power, [](double value) { return std::isnan(value); }, 0); // no power to weigh
            return power;
        };
}

} // namespace

Spectrogram spectrogram(num::Values x, SpectrogramWindow window, int winsize, num::Context &context) {
    // With 4 winsize points in the transform, 2 winsize bins cover the frequencies from 0 to just
    // below 0.5.
    const int n = x.size(), nbins = 2 * winsize, half = winsize / 2;
    if (n < winsize) context.fail("Window size must be <= N");
    const num::TarrayD residuals = detrendedValues(evenSeries(x), context);
    if (context.failed() || !num::checkMemory(3.0 * n * nbins, context)) return {};

    // Half a window of zeros stands on either side. For winsize 32, the window of position 1 holds
    // 15 zeros and values 1 to 17, and that of position n ends exactly at the end of padded.
    std::vector<double> padded(n + winsize);
    std::ranges::copy(residuals, padded.begin() + half);
    // Chosen by the order of the enum: the windows with a single set of weights must stand before
    // Tapers3.
    const Spectrum spectrum = window < SpectrogramWindow::Tapers3 ? weightedSpectrum(window, winsize)
                                                                  : taperedSpectrum(window, winsize);

    Spectrogram result{num::TarrayDD(nbins, n), {}};
    num::inParallelBlocks(n, 64, context, [&](int first, int last) {
        for (int i = first; i <= last; ++i) {
            // The function gets its own copy of the window, so it can weight the values in place.
            // Blocks write different columns and need no lock.
            const num::TarrayD power = spectrum({padded.begin() + i, padded.begin() + i + winsize});
            for (int k = 1; k <= nbins; ++k) result.powmatrix[k][i] = power[k];
        }
    });
    // Powers below 1/256 of the largest are shown as -8, the largest itself as 0.
    result.image = log2Image(result.powmatrix, {.depth = 8, .relative = true}, context);
    return result;
}

} // namespace timeseries
