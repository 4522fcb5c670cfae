/*
 * Estimates spectra by cutting the series into half-overlapping segments, detrending and tapering
 * each, and averaging their Lomb-Scargle powers. spectr() first has tapered() prepare the segments
 * of all series, then divides the frequencies into blocks that run in parallel. For each block
 * addPowers() adds the share of one segment to the total. The sizes and the frequency step are
 * fixed in the constructor, and all the methods depend on them.
 */
#include "timeseries/spectral/wosa.h"

#include "numerics/linearalgebra/linear.h"
#include "numerics/parallel.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/statistics/fourier.h"
#include "numerics/vectors.h"
#include "timeseries/spectral/lomb.h"

#include <numbers>

namespace timeseries {

namespace {

// In the order of WosaWindow, whose value is the index.
constexpr struct {
    double c50; // correlation of segments that overlap by half
    double bandwidth;
} windowProperties[] = {{0.5, 1.21}, {0.344, 1.59}, {0.167, 2}, {0.25, 1.78}, {0.096, 2.26}};

// The window's weight at a position from 0 to n in a segment of n points.
double weightAt(WosaWindow window, double position, int n) {
    const double fromMiddle = (position - (n - 1) / 2.0) / ((n + 1) / 2.0);
    const double angle = 2 * std::numbers::pi * position / (n - 1);
    switch (window) {
    case WosaWindow::Welch:
        return 1 - fromMiddle * fromMiddle;
    case WosaWindow::Hanning:
        return (1 - std::cos(angle)) / 2;
    case WosaWindow::Triangle:
        return 1 - std::abs(fromMiddle);
    case WosaWindow::BlackmanHarris:
        return 0.4243801 - 0.4973406 * std::cos(angle) + 0.0782793 * std::cos(2 * angle);
    case WosaWindow::Rectangle:
        break;
    }
    return 1;
}

// Weights with a mean square of 1, for times that begin at 0.
num::TarrayD winwgt(WosaWindow window, num::Values t) {
    const int n = t.size();
    num::TarrayD weights(n);
    // Stretches the times to positions from 0 to n, so that unevenly spaced points get the weight
    // of their own time. With n = 100 and a last time of 50, time 25 is at position 50.
    for (int i = 1; i <= n; ++i) weights[i] = weightAt(window, t[i] * n / t[n], n);
    // Weights 0, 1, 1, 0 have squares that add up to 2, so they are multiplied by the root of 4/2.
    // The taper then leaves the mean power of white noise unchanged.
    const double scale = std::sqrt(n / num::dot(weights, weights));
    for (double &weight : weights) weight *= scale;
    return weights;
}

} // namespace

struct Wosa::Tapered {
    num::TarrayD t, ww; // the times and their weights
    num::TarrayDD x;    // a row for each series
    num::TarrayD sum;   // of each row
};

// For 1000 times, 3 segments and ofac = 4, nseg is 500, nfreq is 1001 and df is 1/(2000 avgdt), so
// the last frequency is 0.5/avgdt, the Nyquist frequency of the average spacing. The members are
// initialised in the order of their declaration, and later ones use earlier ones.
Wosa::Wosa(num::Values times, WosaWindow window, int ofac, int n50)
    : times(times),
      window(window),
      ofac(ofac),
      n50(n50),
      nseg(2 * times.size() / (n50 + 1)),
      nfreq(ofac * nseg / 2 + 1),
      avgdt((times[times.size()] - times[1]) / (times.size() - 1)),
      df(1 / (ofac * avgdt * nseg)) {}

TimeSeries Wosa::segment(num::Values x, int number) const {
    // Multiplying before halving keeps an odd nseg from adding up its rounding: with 5 points the
    // segments start at 0, 2 and 5. The last one still ends within the series.
    const int istart = (number - 1) * nseg / 2;
    TimeSeries part{num::TarrayD(nseg), num::TarrayD(num::Values(x.begin() + istart, nseg))};
    // winwgt() needs times that start at 0.
    for (int i = 1; i <= nseg; ++i) part.t[i] = times[istart + i] - times[istart + 1];
    num::detrend(part.t, part.x);
    return part;
}

std::vector<Wosa::Tapered> Wosa::tapered(int count, const Series &series) const {
    std::vector<Tapered> segments;
    for (int number = 1; number <= n50; ++number) {
        // Only the times are wanted here; they and the weights are the same for every series.
        const num::TarrayD t = segment(times, number).t;
        segments.push_back({t, winwgt(window, t), num::TarrayDD(count, nseg), num::TarrayD(count)});
    }
    for (int row = 1; row <= count; ++row) {
        // Each series is requested once and cut up at once, so only its tapered segments are kept.
        const num::TarrayD whole = series(row);
        for (int number = 1; number <= n50; ++number) {
            Tapered &part = segments[number - 1];
            std::ranges::transform(segment(whole, number).x, part.ww, part.x[row].begin(), std::multiplies());
            // Without a taper the sum of detrended values is only rounding.
            if (window != WosaWindow::Rectangle) part.sum[row] = num::total(part.x[row]);
        }
    }
    return segments;
}

void Wosa::addPowers(const Tapered &segment, int first, int last, num::TarrayDD &gxx) const {
    const int count = last - first + 1;
    // Cosines in the first count rows and sines in the next, so that a single matrix product gives
    // the sums for all series and frequencies of the block.
    num::TarrayDD table(2 * count, nseg);
    std::vector<LombBasis> bases;
    // The phasors start at the block's first frequency and move by df with each advance(), which
    // keeps the blocks independent of one another.
    Phasors phasors(segment.t, (first - 1) * df, df);
    for (int k = 1; k <= count; ++k, phasors.advance()) {
        std::ranges::copy(phasors.cosines, table[k].begin());
        std::ranges::copy(phasors.sines, table[count + k].begin());
        bases.push_back(phasors.basis());
    }
    const num::TarrayDD sums = num::product(segment.x, num::transposed(table));

    // As nseg * df * ofac is 1/avgdt, this is avgdt / n50: the average over the segments, scaled
    // to a density.
    const double scale = 1 / (double(n50) * nseg * df * ofac);
    for (int k = 1; k <= count; ++k) {
        // At frequency 0, and at the Nyquist frequency of even times, the constant stands in for the sine.
        LombBasis &basis = bases[k - 1];
        const bool sineVanishes = basis.sinSquares <= 1e-4;
        if (sineVanishes) basis.sinSquares = 0;
        for (int row = 1; row <= gxx.rows(); ++row) {
            const double constant = sineVanishes ? segment.sum[row] * segment.sum[row] / nseg : 0;
            // first + k is 2 only at frequency 0. There the cosine is itself a constant, so the
            // constant replaces both parts.
            const double sinusoid =
                first + k == 2 ? constant : basis.explained(sums[row][k], sums[row][count + k]);
            gxx[row][first + k - 1] += scale * (sinusoid + constant);
        }
    }
}

num::TarrayDD Wosa::spectr(int count, const Series &series, num::Context &context) const {
    const std::vector<Tapered> segments = tapered(count, series);
    num::TarrayDD gxx(count, nfreq);
    // Blocks fill separate columns of gxx, so they can add to it without a lock.
    num::inParallelBlocks(nfreq, 64, context, [&](int first, int last) {
        for (const Tapered &segment : segments) addPowers(segment, first, last, gxx);
    });
    return gxx;
}

double Wosa::getdof() const {
    const double c50 = windowProperties[static_cast<int>(window)].c50, c2 = 2 * c50 * c50;
    // Overlapping segments are correlated and count for less than independent ones. One segment
    // gives 2; three with the Hanning window give 6 / 1.037 = 5.78 instead of 6.
    return 2 * n50 / (1 + c2 - c2 / n50);
}

// df * ofac is the resolution of a single segment, so oversampling doesn't change the bandwidth.
double Wosa::winbw() const { return df * ofac * windowProperties[static_cast<int>(window)].bandwidth; }

} // namespace timeseries
