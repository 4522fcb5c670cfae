/*
 * Fits a sinusoid at each frequency to the detrended series and rates the highest peak against
 * white noise. Blocks of frequencies are independent and run in parallel, each writing its own
 * part of the powers. The peak and its probability need all powers and follow afterwards.
 */
#include "timeseries/spectral/periodogram.h"

#include "numerics/parallel.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"
#include "timeseries/spectral/lomb.h"
#include "timeseries/spectral/redfit.h"
#include "timeseries/spectral/rednoise.h"

namespace timeseries {

namespace {

constexpr int ofac = 8, hifac = 2;

void findPeak(LombPeriodogram &result) {
    const int nout = result.py2.size();
    // The powers reach twice the average Nyquist frequency, so 49% of them end at 0.98 of it. The
    // long constant keeps the product from overflowing, and of equal peaks the last wins.
    for (int i = 1; i <= 49LL * nout / 100; ++i)
        if (result.py2[i] >= result.py2[result.jmax]) result.jmax = i;

    const double effm = 2.0 * nout / ofac; // independent frequencies
    const double single = std::exp(-result.py2[result.jmax]);
    // For small p the power of a number near 1 would lose digits, so the product stands in. With
    // 100 values effm is 200, and a peak of 10 gives 0.0091.
    result.prob = effm * single <= 0.01 ? effm * single : 1 - std::pow(1 - single, effm);
    result.sig001 = std::log(effm / 0.01);
    // Solves the full formula for p = 0.05: 8.27 for effm = 200.
    result.sig005 = -std::log(-std::expm1(std::log(0.95) / effm));
}

} // namespace

LombPeriodogram lombPeriodogram(const TimeSeries &series, num::Context &context) {
    const num::TarrayD y = detrendedValues(series, context);
    if (context.failed()) return {};
    const int n = y.size(), nout = ofac * hifac / 2 * n;
    const double variance = num::variance(y);
    const double step = 1 / (ofac * (series.t[n] - series.t[1]));
    num::TarrayD times = series.t;
    // Times around 0 keep the angles small and their cosines accurate; the power does not depend
    // on the origin.
    for (double &time : times) time -= (series.t[1] + series.t[n]) / 2;

    LombPeriodogram result{num::evenSteps(step, nout, step), num::TarrayD(nout)};
    num::inParallelBlocks(nout, 512, context, [&](int first, int last) {
        // Each block begins with directly computed cosines, so rounding from advance() cannot
        // build up beyond it.
        Phasors phasors(times, first * step, step);
        for (int i = first; i <= last; ++i, phasors.advance()) {
            const double yCos = num::dot(y, phasors.cosines);
            const double ySin = num::dot(y, phasors.sines);
            result.py2[i] = phasors.basis().explained(yCos, ySin) / (2 * variance);
        }
    });
    findPeak(result);
    if (result.prob < 0.05 && mayBeRedNoise({times, y}))
        context.notice(std::string("Neighbouring values are correlated, which makes p too small")
                       + (redfitRefusal(series) ? "" : ": REDFIT tests against red noise"));
    return result;
}

} // namespace timeseries
