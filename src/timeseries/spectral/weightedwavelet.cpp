/*
 * Fits a constant, a cosine and a sine to the series around each time and at each frequency, with
 * weights that fade away from that time. wwt() treats the times in parallel, each with its own
 * samples. seenFrom() sets these up for the lowest frequency, and sumAndAdvance() both sums them
 * and moves them one frequency on, so the frequencies must be taken in rising order, one call for
 * each. zStatistic() turns the sums into the value stored.
 */
#include "timeseries/spectral/weightedwavelet.h"

#include "numerics/linearalgebra/lanes.h"
#include "numerics/parallel.h"
#include "numerics/vectors.h"
#include "timeseries/spectral/lomb.h"
#include "timeseries/spectral/wavelet.h"

#include <numbers>
#include <span>

namespace timeseries {

namespace {

using num::Four;

constexpr int ntau = 401, nfreq = 1001;
constexpr double lowest = 1, step = 99.0 / (nfreq - 1); // cycles in the span
// This equals exp(-(z/6)^2 / 2), a Gaussian with a standard deviation of 6 radians.
constexpr double dcon = 1.0 / 72;                       // the weight at the phase z is exp(-dcon z^2)
// The weight falls below this at a phase of about 38.6 radians, some 6 cycles from the time in
// question.
constexpr double negligible = 1e-9;

// Four samples as one time sees them at one frequency, and what takes them to the next frequency.
struct Samples4 {
    Four x, cosine, sine, weight;
    Four stepCosine, stepSine, weightRatio, ratioRatio;

    // No weight is negative, so the sum is 0 only if all four are.
    bool isNegligible() const { return num::sumOfFour(weight) == 0; }
};

std::vector<Samples4> seenFrom(double tau, const TimeSeries &series) {
    const int n = series.t.size();
    const double span = series.t[n] - series.t[1];
    // Rounded up to whole groups; the unused lanes of the last one keep weight 0 and add nothing.
    std::vector<Samples4> samples((n + 3) / 4);
    for (int i = 0; i < n; ++i) {
        const double angle = 2 * std::numbers::pi * (series.t[i + 1] - tau) / span;
        const double z = angle * lowest, dz = angle * step;
        Samples4 &group = samples[i / 4];
        const int lane = i % 4;
        group.x[lane] = series.x[i + 1];
        group.cosine[lane] = std::cos(z);
        group.sine[lane] = std::sin(z);
        group.weight[lane] = std::exp(-dcon * z * z);
        group.stepCosine[lane] = std::cos(dz);
        group.stepSine[lane] = std::sin(dz);
        // From (z + dz)^2 - z^2 = (2z + dz) dz. As z grows by dz at every step, this ratio itself
        // changes by the constant factor below, and no exponential is needed after the start.
        group.weightRatio[lane] = std::exp(-dcon * (2 * z + dz) * dz);
        group.ratioRatio[lane] = std::exp(-2 * dcon * dz * dz);
    }
    return samples;
}

// Sums of the weights, and of the weights times what the names say.
struct Sums {
    double one, weight, c, s, cc, cs, x, xx, xc, xs;
};

[[gnu::target_clones("avx2", "default")]] Sums sumAndAdvance(std::span<Samples4> samples) {
    Four one{}, weight{}, c{}, s{}, cc{}, cs{}, x{}, xx{}, xc{}, xs{};
    for (Samples4 &group : samples) {
        // Copies from before the step: the sums belong to the present frequency, and the rotation
        // below needs both old values.
        const Four w = group.weight, cosine = group.cosine, sine = group.sine;
        const Four wc = w * cosine, wx = w * group.x;
        one += w;
        weight += w * w;
        c += wc;
        s += w * sine;
        cc += wc * cosine;
        cs += wc * sine;
        x += wx;
        xx += wx * group.x;
        xc += wx * cosine;
        xs += wx * sine;

        const Four next = w * group.weightRatio;
        // Once 0, a weight remains 0. That is right because the phase only moves away from 0 as
        // the frequency rises.
        group.weight = next > negligible ? next : Four{};
        group.weightRatio *= group.ratioRatio;
        group.cosine = cosine * group.stepCosine - sine * group.stepSine;
        group.sine = sine * group.stepCosine + cosine * group.stepSine;
    }
    const auto sum = num::sumOfFour;
    return {sum(one), sum(weight), sum(c), sum(s), sum(cc), sum(cs), sum(x), sum(xx), sum(xc), sum(xs)};
}

double zStatistic(const Sums &sums) {
    const double effectiveCount = sums.one * sums.one / sums.weight;
    // Written as a negation so that it also catches the 0/0 that arises when no sample has any
    // weight left.
    if (!(effectiveCount > 3)) return 0;
    const auto covariance = [&](double products, double a, double b) {
        return (products - a * b / sums.one) / sums.one;
    };
    // The squares of the sine follow from those of the cosine, as the two add up to the sum of the
    // weights.
    LombBasis basis(covariance(sums.cc, sums.c, sums.c), covariance(sums.cs, sums.c, sums.s),
                    covariance(sums.one - sums.cc, sums.s, sums.s));
    for (double *variance : {&basis.cosSquares, &basis.sinSquares})
        if (*variance < 1e-9) *variance = 0; // only rounding, where even times are whole periods apart
    const double Vx = covariance(sums.xx, sums.x, sums.x);
    const double Vy =
        basis.explained(covariance(sums.xc, sums.x, sums.c), covariance(sums.xs, sums.x, sums.s));
    // Explained against remaining variance, with 2 and effectiveCount - 3 degrees of freedom: a
    // count of 23, Vx = 4 and Vy = 2 give 20 * 2 / (2 * 2) = 10. The floor avoids division by 0
    // for a perfect fit.
    const double Z = (effectiveCount - 3) * Vy / (2 * std::max(Vx - Vy, 1e-15 * Vx));
    return Vx > 0 && Z >= 1e-9 ? Z : 0;
}

} // namespace

WeightedWavelet wwt(const TimeSeries &series, num::Context &context) {
    const TimeSeries detrended{series.t, detrendedValues(series, context)};
    if (context.failed()) return {};
    const double span = series.t[series.t.size()] - series.t[1], dtstep = span / (ntau - 1);

    WeightedWavelet result;
    result.tau = num::evenSteps(series.t[1], ntau, dtstep);
    result.freq = num::evenSteps(lowest / span, nfreq, step / span);
    // A Morlet wavelet's e-folding time is the square root of 2 times its scale, hence the
    // division. The result is the longest period at each time, inverted below to a frequency.
    result.coi =
        coneOfInfluence(ntau, waveletFourierFactor(WaveletBasis::Morlet) / std::numbers::sqrt2 * dtstep);
    for (double &period : result.coi) period = 1 / period;
    result.coi[1] = result.coi[ntau] = 2 * result.coi[2]; // above the plot, whatever the unit of time

    result.Z = num::TarrayDD(nfreq, ntau);
    // Each call writes only its own column of Z, so the threads need no lock.
    num::inParallel(ntau, context, [&](int i) {
        std::vector<Samples4> samples = seenFrom(result.tau[i], detrended);
        auto first = samples.begin(), end = samples.end();
        for (int j = 1; j <= nfreq; ++j) { // the window narrows as the frequency grows
            while (first != end && first->isNegligible()) ++first;
            while (first != end && (end - 1)->isNegligible()) --end;
            result.Z[j][i] = zStatistic(sumAndAdvance({first, end}));
        }
    });
    result.image = log2Image(result.Z, {.depth = 13}, context);
    return result;
}

} // namespace timeseries
