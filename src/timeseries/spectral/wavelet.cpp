/*
 * Computes a continuous wavelet transform by multiplying in the frequency domain. The detrended
 * series is padded and transformed once; each scale then multiplies that transform by its wavelet
 * and transforms back, in parallel. Besides the power or real part, the result holds the
 * significance level of each scale, the cone of influence and an image. powerOverLevel() later
 * relates the powers to those levels.
 */
#include "timeseries/spectral/wavelet.h"

#include "numerics/distributions/quantiles.h"
#include "numerics/memory.h"
#include "numerics/parallel.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/statistics/fourier.h"
#include "timeseries/series.h"

#include <bit>
#include <numbers>

namespace timeseries {

namespace {

using std::numbers::pi;
using std::numbers::sqrt2;

constexpr double morletWavenumber = 6;
// Sixteen steps double the scale, so neighbouring scales differ by about 4.4%.
constexpr int scalesPerOctave = 16;

bool isReal(WaveletBasis basis) { return basis == WaveletBasis::Dog2 || basis == WaveletBasis::Dog6; }
int orderOf(WaveletBasis basis) {
    return basis == WaveletBasis::Dog2 ? 2 : basis == WaveletBasis::Paul4 ? 4 : 6;
}

// The wavelet's transform at u = scale times wavenumber, not below 0, is the product of these two.
double shapeOf(WaveletBasis basis, double u) {
    if (basis == WaveletBasis::Morlet) return std::exp(-(u - morletWavenumber) * (u - morletWavenumber) / 2);
    // At u = 0 the power of u makes this 0, so the mean of the series has no part in the Paul and
    // Dog coefficients.
    return std::pow(u, orderOf(basis)) * std::exp(isReal(basis) ? -u * u / 2 : -u);
}
// These factors give the wavelets unit energy, so that powers can be compared between bases. The
// gamma function of 2m stands for the factorial of 2m - 1.
double normOf(WaveletBasis basis) {
    const int m = orderOf(basis);
    if (basis == WaveletBasis::Morlet) return std::pow(pi, -0.25);
    return isReal(basis) ? 1 / std::sqrt(std::tgamma(m + 0.5))
                         : std::exp2(m) / std::sqrt(m * std::tgamma(2 * m));
}

// The complex coefficients of one scale, from the Fourier transform of the padded series.
std::vector<double> coefficients(const std::vector<double> &transform, WaveletBasis basis, double scale) {
    constexpr double negligibleFrom = 64; // every shape is below 1e-20 from this u on
    const int padded = static_cast<int>(transform.size() / 2);
    // step is the rise of u from one frequency to the next. The root of the scale in norm keeps
    // the energy of the wavelet the same at each scale.
    const double norm = std::sqrt(2 * pi * scale) * normOf(basis), step = scale * 2 * pi / padded;
    std::vector<double> product(transform.size());
    const auto multiply = [&](int q, double daughter) {
        product[2 * q] = transform[2 * q] * daughter;
        product[2 * q + 1] = transform[2 * q + 1] * daughter;
    };
    // The loop ends at half the length or where the wavelet has died out, and product stays 0
    // beyond. At scale 2, u reaches only 2 pi; the second limit takes over from a scale of about
    // 20.4.
    for (int q = 0; q <= padded / 2 && q * step < negligibleFrom; ++q) {
        const double daughter = norm * shapeOf(basis, q * step);
        multiply(q, daughter);
        // A real wavelet needs the negative frequencies as well, stored from the end backwards.
        // For the other bases they stay 0, which makes the coefficients complex and their squared
        // size a smooth power.
        if (isReal(basis) && q > 0) multiply(padded - q, daughter);
    }
    num::fft(product, padded, num::FftKernel::minus);
    return product;
}

// For each scale the power that the red-noise background exceeds with p = 0.05.
num::TarrayD WAVE_SIGNIF(num::Values x, num::Values scales, const WaveletOptions &options,
                         num::Context &context) {
    // The power of a complex coefficient is a sum of two squares and has 2 degrees of freedom,
    // that of a real one has 1.
    const double dof = isReal(options.basis) ? 1 : 2, alpha = options.lag;
    const double white =
        num::variance(x) * (x.size() - 1) / x.size() * num::GETCHI2(dof, 0.05, context) / dof;
    num::TarrayD result;
    for (const double scale : scales) {
        // The background is a function of frequency, so the scale must first become a period. With
        // lag 0 the level is the same at each scale.
        const double period = scale * waveletFourierFactor(options.basis);
        result.push_back(white * (1 - alpha * alpha)
                         / (1 - 2 * alpha * std::cos(2 * pi / period) + alpha * alpha));
    }
    return result;
}

} // namespace

// The Fourier period that belongs to scale 1: about 1.03 for Morlet, 1.40 for Paul4 and 3.97 for
// Dog2.
double waveletFourierFactor(WaveletBasis basis) {
    const int m = orderOf(basis);
    if (basis == WaveletBasis::Morlet)
        return 4 * pi / (morletWavenumber + std::hypot(sqrt2, morletWavenumber));
    return isReal(basis) ? 2 * pi * std::sqrt(2.0 / (2 * m + 1)) : 4 * pi / (2 * m + 1);
}

num::TarrayD coneOfInfluence(int n, double factor) {
    // The two ends keep a small positive value, whose logarithm is finite. With n = 5 and factor 1
    // the values between them are 1, 2, 1.
    num::TarrayD coi(n, 0.00001);
    for (int i = 2; i < n; ++i) coi[i] = factor * std::min(i - 1, n - i);
    return coi;
}

WaveletTransform waveletTransform(num::Values x, const WaveletOptions &options, num::Context &context) {
    const num::TarrayD residuals = detrendedValues(evenSeries(x), context);
    // The padded length is a power of 2 above 2n, so the zeros outnumber the values and hold back
    // the wrap from one end to the other: 1000 values give 2048.
    const int n = x.size(), padded = 4 * static_cast<int>(std::bit_floor(unsigned(n)));
    // Scales start at 2 and stay below n / 2. For n = 1000 there are 127, the last about 470.
    const int nscale = static_cast<int>(scalesPerOctave * std::log2(n / 4.0));
    if (context.failed() || !num::checkMemory(4.0 * n * nscale, context)) return {};

    WaveletTransform result;
    for (int j = 0; j < nscale; ++j) result.scale.push_back(2 * std::exp2(double(j) / scalesPerOctave));
    result.signif = WAVE_SIGNIF(residuals, result.scale, options, context);
    // The limit is a scale, not a period. Paul wavelets fade faster in time, so larger scales
    // remain free of the ends at the same distance.
    result.coi = coneOfInfluence(n, options.basis == WaveletBasis::Paul4 ? sqrt2 : 1 / sqrt2);

    std::vector<double> transform(2 * static_cast<std::size_t>(padded));
    // Real and imaginary parts alternate from index 0, while the residuals count from 1. The
    // imaginary parts stay 0.
    for (int t = 0; t < n; ++t) transform[2 * t] = residuals[t + 1];
    num::fft(transform, padded, num::FftKernel::plus);
    result.values = num::TarrayDD(nscale, n);
    // The transform is shared and only read. A scale works on its own product and writes its own
    // row.
    num::inParallel(nscale, context, [&](int j) {
        const std::vector<double> wave = coefficients(transform, options.basis, result.scale[j]);
        for (int t = 0; t < n; ++t) {
            const double re = wave[2 * t], im = wave[2 * t + 1];
            result.values[j][t + 1] = options.power ? re * re + im * im : re;
        }
    });
    // The real part can be negative and has no logarithm, so it gets a linear image. In both
    // images the smallest scale is at the top.
    result.image = options.power ? log2Image(result.values, {.depth = 13, .upwards = false}, context)
                                 : linearImage(result.values, context);
    return result;
}

// Ratios above 1 are significant at the 5% level. The transform must have been made with
// options.power, as the levels are powers. The values are copied, so the transform itself is
// unchanged.
num::TarrayDD powerOverLevel(const WaveletTransform &transform) {
    num::TarrayDD ratios = transform.values;
    for (int j = 1; j <= ratios.rows(); ++j)
        for (double &ratio : ratios[j]) ratio /= transform.signif[j];
    return ratios;
}

} // namespace timeseries
